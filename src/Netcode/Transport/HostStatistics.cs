/*
 * Keeps running totals of datagrams and bytes, and the time of the latest datagram, for each
 * direction. Several threads may count at once without a lock, since sums grow by interlocked
 * steps. Each number is read whole, but the numbers are not read together: a new byte total may
 * stand beside an old count.
 */
namespace Corvane.Netcode.Transport;

/// <summary>What went through a host's socket. Ticks are <see cref="Host.Ticks"/> of the latest datagram.</summary>
public class HostStatistics
{
    private long _socketSendTicks;
    private long _socketSendBytes;
    private long _socketSendCount;
    private long _socketReceiveTicks;
    private long _socketReceiveBytes;
    private long _socketReceiveCount;

    public long SocketSendTicks => Volatile.Read(ref _socketSendTicks);
    public long SocketSendBytes => Volatile.Read(ref _socketSendBytes);
    public long SocketSendCount => Volatile.Read(ref _socketSendCount);
    public long SocketReceiveTicks => Volatile.Read(ref _socketReceiveTicks);
    public long SocketReceiveBytes => Volatile.Read(ref _socketReceiveBytes);
    public long SocketReceiveCount => Volatile.Read(ref _socketReceiveCount);

    /// <summary>
    /// Clears one field after another. A datagram counted meanwhile may leave a count of 1 beside 0
    /// bytes.
    /// </summary>
    public void Reset()
    {
        Volatile.Write(ref _socketSendTicks, 0);
        Volatile.Write(ref _socketSendBytes, 0);
        Volatile.Write(ref _socketSendCount, 0);
        Volatile.Write(ref _socketReceiveTicks, 0);
        Volatile.Write(ref _socketReceiveBytes, 0);
        Volatile.Write(ref _socketReceiveCount, 0);
    }

    internal void CountSent(int bytes, long ticks)
    {
        // The last writer wins, so of two threads at once the slightly older time may stay.
        Volatile.Write(ref _socketSendTicks, ticks);
        Interlocked.Add(ref _socketSendBytes, bytes);
        Interlocked.Increment(ref _socketSendCount);
    }

    internal void CountReceived(int bytes, long ticks)
    {
        Volatile.Write(ref _socketReceiveTicks, ticks);
        Interlocked.Add(ref _socketReceiveBytes, bytes);
        Interlocked.Increment(ref _socketReceiveCount);
    }
}
