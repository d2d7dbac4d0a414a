/*
 * Runs the game's client against three small region servers on this machine. Strips describes them
 * as a row of regions, Enter starts the client at a place, and moving the tracker makes it choose
 * its connections anew. The tests then look from both ends: at SingletonNetwork in the game, and
 * at what each Region has received or whether the game has left it. Frames must be played for
 * anything to move on, so waiting goes through the world.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.Net;

public sealed class RegionClientTests : IDisposable
{
    /// <summary>
    /// The middles of the three strips that Strips lays out, so each place belongs to the region of
    /// the same index.
    /// </summary>
    private static readonly Vector3 s_west = new(50, 0, 50), s_middle = new(150, 0, 50), s_east = new(250, 0, 50);

    private readonly TestWorld _world = new();
    private readonly Region[] _regions = [new(), new(), new()];

    public RegionClientTests()
    {
        // An empty scene stands in for the sign-in, so that a lost connection has somewhere to
        // lead.
        Scenes.Add<Nothing>(SceneNameConfig.LOGIN_SCENE);
        WorldNetwork.BuildMenu();
        _world.Frame();
    }

    public void Dispose()
    {
        // The world goes first, while the servers it may still be connected to are running.
        _world.Dispose();
        foreach (var region in _regions) region.Dispose();
    }

    [Fact]
    public void Connections_follow_the_player_and_only_the_main_one_matters()
    {
        // Two peers mean the region the player stands in and one neighbour, so both of the first
        // two get the token.
        Enter(s_west, Strips(peers: 2));
        foreach (var region in _regions[..2]) _world.PlayUntil(() => region.HasReceived(NetworkIds.PlayerAuthenticator), "the token");
        Assert.Equal(s_west, SingletonNetwork.GetSpawnLocation());

        SingletonNetwork.SetTracker(new SceneObject("Ana") { Position = s_middle }.Transform);
        _world.PlayUntil(() => _regions[0].HasLeft && _regions[2].HasReceived(NetworkIds.PlayerAuthenticator), "the next neighbour");

        // Region 1 is the main one by now and region 2 its neighbour. Losing the neighbour costs a
        // connection; losing the main one, further down, ends the session and leads back to the
        // sign-in.
        _regions[2].Close();
        _world.PlayUntil(() => NetworkManager.GetPeers().Count == 1, "a neighbour less");
        Assert.True(SingletonNetwork.IsConnected);

        _regions[1].Close();
        _world.PlayUntil(() => Scenes.ActiveName == SceneNameConfig.LOGIN_SCENE, "the sign-in");
        Assert.False(SingletonNetwork.IsListening);
    }

    [Fact]
    public void The_main_server_stays_until_the_next_one_answers()
    {
        // A full region rejects requests. With a single peer allowed, the client must still hold
        // on to region 0 until region 1 has let it in.
        _regions[1].IsFull = true;
        Enter(s_west, Strips(peers: 1));

        SingletonNetwork.SetTracker(new SceneObject("Ana") { Position = s_middle }.Transform);
        _world.Play(seconds: 1);
        Assert.Equal((true, false), (SingletonNetwork.IsConnected, _regions[0].HasLeft));

        // Nothing else is changed here, so the client has to keep asking by itself.
        _regions[1].IsFull = false;
        _world.PlayUntil(() => _regions[0].HasLeft && _regions[1].HasReceived(NetworkIds.PlayerAuthenticator), "the next server");
        Assert.True(SingletonNetwork.IsConnected);
    }

    [Fact]
    public void Nobody_connects_to_a_game_in_the_world()
    {
        Enter(s_west, Strips(peers: 1));
        // The stranger uses the right configuration and address, so it is the game that must
        // refuse. The one peer counted at the end is the region server.
        using var stranger = new Host(RegionConnection.CreateHostConfig());
        var heard = 0;
        var events = new PeerEvents();
        events.OnReceive += (_, _, _) => heard++;

        var game = Singleton.Get<SingletonNetwork>().Object.Get<NetworkHost>()!.GetLoopbackAddress();
        var peer = stranger.Connect(game, new() { ConnectAttempts = 10, ConnectDelay = 20 }, events);
        _world.PlayUntil(() => !peer.Connecting, "the end of the requests");

        Assert.Equal((0, 1), (heard, NetworkManager.GetPeers().Count));
    }

    [Fact]
    public void A_start_that_fails_leaves_nothing_behind()
    {
        // Has to be announced first, as the error is logged as well as thrown.
        _world.ExpectError("No servers");
        Assert.Equal("No servers", Assert.Throws<InvalidOperationException>(() => Enter(s_west, new() { servers = [] })).Message);

        _regions[0].IsFull = true;
        var failure = Assert.Throws<InvalidOperationException>(() => Enter(s_west, Strips(peers: 1))).Message;
        Assert.StartsWith($"The server on this machine does not answer at UDP port {_regions[0].Address.Port}.", failure);
        // A few more frames, in case something of the failed start were still to come.
        _world.Play(seconds: 0.1f);
        Assert.Equal((false, ""), (SingletonNetwork.IsListening, Scenes.ActiveName));
    }

    [Fact]
    public void A_start_that_was_given_up_does_not_disturb_the_next()
    {
        // With its server gone the first start cannot finish, so it is still waiting when it is
        // given up. It must end as failed and not hang, and the next start goes to another region.
        _regions[0].Dispose();
        var first = SingletonNetwork.StartClientAwaitable(s_west, Strips(peers: 1));
        _world.Frame();
        SingletonNetwork.Dispose();

        Enter(s_east, Strips(peers: 1));
        Assert.True(first.IsFaulted);
        Assert.True(SingletonNetwork.IsConnected);
    }

    [Fact]
    public void A_neighbour_without_an_address_is_left_out()
    {
        var strips = Strips(peers: 3);
        strips.servers![1].address = "nowhere";
        _world.ExpectError("has no port");
        Enter(s_west, strips);
        _world.PlayUntil(() => NetworkManager.GetPeers().Count == 2, "the other neighbour");

        // The middle belongs to the region without a usable address, so there is nowhere to change
        // to and the old main connection has to stay.
        SingletonNetwork.SetTracker(new SceneObject("Ana") { Position = s_middle }.Transform);
        _world.Play(seconds: 1);
        Assert.Equal((true, s_west), (SingletonNetwork.IsConnected, SingletonNetwork.GetSpawnLocation()));
    }

    [Fact]
    public void Clothes_go_to_the_region_in_the_world_and_to_the_master_elsewhere()
    {
        using var master = new ScriptedMaster();
        master.Answer("/inventory_update", 200, "{}");
        var updater = NetcodeComponentManager.GetNetcodeComponent<NetcodeInventoryUpdater>()!;
        var ana = new PlayerCharacter { player_id = "ana" };
        InventoryData.GetEquip(InventoryType.Equipment, "ana").EquipItem(EquipSlot.Body, "apron", 1, "a1");

        Enter(s_west, Strips(peers: 1));
        updater.UnequipItem(ana, 7, EquipSlot.Body);
        // The region counts the game as gone only after its goodbye, and the update has to arrive
        // before that. So waiting for HasLeft is enough to look into Received.
        SingletonNetwork.Dispose();   // the last message still leaves
        _world.PlayUntil(() => _regions[0].HasLeft, "a goodbye");
        Assert.Matches("""^{"_id":"a1",.*"equipped":false,"gift":false,"slot":30}$""", _regions[0].Received[NetworkIds.InventoryUpdater]);
        Assert.Empty(master.Asked);

        // Out of the world again, the same call must turn to the master. The 7 handed in here is
        // the slot in the master's text.
        updater.UnequipItem(ana, 7, EquipSlot.Body);
        _world.PlayUntil(() => !master.Asked.IsEmpty, "the master");
        Assert.EndsWith("""{"items":[{"inventoryItemId":"a1","equipped":false,"gift":false,"slot":7}]}""", master.Asked.Single());
    }

    [Fact]
    public void Clothes_that_a_lost_region_may_have_kept_to_itself_are_told_to_the_master()
    {
        using var master = new ScriptedMaster();
        master.Answer("/inventory_update", 200, "{}");
        var updater = NetcodeComponentManager.GetNetcodeComponent<NetcodeInventoryUpdater>()!;
        InventoryData.GetEquip(InventoryType.Equipment, "ana").EquipItem(EquipSlot.Body, "apron", 1, "a1");

        Enter(s_west, Strips(peers: 1));
        updater.UnequipItem(new PlayerCharacter { player_id = "ana" }, 7, EquipSlot.Body);
        // Closed right after the change, so nobody can tell whether the region passed it on. The
        // master must then be told by the game itself.
        _regions[0].Close();

        _world.PlayUntil(() => !master.Asked.IsEmpty, "the master");
        Assert.EndsWith("""{"items":[{"inventoryItemId":"a1","equipped":false,"gift":false,"slot":7}]}""", master.Asked.Single());
    }

    /// <summary>
    /// Plays frames until the start has ended, as blocking on it would stop the frames it needs.
    /// GetResult then throws the exception itself and not one wrapped in an AggregateException,
    /// which Assert.Throws relies on.
    /// </summary>
    private void Enter(Vector3 place, ClientResponseServers servers)
    {
        var start = SingletonNetwork.StartClientAwaitable(place, servers);
        _world.PlayUntil(() => start.IsCompleted, "the end of the start");
        start.GetAwaiter().GetResult();
    }

    /// <summary>Three regions of 100 m in a row.</summary>
    private ClientResponseServers Strips(int peers) => new()
    {
        servers = [.. _regions.Select(region => new ClientResponseServer { address = $"{region.Address}" })],
        regions = [[[0]], [[1]], [[2]]],
        size_x = 3,
        size_z = 1,
        max_x = 300,
        max_z = 100,
        recalculate_distance = 5,
        view_distance = 500,
        view_max_connections = 100,
        view_max_peers = peers,
    };

    private sealed class Nothing : Scene
    {
        protected override void Build() { }
    }

    /// <summary>Lets games in and notes the last text that came for each identity.</summary>
    private sealed class Region : PeerEvents, IDisposable
    {
        /// <summary>
        /// One host for each region. The Region is itself the listener of the peers it lets in, so
        /// their messages and goodbyes end up in the overrides below.
        /// </summary>
        private readonly Host _host;

        public Region()
        {
            var door = new HostEvents();
            door.OnReceiveRequest += (request, _) =>
            {
                // Looked up anew for each request, so a test can open or shut a region while it
                // runs.
                if (IsFull) request.Reject();
                else request.Accept(listener: this);
            };
            _host = new(RegionConnection.CreateHostConfig(), door);
        }

        public IPEndPoint Address => new(IPAddress.Loopback, _host.BindAddress.Port);
        /// <summary>
        /// Concurrent because the host's callbacks write it while the test reads it. A later text
        /// replaces an earlier one for the same identity.
        /// </summary>
        public ConcurrentDictionary<uint, string?> Received { get; } = [];
        public bool HasLeft { get; private set; }
        public bool IsFull { get; set; }

        public bool HasReceived(uint id) => Received.ContainsKey(id);
        public void Close() => _host.Shutdown();
        public void Dispose() => _host.Dispose();

        public override void OnPeerReceive(Peer peer, Reader reader, MessageReceived info) =>
            Received[NetworkMessageHeader.Read(reader).NetworkID.Value] = reader.ReadString();

        /// <summary>
        /// Just a proper goodbye counts as leaving; a connection that ends for another reason sets
        /// this back to false.
        /// </summary>
        public override void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception) =>
            HasLeft = reason == DisconnectReason.Terminated;
    }
}
