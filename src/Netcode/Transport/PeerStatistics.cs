namespace Corvane.Netcode.Transport;

/// <summary>
/// What went over a connection. Message bytes are without packet headers, ticks are <see cref="Host.Ticks"/> of the latest datagram.
/// </summary>
public class PeerStatistics
{
    private Counts _counts;

    public long PacketReceiveTicks => Volatile.Read(ref _counts.PacketReceiveTicks);
    public long PacketReceiveBytes => Volatile.Read(ref _counts.PacketReceiveBytes);
    public long PacketReceiveCount => Volatile.Read(ref _counts.PacketReceiveCount);
    public long PacketSendTicks => Volatile.Read(ref _counts.PacketSendTicks);
    public long PacketSendBytes => Volatile.Read(ref _counts.PacketSendBytes);
    public long PacketSendCount => Volatile.Read(ref _counts.PacketSendCount);

    public long MessageReceiveBytes => Volatile.Read(ref _counts.MessageReceiveBytes);

    /// <summary>Numbers that are missing so far. Copies count as found, so it may fall below 0.</summary>
    public long MessageReceiveLost => Volatile.Read(ref _counts.MessageReceiveLost);

    public long MessageReceiveTotal => Volatile.Read(ref _counts.MessageReceiveTotal);
    public long MessageReceiveReliable => Volatile.Read(ref _counts.MessageReceiveReliable);
    public long MessageReceiveUnreliable => MessageReceiveTotal - MessageReceiveReliable;
    public long MessageReceiveDuplicated => Volatile.Read(ref _counts.MessageReceiveDuplicated);
    public long MessageReceiveAcknowledge => Volatile.Read(ref _counts.MessageReceiveAcknowledge);
    public long MessageReceivePing => Volatile.Read(ref _counts.MessageReceivePing);

    /// <summary>This and the following count every transmission of a message.</summary>
    public long MessageSendBytes => Volatile.Read(ref _counts.MessageSendBytes);

    public long MessageSendTotal => Volatile.Read(ref _counts.MessageSendTotal);
    public long MessageSendReliable => Volatile.Read(ref _counts.MessageSendReliable);
    public long MessageSendUnreliable => MessageSendTotal - MessageSendReliable;
    public long MessageSendDuplicated => Volatile.Read(ref _counts.MessageSendDuplicated);
    public long MessageSendAcknowledge => Volatile.Read(ref _counts.MessageSendAcknowledge);
    public long MessageSendPing => Volatile.Read(ref _counts.MessageSendPing);

    public void Reset() => _counts = default;

    internal void CountReceivedPacket(int bytes, long now)
    {
        Volatile.Write(ref _counts.PacketReceiveTicks, new HostTimestamp(now).GetTicks(1000));
        Interlocked.Add(ref _counts.PacketReceiveBytes, bytes);
        Interlocked.Increment(ref _counts.PacketReceiveCount);
    }

    internal void CountSentPacket(int bytes)
    {
        Volatile.Write(ref _counts.PacketSendTicks, Host.Ticks);
        Interlocked.Add(ref _counts.PacketSendBytes, bytes);
        Interlocked.Increment(ref _counts.PacketSendCount);
    }

    internal void CountSentPlainMessages(int count, int bytes)
    {
        _counts.MessageSendBytes += bytes;
        _counts.MessageSendTotal += count;
    }

    internal void CountReceivedMessages(in ReceivedCounts counts)
    {
        Interlocked.Add(ref _counts.MessageReceiveBytes, counts.Bytes);
        Interlocked.Add(ref _counts.MessageReceiveTotal, counts.Total);
        if (counts.Lost != 0) Interlocked.Add(ref _counts.MessageReceiveLost, counts.Lost);
        if (counts.Reliable > 0) Interlocked.Add(ref _counts.MessageReceiveReliable, counts.Reliable);
        if (counts.Duplicated > 0) Interlocked.Add(ref _counts.MessageReceiveDuplicated, counts.Duplicated);
        if (counts.Acknowledge > 0) Interlocked.Add(ref _counts.MessageReceiveAcknowledge, counts.Acknowledge);
        if (counts.Ping > 0) Interlocked.Add(ref _counts.MessageReceivePing, counts.Ping);
    }

    /// <summary>The caller holds the lock of the peer's outbox, so plain sums are enough.</summary>
    internal void CountSentMessage(byte header, int attempt, int bytes)
    {
        var type = (MessageType)header & MessageType.Mask;
        _counts.MessageSendBytes += bytes;
        _counts.MessageSendTotal++;
        if (((MessageFlags)header & MessageFlags.Reliable) != 0) _counts.MessageSendReliable++;
        if (attempt != 0) _counts.MessageSendDuplicated++;
        if (type == MessageType.Acknowledge) _counts.MessageSendAcknowledge++;
        if (type == MessageType.Ping) _counts.MessageSendPing++;
    }

    private struct Counts
    {
        public long PacketReceiveTicks;
        public long PacketReceiveBytes;
        public long PacketReceiveCount;
        public long PacketSendTicks;
        public long PacketSendBytes;
        public long PacketSendCount;
        public long MessageReceiveBytes;
        public long MessageReceiveLost;
        public long MessageReceiveTotal;
        public long MessageReceiveReliable;
        public long MessageReceiveDuplicated;
        public long MessageReceiveAcknowledge;
        public long MessageReceivePing;
        public long MessageSendBytes;
        public long MessageSendTotal;
        public long MessageSendReliable;
        public long MessageSendDuplicated;
        public long MessageSendAcknowledge;
        public long MessageSendPing;
    }
}
