/*
 * Runs the room server scene inside the test and speaks to it through RemotePeer clients, while a
 * scripted master answers the reports of the room. Tests connect clients with Connect, Join or
 * JoinWithTicket, send room messages, and play the world until the room, the active scene or a
 * client's HasLeft shows the effect. Where a test sets ServerToken, a join without a valid ticket
 * makes a mere guest, and the master's answers decide who has a place or is still waited for.
 * Clients are kept in the order of connecting, so the last one in the list is the newest.
 */
using System.Collections.Concurrent;
using System.Net.Sockets;
using Corvane.Addon;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using KorvelEngine;
using KorvelEngine.Game;
using KorvelEngine.MatchmakingSystem;
using Quorrin.Game.Tests.Master;
using Quorrin.Game.Tests.Net;
using static KorvelEngine.MatchmakingSystem.NetcodeRoom;

namespace Quorrin.Game.Tests.Rooms;

/// <summary>The real scene of a room server, with an empty scene in the place of the match.</summary>
public sealed class RoomServerTests : IDisposable
{
    private const string Match = SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE;

    private readonly TestWorld _world = new();
    private readonly ScriptedMaster _master = new();
    private readonly List<RemotePeer> _clients = [];
    private readonly NetcodeRoom _room;

    /// <summary>
    /// The port setting, the master's answer and both scenes have to be in place before the load,
    /// since the room reports to the master as it starts. That first report is also the sign that
    /// the room exists and can be looked up.
    /// </summary>
    public RoomServerTests()
    {
        Environment.SetEnvironmentVariable("QUORRIN_ROOM_PORT", "0");
        _master.Answer("/v1/dev/battle_royale_update_server", 200, "{}");
        TestHooks.SkipsOwnProcess = false;
        Scenes.Add<RoomServerScene>(SceneNameConfig.ROOM_SERVER);
        Scenes.Add<Nothing>(Match);
        Scenes.Load(SceneNameConfig.ROOM_SERVER);
        _world.PlayUntil(() => !_master.Asked.IsEmpty, "the first report");
        _room = Find.First<NetcodeRoom>()!;
    }

    public void Dispose()
    {
        // Environment variables belong to the whole process, so the setting would otherwise reach
        // later tests.
        Environment.SetEnvironmentVariable("QUORRIN_ROOM_PORT", null);
        _world.Dispose();
        _master.Dispose();
        _clients.ForEach(client => client.Dispose());
    }

    [Fact]
    public void The_countdown_leads_members_into_a_match_and_an_emptied_room_begins_anew()
    {
        // The second round uses the same names and times, so it passes only if the emptied room
        // has dropped its members and begun a new countdown.
        for (var match = 0; match < 2; match++)
        {
            var ana = Join("ana");
            _world.Play(seconds: 20);
            var ben = Join("ben");
            // Connected but never joined. It must receive no room message, not even when the match
            // starts.
            var stranger = Connect();
            // After Ana's 20 seconds less than 10 remain, so Ben's arrival has not restarted the
            // countdown. The password reads "???" in what members are sent, though Ben came in
            // without giving one.
            var state = Json.Read<RoomState>(new Reader(ben.Receive(NetworkIds.Room, channel: 2).Body).ReadString()!)!;
            Assert.True(
                state is { hostPlayerId: "ana", isAllPlayersReady: false, secondsUntilStart: < 10, roomConfig.roomPassword: "???" });

            _world.Play(seconds: 10);
            Assert.Equal(Match, Scenes.ActiveName);
            // One byte stands before the scene's name in the body of this message, hence the
            // slice.
            Assert.Equal(Match, new Reader(ben.Receive(NetworkIds.Room, channel: 6).Body[1..]).ReadString());
            Assert.Empty(stranger.TakeReceived(NetworkIds.Room));
            Assert.Equal("The game has already started!", Refusal(new() { playerId = "cleo" }));
            WaitForReport(players: 2, isClosed: true);

            // Ana just drops her connection while Ben sends a message that he leaves; both ways
            // have to lower the reported count. The room stays closed until the last one is gone.
            ana.Leave();
            WaitForReport(players: 1, isClosed: true);
            ben.Send(NetworkIds.Room, new NetcodeMMLeaveRoomMessage { playerId = "ben" });
            WaitForReport(players: 0, isClosed: false);
            _world.PlayUntil(() => Scenes.ActiveName == SceneNameConfig.ROOM_SERVER, "the start scene");
        }
    }

    /// <summary>
    /// With one place, Ana already fills the room, yet a wrong password is reported before the lack
    /// of space. The rows with two places leave one free, so that fullness can't be the reason for
    /// the refusal.
    /// </summary>
    [Theory]
    [InlineData("ben", "guess", 1, "Wrong password!")]
    [InlineData("ben", null, 1, "Room is full!")]
    [InlineData("ana", null, 2, "Already joined!")]
    [InlineData("", null, 2, "Please sign in again.")]
    public void Who_is_refused_is_told_why_and_disconnected(string id, string? password, int places, string reason)
    {
        _room.roomConfig.maxPlayerCanJoinRoom = places;
        Join("ana");

        Assert.Equal(reason, Refusal(new() { playerId = id, roomPassword = password }));
        // Refusal keeps its client to itself, but it is the newest in the list.
        _world.PlayUntil(() => _clients[^1].HasLeft, "the goodbye");
    }

    /// <summary>
    /// The room expects a ticket made with "secret" for id 7 and the name ana. The first row meets
    /// this, and each of the others spoils one thing: the token, the id, the name or the age of the
    /// ticket.
    /// </summary>
    [Theory]
    [InlineData("secret", "7", "ana", 0, "ana")]
    [InlineData("guess", "7", "ana", 0, null)]
    [InlineData("secret", "8", "ana", 0, null)]
    [InlineData("secret", "7", "ben", 0, null)]
    [InlineData("secret", "7", "ana", 2, null)]
    public void A_name_counts_only_with_a_fresh_ticket_for_it(string token, string id, string name, int hoursAgo, string? shown)
    {
        _room.ServerToken = "secret";
        var ticket = RoomTicket.Issue(token, id, name, DateTime.UtcNow.AddHours(-hoursAgo));
        Connect().Send(NetworkIds.Room, new NetcodeMMJoinRoomMessage { playerId = "7", playerName = "ana", ticket = ticket });
        // The player becomes a member in all rows; a bad ticket costs only the name, which is then
        // null.
        _world.PlayUntil(() => _room.PlayerCount == 1, "the member");
        Assert.Equal(shown, _room.Players[0].playerName);
    }

    [Fact]
    public void A_guest_under_anothers_id_gives_way_to_the_one_who_can_prove_it()
    {
        _room.ServerToken = "secret";
        var guest = Connect();
        guest.Send(NetworkIds.Room, new NetcodeMMJoinRoomMessage { playerId = "7", playerName = "ana" });
        _world.PlayUntil(() => _room.PlayerCount == 1, "the guest");
        var ticket = RoomTicket.Issue("secret", "7", "ana", DateTime.UtcNow);
        var proven = new NetcodeMMJoinRoomMessage { playerId = "7", playerName = "ana", ticket = ticket };
        Connect().Send(NetworkIds.Room, proven);
        // The count is 1 before and after the exchange, so the test waits for the name, which a
        // guest doesn't get to show.
        _world.PlayUntil(() => _room.Players is [{ playerName: "ana" }], "the owner of the id");
        _world.PlayUntil(() => guest.HasLeft, "the guest's goodbye");

        // Once the id is proven, neither a guest nor a second valid ticket can push its owner out.
        Assert.Equal("Already joined!", Refusal(new() { playerId = "7" }));
        Assert.Equal("Already joined!", Refusal(proven));
    }

    [Fact]
    public void Guests_start_no_match_make_room_and_leave_when_they_are_among_themselves()
    {
        _room.ServerToken = "secret";
        _room.roomConfig.maxPlayerCanJoinRoom = 2;
        var first = Join("guest1");
        var second = Join("guest2");
        first.Send(NetworkIds.Room, new NetcodeMMLoadSceneGameMessage());
        // Longer than the countdown, which in the first test leads to a match within 30 seconds,
        // so neither the guest's command nor the passing time has started one.
        _world.Play(40);
        Assert.Equal((false, true), (_room.IsGameRunning, _room.IsOpen));

        var ticket = RoomTicket.Issue("secret", "7", "ana", DateTime.UtcNow);
        Connect().Send(NetworkIds.Room, new NetcodeMMJoinRoomMessage { playerId = "7", playerName = "ana", ticket = ticket });
        // The room was full with two guests, so the one who came last has to go for Ana, and the
        // role of host passes to her.
        _world.PlayUntil(() => second.HasLeft && _room.RoomState.hostPlayerId == "7", "ana as the host");
        // The newest client is Ana's connection, made just above. Without her only a guest is
        // left, and the time of guestSeconds begins to count.
        _clients[^1].Leave();
        _world.PlayUntil(() => _room.PlayerCount == 1, "the guest alone");
        _world.Play(_room.guestSeconds + 1);
        _world.PlayUntil(() => first.HasLeft, "the guest's goodbye");
    }

    [Fact]
    public void Who_has_a_place_in_another_room_decides_nothing_here_and_has_to_leave()
    {
        _room.ServerToken = "secret";
        // Holds back the master's answer until the test sets it, so that the time between report
        // and answer can be examined.
        var answer = new TaskCompletionSource<string>();
        _master.Answer("/v1/dev/battle_royale_update_server", _ => answer.Task);
        var ana = JoinWithTicket("7", "ana");
        ana.Send(NetworkIds.Room, new NetcodeMMLoadSceneGameMessage());
        // The ready message follows the start command on the same connection. Once its effect is
        // seen, the command has been dealt with too, and the check below means something.
        SendAndWait(ana, "7", isReady: false);
        Assert.False(_room.IsGameRunning);
        _world.PlayUntil(() => _master.Asked.Last().Contains("\"7\""), "the report");

        answer.SetResult("""{"refusedAccountIds":["7"]}""");
        _world.PlayUntil(() => ana.HasLeft && _room.PlayerCount == 0, "the goodbye");
        // An answer that refuses nobody gives Ben his place, and with it the same command that
        // failed for Ana starts the match.
        _master.Answer("/v1/dev/battle_royale_update_server", 200, "{}");
        var ben = JoinWithTicket("8", "ben");
        _world.PlayUntil(() => _room.Players[0].HasPlace, "the answer");
        ben.Send(NetworkIds.Room, new NetcodeMMLoadSceneGameMessage());
        _world.PlayUntil(() => _room.IsGameRunning, "the match");
    }

    /// <summary>
    /// The password shuts the room to others while its owner is there. When Ana leaves, the room
    /// opens again if it still waits for the match, and stays closed if the match is running.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_password_ends_with_its_player_and_throws_nobody_out_of_the_match(bool isInMatch)
    {
        var ana = Join("ana");
        var ben = Join("ben");
        var config = _room.roomConfig with { roomPassword = "sesame" };
        ana.Send(NetworkIds.Room, new NetcodeMMSetRoomConfigMessage { playerId = "ana", roomConfig = config });
        _world.PlayUntil(() => !_room.IsOpen, "the lock");

        if (isInMatch) _world.PlayUntil(() => _room.IsGameRunning, "the match");
        ana.Leave();
        _world.PlayUntil(() => _room.PlayerCount == 1, "ben alone");
        Assert.Equal(!isInMatch, _room.IsOpen);
        // Time enough for the countdown to bring Ben into a match alone, or for a running match to
        // throw him out if it wrongly ended, so both rows expect the same result.
        _world.Play(100);
        Assert.Equal((true, false), (_room.IsGameRunning, ben.HasLeft));
    }

    [Fact]
    public void A_match_in_which_only_guests_are_left_ends()
    {
        _room.ServerToken = "secret";
        var ana = JoinWithTicket("7", "ana");
        var guest = Join("guest");
        _world.PlayUntil(() => _room.IsGameRunning, "the match");
        // Ana was the only member with a ticket. Her leaving ends the match for the guest, and the
        // room becomes open again.
        ana.Leave();
        _world.PlayUntil(() => guest.HasLeft, "the guest's goodbye");
        Assert.True(_room.IsOpen);
    }

    [Fact]
    public void Who_waits_for_a_room_has_the_time_to_come_and_a_place()
    {
        _room.ServerToken = "secret";
        // Ana and the two awaited accounts make exactly three, so the places of 8 and 9 are taken
        // before they arrive.
        _room.roomConfig.maxPlayerCanJoinRoom = 3;
        _master.Answer("/v1/dev/battle_royale_update_server", 200, """{"awaitedAccountIds":["8","9"]}""");
        var ana = JoinWithTicket("7", "ana");
        _world.PlayUntil(() => _room.Players[0].HasPlace, "the answer");
        var config = _room.roomConfig with { roomPassword = "sesame" };
        ana.Send(NetworkIds.Room, new NetcodeMMSetRoomConfigMessage { playerId = "7", roomConfig = config });
        ana.Send(NetworkIds.Room, new NetcodeMMLoadSceneGameMessage());
        // While somebody is awaited, the host's command doesn't start the match but cuts the
        // countdown to at most awaitSeconds.
        _world.PlayUntil(() => _room.SecondsUntilStart <= _room.awaitSeconds, "the shorter countdown");

        var ticket = RoomTicket.Issue("secret", "6", "cleo", DateTime.UtcNow);
        // Cleo has a valid ticket and only Ana is inside, but the free places are kept for others.
        Assert.Equal("Room is full!", Refusal(new() { playerId = "6", playerName = "cleo", ticket = ticket }));
        // Neither of them sends the password that Ana has set; those whom the master has announced
        // get in without it.
        JoinWithTicket("9", "dan");
        JoinWithTicket("8", "ben");
        ana.Send(NetworkIds.Room, new NetcodeMMLoadSceneGameMessage());
        _world.PlayUntil(() => _room.IsGameRunning, "the match");
        Assert.Equal(3, _room.PlayerCount);
    }

    [Fact]
    public void A_guest_under_the_id_of_somebody_who_waits_shortens_nobodys_time_to_come()
    {
        _room.ServerToken = "secret";
        _master.Answer("/v1/dev/battle_royale_update_server", 200, """{"awaitedAccountIds":["8"]}""");
        var ana = JoinWithTicket("7", "ana");
        _world.PlayUntil(() => _room.Players[0].HasPlace, "the answer");
        // Joins with the awaited id but without a ticket, so it must not count as the arrival of
        // account 8, and the wait has to go on.
        Join("8");
        ana.Send(NetworkIds.Room, new NetcodeMMLoadSceneGameMessage());
        _world.PlayUntil(() => _room.SecondsUntilStart <= _room.awaitSeconds, "the shorter countdown");

        _world.Play(seconds: 4);   // "Match found!" has to be read first
        JoinWithTicket("8", "ben");
        Assert.Equal((false, 2), (_room.IsGameRunning, _room.PlayerCount));
    }

    /// <summary>
    /// The rows cover a start by the host with Ben coming or staying away, and a start by the
    /// countdown with Ben coming.
    /// </summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_match_waits_for_who_was_sent_to_the_room_in_the_last_moment_but_not_for_long(bool isStartedByHost, bool comes)
    {
        _room.ServerToken = "secret";
        void SendBen() => _master.Answer("/v1/dev/battle_royale_update_server", 200, """{"expectedAccountIds":["8"]}""");
        // With the countdown, Ben is expected from the answer that gives Ana her place. With a
        // start by the host, the room can learn of him only from an answer after that.
        if (!isStartedByHost) SendBen();
        var ana = JoinWithTicket("7", "ana");
        _world.PlayUntil(() => _room.Players[0].HasPlace, "the answer");
        SendBen();
        if (isStartedByHost) ana.Send(NetworkIds.Room, new NetcodeMMLoadSceneGameMessage());
        else _world.Play(_room.SecondsUntilStart + 0.1f);
        // The room closes to newcomers before the match runs, and in between it still waits for
        // those the master has sent.
        _world.PlayUntil(() => !_room.IsOpen, "the last call");

        _world.PlayUntil(() => _room.SecondsUntilStart <= _room.awaitSeconds - 4, "the end of \"Match found!\"");
        Assert.False(_room.IsGameRunning);
        // If Ben comes, the match may begin with two. If not, the rest of awaitSeconds passes and
        // it begins with Ana alone.
        if (comes) JoinWithTicket("8", "ben");
        else _world.Play(_room.awaitSeconds - 4);
        _world.PlayUntil(() => _room.IsGameRunning, "the match");
        Assert.Equal(comes ? 2 : 1, _room.PlayerCount);
    }

    [Fact]
    public void A_member_is_seen_without_prizes_that_the_account_does_not_own()
    {
        _master.Answer("/v1/dev/foreign_prizes", 200, """["sneakers"]""");
        var ana = Join("ana");
        // The second entry names item_id twice, with a permitted item before the foreign one. A
        // check that looks only at the first value would let the sneakers through.
        const string Worn = """[{"item_id":"wool_cap"},{"item_id":"wool_cap","item_id":"sneakers"}]""";
        // The message claims to be from "ben" but comes over Ana's connection, and the result has
        // to carry the id of the member who really sent it.
        var seen = _world.Await(CustomPlayerCharacterNetwork.Check!(
            ana.InWorld, new(UpdatePlayerStateMessage.MessageType.ResponseMessage, "ben", Worn)));

        Assert.Equal("ana", seen!.PlayerId);
        Assert.Equal(["wool_cap"], Json.Read<List<WornItem>>(seen.JsonPlayerEquippedItem!)!.Select(item => item.item_id));
    }

    [Fact]
    public void One_address_cannot_take_all_places_outside()
    {
        var host = NetworkHostHelper.Instance!.NetworkHost;
        // All come from the same address and send a room message, but none of them joins, so they
        // stay among those who wait at the door.
        for (var i = 0; i < 40; i++) Connect().Send(NetworkIds.Room, new NetcodeMMSetPlayerReadyStateMessage { playerId = "ana" });
        _world.PlayUntil(() => host.GetPeers().Count <= Find.First<RoomDoor>()!.MaxWaitingOfAddress, "the older ones to go");

        Join("ana");
    }

    [Fact]
    public void A_connection_that_never_joins_is_closed()
    {
        var silent = Connect();
        _world.Play(_room.joinTimeoutSeconds + 1);
        _world.PlayUntil(() => silent.HasLeft, "the goodbye");
    }

    [Fact]
    public void Connections_that_stay_silent_are_told_nothing_and_make_room()
    {
        var host = NetworkHostHelper.Instance!.NetworkHost;
        // Room for two who wait and five connections in all, against twelve that connect and then
        // say nothing. Ana can get in only if the silent ones are dropped.
        Find.First<RoomDoor>()!.MaxWaiting = 2;
        host.MaxConnections = 5;
        var hosts = Enumerable.Range(0, 12).Select(_ => new Host(RegionConnection.CreateHostConfig())).ToList();
        foreach (var silent in hosts)
        {
            // Who has been dropped asks again after the first ping, and would push Ana out before her first word.
            var peer = silent.Connect(host.GetLoopbackAddress(), new() { ConnectDelay = 60_000 });
            _world.PlayUntil(() => !peer.Connecting, "an answer");
        }

        // The scene's own list of peers must not contain connections that have not yet said
        // anything.
        Assert.Empty(Corvane.Scene.Core.NetworkManager.GetPeers());
        Join("ana");
        hosts.ForEach(silent => silent.Dispose());
    }

    [Fact]
    public void Strangers_do_not_fill_the_log()
    {
        _room.roomConfig.roomPassword = "sesame";
        var lines = new ConcurrentQueue<string>();
        void Note(LogEntry entry)
        {
            // The room's own first report, and that of a server which an earlier test has started.
            if (!entry.Text.StartsWith("Added server") && !entry.Text.Contains("region listens")) lines.Enqueue(entry.Text);
        }
        Log.Written += Note;

        var host = NetworkHostHelper.Instance!.NetworkHost;
        using (var scanner = new UdpClient())
        {
            // A fixed seed makes the 1000 packets the same in each run.
            var random = new Random(1);
            var rubbish = new byte[100];
            for (var i = 0; i < 1000; i++)
            {
                random.NextBytes(rubbish);
                scanner.Send(rubbish, host.GetLoopbackAddress());
            }
        }

        // Each call waits for its refusal, so a line written about it would normally be in the
        // queue when it is checked.
        for (var i = 0; i < 20; i++) Refusal(new() { playerId = "ana" });
        Assert.Empty(lines);

        // A few send rubbish, and the others find the room full.
        host.MaxConnections = 5;
        for (var i = 0; i < 100; i++)
        {
            // Disposed at the end of each round, so the hundred clients come one after another.
            // Those that find no place can't send anything.
            using var silent = new Host(RegionConnection.CreateHostConfig());
            var peer = silent.Connect(host.GetLoopbackAddress());
            _world.PlayUntil(() => !peer.Connecting, "an answer");
            if (peer.Connected) peer.Send(new Word("rubbish"));
        }
        _world.Play(1);

        // 20 a minute, and errors of the socket beside them, one every ten seconds.
        Log.Written -= Note;
        Assert.True(lines.Count <= 30, string.Join('\n', lines));
    }

    [Fact]
    public void Who_talks_without_end_is_not_heard_to_the_end()
    {
        var parrot = new SceneObject("Parrot").Add<Parrot>(added => added.NetworkIDSerialized = 900);
        var ana = Join("ana");
        for (var i = 0; i < 20_000; i++) ana.Send(900, new Word($"{i}"));
        _world.PlayUntil(() => parrot.Words.Count >= 5000, "the first words");
        _world.Play(2);

        // The wait above already ensures the lower bound. The upper one fails if the room hears
        // all or nearly all of the 20,000 words.
        Assert.InRange(parrot.Words.Count, 5000, 16_000);
    }

    [Fact]
    public void Nobody_commands_for_another_or_for_the_host_and_nothing_is_relayed()
    {
        var ana = Join("ana");
        var ben = Join("ben");
        var config = _room.roomConfig;
        // Ben is neither Ana nor the host, so each message here oversteps his rights or is
        // damaged. The second poses as an order from the server to its clients.
        IMessage[] tries =
        [
            new NetcodeMMLoadSceneGameMessage(),
            new NetcodeMMLoadSceneGameMessage
            {
                MessageAttribute = Corvane.Netcode.Transport.Addon.MessageAttribute.ClientRpc,
                gameName = Match,
            },
            new NetcodeMMLeaveRoomMessage { playerId = "ana" },
            new NetcodeMMSetPlayerReadyStateMessage { playerId = "ana", isPlayerReady = false },
            new NetcodeMMSetRoomHostMessage { roomHostPlayerId = "ben" },
            new NetcodeMMSetRoomConfigMessage { playerId = "ana", roomConfig = config with { roomName = "Mine" } },
            new NetcodeMMJoinRoomMessage { playerId = "twin" },
            new DamagedConfig(),
        ];
        foreach (var message in tries) ben.Send(NetworkIds.Room, message);
        ben.Send(777, new Word("rubbish"));
        // Sent after all the attempts, so its effect shows that they have been handled before the
        // state is checked.
        SendAndWait(ben, "ben", isReady: true);
        // Even the host may not choose any scene as the match; this change has to be dropped as a
        // whole.
        ana.Send(NetworkIds.Room, new NetcodeMMSetRoomConfigMessage { playerId = "ana", roomConfig = config with { gameName = "Login" } });

        // All being ready shows that Ben couldn't unset Ana's flag, and two players show that he
        // neither removed her nor added a twin.
        Assert.True(_room.RoomState is { hostPlayerId: "ana", isAllPlayersReady: true, pendingPlayers.Count: 2 });
        SendAndWait(ana, "ana", isReady: false);
        Assert.Equal((config, false), (_room.roomConfig, _room.IsGameRunning));
        Assert.False(ana.HasReceived(777));
        // Ana may have received only room states, which use channel 2, and directly from the
        // server, with no hops in between.
        Assert.All(ana.TakeReceived(NetworkIds.Room), message => Assert.Equal((0, 2), (message.Header.Hops, message.Channel)));
    }

    [Fact]
    public void The_host_changes_the_room_and_hands_over_the_role()
    {
        var ana = Join("ana");
        var ben = Join("ben");
        // In the second round the host sends back the mask "???", which changes the size to 6 but
        // must leave "sesame" as the password.
        foreach (var (password, places) in new[] { ("sesame", 5), ("???", 6) })
        {
            var config = _room.roomConfig with { roomPassword = password, maxPlayerCanJoinRoom = places };
            ana.Send(NetworkIds.Room, new NetcodeMMSetRoomConfigMessage { playerId = "ana", roomConfig = config });
            _world.PlayUntil(() => _room.roomConfig.maxPlayerCanJoinRoom == places, "the new size");
            Assert.Equal("sesame", _room.roomConfig.roomPassword);
        }

        ana.Send(NetworkIds.Room, new NetcodeMMSetRoomHostMessage { roomHostPlayerId = "ben" });
        _world.PlayUntil(() => _room.RoomState.hostPlayerId == "ben", "the new host");
        ben.Leave();
        _world.PlayUntil(() => _room.RoomState.hostPlayerId == "ana", "the old host");

        ana.Send(NetworkIds.Room, new NetcodeMMLoadSceneGameMessage());
        _world.PlayUntil(() => Scenes.ActiveName == Match, "the match");
    }

    /// <summary>
    /// Goes out on the channel of the config command and begins like one, but has plain text where
    /// the config belongs.
    /// </summary>
    private sealed class DamagedConfig : ComponentMessage
    {
        public override byte Channel => (byte)MessageChannel.CmdSetRoomConfig;

        public override void Write(Writer writer)
        {
            writer.Write((byte)Corvane.Netcode.Transport.Addon.MessageAttribute.Command);
            writer.Write("ben");
            writer.Write("BUY GOLD NOW");
        }
    }

    /// <summary>
    /// Only connects. The client is also added to the list, which disposes of it at the end and
    /// lets tests reach the newest one by index.
    /// </summary>
    private RemotePeer Connect()
    {
        _clients.Add(new(_world, NetworkHostHelper.Instance!.NetworkHost));
        return _clients[^1];
    }

    /// <summary>
    /// Joins without a ticket, with the name as the id, and returns when the room knows that id.
    /// </summary>
    private RemotePeer Join(string name)
    {
        var client = Connect();
        client.Send(NetworkIds.Room, new Corvane.Scene.Components.NetworkMessageRequest());
        client.Send(NetworkIds.Room, new NetcodeMMJoinRoomMessage { playerId = name, playerName = name });
        _world.PlayUntil(() => _room.GetRoomPlayerByID(name) != null, $"{name} in the room");
        return client;
    }

    private RemotePeer JoinWithTicket(string id, string name)
    {
        var client = Connect();
        var ticket = RoomTicket.Issue("secret", id, name, DateTime.UtcNow);
        client.Send(NetworkIds.Room, new NetcodeMMJoinRoomMessage { playerId = id, playerName = name, ticket = ticket });
        _world.PlayUntil(() => _room.GetRoomPlayerByID(id) != null, $"{name} in the room");
        return client;
    }

    /// <summary>
    /// For joins that the room turns down: it waits for the answer and returns its text, which
    /// begins after two bytes.
    /// </summary>
    private string? Refusal(NetcodeMMJoinRoomMessage request)
    {
        var client = Connect();
        client.Send(NetworkIds.Room, request);
        return new Reader(client.Receive(NetworkIds.Room, "0200").Body[2..]).ReadString();
    }

    /// <summary>
    /// Serves as a marker behind earlier messages of the same client. It proves that they were
    /// handled only if isReady differs from the current value; otherwise the wait ends at once.
    /// </summary>
    private void SendAndWait(RemotePeer client, string id, bool isReady)
    {
        client.Send(NetworkIds.Room, new NetcodeMMSetPlayerReadyStateMessage { playerId = id, isPlayerReady = isReady });
        _world.PlayUntil(() => _room.GetRoomPlayerByID(id)!.isReady == isReady, $"{id}'s last word");
    }

    /// <summary>
    /// Looks only at the latest report, as text. The word "true" anywhere in it counts as closed,
    /// so another true value in the report would upset this.
    /// </summary>
    private void WaitForReport(int players, bool isClosed) => _world.PlayUntil(
        () => _master.Asked.Last() is var last && last.Contains($"Count\":{players}") && last.Contains("true") == isClosed,
        $"a report of {players} players");

    private sealed class Nothing : Scene
    {
        protected override void Build() { }
    }
}
