namespace Corvane.Netcode.Transport;

/// <summary>Keeps a connection alive and measured: one ping after the other, each a pause after the last was answered.</summary>
internal sealed class Pinger(Peer peer)
{
    private long _next = Alarm.Never;

    public void Start() => Schedule(peer.Config.ConnectDelay);

    public void OnAnswer() => Schedule(peer.Config.PingDelay);

    /// <summary>The next ping leaves now, if none is on its way.</summary>
    public void Hurry()
    {
        if (Volatile.Read(ref _next) != Alarm.Never) Schedule(0);
    }

    /// <summary>Sends a ping that is due and tells when to look again.</summary>
    public long PingDue(long now)
    {
        var next = peer.Connected ? Volatile.Read(ref _next) : Alarm.Never;
        if (next > now) return next;

        Volatile.Write(ref _next, Alarm.Never);
        peer.SendControl(MessageType.Ping, MessageFlags.Timed, null, null);
        return Alarm.Never;
    }

    private void Schedule(int delay)
    {
        var next = Alarm.Now + Alarm.Milliseconds(delay);
        Volatile.Write(ref _next, next);
        peer.Alarm.SetBy(next);
    }
}
