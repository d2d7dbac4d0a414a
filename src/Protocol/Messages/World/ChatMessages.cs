using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace KorvelEngine.ChatSystem;

/// <summary>The transport channel tells which kind of message it is.</summary>
public enum MessageChannel : byte { ServerAnnouncement = 1, ServerChat = 2, PrivateChat = 3 }

/// <summary>A line of the chat.</summary>
public interface IChatMessage
{
    string? Sender { get; }
    string? MessageContent { get; }

    /// <summary>The identity of the sender's avatar in digits; null when nobody in the world says it.</summary>
    string? NetworkID { get; }
}

/// <summary>The server speaks to everybody.</summary>
public sealed class ServerAnnouncement(string? content) : ComponentMessage, IChatMessage
{
    /// <summary>No player may be called so.</summary>
    public const string Name = "Server Announcement";

    public string Sender => Name;
    public string? MessageContent => content;
    public string? NetworkID => null;
    public override byte Channel => (byte)MessageChannel.ServerAnnouncement;

    public static ServerAnnouncement Read(Reader reader) => new(reader.ReadString());

    public override void Write(Writer writer) => writer.Write(content);
}

/// <summary>A player speaks to everybody around.</summary>
public class ServerChatMessage(string? sender, string? content, string? networkID) : ComponentMessage, IChatMessage
{
    public string? Sender => sender;
    public string? MessageContent => content;
    public string? NetworkID => networkID;
    public override byte Channel => (byte)MessageChannel.ServerChat;

    public static ServerChatMessage Read(Reader reader) => new(reader.ReadString(), reader.ReadString(), reader.ReadString());

    public override void Write(Writer writer)
    {
        writer.Write(sender);
        writer.Write(content);
        writer.Write(networkID);
    }
}

/// <summary>Looks like any line, on a channel of its own.</summary>
public sealed class PrivateChatMessage(string? sender, string? content, string? networkID) : ServerChatMessage(sender, content, networkID)
{
    public override byte Channel => (byte)MessageChannel.PrivateChat;
}
