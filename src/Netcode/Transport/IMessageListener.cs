namespace Corvane.Netcode.Transport;

/// <summary>Hears what becomes of one sent message, on pool threads.</summary>
public interface IMessageListener
{
    /// <summary>The message went out, for the first time or again.</summary>
    void OnMessageSend(Peer peer, MessageSent message);

    /// <summary>The other side has it.</summary>
    void OnMessageAcknowledge(Peer peer, MessageSent message);
}
