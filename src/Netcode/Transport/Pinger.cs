namespace Corvane.Netcode.Transport;

/// <summary>Keeps a connection alive and measured: one ping after the other, each a pause after the last was answered.</summary>
internal sealed class Pinger(Peer peer)
{
    private long _next = Alarm.Never;
    private long _firstPing;
    private long _silenceEnd = Alarm.Never;

    public void Start() => Schedule(peer.Config.ConnectDelay);

    /// <summary>
    /// For the side that accepted. A request may carry anybody's address, so nothing more is sent there before a message has come; when
    /// none does, the connection ends as late as unanswered pings would end it.
    /// </summary>
    public void StartAfterFirstMessage()
    {
        _firstPing = Alarm.Now + Alarm.Milliseconds(peer.Config.ConnectDelay);
        var end = _firstPing + Alarm.Milliseconds(peer.Config.ResendCount * peer.Config.ResendDelayMax);
        Interlocked.Exchange(ref _silenceEnd, end);
        peer.Alarm.SetBy(end);
    }

    public void OnMessage()
    {
        if (Volatile.Read(ref _silenceEnd) == Alarm.Never || Interlocked.Exchange(ref _silenceEnd, Alarm.Never) == Alarm.Never) return;

        Interlocked.Exchange(ref _next, _firstPing);
        peer.Alarm.SetBy(_firstPing);
    }

    public void OnAnswer() => Schedule(peer.Config.PingDelay);

    /// <summary>The next ping leaves now, if none is on its way.</summary>
    public void PingNow()
    {
        if (Volatile.Read(ref _next) != Alarm.Never) Schedule(0);
    }

    /// <summary>Sends a ping that is due and tells when to look again.</summary>
    public long PingDue(long now)
    {
        var silenceEnd = Volatile.Read(ref _silenceEnd);
        if (silenceEnd <= now) peer.End(DisconnectReason.Timeout);
        if (silenceEnd != Alarm.Never) return silenceEnd > now ? silenceEnd : Alarm.Never;

        var next = peer.Connected ? Volatile.Read(ref _next) : Alarm.Never;
        if (next > now) return next;

        Volatile.Write(ref _next, Alarm.Never);
        peer.SendControl(MessageType.Ping, Peer.ChannelPinger, MessageFlags.Timed, null, null);
        return Alarm.Never;
    }

    private void Schedule(int delay)
    {
        var next = Alarm.Now + Alarm.Milliseconds(delay);
        Interlocked.Exchange(ref _next, next);
        peer.Alarm.SetBy(next);
    }
}
