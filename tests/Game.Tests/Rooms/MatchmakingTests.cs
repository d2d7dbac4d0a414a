/*
 * Plays the client side of matchmaking against two hosts on loopback, one that turns a join down
 * with a text and one that lets the player in. A test sets what the fake server answers for the
 * room list, clicks FIND MATCH, and advances the world until a text, a scene or a flag of the
 * scripted room shows the outcome. The match itself is replaced by Arena, which records only
 * whether the network was online when it was built.
 */
using System.Net;
using Corvane.Addon;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Transport.Addon;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine;
using KorvelEngine.Game;
using KorvelEngine.MatchmakingSystem;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Hub;
using static KorvelEngine.MatchmakingSystem.NetcodeRoom;

namespace Quorrin.Game.Tests.Rooms;

/// <summary>The real matchmaking scene, before room servers that answer as they are told.</summary>
public sealed class MatchmakingTests : IDisposable
{
    private const string Match = SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE;

    private readonly SignedIn _game = new();
    /// <summary>
    /// The text is also the switch: with one, the room answers a join by refusing it; with null, it
    /// sends a room state instead.
    /// </summary>
    private readonly ScriptedRoom _full = new("Room is full!");
    private readonly ScriptedRoom _open = new(refusal: null);

    public MatchmakingTests()
    {
        // Set before the scene loads, because the rooms to be found here run in the test's own
        // process.
        TestHooks.SkipsOwnProcess = false;
        Scenes.Add<RoomClientScene>(SceneNameConfig.NETWORK_ROOM_CLIENT_SIDE);
        Scenes.Add<Arena>(Match);
        Scenes.Load(SceneNameConfig.NETWORK_ROOM_CLIENT_SIDE);
        _game.World.Play(0.3f);
    }

    public void Dispose()
    {
        _game.Dispose();
        _full.Dispose();
        _open.Dispose();
    }

    [Fact]
    public void The_search_goes_on_past_bad_entries_and_refusals_and_a_lost_server_leads_to_the_hub()
    {
        // The open room comes last, so the client reaches it only after passing two unusable
        // entries and one refusal.
        Search(null, new() { ip = "", port = 5 }, _full.Entry, _open.Entry);
        _game.WaitFor("Players: 1 of 20");
        // Both rooms noted the player's id, which shows that the full one was really asked and not
        // just skipped.
        Assert.Equal(["ana", "ana"], new[] { _full.Applicant, _open.Applicant });

        _open.StartMatch();
        _game.World.PlayUntil(() => Scenes.ActiveName == Match, "the match");
        Assert.True(Arena.WasOnline);

        _open.Close();
        _game.WaitFor("The connection to the battle was lost.");
        Assert.Equal((SceneNameConfig.MENU_MOBILE_SCENE, false), (Scenes.ActiveName, NetworkHostHelper.IsOnline));
    }

    [Fact]
    public void The_match_after_an_online_one_is_offline()
    {
        Search(_open.Entry);
        _game.WaitFor("Players: 1 of 20");
        _open.StartMatch();
        _game.World.PlayUntil(() => Scenes.ActiveName == Match, "the match");

        // The active scene has the same name before and after, so the test waits for the goodbye
        // at the room instead. WasOnline turning false then proves that Arena was built a second
        // time, without the network.
        SceneNav.Leave(Match);
        _game.World.PlayUntil(() => _open.HasLeft, "the goodbye");
        Assert.Equal((Match, false), (Scenes.ActiveName, Arena.WasOnline));
    }

    [Fact]
    public void A_search_without_a_room_says_why_and_can_begin_again()
    {
        Search(_full.Entry);
        _game.WaitFor("Room is full!");

        Search();
        _game.WaitFor("No room is open right now. Try again in a moment.");
    }

    [Fact]
    public void When_the_last_place_was_taken_meanwhile_it_asks_once_more()
    {
        // Each request takes one list from the queue, the full room first and the open one second,
        // so the player gets in only if the client asks for the list again.
        var lists = new Queue<ServerUpdateBattleRoyaleServer>([_full.Entry, _open.Entry]);
        _game.Server.Answer("/battle_royale_servers", _ => Task.FromResult(
            Json.Write(new ClientResponseGetBattleRoyaleServerSuccess { servers = [lists.Dequeue()] })));
        _game.Click("FIND MATCH");
        _game.WaitFor("Players: 1 of 20");
    }

    [Fact]
    public void While_all_rooms_are_busy_the_search_goes_on()
    {
        var questions = 0;
        // The counter rises in the first initializer and is read in the second, so their order
        // matters. Questions 1 and 2 give "busy" with no servers, and question 3 gives "not busy"
        // with the open room.
        _game.Server.Answer("/battle_royale_servers", _ => Task.FromResult(Json.Write(new ClientResponseGetBattleRoyaleServerSuccess
        {
            areAllBusy = ++questions < 3,
            servers = questions < 3 ? [] : [_open.Entry],
        })));
        _game.Click("FIND MATCH");
        _game.WaitFor("Players: 1 of 20");
    }

    [Fact]
    public void Escape_gives_up_a_match_that_was_found_then_closes_the_window_and_then_leaves()
    {
        Search(_open.Entry);
        _game.WaitFor("Match found!");
        _game.Press(Key.Escape);
        // Long enough for a join that was still under way to arrive, so an Applicant of null means
        // that Escape really stopped it.
        _game.World.Play(seconds: 4);
        Assert.True(_open.Applicant == null && Find.All<Button>().Exists(button => button.Text == "FIND MATCH"));

        _game.Press(Key.Escape);
        Assert.Equal(SceneNameConfig.NETWORK_ROOM_CLIENT_SIDE, Scenes.ActiveName);
        _game.Press(Key.Escape);
        _game.World.PlayUntil(() => Scenes.ActiveName == SceneNameConfig.MENU_MOBILE_SCENE, "the hub");
    }

    [Fact]
    public void A_cancelled_search_leaves_no_connection()
    {
        // A deaf room counts the request but leaves it unanswered, which holds the client in the
        // middle of connecting.
        _open.IsDeaf = true;
        Search(_open.Entry);
        _game.World.PlayUntil(() => _open.Requests > 0, "the request");

        _game.Click("STOP FINDING");
        // From here on a request would be accepted, so an attempt that outlived the cancelling
        // would show up in the checks below.
        _open.IsDeaf = false;
        _game.World.Play(seconds: 5);

        Assert.False(NetworkHostHelper.Instance!.NetworkHost.Listening);
        Assert.False(SignedIn.Shows("Match found!"));
    }

    private void Search(params ServerUpdateBattleRoyaleServer?[] servers)
    {
        _game.Server.Answer(
            "/battle_royale_servers", 200, Json.Write(new ClientResponseGetBattleRoyaleServerSuccess { servers = servers.ToList()! }));
        _game.Click("FIND MATCH");
    }

    /// <summary>
    /// The flag is static because the scene system creates the instance; each new build overwrites
    /// it.
    /// </summary>
    private sealed class Arena : Scene
    {
        public static bool WasOnline { get; private set; }

        protected override void Build() => WasOnline = NetworkHostHelper.IsOnline;
    }

    private sealed class ScriptedRoom : PeerEvents, IDisposable
    {
        private readonly Host _host;
        private readonly string? _refusal;
        private Peer? _peer;
        /// <summary>
        /// The cast keeps the lower 16 bits, so numbering starts anywhere from 0 to 65535, and Send
        /// raises it before each message.
        /// </summary>
        private ushort _sequence = (ushort)Random.Shared.Next();

        public ScriptedRoom(string? refusal)
        {
            _refusal = refusal;
            var events = new HostEvents();
            // Counted before the deafness check, so that a test can wait for a request that gets
            // no answer. A later accepted peer replaces the earlier one as the receiver of Send.
            events.OnReceiveRequest += (request, _) =>
            {
                Requests++;
                if (!IsDeaf) _peer = request.Accept(RoomNetwork.CreatePeerConfig(), this);
            };
            _host = new(RoomNetwork.CreateHostConfig(), events);
        }

        public ServerUpdateBattleRoyaleServer Entry => new() { ip = $"{IPAddress.Loopback}", port = _host.BindAddress.Port };
        public bool IsDeaf { get; set; }
        public int Requests { get; private set; }
        public string? Applicant { get; private set; }
        public bool HasLeft { get; private set; }

        public override void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
        {
            // Reading the header also moves the reader to the body, so it has to come first. Only
            // a message to the room on channel 0 with something left to read is taken as a join.
            if (NetworkMessageHeader.Read(reader).NetworkID != NetworkIds.Room || info.Channel != 0 || reader.Available == 0) return;

            var request = new NetcodeMMJoinRoomMessage();
            request.Read(reader);
            Applicant = request.playerId;
            var member = new NetcodeRoomPlayer { playerId = request.playerId!, playerName = request.playerName };
            // The applicant is the only member of a room for 20, which is where "Players: 1 of 20"
            // comes from.
            var state = new RoomState(
                new() { gameName = Match, maxPlayerCanJoinRoom = 20 }, new() { [member.playerId] = member }, member, true);
            if (_refusal != null)
                Send(new NetcodeMMJoinRoomMessage { MessageAttribute = MessageAttribute.ClientRpc, detailInfo = _refusal });
            else Send(new NetcodeMMRoomStateMessage { roomState = state });
        }

        /// <summary>
        /// True only for a deliberate end of the connection; any other reason leaves it false.
        /// </summary>
        public override void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception) =>
            HasLeft = reason == DisconnectReason.Terminated;

        /// <summary>
        /// Needs a client that was accepted before, as does Close: until then there is no peer to
        /// send to.
        /// </summary>
        public void StartMatch() =>
            Send(new NetcodeMMLoadSceneGameMessage { MessageAttribute = MessageAttribute.ClientRpc, gameName = Match });

        public void Close() => _peer!.Disconnect();

        public void Dispose() => _host.Dispose();

        private void Send(IMessage message) => _peer!.Send(new NetworkMessageComponent(new(0, 8, ++_sequence, NetworkIds.Room), message));
    }
}
