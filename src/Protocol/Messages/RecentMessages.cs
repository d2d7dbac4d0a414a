using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Core;

/// <summary>Knows a message again that comes by two ways or back to its sender, however often it was passed on.</summary>
public sealed class RecentMessages
{
    // Hops and their limit are not part of what a message says.
    private const int FirstCounted = 2;

    private readonly Lock _lock = new();
    private readonly HashSet<Fingerprint> _known = [];
    private readonly Queue<(HostTimestamp Time, Fingerprint Message)> _inOrder = [];

    /// <summary>For how many milliseconds a message is remembered.</summary>
    public int Timeout { get; set; } = 2000;

    /// <summary>False when the message was added before and is still remembered.</summary>
    /// <param name="message">All its bytes, from the header on.</param>
    public bool TryAdd(ReadOnlySpan<byte> message, HostTimestamp now)
    {
        var counted = message[FirstCounted..];
        var fingerprint = new Fingerprint(
            counted.Length, BitConverter.ToUInt16(counted), BitConverter.ToUInt32(counted[2..]), CRC32.Compute(counted));
        lock (_lock)
        {
            Forget(now - HostTimespan.FromMilliseconds(Timeout));
            if (!_known.Add(fingerprint)) return false;

            _inOrder.Enqueue((now, fingerprint));
            return true;
        }
    }

    public void Clear()
    {
        lock (_lock)
        {
            _known.Clear();
            _inOrder.Clear();
        }
    }

    private void Forget(HostTimestamp before)
    {
        while (_inOrder.TryPeek(out var oldest) && oldest.Time <= before) _known.Remove(_inOrder.Dequeue().Message);
    }

    private readonly record struct Fingerprint(int Length, ushort Sequence, uint NetworkID, uint Checksum);
}
