using Corvane.Addon;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>
/// The one room of a room server, in which players gather before a match. It exists on the server and on each client, and takes its role
/// when the network starts. Messages are read on the thread that they came on; everything else happens on the main thread.
/// </summary>
public partial class NetcodeRoom : NetworkBehaviour
{
    /// <summary>A match has room for so many fighters.</summary>
    public const int MaxPlayers = 20;

    public RoomConfig roomConfig;
    public float autoStartAfterSecond = 30;

    /// <summary>A connection that has not joined by then is closed.</summary>
    public float joinTimeoutSeconds = 15;

    /// <summary>Guests who are among themselves for so long have to leave.</summary>
    public float guestSeconds = 60;

    /// <summary>When somebody waits for a room or was sent to this one, the start gives them so long to come.</summary>
    public float awaitSeconds = 10;

    private readonly NetcodeAbstractMinigame _netcodeMinigame = FactoryNetcodeMinigame.CreateNetcodeMinigame<NetcodeMinigameBattleRoyale>();
    private volatile IRoomBehaviour? _roomBehaviour;
    private Dictionary<string, NetcodeRoomPlayer> _pendingPlayers = [];

    // The same members in an array that is replaced and never changed, so that any thread may read it.
    private volatile NetcodeRoomPlayer[] _roomPlayers = [];

    private NetcodeRoomPlayer? _roomHostPlayer;
    private IPlayerIDProvider? _playerIDProvider;
    private double? _startTime;

    /// <summary>What a room does as server or as client.</summary>
    private interface IRoomBehaviour
    {
        NetcodeRoom Context { get; }

        void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info);
        void OnNetworkConnect(Peer peer) { }
        void OnNetworkDisconnect(Peer peer) { }
        void OnFrame() { }
        void JoinRoom(string? roomPassword) { }
        void LeaveRoom() { }
        void SetRoomConfig() { }
        void SetRoomHost(NetcodeRoomPlayer member) { }
        void SetPlayerReadyState() { }
        void LoadSceneGame();
        void SettlePlaces(IReadOnlyList<NetcodeRoomPlayer> members, int lastCalls, ServerResponseBattleRoyaleRoom answer) { }
    }

    /// <summary>On the server for each new member, on a client for each state that it gets.</summary>
    public Signal<NetcodeRoom> OnJoinRoomSuccess { get; } = new();

    /// <summary>On a client with the server's reason.</summary>
    public Signal<NetcodeRoom, string?> OnJoinRoomFailed { get; } = new();

    public Signal<Peer> OnLeaveRoom { get; } = new();
    public Signal<RoomState> OnRoomStateChanged { get; } = new();
    public Signal<string> OnRpcLoadScene { get; } = new();

    /// <summary>On a client: the master server's <see cref="RoomTicket"/>, which goes with the request to join.</summary>
    public string? Ticket { get; set; }

    /// <summary>On the server: what tickets are signed with.</summary>
    public string? ServerToken { private get; set; }

    public IReadOnlyList<NetcodeRoomPlayer> Players => _roomPlayers;
    public int PlayerCount => _roomPlayers.Length;
    public bool IsAllPlayersReady => Array.TrueForAll(_roomPlayers, member => member.isReady);
    public bool AmIHostPlayer => _roomHostPlayer != null && _roomHostPlayer == GetLocalRoomPlayer();

    /// <summary>From the start of a match until the room is empty. Known only to the server.</summary>
    public bool IsGameRunning => _netcodeMinigame.IsGameRunning;

    /// <summary>
    /// On the server, how often it has asked the master server who is on the way, since a match is about to start. From the first time on,
    /// nobody else is sent here.
    /// </summary>
    public int LastCalls { get; private set; }

    /// <summary>Whether the master server may send another player here.</summary>
    public bool IsOpen =>
        !IsGameRunning && LastCalls == 0 && _roomPlayers.Count(MayDecide) < roomConfig.maxPlayerCanJoinRoom && !HasPassword;

    /// <summary>Null until a client knows who it is.</summary>
    public string? LocalPlayerId => _playerIDProvider?.GetPlayerID();

    public float SecondsUntilStart => _startTime is { } time ? (float)Math.Max(time - Time.UnscaledNow, 0) : 0;

    public RoomState RoomState =>
        new(roomConfig, new(_pendingPlayers), _roomHostPlayer, IsAllPlayersReady) { secondsUntilStart = SecondsUntilStart };

    public RoomBriefInfo RoomBriefInfo => new(
        roomConfig.gameName, roomConfig.roomId, roomConfig.roomName, roomConfig.roomDescription, NetworkID, HasPassword,
        PlayerCount, roomConfig.maxPlayerCanJoinRoom, NetworkHostHelper.Instance.IsAlive(out var helper)
            ? helper.Peer?.RTT ?? 0
            : (ushort)0);

    /// <summary>Where the master server hands out tickets, guests only play along, and make room for others.</summary>
    private bool MayDecide(NetcodeRoomPlayer member) => !member.IsGuest || string.IsNullOrEmpty(ServerToken);

    private bool HasPassword => roomConfig.roomPassword is not (null or "" or RoomState.HiddenPassword);

    public NetcodeRoomPlayer GetRoomPlayerAtIndex(int index) => _roomPlayers[index];

    /// <summary>Null for somebody who is no member, as with the next two.</summary>
    public NetcodeRoomPlayer? GetRoomPlayerByID(string? playerId) => Array.Find(_roomPlayers, member => member.playerId == playerId);

    public NetcodeRoomPlayer? GetLocalRoomPlayer() => GetRoomPlayerByID(LocalPlayerId);

    /// <summary>On the server, on any thread.</summary>
    public NetcodeRoomPlayer? GetRoomPlayerByPeer(Peer peer)
    {
        foreach (var member in _roomPlayers)
            if (member.peer == peer) return member;

        return null;
    }

    public bool IsHost(NetcodeRoomPlayer member) => member == _roomHostPlayer;

    protected override void OnCreate()
    {
        var helper = GetAbove<NetworkHostHelper>()!;
        helper.OnDedicatedServerStarted.Add(this, BecomeServer);
        helper.OnClientStarted.Add(this, BecomeClient);
    }

    protected override void OnFrame() => _roomBehaviour?.OnFrame();

    // The empty message is the request for a state that every networked behaviour sends when it connects.
    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (info.Channel == 0 && reader.Available == 0) return;

        if (NetworkManager.LogEvents) Log.Info("OnNetworkMessage " + (IsServer ? "Server" : "Client"));
        _roomBehaviour?.OnNetworkMessage(peer, reader, info);
    }

    public override void OnNetworkConnect(Peer peer) => Run(() => _roomBehaviour?.OnNetworkConnect(peer));

    public override void OnNetworkDisconnect(Peer peer) => Run(() => _roomBehaviour?.OnNetworkDisconnect(peer));

    /// <summary>Clients send to the server only. Relayed, their messages would look like those of the server.</summary>
    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => false;

    public void Initialize(RoomConfig config, NetworkIdentity networkId)
    {
        roomConfig = config;
        NetworkManager.Register(this, networkId);
    }

    public void JoinRoom(string? roomPassword = null) => _roomBehaviour?.JoinRoom(roomPassword);

    public void LeaveRoom() => _roomBehaviour?.LeaveRoom();

    /// <summary>The host sends <see cref="roomConfig"/> to the server.</summary>
    public void SetRoomConfig() => _roomBehaviour?.SetRoomConfig();

    public void SetRoomHost(NetcodeRoomPlayer netcodeRoomPlayer) => _roomBehaviour?.SetRoomHost(netcodeRoomPlayer);

    /// <summary>From ready to not ready, and back.</summary>
    public void SetPlayerReadyState() => _roomBehaviour?.SetPlayerReadyState();

    /// <summary>On the server, when the master server has answered who of these members may stay, and who else looks for a room.</summary>
    /// <param name="lastCalls"><see cref="LastCalls"/> when it was asked.</param>
    public void SettlePlaces(IReadOnlyList<NetcodeRoomPlayer> members, int lastCalls, ServerResponseBattleRoyaleRoom answer) =>
        _roomBehaviour?.SettlePlaces(members, lastCalls, answer);

    /// <summary>Starts the match before the countdown has ended. Of the clients only the host may.</summary>
    public void LoadSceneGame() => _roomBehaviour?.LoadSceneGame();

    private static bool IsBattleScene(string? name) => name == SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE;

    private void BecomeServer()
    {
        Log.Info("IsServer");
        _roomBehaviour = new ServerBehaviour(this);
    }

    private void BecomeClient()
    {
        Log.Info("IsClient");
        SetMembers([]);
        _roomHostPlayer = null;
        _roomBehaviour = new ClientBehaviour(this);
        _playerIDProvider = new MongoAccountAsPlayerIDProvider();
    }

    private void SetMembers(Dictionary<string, NetcodeRoomPlayer> members)
    {
        _pendingPlayers = members;
        _roomPlayers = [.. members.Values];
    }
}
