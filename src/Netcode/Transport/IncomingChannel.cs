namespace Corvane.Netcode.Transport;

/// <summary>What has arrived on one channel: finds copies and gaps, and holds back ordered messages until it is their turn.</summary>
internal sealed class IncomingChannel
{
    // A gap this old that holds nobody up is forgotten before its numbers come around again.
    private const int OldGap = 16384;

    private readonly Lock _lock = new();
    private readonly ReceiveWindow _numbers = new();
    private readonly Dictionary<ushort, HeldMessage> _held = [];
    private readonly PriorityQueue<ushort, long> _heldInOrder = new();

    // The first number that has not had its turn.
    private ushort _next = 1;
    private ushort _newestOrdered;
    private int _counted;
    private int _missing;

    /// <summary>Whether ordered messages are waiting. Anything that arrives may have filled their gap.</summary>
    public bool IsHolding => _held.Count > 0;

    /// <summary>Notes a message and tells what to do with it.</summary>
    /// <param name="lost">By how much the count of lost messages changes.</param>
    public Verdict Judge(in MessageReceived message, PeerConfig config, out int lost)
    {
        lock (_lock)
        {
            lost = Count(message.Sequence);
            if (message.Sequence is not { } number) return Verdict.Deliver;

            if (_held.Count == 0 && ReceiveWindow.Distance(_next, number) > OldGap) _next = number;
            var isNew = _numbers.Add(number);
            if (isNew) _missing = Math.Max(_missing + lost, 0);   // a copy fills no gap
            if (!message.Ordered || message.Type != MessageType.Custom)
                return isNew || !message.Unique || config.DuplicateTimeout <= 0 ? Verdict.Deliver : Verdict.Duplicate;

            if (!message.Reliable) return TryAdvance(number) ? Verdict.Deliver : Verdict.Late;
            if (!isNew || _held.ContainsKey(number)) return Verdict.Duplicate;
            return config.OrderedDelayMax <= 0 || config.OrderedDelayTimeout <= 0 || TryTakeTurn(number) ? Verdict.Deliver : Verdict.Hold;
        }
    }

    public void Hold(ushort number, HeldMessage message)
    {
        lock (_lock)
        {
            _held.Add(number, message);
            _heldInOrder.Enqueue(number, _numbers.Unwrap(number));
        }
    }

    /// <summary>The next held message whose turn has come.</summary>
    public bool TryTakeNext(out HeldMessage message)
    {
        lock (_lock)
        {
            for (; _numbers.Has(_next) || _held.ContainsKey(_next); _next++)
                if (_held.Remove(_next, out message))
                {
                    _newestOrdered = _next++;
                    while (_heldInOrder.TryPeek(out var first, out _) && !_held.ContainsKey(first)) _heldInOrder.Dequeue();
                    return true;
                }

            message = default;
            return false;
        }
    }

    /// <summary>When the message that has waited longest was held. Nothing is held without one.</summary>
    public long? HeldSince()
    {
        lock (_lock) return _held.Count == 0 ? null : _held.Values.Min(message => message.Since);
    }

    /// <summary>Gives up the missing messages before the first held one.</summary>
    public void SkipGap()
    {
        lock (_lock)
            if (_heldInOrder.TryPeek(out var first, out _)) _next = first;
    }

    /// <summary>Every message moves the count, so that the next number tells how many never came.</summary>
    private int Count(ushort? number)
    {
        _counted++;
        if (number == null || number == (ushort)_counted) return 0;

        var ahead = (ushort)(number.Value - _counted);
        var change = ahead < 32768 ? ahead : -1;
        _counted += change;
        return change;
    }

    private bool TryAdvance(ushort number)
    {
        if (ReceiveWindow.Distance(_newestOrdered, number) <= 0) return false;

        _newestOrdered = number;
        return true;
    }

    /// <summary>A message whose number was given up before has its turn whenever it comes.</summary>
    private bool TryTakeTurn(ushort number)
    {
        // Plain messages arrive without a number. When none is missing, the gap was theirs.
        if (_missing == 0 && _held.Count == 0 && number == (ushort)_counted) _next = number;
        while (_next != number && _numbers.Has(_next) && !_held.ContainsKey(_next)) _next++;

        var distance = ReceiveWindow.Distance(_next, number);
        if (distance > 0) return false;
        if (distance == 0) _next++;
        TryAdvance(number);
        return true;
    }
}

/// <summary>What happens to a received message.</summary>
internal enum Verdict
{
    Deliver,

    /// <summary>It was delivered before.</summary>
    Duplicate,

    /// <summary>Newer ones were delivered, and nobody needs this one any more.</summary>
    Late,

    /// <summary>It waits for those before it.</summary>
    Hold,
}
