/*
 * Gives the avatar it sits on a speech bubble when a chat message carries that avatar's network
 * ID. NetcodeChat.Listen brings sent and received messages alike to OnMessage, which borrows a
 * bubble from UIChatBubbleManager, fills it and schedules Hide. Hide returns the bubble to the
 * pool, also when the avatar is destroyed.
 */
using Corvane.Scene.Components;
using Quorrin.Engine;

namespace KorvelEngine.ChatSystem;

/// <summary>Shows what this avatar's player says in a bubble, for as long as it takes to read.</summary>
public class PlayerChatSystemListener : Script
{
    public float defaultDurationToShow = 2f;
    public float averageWordLength = 4.7f;
    public float averageReadingWordPerSecond = 4.2f;

    private UIChatBubbleManager? _chatBubbleManager;
    private NetworkAuthority _playerNetworkAuthority = null!;

    public UIChatBubbleItem? currentUsedChatBubbleItem { get; private set; }

    protected override void OnCreate()
    {
        _chatBubbleManager = Find.First<UIChatBubbleManager>();
        _playerNetworkAuthority = GetAbove<NetworkAuthority>()!;
        NetcodeChat.Listen(this, OnMessage);
    }

    protected override void OnDestroy() => Hide();

    private void OnMessage(IChatMessage message)
    {
        if (_chatBubbleManager == null || !NetcodeVoice.IsAbout(message.NetworkID, _playerNetworkAuthority)) return;

        var words = message.MessageContent ?? "";
        if (currentUsedChatBubbleItem == null) currentUsedChatBubbleItem = _chatBubbleManager.Take(Object);
        currentUsedChatBubbleItem.ShowMessage(words);
        // Drops the Hide still pending from the last message, which would cut this one short.
        StopRoutines();
        // Letters over letters per word, over words per second: 42 letters stay for 2 + 42 / 4.7 /
        // 4.2, about 4.1 seconds.
        Delay(defaultDurationToShow + words.Length / averageWordLength / averageReadingWordPerSecond, Hide);
    }

    private void Hide()
    {
        if (_chatBubbleManager != null && currentUsedChatBubbleItem != null) _chatBubbleManager.Release(currentUsedChatBubbleItem);
        currentUsedChatBubbleItem = null;
    }
}
