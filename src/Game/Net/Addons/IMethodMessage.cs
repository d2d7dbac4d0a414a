using Corvane.Addon;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport.Addon;

/// <summary>Who calls whom; the first byte of such a message, by which its further fields are chosen.</summary>
public enum MessageAttribute : byte
{
    NormalMessage = 0,
    /// <summary>A request of a client to the server.</summary>
    Command = 1,
    /// <summary>The server calls its clients, or answers one.</summary>
    ClientRpc = 2,
    ServerOnly = 4,
    ClientOnly = 8,
}

/// <summary>A message that calls something on the other side.</summary>
public interface IMethodMessage : IMessage
{
    MessageAttribute MessageAttribute { get; set; }

    void Read(Reader reader);

    /// <summary>Whether this side is one that such a message is meant for.</summary>
    bool ValidateReceiverWithMessageAttribute() => MessageAttribute switch
    {
        MessageAttribute.Command or MessageAttribute.ServerOnly => NetworkHostHelper.IsServer,
        MessageAttribute.ClientRpc or MessageAttribute.ClientOnly => !NetworkHostHelper.IsServer,
        _ => true,
    };
}

/// <summary>A message that reads back what it wrote.</summary>
public interface IReadableWritableMessage : IMessage
{
    void Read(Reader reader);
}
