namespace Corvane.Netcode.Transport;

/// <summary>Somebody wants to know what becomes of a message: its listener, a ping, or whoever waits for a goodbye.</summary>
internal sealed class SendWatcher(MessageSent message, IMessageListener? listener, TaskCompletionSource? finished)
{
    /// <summary>As it stands now.</summary>
    public MessageSent Message { get; private set; } = message;

    public void OnRelease(Peer peer, byte attempt, HostTimestamp now)
    {
        Message = Message with { Attempt = attempt, TimestampFirst = Message.TimestampFirst ?? now, TimestampLast = now };
        if (listener != null) peer.Tell((listener, Message), static (peer, sent) => sent.listener.OnMessageSend(peer, sent.Message));
    }

    public void OnAcknowledge(Peer peer, in MessageReceived answer)
    {
        finished?.TrySetResult();
        if (Message.Type == MessageType.Ping) peer.OnPingAnswered(Message, answer);
        listener?.OnMessageAcknowledge(peer, Message);
    }
}
