namespace Corvane.Netcode.Transport;

/// <summary>
/// The reliable messages that the other side has not acknowledged. They are sent again when the answer is overdue.
/// Only so many bytes are on their way at once: more than the other side can take would get lost and come again.
/// </summary>
internal sealed class UnansweredMessages(Peer peer)
{
    private const int FirstWindow = 64 * 1024;
    private const int SmallestWindow = 16 * 1024;
    private const int LargestWindow = 1024 * 1024;

    // The other side tells new numbers from old ones only while no message is too far ahead of a missing one.
    private const ushort FarthestAhead = 16384;

    private readonly Lock _lock = new();
    private readonly Dictionary<int, Outgoing> _byKey = [];
    private readonly Queue<Outgoing> _waiting = new();

    // Those on their way form a line; the one that was sent first stands at its head.
    private Outgoing? _head;
    private Outgoing? _tail;
    private int _bytesOnTheWay;
    private int _window = FirstWindow;
    private long _lastLoss;
    private bool _disposed;

    public void Send(Outgoing message)
    {
        lock (_lock)
        {
            if (_disposed) return;
            if (!_byKey.TryAdd(message.Key, message))
                throw new InvalidOperationException($"Message {message.Sequence} on channel {message.Channel} is still not acknowledged");

            message.AddUser();
            if (message.Type == MessageType.Custom && (_waiting.Count > 0 || !HasRoomFor(message)))
            {
                _waiting.Enqueue(message);
                return;
            }

            PutOnTheWay(message);
        }

        Transmit(message);
    }

    /// <summary>Null when the message was acknowledged before or never sent. The caller becomes its user.</summary>
    public Outgoing? Acknowledge(byte channel, ushort sequence)
    {
        Outgoing? message;
        lock (_lock)
        {
            var key = Outgoing.KeyOf(channel, sequence);
            if (!_byKey.TryGetValue(key, out message) || !message.IsOnTheWay) return null;

            _byKey.Remove(key);
            TakeOffTheWay(message);
            _window = Math.Min(_window + message.Length, LargestWindow);
        }

        SendWaiting();
        return message;
    }

    /// <summary>Sends again what is overdue and tells when the next will be.</summary>
    public long ResendDue(long now)
    {
        var delay = Alarm.Milliseconds(peer.ResendDelay);
        while (true)
        {
            Outgoing message;
            lock (_lock)
            {
                if (_head == null) return Alarm.Never;
                if (_head.SentAt + delay > now) return _head.SentAt + delay;

                message = _head;
                message.AddUser();
                TakeOffTheWay(message);
                PutOnTheWay(message);
                if (now - _lastLoss > delay) (_window, _lastLoss) = (Math.Max(_window / 2, SmallestWindow), now);
            }

            if (!TryTransmit(message)) return Alarm.Never;
        }
    }

    public void Dispose()
    {
        lock (_lock)
        {
            _disposed = true;
            foreach (var message in _byKey.Values)
            {
                message.Finished?.TrySetResult();
                message.RemoveUser();
            }

            _byKey.Clear();
            _waiting.Clear();
            (_head, _tail) = (null, null);
        }
    }

    private void SendWaiting()
    {
        while (true)
        {
            Outgoing? message;
            lock (_lock)
            {
                if (!_waiting.TryPeek(out message) || !HasRoomFor(message)) return;

                _waiting.Dequeue();
                message.AddUser();
                PutOnTheWay(message);
            }

            if (!TryTransmit(message)) return;
        }
    }

    private bool TryTransmit(Outgoing message)
    {
        var isSent = Transmit(message);
        message.RemoveUser();
        return isSent;
    }

    /// <summary>False when the message was sent so often that the other side has to be gone.</summary>
    private bool Transmit(Outgoing message)
    {
        if (message.Transmissions >= peer.Patience)
        {
            peer.End(DisconnectReason.Timeout);
            return false;
        }

        message.StartAttempt();
        peer.Outbox.Add(message);
        peer.Alarm.SetBy(message.SentAt + Alarm.Milliseconds(peer.ResendDelay));
        return true;
    }

    private bool HasRoomFor(Outgoing message)
    {
        if (_bytesOnTheWay == 0) return true;   // an idle connection takes a message of any length

        return _bytesOnTheWay + message.Length <= _window
            && !_byKey.ContainsKey(Outgoing.KeyOf(message.Channel, (ushort)(message.Sequence - FarthestAhead)));
    }

    private void PutOnTheWay(Outgoing message)
    {
        (message.SentAt, message.IsOnTheWay) = (Alarm.Now, true);
        _bytesOnTheWay += message.Length;
        (message.Previous, message.Next) = (_tail, null);
        if (_tail == null) _head = message;
        else _tail.Next = message;
        _tail = message;
    }

    private void TakeOffTheWay(Outgoing message)
    {
        message.IsOnTheWay = false;
        _bytesOnTheWay -= message.Length;
        if (message.Previous == null) _head = message.Next;
        else message.Previous.Next = message.Next;
        if (message.Next == null) _tail = message.Previous;
        else message.Next.Previous = message.Previous;
    }
}
