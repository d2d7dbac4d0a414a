using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Compress;
using Corvane.Netcode.Crypto;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>One UDP port and all connections that use it. It receives from the moment it is made.</summary>
public partial class Host : IDisposable
{
    /// <summary>How many <see cref="Ticks"/> a second has.</summary>
    public const long Frequency = 1000;

    private readonly CryptoRSA _authenticator = new();
    private readonly Socket _socket;
    private readonly PeerTable _peers;
    private readonly ReceiveWorker _worker;
    private IHostListener? _listener;
    private int _end;

    public Host(HostConfig? config = null, IHostListener? listener = null)
    {
        Config = config ?? new HostConfig();
        _listener = listener;
        Allocator = new Allocator(Config);
        Compressor = new CompressorDeflate(Allocator);
        if (!string.IsNullOrEmpty(Config.PrivateKey)) _authenticator.ImportPrivateKey(Config.PrivateKey);

        _socket = HostSocket.Open(Config);
        _peers = new PeerTable(_socket.AddressFamily);
        BindAddress = (IPEndPoint)_socket.LocalEndPoint!;
        BroadcastAddress = HostSocket.BroadcastAddress(_socket);
        LocalPorts.Add(BindAddress.Port);
        _worker = new ReceiveWorker(this, _socket);
    }

    /// <summary>Milliseconds on the clock that all messages are timed with.</summary>
    public static long Ticks => Now.GetTicks(Frequency);

    public static HostTimestamp Now => HostTimestamp.Now;
    public static bool SupportsIPv6 => Socket.OSSupportsIPv6;

    public HostConfig Config { get; }
    public HostStatistics Statistics { get; } = new();
    public Allocator Allocator { get; }
    public ICryptoRandom Random { get; } = new CryptoRandom();
    public ICryptoAuthenticator Authenticator => _authenticator;
    public ICompressor Compressor { get; }
    public IHostListener? Listener => Volatile.Read(ref _listener);

    /// <summary>From the start of a shutdown on, nobody can connect any more.</summary>
    public bool Disposed => Volatile.Read(ref _end) != 0;

    /// <summary>The address and port that the system gave.</summary>
    public IPEndPoint BindAddress { get; }

    public IPAddress BroadcastAddress { get; }

    /// <summary>Every connection that is not disposed, also those still connecting.</summary>
    public IEnumerable<Peer> Peers => _peers.All;

    public int ExchangerKeyLength => Curve25519.KeySize;

    /// <summary>Whether another host of this process has that address.</summary>
    public static bool IsLocal(IPEndPoint? remote) => remote != null && IPAddress.IsLoopback(remote.Address) && IsPortUsed(remote.Port);

    /// <summary>Whether a host of this process uses the port.</summary>
    public static bool IsPortUsed(int port) => LocalPorts.IsUsed(port);

    /// <summary>Null goes back to a listener that does nothing. Returns the one before.</summary>
    public IHostListener? SetListener(IHostListener? listener) => Interlocked.Exchange(ref _listener, listener ?? new HostEvents());

    /// <summary>Returns at once; the listener hears how it ends. Connecting again to the same address gives the same peer.</summary>
    /// <param name="message">Told to the host, which decides whether to accept.</param>
    public Peer Connect(IPEndPoint remote, PeerConfig? config = null, IPeerListener? listener = null, IWritable? message = null)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        if (remote == null) throw new ArgumentNullException(nameof(remote), "Remote connect address is null");

        var address = _peers.Fit(remote) ?? throw new ArgumentException($"Bad peer address {remote}", nameof(remote));
        var peer = _peers.FindOrAdd(address, to => new Peer(this, to, config, listener));
        Task.Run(() =>
        {
            try
            {
                peer.Handshake.Connect(message);
            }
            catch (Exception error)
            {
                peer.FailToConnect(DisconnectReason.Exception, error);
            }
        });
        return peer;
    }

    /// <summary>Sends to every connected peer but those.</summary>
    public void SendAll(IMessage message, params ReadOnlySpan<Peer> exclude)
    {
        if (message == null) throw new ArgumentNullException(nameof(message), "Message to send to all peers is null");

        foreach (var peer in _peers.All)
            if (peer.Connected && !exclude.Contains(peer)) peer.Send(message);
    }

    /// <summary>Null when there is no connection with that address.</summary>
    public Peer? FindPeer(IPEndPoint? remote)
    {
        if (remote == null || _peers.Fit(remote) is not { } address) return null;
        return _peers.Find(address.Serialize());
    }

    /// <summary>Says goodbye to all peers and ends when they know.</summary>
    public void Shutdown() => _ = ShutdownAsync();

    /// <inheritdoc cref="Shutdown"/>
    public async Task ShutdownAsync()
    {
        if (Interlocked.CompareExchange(ref _end, 1, 0) != 0) return;

        await Task.WhenAll(_peers.All.Select(peer => peer.DisconnectAsync())).ConfigureAwait(false);
        Dispose();
    }

    /// <summary>Ends at once, without a goodbye.</summary>
    public void Dispose()
    {
        if (Interlocked.Exchange(ref _end, 2) == 2) return;

        foreach (var peer in _peers.All) peer.Dispose();
        _worker.Stop();
        _socket.Dispose();
        LocalPorts.Remove(BindAddress.Port);
        _authenticator.Dispose();

        // Each thread that ever sent for this host keeps a writer, and with it the way to these.
        _writers.Clear();
        ClearPools();
        GC.SuppressFinalize(this);
        Task.Run(() => Listener?.OnHostShutdown());
    }
}
