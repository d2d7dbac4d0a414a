using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Engine;

namespace Corvane.Scene.Core;

/// <summary>The network host of a scene. Messages go to the components first, then to the listeners.</summary>
public sealed partial class NetworkHost : Component
{
    /// <summary>Counts those still connecting too.</summary>
    public int MaxConnections = 32;

    public bool PersistAcrossScenes;

    /// <summary>There is one for the whole run; a second one destroys itself.</summary>
    public bool AutoSingleton;

    public bool AutoStartup;

    /// <summary>Components send to every connected peer.</summary>
    public bool AutoRegister = true;

    /// <summary>An address like "example.com:7777" to connect to after <see cref="AutoStartup"/>; empty for none.</summary>
    public string AutoConnect = "";

    /// <summary>
    /// When it is destroyed it calls <see cref="Shutdown"/>, which notifies the peers, instead of <see cref="Dispose"/>.
    /// </summary>
    public bool ShutdownOnDestroy;

    /// <summary>Whether a message of so many bytes is processed; null accepts all. Called on network threads.</summary>
    public Func<Peer, int, bool>? AcceptsMessage;

    public HostConfig HostConfiguration = new();
    public PeerConfig PeerConfiguration = new();

    private static readonly Allocator s_emptyAllocator = new();
    private static NetworkHost? s_singleton;
    private volatile Session? _session;

    static NetworkHost() => Statics.OnReset(static () => s_singleton = null);

    /// <summary>Raised after the components were called, on network threads.</summary>
    public PeerEvents PeerEvents { get; set; } = new();

    /// <inheritdoc cref="PeerEvents"/>
    public HostEvents HostEvents { get; set; } = new();

    public bool Listening => _session is { Host.Disposed: false };

    /// <summary>That of the host; while there is none, one that keeps nothing.</summary>
    public Allocator Allocator => _session?.Host.Allocator ?? s_emptyAllocator;

    /// <summary>The one for the whole run, or null.</summary>
    public static NetworkHost? Singleton => s_singleton == null ? null : s_singleton;

    /// <summary>The one for the whole run; made when there is none.</summary>
    public static NetworkHost Instance =>
        s_singleton != null ? s_singleton : new SceneObject(nameof(NetworkHost)).Add<NetworkHost>(static host => host.AutoSingleton = true);

    public Host? GetHost() => _session?.Host;
    public IReadOnlyList<Peer> GetPeers() => _session?.Peers ?? [];
    public AddressFamily GetAddressFamily() => HostConfiguration.DualMode ? AddressFamily.InterNetworkV6 : AddressFamily.InterNetwork;

    /// <summary>With port 0 while it does not listen.</summary>
    public IPEndPoint GetBindAddress() => _session?.Host.BindAddress ?? new IPEndPoint(Loopback, 0);

    public IPEndPoint GetLoopbackAddress() => new(Loopback, GetBindAddress().Port);

    /// <summary>Its address in the local network.</summary>
    public IPEndPoint GetLocalAddress() =>
        IPResolver.TryGetLocalAddress(GetAddressFamily(), out var address) ? new(address!, GetBindAddress().Port) : GetLoopbackAddress();

    public IPEndPoint[] GetLocalAddresses() => IPResolver.GetLocalAddresses(GetAddressFamily(), GetBindAddress().Port);

    /// <summary>Sets a listener for a single peer. False when there is no connection to that address.</summary>
    public bool SetListener(IPEndPoint remote, IPeerListener? listener) => _session?.SetListener(remote, listener) ?? false;

    private IPAddress Loopback => HostConfiguration.DualMode ? IPAddress.IPv6Loopback : IPAddress.Loopback;

    protected override void OnCreate()
    {
        if (!AutoSingleton) return;
        if (s_singleton == null)
        {
            s_singleton = this;
            return;
        }

        NetworkManager.Info("[Host] Destroying singleton host because another already exists.", this);
        if (Object.ComponentCount == 1) Object.Destroy();
        else Destroy();
    }

    protected override void OnFirstFrame()
    {
        if (AutoSingleton || PersistAcrossScenes)
        {
            Object.SetParent(null);
            Scenes.Keep(Object);
        }

        if (AutoStartup && Startup() && !string.IsNullOrWhiteSpace(AutoConnect)) Connect(AutoConnect);
    }

    protected override void OnDestroy()
    {
        if (Listening) NetworkManager.Info($"[Host] Destroying host listening on '{GetBindAddress()}'.", this);
        if (ShutdownOnDestroy) Shutdown();
        else Dispose();
    }

    /// <summary>True when it listens afterwards.</summary>
    /// <param name="throws">Else an error, like a port in use, only goes into the log.</param>
    public bool Startup(bool throws = false)
    {
        if (Listening) return true;

        try
        {
            _session = new Session(this);
            NetworkManager.Info($"[Host] Host started listening on '{GetBindAddress()}'", this);
            return true;
        }
        catch (Exception error) when (!throws)
        {
            NetworkManager.Report(error, this);
            return false;
        }
    }

    /// <summary>Starts to connect, or gives the connection that there is. Null when that is not possible.</summary>
    /// <param name="listener">Gets the events of this peer only.</param>
    /// <param name="message">Sent to the host there, which decides whether to accept.</param>
    public Peer? Connect(IPEndPoint remote, IPeerListener? listener = null, IWritable? message = null, bool throws = false)
    {
        try
        {
            if (remote == null)
                return Refuse(
                    "Remote connect address is null.", new ArgumentNullException(nameof(remote), "Remote address is null"), throws);
            if (_session is not { Host.Disposed: false } session)
                return Refuse(
                    $"Not listening, cannot connect to '{remote}'.", new InvalidOperationException("Host is not listening"), throws);

            return session.Connect(remote, listener, message) ?? Refuse(
                $"Maximum connections {MaxConnections} reached, cannot connect to '{remote}'.",
                new InvalidOperationException("Maximum connections reached"), throws);
        }
        catch (Exception error) when (!throws)
        {
            NetworkManager.Report(error, this);
            return null;
        }
    }

    /// <summary>Looks up a name and connects, in the background.</summary>
    public void Connect(string address) =>
        NetworkManager.RunAsync(async () => Connect(await IPResolver.ResolveAsync(address, GetAddressFamily())));

    /// <summary>Stops at once for the game, and disconnects from all peers in the background.</summary>
    public void Shutdown()
    {
        if (End("Shutting down") is not { } host) return;

        host.Shutdown();
        HostEvents.OnHostShutdown();
    }

    /// <summary>Stops at once, without notifying the peers.</summary>
    public void Dispose()
    {
        if (End("Disposing") is { } host) host.Dispose();
    }

    public void SendAll(IMessage message, params ReadOnlySpan<Peer> exclude) => _session?.Host.SendAll(message, exclude);
    public void SendUnconnected(IPEndPoint remote, IWritable? message = null) => _session?.Host.SendUnconnected(remote, message);
    public void SendBroadcast(int port, IWritable? message = null) => _session?.Host.SendBroadcast(port, message);

    private Peer? Refuse(string warning, Exception error, bool throws)
    {
        NetworkManager.Warn($"[Host] {warning}", this);
        return throws ? throw error : null;
    }

    private Host? End(string how)
    {
        if (Interlocked.Exchange(ref _session, null) is not { } session) return null;

        NetworkManager.Info($"[Host] {how} host listening on '{session.Host.BindAddress}' with {session.Peers.Count} peers.", this);
        session.End();
        return session.Host;
    }
}
