namespace Corvane.Netcode.Transport;

/// <summary>
/// Gathers the messages of a connection for a moment, so that they share datagrams. They leave when no message has
/// joined them for <see cref="PeerConfig.SendPause"/>, as long after a datagram was full, and after
/// <see cref="PeerConfig.SendDelay"/> at the latest. After a silence the first does not wait: what is sent in the same instant still joins
/// it while the thread of the alarms wakes.
/// </summary>
internal sealed class Outbox(Peer peer)
{
    // So many acknowledgements are worth a datagram of their own; the other side may wait for them to send more.
    private const int ManyAcknowledges = 16;

    private const int MostFullBatches = 32;

    // Taken in this order. Messages are added under the second alone, so nobody waits for the socket.
    private readonly Lock _wire = new();
    private readonly Lock _gate = new();

    private List<Batch> _waiting = [];
    private List<Batch> _leaving = [];
    private int _unsent;   // batches in both lists
    private int _acknowledges;
    private long _commonTime;   // of the messages that wait; 0 while each needs its own
    private long _deadline;
    private long _lastMessage;
    private long _leavesAt = Alarm.Never;
    private bool _disposed;

    /// <summary>
    /// The present, for the next message. Reading the clock takes as long as the rest of adding one, so those that cannot change any more
    /// when their datagrams leave share a time.
    /// </summary>
    public long Now => Volatile.Read(ref _commonTime) is not 0 and var time ? time : Alarm.Now;

    public void Add(ReadOnlySpan<byte> message, byte attempt, SendWatcher? watcher, long now)
    {
        lock (_gate)
        {
            if (_disposed) return;

            var batch = BatchFor(message.Length, now);
            batch.Add(message);
            if (watcher != null) batch.Watch(watcher, attempt);
            peer.Statistics.CountSentMessage(message[0], attempt, message.Length);
            if (IsFirstAfterPause(now)) _leavesAt = Math.Min(_leavesAt, now);
            else ScheduleFlush(now);
            _lastMessage = _commonTime == 0 ? now : _deadline;
        }

        peer.Alarm.SetBy(Volatile.Read(ref _leavesAt));
    }

    /// <summary>Whoever fills datagrams faster than they leave has to help.</summary>
    public void FlushOverfull()
    {
        if (_waiting.Count > MostFullBatches) Flush();
    }

    /// <summary>
    /// Acknowledges all reliable messages of a packet. That can wait a little: the time that it does is not counted into the way there and
    /// back.
    /// </summary>
    public void Acknowledge(PackedMessages messages, long now)
    {
        lock (_gate)
        {
            if (_disposed) return;

            try
            {
                Span<byte> answer = stackalloc byte[AcknowledgeMessage.Length];
                AcknowledgeMessage.Begin(answer, new HostTimestamp(now));
                foreach (var message in messages)
                    if (AcknowledgeMessage.TryComplete(answer, message, out var attempt)) AddAcknowledge(answer, attempt, now);
            }
            catch (FormatException)
            {
                // Whoever reads the messages next finds the same fault and reports it.
            }

            if (_acknowledges >= ManyAcknowledges) ScheduleFlush(now);
            else if (_leavesAt == Alarm.Never && _waiting.Count > 0) _leavesAt = _deadline;
        }

        peer.Alarm.SetBy(Volatile.Read(ref _leavesAt));
    }

    /// <summary>Sends what is due and tells when the rest will be.</summary>
    public long FlushDue(long now)
    {
        if (now >= Volatile.Read(ref _leavesAt)) Flush();
        return Volatile.Read(ref _leavesAt);
    }

    /// <summary>Sends all that waits, now. What another thread is about to send has left, too, when this returns.</summary>
    public void Flush()
    {
        // A server flushes everybody after each round, and most have nothing of their own in it.
        if (Volatile.Read(ref _unsent) == 0) return;

        lock (_wire)
        {
            lock (_gate)
            {
                if (_disposed) return;

                (_waiting, _leaving) = (_leaving, _waiting);
                _acknowledges = 0;
                _leavesAt = Alarm.Never;
                Volatile.Write(ref _commonTime, 0);
            }

            foreach (var batch in _leaving) Send(batch);
            Interlocked.Add(ref _unsent, -_leaving.Count);
            _leaving.Clear();
        }
    }

    /// <summary>Sends the body of a <see cref="SharedPacket"/> now, past all that waits.</summary>
    public void SendPacked(ArraySegment<byte> body, PacketFlags flags, int messages, int bytes)
    {
        try
        {
            lock (_gate) peer.Statistics.CountSentPlainMessages(messages, bytes);
            peer.Wire.SendPacked(body, flags);
        }
        catch (Exception error)
        {
            peer.Fail(error);
        }
    }

    /// <summary>Sends a rented batch now, past all that waits.</summary>
    public void SendBatch(Batch batch)
    {
        lock (_gate) peer.Statistics.CountSentPlainMessages(batch.Count, batch.MessageBytes);
        Send(batch);
    }

    public void Dispose()
    {
        lock (_gate)
        {
            _disposed = true;
            _leavesAt = Alarm.Never;
            foreach (var batch in _waiting) peer.Host.ReturnBatch(batch);
            _waiting.Clear();
        }
    }

    private void Send(Batch batch)
    {
        try
        {
            batch.NotifyWatchers(peer);
            peer.Wire.Send(batch.Body, batch.Count, batch.IsTimed);
        }
        catch (Exception error)
        {
            peer.Fail(error);
        }
        finally
        {
            peer.Host.ReturnBatch(batch);
        }
    }

    private void AddAcknowledge(ReadOnlySpan<byte> answer, byte attempt, long now)
    {
        BatchFor(answer.Length, now).Add(answer);
        peer.Statistics.CountSentMessage(answer[0], attempt, answer.Length);
        _acknowledges++;
    }

    private Batch BatchFor(int length, long now)
    {
        if (_waiting.Count > 0 && _waiting[^1].HasRoom(length, peer.Wire.Room)) return _waiting[^1];

        if (_waiting.Count == 0) _deadline = now + Alarm.Milliseconds(peer.Config.SendDelay);
        else if (_waiting.Count == 1) _deadline = Math.Min(_deadline, now + Alarm.Milliseconds(peer.Config.SendPause));
        if (_waiting.Count == 1 || !HasPause) Volatile.Write(ref _commonTime, now);

        var batch = peer.Host.RentBatch();
        _waiting.Add(batch);
        Interlocked.Increment(ref _unsent);
        return batch;
    }

    /// <summary>Without a pause messages wait for a flush, or for the longest delay.</summary>
    private bool HasPause => peer.Config.SendPause < peer.Config.SendDelay;

    private bool IsFirstAfterPause(long now) =>
        HasPause && now - _lastMessage > Alarm.Milliseconds(peer.Config.SendPause);

    /// <summary>Waits a little for more to come. What should have left already does not wait again.</summary>
    private void ScheduleFlush(long now)
    {
        if (now < _leavesAt) _leavesAt = Math.Min(_deadline, now + Alarm.Milliseconds(peer.Config.SendPause));
    }
}
