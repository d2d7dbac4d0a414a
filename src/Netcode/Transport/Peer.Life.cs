using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

// From the first request to the last goodbye.
public partial class Peer
{
    private readonly Pinger _pinger;
    private readonly CancellationTokenSource _disposal = new();
    private int _state;
    private int _disposed;
    private byte[]? _disconnectPayload;
    private long _replaceAt = Alarm.Never;
    private Task _closing = Task.CompletedTask;

    private enum State { Connecting, Connected, Closing, Ended }

    public bool Disposed => Volatile.Read(ref _disposed) == 1;
    public bool Connected => !Disposed && Current == State.Connected;
    public bool Connecting => !Disposed && Current == State.Connecting;

    /// <summary>Whether somebody at the same address has to start anew.</summary>
    internal bool IsLeaving => Disposed || Current > State.Connected || _disconnectPayload != null;

    private State Current => (State)Volatile.Read(ref _state);

    /// <summary>Says goodbye, waits until the other side knows, and ends the connection. Gives up an attempt to connect.</summary>
    /// <param name="message">Told to the other side.</param>
    public void Disconnect(IWritable? message = null) => _ = DisconnectAsync(message);

    /// <inheritdoc cref="Disconnect"/>
    public Task DisconnectAsync(IWritable? message = null)
    {
        var arrived = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        if (Change(State.Connected, State.Closing))
            SendControl(MessageType.Disconnect, ChannelDisconnect, MessageFlags.None, message, arrived);
        else if (Change(State.Connecting, State.Closing)) arrived.SetResult();
        else return _closing;

        Handshake.StopAsking();
        return _closing = Task.Run(() => CloseAsync(arrived.Task));
    }

    /// <summary>Ends the connection at once. The other side notices when its pings stay unanswered.</summary>
    public void Dispose()
    {
        if (Interlocked.Exchange(ref _disposed, 1) == 1) return;

        if (Change(State.Connected, State.Ended) || Change(State.Connecting, State.Ended))
            Tell(DisconnectReason.Disposed, static (peer, reason) => peer.Tell(reason));
        Host.OnPeerDispose(this);
        _disposal.Cancel();
        Alarm.Stop();
        Handshake.Dispose();
        Outbox.Dispose();
        Reliables.Dispose();
        Inbox.FragmentAssembler.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Somebody at the same address wants to connect. They may have lost this connection, which then stands in
    /// their way, or their request is an old copy. A ping will tell. Poor lines lose several in a row, and any message will do.
    /// </summary>
    internal void CheckAlive()
    {
        var patience = Math.Min(8 * ResendDelay, 4 * Config.ResendDelayMax);
        Interlocked.CompareExchange(ref _replaceAt, Alarm.Now + Alarm.Milliseconds(patience), Alarm.Never);
        _pinger.PingNow();
    }

    /// <summary>Whether somebody else at the same address has waited long enough.</summary>
    internal bool IsReplaceable(long now) => now >= Volatile.Read(ref _replaceAt);

    internal void OnMessage()
    {
        if (Volatile.Read(ref _replaceAt) != Alarm.Never) Volatile.Write(ref _replaceAt, Alarm.Never);
        Handshake.OnMessage();
        _pinger.OnMessage();
    }

    internal void OnConnected(bool hasAccepted)
    {
        if (!Change(State.Connecting, State.Connected)) return;

        if (hasAccepted) _pinger.StartAfterFirstMessage();
        else _pinger.Start();

        try
        {
            Listener?.OnPeerConnect(this);
        }
        catch (Exception error)
        {
            Fail(error);
        }
    }

    internal void OnPingAnswered(in MessageSent ping, in MessageReceived answer)
    {
        _pinger.OnAnswer();
        if (ping.TimestampFirst is { } sent) Clock.OnPingAnswered(sent, answer);
    }

    internal void OnRemoteDisconnect(ReadOnlySpan<byte> message)
    {
        if (Interlocked.CompareExchange(ref _disconnectPayload, message.ToArray(), null) == null) _ = FollowAsync();
    }

    /// <summary>Somebody at the same address starts anew: what is left to say leaves now.</summary>
    internal void CloseForSuccessor()
    {
        Outbox.Flush();
        Leave();
    }

    /// <summary>The attempt to connect is over.</summary>
    internal void FailToConnect(DisconnectReason reason, Exception? error = null, ArraySegment<byte>? message = null)
    {
        if (Change(State.Connecting, State.Ended)) Tell(reason, error, message);
        Dispose();
    }

    /// <summary>Ends the connection because of an error on this side.</summary>
    internal void Fail(Exception error)
    {
        if (Change(State.Connected, State.Ended)) Tell(error, static (peer, error) => peer.Tell(DisconnectReason.Exception, error));
        else if (!Disposed) Tell(error, static (peer, error) => peer.Report(error));
        Dispose();
    }

    internal void End(DisconnectReason reason)
    {
        if (Change(State.Connected, State.Ended)) Tell(reason, static (peer, reason) => peer.Tell(reason));
        Dispose();
    }

    /// <summary>Tells the listener of an error that does not end the connection.</summary>
    internal void Report(Exception error)
    {
        try
        {
            Listener?.OnPeerException(this, error);
        }
        catch
        {
            // A listener that fails while it hears of a failure has no one left to tell.
        }
    }

    /// <summary>Calls the application on a pool thread: never from inside its own calls, and never from the thread of the alarms.</summary>
    internal void Tell<T>(T about, Action<Peer, T> tell) =>
        ThreadPool.UnsafeQueueUserWorkItem(static call =>
        {
            try
            {
                call.tell(call.peer, call.about);
            }
            catch (Exception error)
            {
                call.peer.Report(error);
            }
        }, (peer: this, about, tell), preferLocal: false);

    private void Tell(DisconnectReason reason, Exception? error = null, ArraySegment<byte>? message = null)
    {
        using var reader = message == null ? null : new Reader(message.Value);
        try
        {
            Listener?.OnPeerDisconnect(this, reader, reason, error);
        }
        catch (Exception failure)
        {
            Report(failure);
        }
    }

    private async Task CloseAsync(Task goodbye)
    {
        try
        {
            await goodbye.WaitAsync(_disposal.Token);
            await Task.Delay(Math.Max(Config.DisconnectDelay, 0), _disposal.Token);
            Outbox.Flush();
        }
        catch (OperationCanceledException)
        {
            // Disposed meanwhile, or the other side never answered: that is the end as well.
        }

        Tell(DisconnectReason.Disconnected);
        Dispose();
    }

    /// <summary>The other side closed the connection. It stays for a moment, so that the other side hears that we know.</summary>
    private async Task FollowAsync()
    {
        try
        {
            await Task.Delay(Math.Max(Config.DisconnectDelay, 0), _disposal.Token);
            Outbox.Flush();
        }
        catch (OperationCanceledException)
        {
            // Disposed meanwhile, which was told already.
        }

        Leave();
    }

    private void Leave()
    {
        if (_disconnectPayload != null && Change(State.Connected, State.Ended))
            Tell(_disconnectPayload, static (peer, words) => peer.Tell(DisconnectReason.Terminated, null, words));
        Dispose();
    }

    private bool Change(State from, State to) => Interlocked.CompareExchange(ref _state, (int)to, (int)from) == (int)from;

    /// <summary>Does what is due and answers when there is more.</summary>
    private long OnAlarm(long now)
    {
        if (Disposed) return Alarm.Never;

        try
        {
            var next = Math.Min(_pinger.PingDue(now), Reliables.ResendDue(now));
            next = Math.Min(next, Math.Min(MessageDispatcher.ExpireDue(now), Inbox.FragmentAssembler.ExpireDue(now)));
            return Math.Min(next, Outbox.FlushDue(now));
        }
        catch (Exception error)
        {
            Fail(error);
            return Alarm.Never;
        }
    }
}
