using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine.MatchmakingSystem;
using Quorrin.Engine;

namespace Corvane.Addon;

/// <summary>
/// Starts the network of a battle scene, as a server or as one of its clients, with the <see cref="NetworkHost"/> beside it.
/// </summary>
public sealed class NetworkHostHelper : Component
{
    /// <summary>Listens from the first frame on, on the port that the settings file names.</summary>
    public bool AutoStartAsDedicatedServer;

    private static NetworkHostHelper? s_instance;

    static NetworkHostHelper() => Statics.OnReset(static () => s_instance = null);

    /// <summary>The one of this scene, or null.</summary>
    public static NetworkHostHelper? Instance => s_instance == null ? null : s_instance;

    /// <summary>This process is the server: it listens, and is connected to no other.</summary>
    public static bool IsServer => s_instance != null && s_instance.NetworkHost.Listening && s_instance.Peer == null;

    /// <summary>A game over the network runs in this scene.</summary>
    public static bool IsOnline => s_instance != null && s_instance.HasNetworkHostStarted;

    public Signal OnDedicatedServerStarted { get; } = new();
    public Signal OnHostStarted { get; } = new();
    public Signal OnHostStopped { get; } = new();
    public Signal OnClientStarted { get; } = new();

    /// <summary>Raised on threads of the network, as is the next.</summary>
    public Signal<Peer> OnPeerConnected { get; } = new();
    public Signal<Peer> OnPeerDisconnected { get; } = new();

    public NetworkHost NetworkHost { get; private set; } = null!;

    /// <summary>A client's connection to its server.</summary>
    public Peer? Peer { get; private set; }

    public bool HasNetworkHostStarted { get; private set; }
    public bool IsDedicatedServer { get; private set; }

    protected override void OnCreate()
    {
        if (s_instance != null)
        {
            Destroy();
            return;
        }

        s_instance = this;
        NetworkHost = Get<NetworkHost>()!;
        if (NetworkHost == null) throw new InvalidOperationException($"{this} needs a NetworkHost beside it.");

        // The other side is notified, whichever of the two is destroyed first.
        NetworkHost.ShutdownOnDestroy = true;
        NetworkHost.HostEvents.OnShutdown += Stop;
        NetworkHost.PeerEvents.OnConnect += HandleConnect;
        NetworkHost.PeerEvents.OnDisconnect += HandleDisconnect;
    }

    protected override void OnFirstFrame()
    {
        if (!AutoStartAsDedicatedServer) return;

        var settings = AppSettingsReader.Load();
        if (!settings.IsPublic()) NetworkHost.HostConfiguration.BindAddress = IPAddress.Loopback;
        NetworkHost.HostConfiguration.Port = settings.AwsPort;
        NetworkHost.HostConfiguration.PrivateKey = settings.PrivateKey;
        try
        {
            Start(isDedicated: true);
        }
        catch (SocketException error)
        {
            Log.Error($"The room cannot start: UDP port {settings.AwsPort}: {error.Message}");
            App.Fail(exitCode: 1);
            return;
        }

        OnDedicatedServerStarted.Raise();
    }

    // Nothing goes on in the background after this.
    protected override void OnQuit()
    {
        if (s_instance != this) return;

        var peers = NetworkHost.GetPeers();
        NetworkHost.Shutdown();
        foreach (var peer in peers) peer.Flush();
    }

    protected override void OnDestroy()
    {
        if (s_instance == this) NetworkHost.Shutdown();
    }

    public void StartHost()
    {
        Start(isDedicated: false);
        OnHostStarted.Raise();
    }

    /// <summary>False when the server refuses or does not answer.</summary>
    /// <param name="stop">Gives the attempt up; whoever does so shuts the host down.</param>
    public async Task<bool> StartClient(string ipAddress, int port, CancellationToken stop = default)
    {
        // First, so that a bad address starts nothing: a host that listens and follows nobody is a server.
        var endpoint = await IPResolver.ResolveAsyncIPv4($"{ipAddress}:{port}", stop);
        stop.ThrowIfCancellationRequested();

        NetworkHost.Shutdown();
        NetworkHost.MaxConnections = 1;
        NetworkHost.HostConfiguration.Port = 0;
        NetworkHost.HostConfiguration.AcceptsRequests = false;
        NetworkHost.Startup(throws: true);

        var peer = NetworkHost.Connect(endpoint, throws: true)!;
        Peer = peer;
        await Wait.Until(() => !peer.Connecting, stop);
        if (!peer.Connected) return false;

        HasNetworkHostStarted = true;
        IsDedicatedServer = false;
        OnClientStarted.Raise();
        return true;
    }

    private void Start(bool isDedicated)
    {
        NetworkHost.Dispose();
        NetworkHost.HostConfiguration.AcceptsRequests = true;
        NetworkHost.Startup(throws: true);
        Peer = null;
        HasNetworkHostStarted = true;
        IsDedicatedServer = isDedicated;
    }

    private void Stop()
    {
        HasNetworkHostStarted = false;
        OnHostStopped.Raise();
    }

    private void HandleConnect(Peer peer)
    {
        LogAsClient($"<color=green>[Peer Connected]: {peer.Remote}</color>");
        OnPeerConnected.Raise(peer);
    }

    private void HandleDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? error)
    {
        LogAsClient($"<color=red>[Peer Disconnected]: {peer.Remote}</color>");
        OnPeerDisconnected.Raise(peer);
    }

    // Anybody can connect to a server. Who joins is logged there.
    private void LogAsClient(string text)
    {
        if (!IsDedicatedServer) Log.Info(text, this);
    }
}
