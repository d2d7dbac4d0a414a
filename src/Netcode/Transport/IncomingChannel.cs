namespace Corvane.Netcode.Transport;

/// <summary>What has arrived on one channel: finds copies and gaps, and holds back ordered messages until it is their turn.</summary>
internal sealed class IncomingChannel
{
    // A gap this old that holds nobody up is forgotten before its numbers come around again.
    private const int OldGap = 16384;

    private readonly Lock _lock = new();
    private readonly ReceivedNumbers _numbers = new();
    private readonly Dictionary<ushort, HeldMessage> _held = [];

    // The first number that has not had its turn.
    private ushort _next = 1;
    private ushort _newestOrdered;
    private int _counted;
    private int _missing;

    /// <summary>Whether ordered messages are waiting. Anything that arrives may have filled their gap.</summary>
    public bool IsHolding => _held.Count > 0;

    /// <summary>Notes a message and tells whether it is new. Those without a number always are.</summary>
    /// <param name="lost">By how much the count of lost messages changes.</param>
    public bool Arrive(ushort? number, out int lost)
    {
        lock (_lock)
        {
            lost = Count(number);
            _missing += lost;
            if (number == null) return true;
            if (_held.Count == 0 && ReceivedNumbers.Distance(_next, number.Value) > OldGap) _next = number.Value;
            return _numbers.Add(number.Value);
        }
    }

    /// <summary>Whether an unreliable ordered message is newer than all before. Late ones are dropped.</summary>
    public bool IsNewest(ushort number)
    {
        lock (_lock)
        {
            if (ReceivedNumbers.Distance(_newestOrdered, number) <= 0) return false;

            _newestOrdered = number;
            return true;
        }
    }

    /// <summary>True when a reliable ordered message may be delivered now; otherwise it has to be held.</summary>
    public bool IsTurnOf(ushort number)
    {
        lock (_lock)
        {
            // Plain messages arrive without a number. When none is missing, the gap was theirs.
            if (_missing == 0 && _held.Count == 0 && number == (ushort)_counted) _next = number;
            while (_next != number && _numbers.Has(_next) && !_held.ContainsKey(_next)) _next++;

            var distance = ReceivedNumbers.Distance(_next, number);
            if (distance > 0) return false;
            if (distance == 0) _next++;
            if (ReceivedNumbers.Distance(_newestOrdered, number) > 0) _newestOrdered = number;
            return true;
        }
    }

    public void Hold(ushort number, HeldMessage message)
    {
        lock (_lock) _held.Add(number, message);
    }

    /// <summary>The next held message whose turn has come.</summary>
    public bool TryTakeNext(out HeldMessage message)
    {
        lock (_lock)
        {
            for (; _numbers.Has(_next); _next++)
                if (_held.Remove(_next, out message))
                {
                    _newestOrdered = _next++;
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
            if (_held.Count > 0) _next = _held.Keys.MinBy(number => ReceivedNumbers.Distance(_next, number));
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
}
