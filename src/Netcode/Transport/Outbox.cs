using System.Buffers.Binary;

namespace Corvane.Netcode.Transport;

/// <summary>
/// Gathers the messages of a connection for a moment, so that they share datagrams. A datagram leaves when it is
/// full, when no message has joined it for <see cref="PeerConfig.SendPause"/>, or after <see cref="PeerConfig.SendDelay"/>.
/// </summary>
internal sealed class Outbox(Peer peer)
{
    private const int AcknowledgeLength = 6;

    // So many acknowledgements are worth a datagram of their own; the other side may wait for them to send more.
    private const int ManyAcknowledges = 16;

    // Taken in this order. Messages are added under the first alone, so nobody waits for the socket.
    private readonly Lock _wire = new();
    private readonly Lock _gate = new();

    private Batch _open = new(peer.Host.Allocator);
    private Batch _leaving = new(peer.Host.Allocator);
    private int _acknowledges;
    private long _openedAt;
    private long _leavesAt;
    private bool _disposed;

    public void Add(Outgoing message)
    {
        while (!TryAdd(message)) Flush();
        peer.Alarm.SetBy(_leavesAt);
    }

    /// <summary>Acknowledgements can wait: the time that they do is not counted into the way there and back.</summary>
    public void AddAcknowledge(byte channel, ushort sequence, byte attempt)
    {
        Span<byte> message = stackalloc byte[AcknowledgeLength];
        message[0] = (byte)MessageType.Acknowledge | (byte)(MessageFlags.Timed | MessageFlags.Sequenced | MessageFlags.Channeled);
        BinaryPrimitives.WriteUInt16LittleEndian(message[1..], (ushort)Host.Ticks);
        BinaryPrimitives.WriteUInt16LittleEndian(message[3..], sequence);
        message[5] = channel;

        while (!TryAddAcknowledge(message, attempt)) Flush();
        peer.Alarm.SetBy(_leavesAt);
    }

    /// <summary>Sends what is due and tells when the rest will be.</summary>
    public long FlushDue(long now)
    {
        if (now >= Volatile.Read(ref _leavesAt)) Flush();
        return Volatile.Read(ref _leavesAt);
    }

    /// <summary>Sends all that waits, now.</summary>
    public void Flush()
    {
        lock (_wire)
        {
            lock (_gate)
            {
                if (_open.Count == 0 || _disposed) return;

                (_open, _leaving) = (_leaving, _open);
                (_acknowledges, _leavesAt) = (0, Alarm.Never);
            }

            ReleaseWatched();
            try
            {
                peer.Wire.Send(_leaving.Body, _leaving.Count, _leaving.IsTimed);
            }
            catch (Exception error)
            {
                peer.Fail(error);
            }
            finally
            {
                _leaving.Clear();
            }
        }
    }

    public void Dispose()
    {
        lock (_gate)
        {
            _disposed = true;
            _leavesAt = Alarm.Never;
            foreach (var message in _open.Watched) message.RemoveUser();
            _open.Clear();
        }
    }

    private bool TryAdd(Outgoing message)
    {
        lock (_gate)
        {
            if (_disposed) return true;
            if (!_open.HasRoom(message.Length, peer.Wire.Room)) return false;

            _open.Add(message.Bytes, (message.Flags & MessageFlags.Timed) != 0);
            peer.Statistics.CountSentMessage(message.Type, message.Flags, message.Attempt, message.Length);
            if (message.Listener != null || message.Type == MessageType.Ping)
            {
                message.AddUser();
                _open.Watched.Add(message);
            }

            ScheduleSoon();
            return true;
        }
    }

    private bool TryAddAcknowledge(ReadOnlySpan<byte> message, byte attempt)
    {
        lock (_gate)
        {
            if (_disposed) return true;
            if (!_open.HasRoom(message.Length, peer.Wire.Room)) return false;

            _open.Add(message, isTimed: true);
            peer.Statistics.CountSentMessage(MessageType.Acknowledge, MessageFlags.None, attempt, message.Length);
            if (++_acknowledges >= ManyAcknowledges) ScheduleSoon();
            else if (_open.Count == 1) Schedule(peer.Config.SendDelay);
            return true;
        }
    }

    private void Schedule(int delay)
    {
        _openedAt = Alarm.Now;
        _leavesAt = _openedAt + Alarm.Milliseconds(delay);
    }

    /// <summary>A message that is added now may leave when the next ones keep it waiting.</summary>
    private void ScheduleSoon()
    {
        var config = peer.Config;
        if (_open.Count == 1) Schedule(config.SendDelay);
        if (config.SendPause >= config.SendDelay) return;

        _leavesAt = Math.Min(_openedAt + Alarm.Milliseconds(config.SendDelay), Alarm.Now + Alarm.Milliseconds(config.SendPause));
    }

    /// <summary>Notes the time for those who want to know it, and lets a pool thread tell the listeners.</summary>
    private void ReleaseWatched()
    {
        if (_leaving.Watched.Count == 0) return;

        var now = Host.Now;
        foreach (var message in _leaving.Watched)
        {
            message.OnRelease(now);
            if (message.Listener == null) message.RemoveUser();
            else peer.Tell(message, TellReleased);
        }
    }

    private static void TellReleased(Peer peer, Outgoing message)
    {
        message.Listener!.OnMessageSend(peer, message.Describe());
        message.RemoveUser();
    }
}
