namespace Corvane.Netcode.Transport;

/// <summary>
/// How long the way to the other side is and how far its clock is from ours, both in milliseconds, learnt from answered pings.
/// </summary>
internal sealed class RemoteClock(Peer peer)
{
    private const double Wrap = ushort.MaxValue + 1;

    private readonly object _lock = new();
    private double _average;
    private double _seconds;
    private long _lastSample;
    private int _last;
    private int _rtt;

    /// <summary>On one machine the way there and back is 0 even when it is known.</summary>
    public bool IsMeasured => Volatile.Read(ref _lastSample) != 0;

    public ushort RTT => (ushort)Volatile.Read(ref _rtt);
    public ushort DeltaLast => (ushort)Volatile.Read(ref _last);
    public double DeltaAverage => Volatile.Read(ref _average);

    /// <summary>Places a remote time of 16 bits on our clock, at the point nearest to now.</summary>
    public HostTimestamp WhenCreated(ushort? created, long received)
    {
        if (created == null || !IsMeasured)
            return new HostTimestamp(received - Alarm.Milliseconds(RTT / 2));

        var now = new HostTimestamp(received).GetTicks(1000);
        var behind = (short)(now - (created.Value + (long)DeltaAverage));
        return HostTimestamp.FromTicks(now - behind, 1000);
    }

    /// <param name="answer">Its two times tell how long the answer waited over there.</param>
    public void OnPingAnswered(HostTimestamp sent, in MessageReceived answer)
    {
        if (answer.TicksTimestamp == null || answer.TicksSent == null) return;

        var now = Host.Ticks;
        var elapsed = (Host.Now - sent).GetTicks(1000);
        var rtt = (int)elapsed - (ushort)(answer.TicksSent.Value - answer.TicksTimestamp.Value);
        if (elapsed is < 0 or >= ushort.MaxValue || rtt < -1) return;

        rtt = Math.Max(rtt, 0);   // both times are cut to milliseconds, which on one machine is more than the way takes
        AddSample(now, rtt, (ushort)(now - (answer.TicksSent.Value + rtt / 2)));
        peer.Listener?.OnPeerUpdateRTT(peer, (ushort)rtt);
    }

    /// <summary>The first sample counts alone; the weight of the past grows from there to the stability that is set.</summary>
    private void AddSample(long now, int rtt, ushort delta)
    {
        lock (_lock)
        {
            _seconds += Math.Min((now - _lastSample) / 1000f, 1f);
            var past = Math.Min(_seconds < 1 ? 0 : 1 - 1 / _seconds, Math.Max(peer.Config.TimeStability, 0));

            // The difference wraps around, and for two games on one machine it lies right at the seam.
            var change = Math.IEEERemainder(delta - _average, Wrap);
            Volatile.Write(ref _average, (_average + change * (1 - past) + Wrap) % Wrap);
            Volatile.Write(ref _last, delta);
            Volatile.Write(ref _rtt, rtt);
            Volatile.Write(ref _lastSample, now);
        }
    }
}
