using System.Net;
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine.Analytics;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// The player's connections to the region servers: the main one, in charge of where the player stands, and its neighbours. They follow the
/// player across the world; losing the main one leads back to the sign-in. For the main thread only.
/// </summary>
public class SingletonNetwork : Singleton
{
    /// <summary>Whom the connections follow.</summary>
    public Transform? Tracker;

    private const int MaxPeers = 32;
    private const float RetrySeconds = 5;

    private readonly Dictionary<IPEndPoint, Peer> _connectedPeers = new(new IPComparer());
    private NetworkHost _host = null!;
    private RegionGrid? _grid;
    private List<Server> _inView = [];   // empty until the start has succeeded
    private IPEndPoint? _connectedMain;
    private Vector3 _connectedLocation;
    private (int X, int Z) _connectedRegionIndex;
    private double _nextRetry;
    private string? _leaveReason;

    public static bool IsConnected =>
        Instance._connectedMain is { } main && Instance._connectedPeers.GetValueOrDefault(main) is { Connected: true };
    public static bool IsListening => Instance._host.Listening;

    private static SingletonNetwork Instance => Get<SingletonNetwork>();

    /// <summary>Completes when the main server for that place has answered. After a failure nothing is left open.</summary>
    /// <param name="position">Where the player will appear.</param>
    /// <param name="servers">The reply of the master server.</param>
    public static Task StartClientAwaitable(Vector3 position, ClientResponseServers? servers)
    {
        // A routine of its own, which cleans up even when the screen that called has gone.
        var started = new TaskCompletionSource();
        Instance.StartRoutine(async () =>
        {
            var start = Instance.NetworkStartClient(position, servers);
            await start.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
            started.SetFromTask(start);
        });
        return started.Task;
    }

    /// <summary>Leaves the world at once; the last messages and the disconnects are sent in the background. Harmless outside it.</summary>
    public static void Dispose() => Instance.NetworkDispose();

    /// <summary>Whether the master server has named that address, and this game has connected to it.</summary>
    public static bool IsRegionPeer(Peer peer) => peer.Host == Instance._host.GetHost() && Instance.FindServer(peer.Remote) != null;

    /// <summary>Why the player was sent back to the sign-in form, once; else null.</summary>
    public static string? TakeLeaveReason() => Interlocked.Exchange(ref Instance._leaveReason, null);

    public static void SetTracker(Transform? transform) => Instance.Tracker = transform;

    /// <summary>Where the player stood at the last change of servers.</summary>
    public static Vector3 GetSpawnLocation() => Instance._connectedLocation;

    protected override void OnAwake()
    {
        _host = Object.Add<NetworkHost>();
        _host.AutoRegister = false;
        _host.MaxConnections = MaxPeers;
        _host.PeerEvents.OnConnect += peer => RunForCurrentHost(peer, () => OnPeerConnect(peer));
        _host.PeerEvents.OnDisconnect += (peer, reader, _, _) =>
        {
            var dismissal = Dismissal.Read(reader);
            RunForCurrentHost(peer, () => OnPeerDisconnect(peer, dismissal));
        };
    }

    protected override void OnPhysicsStep()
    {
        if (_grid == null || _inView.Count == 0) return;

        if (Tracker != null && Tracker.Object != null && _grid.HasLeft(_connectedRegionIndex, Tracker.Position, out var distance)
            && _grid.GetMainServer(Tracker.Position).EndPoint != null)
        {
            Log.Info($"[Network] Recalculating because distance reached {distance}");
            Reconnect(_grid, Tracker.Position);
        }
        else if (Time.UnscaledNow >= _nextRetry)
        {
            Resolve(_grid);
            ConnectMissing();
        }
    }

    // Nothing goes on in the background after this.
    protected override void OnQuit()
    {
        var peers = _host.GetPeers();
        Close();
        foreach (var peer in peers) peer.Flush();
    }

    private async Task NetworkStartClient(Vector3 position, ClientResponseServers? servers)
    {
        Log.Info("[Network] Starting client");
        var grid = new RegionGrid(servers);
        Close();
        _grid = grid;
        try
        {
            await ConnectMain(grid, position);
            Reconnect(grid, position);
        }
        catch when (_grid == grid)
        {
            NetworkDispose();
            throw;
        }
    }

    private async Task ConnectMain(RegionGrid grid, Vector3 position)
    {
        _host.HostConfiguration = RegionConnection.CreateHostConfig();
        _host.HostConfiguration.AcceptsRequests = false;
        _host.Startup(throws: true);
        NetworkManager.PeersShareWorld = true;

        Resolve(grid);
        var server = grid.GetMainServer(position);
        var main = await server.StartResolving(_host.GetAddressFamily());
        if (_grid == grid) _connectedMain = main;
        if (_grid == grid && Connect(server, main) is { } peer)
        {
            await Wait.Until(() => _grid != grid || _connectedPeers.ContainsKey(main) || !peer.Connecting && !peer.Connected);
            if (_grid == grid && peer.Connected) return;
        }

        throw new InvalidOperationException(NoAnswer.Explain($"{main.Address}", main.Port));
    }

    private Peer? Connect(Server server, IPEndPoint address)
    {
        _host.PeerConfiguration = RegionConnection.CreatePeerConfig();
        _host.PeerConfiguration.RemotePublicKey = App.GetArgument("--region-key")
            ?? Environment.GetEnvironmentVariable("QUORRIN_REGION_KEY") ?? server.PublicKey;
        return _host.Connect(address);
    }

    private Server? FindServer(IPEndPoint address) => _grid?.Servers.FirstOrDefault(server => address.Equals(server.EndPoint));

    private void Resolve(RegionGrid grid)
    {
        foreach (var server in grid.Servers) _ = server.StartResolving(_host.GetAddressFamily());
    }

    private void Reconnect(RegionGrid grid, Vector3 position)
    {
        _connectedLocation = position;
        _connectedRegionIndex = grid.GetRegionIndex(position);
        Log.Info($"[Network] Reconnecting at {position} on index {_connectedRegionIndex}.");
        _inView = grid.GetServersInView(position);
        ChangeMain();
        ConnectMissing();
    }

    /// <summary>The main server stays until the next one has answered. Whoever is out of view then is left.</summary>
    private void ChangeMain()
    {
        if (_inView[0].EndPoint is { } next && _connectedPeers.ContainsKey(next)) _connectedMain = next;
        foreach (var peer in _host.GetPeers())
        {
            if (peer.Remote.Equals(_connectedMain) || _inView.Exists(server => peer.Remote.Equals(server.EndPoint))) continue;

            Log.Info($"[Network] Disconnecting old peer {peer.Remote}");
            Forget(peer);
            peer.Disconnect();
        }
    }

    private void ConnectMissing()
    {
        _nextRetry = Time.UnscaledNow + RetrySeconds;
        foreach (var server in _inView)
        {
            if (server.EndPoint is not { } address || _host.GetHost()!.FindPeer(address) is { Connected: true } or { Connecting: true })
                continue;

            Log.Info($"[Network] Connecting new {(address.Equals(_connectedMain) ? "main peer" : "peer")} {address}");
            Connect(server, address);
        }
    }

    /// <summary>Goes on in the main thread. Messages of an earlier connection to the world are dropped.</summary>
    private void RunForCurrentHost(Peer peer, Action notice) => NetworkManager.Run(() =>
    {
        if (peer.Host == _host.GetHost()) notice();
    });

    private void OnPeerConnect(Peer peer)
    {
        if (!peer.Connected) return;

        _connectedPeers[peer.Remote] = peer;
        if (_inView.Count > 0) ChangeMain();
        Log.Info($"[Network] {(peer.Remote.Equals(_connectedMain) ? "Main peer" : "Peer")} {peer.Remote} connected.");
        NetworkManager.Register(peer, true);
    }

    private void OnPeerDisconnect(Peer peer, string? dismissal)
    {
        Forget(peer);
        var hasSuccessor = _host.GetHost()!.FindPeer(peer.Remote) is { } present && present != peer;
        var isRefusedByNext = dismissal != null && _inView is [var next, ..] && peer.Remote.Equals(next.EndPoint);
        var isMain = (peer.Remote.Equals(_connectedMain) || isRefusedByNext) && !hasSuccessor;
        Log.Info($"[Network] {(isMain ? "Main peer" : "Peer")} {peer.Remote} disconnected. {dismissal}".TrimEnd());

        if (isMain && _inView.Count > 0)
        {
            var updater = NetcodeComponentManager.GetNetcodeComponent<NetcodeInventoryUpdater>();
            if (dismissal == null && updater != null) updater.RepeatLastChanges();
            ReturnToLogin(dismissal ?? "The connection to the island was lost.");
        }
        // a server that has dismissed us is not tried again
        else if (dismissal != null) _inView.RemoveAll(server => peer.Remote.Equals(server.EndPoint));
    }

    private void ReturnToLogin(string why) => StartRoutine(async () =>
    {
        NetworkDispose();
        _leaveReason = why;
        SceneChangeEvent.Trigger(Scenes.ActiveName, SceneNameConfig.LOGIN_SCENE);
        await Scenes.LoadAwaitable(SceneNameConfig.LOGIN_SCENE);
    });

    private void Forget(Peer peer)
    {
        NetworkManager.Unregister(peer);
        if (_connectedPeers.GetValueOrDefault(peer.Remote) == peer) _connectedPeers.Remove(peer.Remote);
    }

    private void NetworkDispose()
    {
        Log.Info("[Network] Disposing network");
        Close();
    }

    private void Close()
    {
        _host.Shutdown();
        _connectedPeers.Clear();
        if (_grid != null) NetworkManager.PeersShareWorld = false;
        _grid = null;
        _inView = [];
        _connectedMain = null;
        _connectedLocation = default;
        _connectedRegionIndex = default;
        Tracker = null;   // or it keeps the island in memory
    }
}
