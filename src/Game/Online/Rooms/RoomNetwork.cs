using Corvane.Addon;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Scene.Core;
using KorvelEngine.Analytics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>
/// The root of everything that connects a game to a room server, on both sides. It outlives the load of the match; on a client it ends with
/// every other change of scene.
/// </summary>
public class RoomNetwork : Script
{
    private const int LargestBacklog = 2 * 1024 * 1024;
    private const float NoticeSeconds = 6;

    private NetworkHostHelper _helper = null!;
    private string? _match;

    public NetcodeRoom Room { get; private set; } = null!;

    /// <summary>For the scene in which a player looks for a match.</summary>
    public static NetcodeRoomManager AddClient() => WorldNetwork.Add<NetcodeRoomManager>(Add().Object, NetworkIds.RoomManager);

    /// <summary>It listens from its first frame on, and reports to the master server.</summary>
    public static RoomNetwork AddServer()
    {
        var network = Add();
        network._helper.AutoStartAsDedicatedServer = true;
        network.Object.Add<NetworkServer>();
        network.Object.Add<RoomDoor>();
        NetworkManager.RelaysUnknownIds = false;
        return network;
    }

    public static HostConfig CreateHostConfig()
    {
        var config = RegionConnection.CreateHostConfig();
        config.AllocatorMaxLength = 128 * 1024;
        return config;
    }

    /// <summary>Lost messages are resent quickly, and a side that sends nothing is disconnected after some six seconds.</summary>
    public static PeerConfig CreatePeerConfig() => new()
    {
        ConnectAttempts = 12,
        ResendCount = 40,
        HighestChannel = RegionConnection.HighestChannel,
        TimeStability = 0.9f,
    };

    protected override void OnCreate()
    {
        Scenes.Keep(Object);
        if (_helper.AutoStartAsDedicatedServer)
        {
            Repeat(1, 1, DropStalledPeers);
            return;
        }

        // Before the next scene is built, so that it finds the game offline.
        EventBus.Listen<SceneChangeEvent>(this, _ => Object.DestroyNow());
        _helper.NetworkHost.PeerEvents.OnDisconnect += (peer, reader, _, _) =>
        {
            var dismissal = Dismissal.Read(reader);
            NetworkManager.Run(() => OnDisconnected(peer, dismissal));
        };
    }

    protected override void OnFirstFrame()
    {
        if (!_helper.AutoStartAsDedicatedServer) Scenes.Loaded.Add(this, OnSceneLoaded);
    }

    /// <summary>The one change of scene that keeps the connection.</summary>
    public void EnterMatch(string scene)
    {
        _match = scene;
        Scenes.Load(scene);
    }

    private static RoomNetwork Add()
    {
        var root = new SceneObject("Room network");
        root.Add<NetcodeComponentManager>();
        root.Add<NetworkHost>(host =>
        {
            host.HostConfiguration = CreateHostConfig();
            host.PeerConfiguration = CreatePeerConfig();
        });
        var helper = root.Add<NetworkHostHelper>();
        var room = WorldNetwork.Add<NetcodeRoom>(root, NetworkIds.Room);
        room.Object.Add<NetcodeRoomEventListener>();
        room.roomConfig = new()
        {
            gameName = SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE,
            roomId = "battle",
            roomPassword = "",
            roomName = "Battle royale",
            roomDescription = "Last one standing wins",
            minPlayerRequiredToStartGame = 1,
            maxPlayerCanJoinRoom = NetcodeRoom.MaxPlayers,
            isMatchmakingRoom = true,
        };
        return root.Add<RoomNetwork>(network =>
        {
            network._helper = helper;
            network.Room = room;
        });
    }

    // For scene loads that were not announced by an event.
    private void OnSceneLoaded(string scene)
    {
        if (scene != _match) Object.Destroy();
        _match = null;
    }

    private void OnDisconnected(Peer peer, string? dismissal)
    {
        if (this == null || IsPendingDestroy || peer != _helper.Peer || Room == null || Room.GetLocalRoomPlayer() == null) return;

        SceneChangeEvent.Trigger(Scenes.ActiveName, SceneNameConfig.MENU_MOBILE_SCENE);
        Routine.Start(async () =>
        {
            await Scenes.LoadAwaitable(SceneNameConfig.MENU_MOBILE_SCENE);
            await Wait.Until(static () => Find.First<LoadingCover>() == null);
            var notice = dismissal == null ? Toasts.ShowBad("The connection to the battle was lost.") : Toasts.Show(dismissal);
            notice.Seconds = NoticeSeconds;
        });
    }

    private void DropStalledPeers()
    {
        foreach (var peer in _helper.NetworkHost.GetPeers())
            if (peer.Backlog > LargestBacklog) peer.Dispose();
    }
}
