namespace Corvane.Netcode.Transport;

/// <summary>
/// The reliable messages that the other side has not acknowledged. They are sent again when the answer is overdue.
/// Only so many bytes are on their way at once: more than the other side can take would get lost and come again.
/// </summary>
internal sealed class ReliableQueue(Peer peer)
{
    private const int FirstWindow = 64 * 1024;
    private const int SmallestWindow = 16 * 1024;
    private const int LargestWindow = 1024 * 1024;

    private readonly Lock _lock = new();
    private readonly MessageStore _store = new(peer.Host.Pages);
    private readonly ChannelTable<ReliableChannel> _channels = new();
    private readonly Queue<(byte Channel, PendingMessage Message)> _waiting = new();

    // All transmissions, the oldest first. Those whose message was acknowledged or sent again are passed over.
    private readonly Queue<(byte Channel, ushort Sequence, long SentAt)> _transmissions = new();
    private int _bytesOnTheWay;
    private long _bytesWaiting;
    private int _window = FirstWindow;
    private long _lastLoss;
    private bool _disposed;

    /// <summary>The bytes of all these messages, sent or not.</summary>
    public long Backlog => Volatile.Read(ref _bytesWaiting) + Volatile.Read(ref _bytesOnTheWay);

    public void Send(MessageWriter writer, in MessageSent sent, SendWatcher? watcher, long now)
    {
        if (peer.Config.ResendCount == 0)
        {
            peer.End(DisconnectReason.Timeout);
            return;
        }

        lock (_lock)
        {
            if (_disposed) return;

            var message = new PendingMessage { Bytes = _store.Add(writer.Bytes), SendWatcher = watcher, Sequence = sent.Sequence };
            if (_waiting.Count > 0 && sent.Type == MessageType.Custom || !TryPutOnTheWay(sent.Channel, message, now))
            {
                _waiting.Enqueue((sent.Channel, message));
                _bytesWaiting += message.Bytes.Length;
                return;
            }
        }

        peer.Outbox.Add(writer.Bytes, attempt: 0, watcher, now);
        peer.Alarm.SetBy(now + Alarm.Milliseconds(peer.ResendDelay));
    }

    /// <summary>Tells how many it took: all, or those up to the first whose message somebody watches.</summary>
    public int Acknowledge(ReadOnlySpan<MessageReceived> acknowledges, out SendWatcher? watcher)
    {
        var taken = 0;
        bool hasMore;
        lock (_lock)
        {
            for (watcher = null; watcher == null && taken < acknowledges.Length; taken++) watcher = Forget(acknowledges[taken]);
            SkipAcknowledged();
            hasMore = _waiting.Count > 0;
        }

        if (hasMore) SendWaiting();
        return taken;
    }

    /// <summary>Sends again what is overdue and tells when the next will be.</summary>
    public long ResendDue(long now)
    {
        var delay = Alarm.Milliseconds(peer.ResendDelay);
        lock (_lock)
            while (true)
            {
                SkipAcknowledged();
                if (!_transmissions.TryPeek(out var oldest)) return Alarm.Never;
                if (oldest.SentAt + delay > now) return oldest.SentAt + delay;

                _transmissions.Dequeue();
                ref var message = ref _channels[oldest.Channel].PlaceOf(oldest.Sequence);
                if (message.Transmissions >= peer.Config.ResendCount || peer.IsReplaceable(now)) break;

                if (now - _lastLoss > delay)
                {
                    _window = Math.Max(_window / 2, SmallestWindow);
                    _lastLoss = now;
                }
                if (message.Type == MessageType.Ping) peer.Handshake.RequestAgainIfUnheard();
                Transmit(oldest.Channel, ref message, now);
            }

        peer.End(DisconnectReason.Timeout);
        return Alarm.Never;
    }

    public void Dispose()
    {
        lock (_lock)
        {
            _disposed = true;
            foreach (var channel in _channels.All)
            {
                if (channel == null) continue;
                foreach (ref readonly var message in channel.All)
                    if (message.Exists) _store.Remove(message.Bytes);
            }

            foreach (var (_, message) in _waiting) _store.Remove(message.Bytes);
            _channels.Clear();
            _waiting.Clear();
            _transmissions.Clear();
        }
    }

    /// <summary>Does nothing for a message that was acknowledged before or never sent.</summary>
    private SendWatcher? Forget(in MessageReceived acknowledge)
    {
        if (acknowledge.Sequence is not { } sequence || _channels.Find(acknowledge.Channel) is not { } messages || !messages.Has(sequence))
            return null;

        ref var message = ref messages.PlaceOf(sequence);
        var length = message.Bytes.Length;
        var watcher = message.SendWatcher;
        _store.Remove(message.Bytes);
        message = default;

        _bytesOnTheWay -= length;
        _window = Math.Min(_window + length, LargestWindow);
        return watcher;
    }

    private void SendWaiting()
    {
        var now = Alarm.Now;
        lock (_lock)
            while (_waiting.TryPeek(out var next) && TryPutOnTheWay(next.Channel, next.Message, now))
            {
                _waiting.Dequeue();
                _bytesWaiting -= next.Message.Bytes.Length;
                peer.Outbox.Add(next.Message.Bytes.Span, attempt: 0, next.Message.SendWatcher, now);
            }

        peer.Alarm.SetBy(now + Alarm.Milliseconds(peer.ResendDelay));
    }

    /// <summary>Pings and goodbyes do not wait for the window, and an idle connection takes a message of any length.</summary>
    private bool TryPutOnTheWay(byte channel, in PendingMessage message, long now)
    {
        var length = message.Bytes.Length;
        if (_bytesOnTheWay > 0 && _bytesOnTheWay + length > _window && message.Type == MessageType.Custom) return false;

        var messages = _channels[channel];
        if (!messages.TryAdd(message)) return false;

        _bytesOnTheWay += length;
        Note(channel, ref messages.PlaceOf(message.Sequence), now);
        return true;
    }

    /// <summary>Sends a kept message again. Its bytes tell the other side how often that happened.</summary>
    private void Transmit(byte channel, ref PendingMessage message, long now)
    {
        var bytes = message.Bytes.Span;
        var isTimed = ((MessageFlags)bytes[0] & MessageFlags.Timed) != 0;
        bytes[isTimed ? 5 : 3] = message.Transmissions;
        peer.Outbox.Add(bytes, message.Transmissions, message.SendWatcher, now);
        Note(channel, ref message, now);
    }

    private void Note(byte channel, ref PendingMessage message, long now)
    {
        message.SentAt = now;
        message.Transmissions++;
        _transmissions.Enqueue((channel, message.Sequence, now));
    }

    private void SkipAcknowledged()
    {
        while (_transmissions.TryPeek(out var oldest))
        {
            var messages = _channels[oldest.Channel];
            if (messages.Has(oldest.Sequence) && messages.PlaceOf(oldest.Sequence).SentAt == oldest.SentAt) return;
            _transmissions.Dequeue();
        }
    }
}
