/*
 * Turns the listener's send and acknowledge calls into events, raised on the caller's thread.
 */
namespace Corvane.Netcode.Transport;

/// <summary>An <see cref="IMessageListener"/> for those who prefer events.</summary>
public class MessageEvents : IMessageListener
{
    public event Action<Peer, MessageSent>? OnSend;
    public event Action<Peer, MessageSent>? OnAcknowledge;

    /// <summary>
    /// An override that leaves out the base call silences the event.
    /// </summary>
    public virtual void OnMessageSend(Peer peer, MessageSent message) => OnSend?.Invoke(peer, message);
    public virtual void OnMessageAcknowledge(Peer peer, MessageSent message) => OnAcknowledge?.Invoke(peer, message);
}
