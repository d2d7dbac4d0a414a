using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

// What goes through the socket: the traffic of the peers, and datagrams outside any connection.
public partial class Host
{
    // What a busy server with hundreds of peers has in hand at once.
    private const int MostKept = 1024;

    // A small datagram may unfold to a thousand times its length. This much of it is kept for the next, or each would make garbage of it.
    private const int LongestExpanded = 256 * 1024;

    private byte[]? _expanded;

    // Each thread keeps the writer that it used last, or those of a busy server would meet at the pool twice for every message.
    [ThreadStatic] private static MessageWriter? s_lastWriter;

    private readonly ObjectPool<MessageWriter> _writers = new(64);
    private readonly ObjectPool<Reader> _readers = new(64);
    private readonly ObjectPool<Batch> _batches = new(MostKept);

    /// <summary>Sends one datagram to somebody who may not be connected, or not listen at all.</summary>
    public void SendUnconnected(IPEndPoint remote, IWritable? message = null) => _ = StartUnconnected(remote, message);

    /// <inheritdoc cref="SendUnconnected"/>
    /// <returns>How many bytes left.</returns>
    public async Task<int> SendUnconnectedAsync(IPEndPoint remote, IWritable? message = null) =>
        await StartUnconnected(remote, message).ConfigureAwait(false);

    /// <summary>Sends one datagram to every host in the local network that listens on the port.</summary>
    public void SendBroadcast(int port, IWritable? message = null) => _ = StartBroadcast(port, message);

    /// <inheritdoc cref="SendBroadcast"/>
    /// <returns>How many bytes left.</returns>
    public async Task<int> SendBroadcastAsync(int port, IWritable? message = null) =>
        await StartBroadcast(port, message).ConfigureAwait(false);

    /// <summary>Lets go of the buffers that are kept for reuse. After a burst they are many more than the usual traffic needs.</summary>
    public void ClearPools()
    {
        _expanded = null;
        _batches.Clear();
        Pages.Clear();
        Allocator.Clear();
    }

    /// <summary>Sends bytes as they are. Throws when the socket does.</summary>
    internal void SendDatagram(SocketAddress to, ReadOnlySpan<byte> datagram)
    {
        if (Config.SimulatorEnabled) SendSimulated(to, datagram.ToArray());
        else Post(to, datagram);
    }

    /// <summary>Handles a datagram on the thread of the socket.</summary>
    internal void OnDatagram(SocketAddress from, byte[] buffer, int length, long now)
    {
        Statistics.CountReceived(length, new HostTimestamp(now).GetTicks(1000));
        if (Config.SimulatorEnabled) ReceiveSimulated(from, buffer[..length]);
        else Handle(from, buffer, length, now);
    }

    internal void OnPeerDispose(Peer peer) => _peers.Remove(peer);

    internal ObjectPool<MessageStore.Page> Pages { get; } = new(MostKept);

    internal Reader RentReader() => _readers.Rent() ?? new Reader();

    internal void ReturnReader(Reader reader)
    {
        reader.Dispose();
        _readers.Return(reader);
    }

    /// <summary>A message buffer of any length for what a compressor expands.</summary>
    internal byte[] RentExpanded() => Interlocked.Exchange(ref _expanded, null) ?? Allocator.CreateMessage(0);

    internal void ReturnExpanded(byte[]? buffer)
    {
        if (buffer == null) return;
        if (buffer.Length <= LongestExpanded && Interlocked.CompareExchange(ref _expanded, buffer, null) == null) return;

        Allocator.ReturnMessage(ref buffer);
    }

    internal MessageWriter RentWriter()
    {
        if (s_lastWriter is not { } last || last.Home != _writers)
            return _writers.Rent() ?? new MessageWriter(Allocator) { Home = _writers };

        s_lastWriter = null;
        return last;
    }

    internal static void ReturnWriter(MessageWriter writer)
    {
        writer.Clear();
        s_lastWriter?.Home?.Return(s_lastWriter);
        s_lastWriter = writer;
    }

    internal Batch RentBatch() => _batches.Rent() ?? new Batch(Allocator);

    internal void ReturnBatch(Batch batch)
    {
        batch.Clear();
        _batches.Return(batch);
    }

    internal void Report(IPEndPoint? remote, Exception error)
    {
        try
        {
            Listener?.OnHostException(remote, error);
        }
        catch
        {
            // A listener that fails while it hears of a failure has no one left to tell.
        }
    }

    // This and the next throw at the call.
    private Task<int> StartUnconnected(IPEndPoint remote, IWritable? message)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        return SendAsync(PacketType.Unconnected, remote, message);
    }

    private Task<int> StartBroadcast(int port, IWritable? message)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        if (!Config.Broadcast) throw new InvalidOperationException("Broadcast not enabled");

        return SendAsync(PacketType.Broadcast, new IPEndPoint(BroadcastAddress, port), message);
    }

    private Task<int> SendAsync(PacketType type, IPEndPoint remote, IWritable? message) => Task.Run(() =>
    {
        try
        {
            var datagram = OutsidePacket.Build(this, type, message);
            var to = _peers.Fit(remote) ?? throw new ArgumentException($"Bad address {remote}", nameof(remote));
            SendDatagram(to.Serialize(), datagram);
            return datagram.Length;
        }
        catch (Exception error)
        {
            Report(remote, error);
            throw;
        }
    });

    private void Post(SocketAddress to, ReadOnlySpan<byte> datagram)
    {
        var count = _socket.SendTo(datagram, SocketFlags.None, to);
        Statistics.CountSent(count, Ticks);
    }

    private void SendSimulated(SocketAddress to, byte[] datagram) =>
        _ = NetworkSimulator.CarryAsync(datagram, Config.SimulatorOutgoingLoss, Config.SimulatorOutgoingLatency,
            Config.SimulatorOutgoingJitter, late => TryPost(to, late));

    private void ReceiveSimulated(SocketAddress from, byte[] datagram)
    {
        // The next datagram overwrites the address.
        var sender = new SocketAddress(from.Family, from.Size);
        from.Buffer.Span[..from.Size].CopyTo(sender.Buffer.Span);
        _ = NetworkSimulator.CarryAsync(datagram, Config.SimulatorIncomingLoss, Config.SimulatorIncomingLatency,
            Config.SimulatorIncomingJitter, late => Handle(sender, late, late.Length, Alarm.Now));
    }

    private void TryPost(SocketAddress to, byte[] datagram)
    {
        try
        {
            Post(to, datagram);
        }
        catch (Exception error)
        {
            if (!Disposed) Report(null, error);
        }
    }

    private void Handle(SocketAddress from, byte[] buffer, int length, long now)
    {
        var peer = _peers.Find(from);
        var remote = peer?.Remote;
        try
        {
            if (Listener is { } listener) listener.OnHostReceiveSocket(remote ??= EndPointOf(from), buffer, length);
            if (length < 1) return;

            var datagram = new ArraySegment<byte>(buffer, 0, length);
            var type = (PacketType)buffer[0] & PacketType.Mask;
            if (type == PacketType.Request && !Config.AcceptsRequests) return;
            if (type is not (PacketType.Accept or PacketType.Connected or PacketType.Reject))
                ReceiveOutside(remote ?? EndPointOf(from), datagram);
            else if (peer != null) peer.Inbox.Receive(datagram, now);
            else ReportStray(type, (PacketFlags)buffer[0] & PacketFlags.Mask, remote ?? EndPointOf(from));
        }
        catch (Exception error)
        {
            Report(remote, error);
        }
    }

    /// <summary>Nothing is thrown for it: strays come by the thousand, and that would take longer than to handle a good datagram.</summary>
    private void ReportStray(PacketType type, PacketFlags flags, IPEndPoint remote) =>
        Report(remote, new FormatException($"No peer to receive packet {type} ({flags}) from {remote}"));

    private void ReceiveOutside(IPEndPoint remote, ArraySegment<byte> datagram)
    {
        byte[]? expanded = null;
        try
        {
            var (type, body) = OutsidePacket.Read(this, remote, datagram, ref expanded);
            if (type == PacketType.Request)
            {
                ReceiveRequest(remote, body);
                return;
            }

            using var reader = new Reader(body);
            if (type == PacketType.Unconnected) Listener?.OnHostReceiveUnconnected(remote, reader);
            else Listener?.OnHostReceiveBroadcast(remote, reader);
        }
        finally
        {
            ReturnExpanded(expanded);
        }
    }

    private IPEndPoint EndPointOf(SocketAddress address) => (IPEndPoint)BindAddress.Create(address);
}
