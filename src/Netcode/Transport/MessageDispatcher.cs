/*
 * Receive parses each message, gathers acknowledgements in the arrival and settles them before it
 * sorts a message of another type. Sort asks the message's channel for a verdict and delivers the
 * payload, holds a copy until the gap before it closes, or drops it. Held messages leave through
 * DeliverHeld, either when a later message closes the gap or when ExpireDue finds that the wait
 * was too long. Ordered delivery happens under _turn.
 */
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Handles the messages of a connection: drops copies, keeps order, and hands the rest to the listener.</summary>
internal sealed class MessageDispatcher(Peer peer)
{
    private readonly ChannelTable<IncomingChannel> _channels = new();

    // Ordered messages reach the listener one at a time. The listener may dispose the peer meanwhile, so
    // disposing never takes this lock.
    private readonly Lock _turn = new();
    /// <summary>
    /// Sum of the lengths of held buffers, not of their payloads. It changes only through
    /// Interlocked, because ExpireDue reads it without the lock.
    /// </summary>
    private long _heldBytes;

    private long LongestWait => Alarm.Milliseconds(peer.Config.OrderedDelayTimeout);

    public void Receive(ArraySegment<byte> message, ref Arrival arrival)
    {
        var payload = MessageReader.Read(message, peer.Remote, peer.Clock, arrival, out var info);
        arrival.Counts.Total++;
        arrival.Counts.Bytes += message.Count;
        if (info.Reliable) arrival.Counts.Reliable++;

        if (info.Type == MessageType.Acknowledge)
        {
            OnAcknowledge(info, ref arrival);
            return;
        }

        SettleAcknowledges(ref arrival);
        if (info.Channel > peer.Config.HighestChannel)
            throw new FormatException($"Message from {peer.Remote} on channel {info.Channel}, which is above {peer.Config.HighestChannel}");

        // Only ordered messages of the application are judged under the lock. Sort may enter it
        // again for held messages, which Lock permits on the same thread.
        if (info.Type != MessageType.Custom || !info.Ordered) Sort(payload, info, ref arrival);
        else lock (_turn) Sort(payload, info, ref arrival);
    }

    /// <summary>Together they take the sender's lock once. One by one they would fight a busy sender for it.</summary>
    public void SettleAcknowledges(ref Arrival arrival)
    {
        var waiting = arrival.Acknowledges[..arrival.AcknowledgeCount];
        arrival.AcknowledgeCount = 0;
        while (!waiting.IsEmpty)
        {
            // Settles some entries from the front and returns how many; the watcher belongs to the
            // last of them. With 5 waiting and 3 settled, it hears of index 2 and the loop goes on
            // with the other 2.
            var settled = peer.Reliables.Acknowledge(waiting, out var watcher);
            try
            {
                watcher?.OnAcknowledge(peer, waiting[settled - 1]);
            }
            catch (Exception error)
            {
                peer.Report(error);
            }

            waiting = waiting[settled..];
        }
    }

    /// <summary>Stops waiting for messages that never came, and tells when to look again.</summary>
    public long ExpireDue(long now)
    {
        var next = Alarm.Never;
        if (Volatile.Read(ref _heldBytes) == 0) return next;

        foreach (var channel in _channels.All)
        {
            if (channel?.HeldSince() is not { } since) continue;

            // The channel was looked at without the lock, so SkipGap checks the wait again.
            if (since + LongestWait <= now) peer.Tell(channel, static (peer, late) => peer.MessageDispatcher.SkipGap(late));
            // Looks again 10 ms from now at the earliest. In milliseconds, with a wait of 200,
            // held since 1000 and now 1195, that gives 1205, not 1200.
            next = Math.Min(next, Math.Max(since + LongestWait, now + Alarm.Milliseconds(10)));
        }

        return next;
    }

    private void OnAcknowledge(in MessageReceived info, ref Arrival arrival)
    {
        arrival.Counts.Acknowledge++;
        arrival.Acknowledges[arrival.AcknowledgeCount++] = info;
        // Emptied as soon as it is full, so the next acknowledgement has a place.
        if (arrival.AcknowledgeCount == arrival.Acknowledges.Length) SettleAcknowledges(ref arrival);
    }

    private void Sort(ArraySegment<byte> payload, in MessageReceived info, ref Arrival arrival)
    {
        var channel = _channels[info.Channel];
        var verdict = channel.Judge(info, peer.Config, out var lost);
        arrival.Counts.Lost += lost;
        if (verdict == Verdict.Duplicate) arrival.Counts.Duplicated++;

        // Pings and reliable disconnects take effect whatever the verdict; only application
        // messages depend on it.
        if (info.Type == MessageType.Ping) arrival.Counts.Ping++;
        else if (info.Type == MessageType.Disconnect && info.Reliable) peer.OnRemoteDisconnect(payload);
        else if (info.Type == MessageType.Custom && verdict == Verdict.Deliver) Deliver(payload, info, arrival.Reader);
        else if (info.Type == MessageType.Custom && verdict == Verdict.Hold) Hold(channel, payload, info, arrival.Now);

        // This message may have closed the gap, or Hold may have skipped it.
        if (channel.IsHolding) lock (_turn) DeliverHeld(channel);
    }

    private void Deliver(ArraySegment<byte> payload, in MessageReceived info, Reader reader)
    {
        reader.Open(payload);
        peer.Listener?.OnPeerReceive(peer, reader, info);
    }

    private void Hold(IncomingChannel channel, ArraySegment<byte> payload, in MessageReceived info, long now)
    {
        // The held message outlives this call, so it needs its own bytes. The payload's length is
        // kept beside the buffer, which may be longer.
        var copy = peer.Host.Allocator.CreateMessage(payload.Count);
        payload.CopyTo(copy);
        channel.Hold(info.Sequence!.Value, new HeldMessage(copy, payload.Count, info, now));

        // Memory ends some time: rather out of order than out of bounds.
        if (Interlocked.Add(ref _heldBytes, copy.Length) > peer.Host.Allocator.MaxLength) channel.SkipGap();
        peer.Alarm.SetBy(now + LongestWait);
    }

    private void SkipGap(IncomingChannel channel)
    {
        lock (_turn)
        {
            // When nothing is held, HeldSince is null and the comparison false, so this returns.
            // Turned round to >, it would be false as well and the skip would go ahead.
            if (!(channel.HeldSince() + LongestWait <= Alarm.Now)) return;

            channel.SkipGap();
            DeliverHeld(channel);
        }
    }

    /// <summary>
    /// Callers hold _turn. A listener's exception fails the peer, but the loop goes on and both
    /// reader and buffer go back.
    /// </summary>
    private void DeliverHeld(IncomingChannel channel)
    {
        while (channel.TryTakeNext(out var message))
        {
            byte[]? buffer = message.Buffer;
            Interlocked.Add(ref _heldBytes, -buffer.Length);
            var reader = peer.Host.RentReader();
            try
            {
                Deliver(new ArraySegment<byte>(buffer, 0, message.Length), message.Info, reader);
            }
            catch (Exception error)
            {
                peer.Fail(error);
            }
            finally
            {
                peer.Host.ReturnReader(reader);
                peer.Host.Allocator.ReturnMessage(ref buffer);
            }
        }
    }
}
