namespace Corvane.Netcode.Transport;

/// <summary>Numbers the messages that leave on one channel.</summary>
internal sealed class SendSequence
{
    private int _last;
    private int _inARowWithout;
    private bool _hasOrdered;

    /// <summary>Every message takes a number. True when it has to carry it.</summary>
    public bool Take(MessageFlags flags, int unsequencedMax, out ushort number)
    {
        number = (ushort)Interlocked.Increment(ref _last);

        // The other side cannot tell a message without its number from a lost one. Once order matters,
        // it would hold back what follows, so all of them carry it.
        if ((flags & MessageFlags.Ordered) != 0) _hasOrdered = true;
        var always = (flags & (MessageFlags.Reliable | MessageFlags.Ordered | MessageFlags.Unique)) != 0;
        if (!always && !_hasOrdered && Interlocked.Increment(ref _inARowWithout) <= unsequencedMax) return false;

        _inARowWithout = 0;
        return true;
    }

    /// <summary>Takes the numbers of plain messages that leave without them. False where all have to carry theirs.</summary>
    public bool TrySkip(int count)
    {
        if (_hasOrdered) return false;

        Interlocked.Add(ref _last, count);
        Interlocked.Add(ref _inARowWithout, count);
        return true;
    }
}
