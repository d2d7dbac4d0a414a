/*
 * Hangs a name tag over the avatar it sits on once a name message carries that avatar's network
 * ID. Names sent and names received both end in OnMessage, which borrows a tag from
 * UIPlayerUsernameDisplayManager the first time and afterwards only rewrites its text. The tag
 * goes back to the pool when the avatar is destroyed.
 */
using Corvane.Scene.Components;
using KorvelEngine.ChatSystem;
using Quorrin.Engine;

namespace KorvelEngine.UsernameSystem;

/// <summary>Shows the name of this avatar's player over its head, as soon as it is received.</summary>
public class PlayerUsernameListener : Script
{
    private UIPlayerUsernameDisplayManager? _displayManager;
    private NetworkAuthority _playerNetworkAuthority = null!;

    public UIPlayerUsernameDisplayItem? currentUsedUsernameDisplayItem { get; private set; }

    protected override void OnCreate()
    {
        _displayManager = Find.First<UIPlayerUsernameDisplayManager>();
        _playerNetworkAuthority = GetAbove<NetworkAuthority>()!;
        // A new avatar may belong to a peer that lacks this player's name. This only shortens the
        // pause to 0.25 seconds; UIPlayerUsername sends in its own OnFrame.
        if (Find.First<UIPlayerUsername>().IsAlive(out var own)) own.OnConnect_GetUsername();
        if (!NetcodeComponentManager.GetNetcodeComponent<NetcodeUsername>().IsAlive(out var names)) return;

        names.OnBroadcastUsernameMessage.Add(this, OnMessage);
        names.OnReceiveUsernameMessage.Add(this, OnMessage);
    }

    protected override void OnDestroy()
    {
        if (_displayManager != null && currentUsedUsernameDisplayItem != null) _displayManager.Release(currentUsedUsernameDisplayItem);
    }

    private void OnMessage(IUsernameMessage message)
    {
        if (_displayManager == null || !NetcodeVoice.IsAbout(message.NetworkID, _playerNetworkAuthority)) return;

        if (currentUsedUsernameDisplayItem == null) currentUsedUsernameDisplayItem = _displayManager.Take(Object);
        currentUsedUsernameDisplayItem.textUsername.Text = message.Username ?? "";
    }
}
