using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace KorvelEngine.ChatSystem;

/// <summary>One avatar does something with another, and each plays its own animation.</summary>
public interface IActionMessage
{
    /// <summary>The identity in digits of the avatar that acts.</summary>
    string? Sender { get; set; }
    string? MessageSenderAction { get; set; }
    string? MessageReceiverAction { get; set; }

    /// <summary>The identity in digits of the avatar that it is done to.</summary>
    string? Receiver { get; set; }
}

/// <inheritdoc cref="IActionMessage"/>
public sealed class ServerActionMessage(string? sender, string? senderAction, string? receiverAction, string? receiver)
    : ComponentMessage, IActionMessage
{
    public string? Sender { get; set; } = sender;
    public string? MessageSenderAction { get; set; } = senderAction;
    public string? MessageReceiverAction { get; set; } = receiverAction;
    public string? Receiver { get; set; } = receiver;
    public override byte Channel => 1;

    public static ServerActionMessage Read(Reader reader) =>
        new(reader.ReadString(), reader.ReadString(), reader.ReadString(), reader.ReadString());

    public override void Write(Writer writer)
    {
        writer.Write(Sender);
        writer.Write(MessageSenderAction);
        writer.Write(MessageReceiverAction);
        writer.Write(Receiver);
    }
}
