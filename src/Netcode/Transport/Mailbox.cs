/*
 * Takes the single messages of a connection. An acknowledgement settles the sent message it names;
 * any other message is noted on its channel, acknowledged if reliable, and, if it is the
 * application's, delivered, dropped or copied and held. Ordered messages are judged and delivered
 * under one lock for all channels. Held ones come out when a later arrival fills the gap, or when
 * ExpireDue finds them overdue and has SkipGap give the gap up.
 */
namespace Corvane.Netcode.Transport;

/// <summary>Handles the messages of a connection: acknowledges, drops copies, keeps order, and hands the rest to the listener.</summary>
internal sealed class Mailbox(Peer peer)
{
    private readonly IncomingChannel?[] _channels = new IncomingChannel?[256];

    // Ordered messages reach the listener one at a time. The listener may dispose the peer meanwhile, so
    // disposing never takes this lock.
    private readonly Lock _turn = new();
    /// <summary>
    /// Counts whole buffers, not payloads. Hold adds the same length that DeliverHeld takes off, so
    /// zero means that nothing is held.
    /// </summary>
    private long _heldBytes;

    private PeerConfig Config => peer.Config;
    /// <summary>
    /// If either setting is zero or less, reliable ordered messages go out as they come, gaps or
    /// not.
    /// </summary>
    private bool HoldsBack => Config.OrderedDelayMax > 0 && Config.OrderedDelayTimeout > 0;
    private long LongestWait => Alarm.Milliseconds(Config.OrderedDelayTimeout);

    public void Receive(ArraySegment<byte> message, ushort? sent)
    {
        var payload = MessageReader.Read(message, peer.Remote, sent, peer.Clock, out var info);
        peer.Statistics.CountReceivedMessage(info.Type, info.Flags, message.Count);
        peer.OnMessage();

        // The lock covers judging and delivering together. Otherwise a thread with message 6 could
        // overtake one that was just about to deliver 5.
        if (info.Type == MessageType.Acknowledge) OnAcknowledge(info);
        else if (info.Type != MessageType.Custom || !info.Ordered) Receive(payload, info);
        else lock (_turn) Receive(payload, info);
    }

    /// <summary>Stops waiting for messages that never came, and tells when to look again.</summary>
    public long ExpireDue(long now)
    {
        var next = Alarm.Never;
        if (Volatile.Read(ref _heldBytes) == 0) return next;

        foreach (var channel in _channels)
        {
            if (channel?.HeldSince() is not { } since) continue;

            if (since + LongestWait <= now) peer.Tell(channel, static (peer, late) => peer.Mailbox.SkipGap(late));
            // Held since 1000 with a wait of 300, a channel asks for a look at 1300. Once that has
            // passed, the next look is 10 milliseconds from now; without this floor the answer
            // would lie in the past until the gap is skipped.
            next = Math.Min(next, Math.Max(since + LongestWait, now + Alarm.Milliseconds(10)));
        }

        return next;
    }

    private void OnAcknowledge(in MessageReceived info)
    {
        var message = peer.Unanswered.Acknowledge(info.Channel, info.Sequence!.Value);
        if (message == null) return;

        try
        {
            message.Finished?.TrySetResult();
            if (message.Type == MessageType.Ping) peer.OnPingAnswered(message, info);
            message.Listener?.OnMessageAcknowledge(peer, message.Describe());
        }
        finally
        {
            // Has to happen even when the listener throws.
            message.RemoveUser();
        }
    }

    private void Receive(ArraySegment<byte> payload, in MessageReceived info)
    {
        var channel = ChannelOf(info.Channel);
        var isNew = channel.Arrive(info.Sequence, out var lost);
        peer.Statistics.CountLost(lost);
        // Copies are acknowledged as well: the sender repeats a message until it hears of it, and
        // the first answer may have been lost.
        if (info.Reliable) peer.Outbox.AddAcknowledge(info.Channel, info.Sequence!.Value, info.Attempt);

        if (info.Type == MessageType.Disconnect && info.Reliable) peer.OnRemoteDisconnect(payload);
        if (info.Type == MessageType.Custom) Sort(channel, payload, info, isNew);
        // A message of any type may fill the gap. A thread that came in with an ordered message
        // has the lock already and may enter it again.
        if (channel.IsHolding) lock (_turn) DeliverHeld(channel);
    }

    private void Sort(IncomingChannel channel, ArraySegment<byte> payload, in MessageReceived info, bool isNew)
    {
        if (!isNew && IsDeliveredOnce(info))
        {
            peer.Statistics.CountDuplicate();
            return;
        }

        // After 3, an unreliable 5 is delivered at once and a late 4 is dropped, while a reliable
        // 5 waits for 4 if holding back is on.
        if (!info.Ordered) Deliver(payload, info);
        else if (!info.Reliable && !channel.IsNewest(info.Sequence!.Value)) return;
        else if (!info.Reliable || !HoldsBack || channel.IsTurnOf(info.Sequence!.Value)) Deliver(payload, info);
        else Hold(channel, payload, info);
    }

    private bool IsDeliveredOnce(in MessageReceived info) =>
        info.Ordered && info.Reliable || info.Unique && Config.DuplicateTimeout > 0;

    /// <summary>
    /// Without a listener the message is dropped. The reader goes back even when the listener
    /// throws.
    /// </summary>
    private void Deliver(ArraySegment<byte> payload, in MessageReceived info)
    {
        if (peer.Listener is not { } listener) return;

        var reader = peer.Host.RentReader(payload);
        try
        {
            listener.OnPeerReceive(peer, reader, info);
        }
        finally
        {
            peer.Host.ReturnReader(reader);
        }
    }

    private void Hold(IncomingChannel channel, ArraySegment<byte> payload, in MessageReceived info)
    {
        // The payload is the caller's, so waiting needs a copy. It stays with the channel until
        // DeliverHeld returns it to the allocator.
        var copy = peer.Host.Allocator.CreateMessage(payload.Count);
        payload.CopyTo(copy);
        var now = Alarm.Now;
        channel.Hold(info.Sequence!.Value, new HeldMessage(copy, payload.Count, info, now));
        peer.Alarm.SetBy(now + LongestWait);

        // Memory ends some time: rather out of order than out of bounds.
        if (Interlocked.Add(ref _heldBytes, copy.Length) > peer.Host.Allocator.MaxLength) channel.SkipGap();
    }

    private void SkipGap(IncomingChannel channel)
    {
        lock (_turn)
        {
            // Looks again under the lock, as the gap may have been filled since ExpireDue saw it.
            // With nothing held the comparison with null is false, and the negation makes that a
            // return, too.
            if (!(channel.HeldSince() + LongestWait <= Alarm.Now)) return;

            channel.SkipGap();
            DeliverHeld(channel);
        }
    }

    /// <summary>
    /// The caller must hold _turn.
    /// </summary>
    private void DeliverHeld(IncomingChannel channel)
    {
        while (channel.TryTakeNext(out var message))
        {
            byte[]? buffer = message.Buffer;
            Interlocked.Add(ref _heldBytes, -buffer.Length);
            try
            {
                Deliver(new ArraySegment<byte>(buffer, 0, message.Length), message.Info);
            }
            catch (Exception error)
            {
                // The loop goes on after an error, so the messages behind this one still get their
                // turn.
                peer.Fail(error);
            }
            finally
            {
                peer.Host.Allocator.ReturnMessage(ref buffer);
            }
        }
    }

    private IncomingChannel ChannelOf(byte number)
    {
        var channel = Volatile.Read(ref _channels[number]);
        if (channel != null) return channel;

        channel = new IncomingChannel();
        // Two threads may both make a channel. Only the first is stored and both use it, so that
        // its numbers are kept in one place.
        return Interlocked.CompareExchange(ref _channels[number], channel, null) ?? channel;
    }
}
