using Corvane.Scene.Components;
using KorvelEngine.ChatSystem;
using Quorrin.Engine;

namespace KorvelEngine.UsernameSystem;

/// <summary>Shows the name of this avatar's player over its head, from the moment it is heard.</summary>
public class PlayerUsernameListener : Script
{
    private UIPlayerUsernameDisplayManager? displayManager;
    private NetworkAuthority playerNetworkAuthority = null!;

    public UIPlayerUsernameDisplayItem? currentUsedUsernameDisplayItem { get; private set; }

    protected override void OnCreate()
    {
        displayManager = Find.First<UIPlayerUsernameDisplayManager>();
        playerNetworkAuthority = GetAbove<NetworkAuthority>()!;
        if (Find.First<UIPlayerUsername>().IsAlive(out var own)) own.OnConnect_GetUsername();
        if (!NetcodeComponentManager.GetNetcodeComponent<NetcodeUsername>().IsAlive(out var names)) return;

        names.OnBroadcastUsernameMessage.Add(this, Hear);
        names.OnReceiveUsernameMessage.Add(this, Hear);
    }

    protected override void OnDestroy()
    {
        if (displayManager != null && currentUsedUsernameDisplayItem != null) displayManager.Release(currentUsedUsernameDisplayItem);
    }

    private void Hear(IUsernameMessage message)
    {
        if (displayManager == null || !NetcodeVoice.IsAbout(message.NetworkID, playerNetworkAuthority)) return;

        if (currentUsedUsernameDisplayItem == null) currentUsedUsernameDisplayItem = displayManager.Take(Object);
        currentUsedUsernameDisplayItem.textUsername.Text = message.Username ?? "";
    }
}
