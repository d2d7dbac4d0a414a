using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace KorvelEngine.ChatSystem;

/// <summary>One avatar does something with another, and each plays its own animation.</summary>
public interface IActionMessage
{
    /// <summary>The identity in digits of the avatar that acts.</summary>
    string? Sender { get; }
    string? MessageSenderAction { get; }
    string? MessageReceiverAction { get; }

    /// <summary>The identity in digits of the avatar that it is done to.</summary>
    string? Receiver { get; }
}

/// <inheritdoc cref="IActionMessage"/>
public sealed class ServerActionMessage(string? sender, string? senderAction, string? receiverAction, string? receiver)
    : ComponentMessage, IActionMessage
{
    public string? Sender => sender;
    public string? MessageSenderAction => senderAction;
    public string? MessageReceiverAction => receiverAction;
    public string? Receiver => receiver;
    public override byte Channel => 1;

    public static ServerActionMessage Read(Reader reader) =>
        new(reader.ReadString(), reader.ReadString(), reader.ReadString(), reader.ReadString());

    public override void Write(Writer writer)
    {
        writer.Write(sender);
        writer.Write(senderAction);
        writer.Write(receiverAction);
        writer.Write(receiver);
    }
}
