using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Engine;

namespace KorvelEngine.ChatSystem;

/// <summary>Carries the lines of the chat to and from the region servers.</summary>
public class NetcodeChat : NetcodeVoice
{
    public const int LongestLine = 200;

    /// <summary>This player has sent a message.</summary>
    public Signal<IChatMessage> OnBroadcastChatMessage { get; } = new();

    /// <summary>A message of another player or the server has arrived. Raised on the main thread.</summary>
    public Signal<IChatMessage> OnReceiveChatMessage { get; } = new();

    /// <summary>Calls a handler for every message, sent or received.</summary>
    public static void Listen(Component listener, Action<IChatMessage> hear)
    {
        if (!NetcodeComponentManager.GetNetcodeComponent<NetcodeChat>().IsAlive(out var chat)) return;

        chat.OnBroadcastChatMessage.Add(listener, hear);
        chat.OnReceiveChatMessage.Add(listener, hear);
    }

    /// <summary>Does nothing before the player's avatar stands.</summary>
    public void SendChatMessage(string chatMessageContent)
    {
        if (OwnAvatar is not { } avatar) return;

        var line = new ServerChatMessage(Username, OneLine(chatMessageContent, LongestLine), avatar);
        SendNetworkMessage(line);
        OnBroadcastChatMessage.Raise(line);
    }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        IChatMessage line = info.Channel == (byte)MessageChannel.ServerAnnouncement
            ? new ServerAnnouncement(OneLine(ServerAnnouncement.Read(reader).MessageContent, LongestLine))
            : Tidy(ServerChatMessage.Read(reader));
        Run(() => OnReceiveChatMessage.Raise(line));
    }

    private static ServerChatMessage Tidy(ServerChatMessage line) =>
        new(OneLine(line.Sender, LongestName), OneLine(line.MessageContent, LongestLine), line.NetworkID);
}
