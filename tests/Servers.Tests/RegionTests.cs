/*
 * Runs a region server against a real master server and lets visitors speak to it as game clients
 * would. InitializeAsync starts the master and calls Open, which builds the region server and
 * leaves Ana and Ben each with exactly one message at Avatars, the other's spawn; that is why
 * later waits there count from 2. Calling Open again closes the region server and replaces both
 * visitors, while the master and its data stay, so saved state can be checked across it. To prove
 * that something was not passed on, a test first lets a later mark get through with
 * WaitUntilReceivedBy.
 */
using System.Net;
using System.Numerics;
using System.Text.Json.Nodes;
using Corvane.Netcode.Crypto;
using Corvane.Netcode.Messages;
using Corvane.Scene.Components;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using KorvelEngine.UsernameSystem;
using Quorrin.Servers.Region;
using static Quorrin.Servers.Tests.Visitor;

namespace Quorrin.Servers.Tests;

public sealed partial class RegionTests : IAsyncLifetime
{
    private const uint Avatars = NetworkIds.AvatarSpawner;
    /// <summary>
    /// Each avatar id leaves room above it for its components, which are addressed as the id plus a
    /// small offset, as in Ana + Transform.
    /// </summary>
    private const uint Ana = 10_000, Ben = 20_000;

    /// <summary>
    /// Holds replaced visitors too. They are closed only at the end of the test, so Open may be
    /// called while old ones are still around.
    /// </summary>
    private readonly List<Visitor> _visitors = [];
    /// <summary>
    /// One text for all region servers of a test, so after a second Open it still holds the lines
    /// of the first.
    /// </summary>
    private readonly StringWriter _console = new();
    private TestServer _master = null!;
    private RegionServer _region = null!;
    private TestPlayer _anasAccount = null!;
    private Visitor _ana = null!, _ben = null!;

    /// <summary>Ana and Ben stand in the world and see each other.</summary>
    public async ValueTask InitializeAsync()
    {
        _master = await TestServer.StartAsync();
        _anasAccount = await _master.AddPlayerAsync("ana");
        await Open(settings => settings);
    }

    public async ValueTask DisposeAsync()
    {
        // The order matters: closing the region server finishes its saves, and these need a master
        // server that still runs.
        await _region.DisposeAsync();
        _visitors.ForEach(visitor => visitor.Dispose());
        await _master.DisposeAsync();
    }

    [Fact]
    public async Task Nothing_is_heard_or_told_before_the_token_and_what_came_early_follows_it()
    {
        // Cleo is connected but has shown no token, so the spawn below has to be held back and not
        // lost.
        var cleo = Connect();
        var token = (await _master.AddPlayerAsync()).Token;
        cleo.Spawn(30_000);
        _ana.WaitUntilReceivedBy(_ben);
        // Not even the mark that Ana has just sent to Ben may reach her.
        Assert.Empty(cleo.All);
        Assert.Single(_ben.At(Avatars));

        cleo.ShowToken(token);
        // Shown twice on purpose: the repetition must neither end the connection nor release the
        // spawn a second time.
        cleo.ShowToken(token);
        Assert.Equal(30_000u, NetworkMessageSpawn.Read(_ben.WaitAt(Avatars, 2).Open()).PrefabID);
        cleo.WaitUntilReceivedBy(_ben);
        // The token is meant for the server alone: it is neither passed on to the others nor
        // written to the console.
        Assert.Empty(_ben.At(NetworkIds.PlayerAuthenticator));
        Assert.DoesNotContain(token, _console.ToString());
    }

    [Fact]
    public async Task Who_has_no_valid_token_is_sent_away()
    {
        var liar = Connect();
        liar.ShowToken("made up");
        Visitor.Wait(() => liar.End == "Please sign in again.");

        // Here nothing false is said, only nothing at all, and the shorter timeout ends the
        // connection.
        await Open(settings => settings with { TokenTimeout = TimeSpan.FromSeconds(2) });
        var silent = Connect();
        Visitor.Wait(() => silent.End == "Please sign in again.");
        // Ana and Ben have been connected for longer than the timeout by now, but they have shown
        // their tokens and stay.
        _ana.WaitUntilReceivedBy(_ben);
    }

    [Fact]
    public void A_second_game_of_an_account_replaces_the_first()
    {
        var second = Enter(_anasAccount);

        Visitor.Wait(() => _ana.End == "Your account has entered the world somewhere else.");
        // A despawn is the byte 4 and then the id: 10,000 reads as 16, 39, 0, 0 in little-endian
        // order.
        Assert.Equal([4, .. BitConverter.GetBytes(Ana)], _ben.WaitAt(Avatars, 2).Body);
        second.WaitUntilReceivedBy(_ben);
    }

    [Fact]
    public void Messages_reach_the_others_once_one_hop_older_and_as_they_were_sent()
    {
        // the clocks are compared
        Visitor.Wait(() => _ana.Peer.Statistics.MessageReceivePing > 1 && _ben.Peer.Statistics.MessageSendPing > 1);
        var step = Bytes.Movement(3, 4, secondsAgo: 2);
        // Of the five movements up to the oversized one, only this first may be heard: the next
        // repeats its sequence number, the third claims to have been passed on already, and the
        // others hold NaN or 9,000 bytes.
        _ana.Send(Ana + Transform, step, sequence: 500);
        _ana.Send(Ana + Transform, step, sequence: 500);
        _ana.Send(Ana + Transform, step, hops: 1);
        _ana.Send(Ana + Transform, Bytes.Movement(float.NaN, 4));
        _ana.Send(Ana + Transform, new Bytes(new byte[9000]));
        _ana.Send(Ana + KeepAlive, new NetworkMessageRequest(channel: 7));

        var heard = _ben.WaitAt(Ana + Transform);
        // The sequence number stays the sender's, while the hop count goes from 0 to 1.
        Assert.Equal((1, 8, 500), (heard.Header.Hops, heard.Header.TTL, heard.Header.Sequence));
        Assert.Equal(Envelope.BytesOf(step), heard.Body);
        Assert.True(heard.Travel is { Timed: true, Reliable: false });
        // Sender and listener have clocks of their own. The server translates the time, so the
        // step is still two seconds old for Ben.
        Assert.InRange((heard.Travel.Timestamp - step.Timestamp).Seconds, -0.3, 0.3);
        Assert.True(_ben.WaitAt(Ana + KeepAlive).Travel is { Channel: 7, Timed: false, Reliable: true, Unique: true });
        _ana.WaitUntilReceivedBy(_ben);
        // A mark in the other direction: without it, an echo of her own step could still be on its
        // way to Ana.
        _ben.WaitUntilReceivedBy(_ana);
        Assert.Single(_ben.At(Ana + Transform));
        Assert.Empty(_ana.At(Ana + Transform));
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(90f)]
    public void A_turn_on_the_spot_is_not_taken_for_a_word_about_the_account(float heading)
    {
        // The byte 1 and three floats make 13 bytes. With a heading of 0 all twelve after the
        // first are zero, and the body must still be passed on as it is.
        byte[] turn = [1, .. new[] { 0, heading, 0 }.SelectMany(BitConverter.GetBytes)];
        _ana.Send(Ana + Transform, new Bytes(turn) { MovedAt = Corvane.Netcode.Transport.Host.Now });

        Assert.Equal(turn, _ben.WaitAt(Ana + Transform).Body);
    }

    [Fact]
    public async Task In_a_throng_everybody_gets_every_step_but_their_own()
    {
        var cleo = Enter(await _master.AddPlayerAsync());
        cleo.WaitUntilReceivedBy(_ben);
        for (var step = 0; step < 300; step++)
        {
            _ana.Send(Ana + Transform, Bytes.Movement(step, 0));
            // Ben moves at steps 0, 100 and 200, hence the three messages that the others wait
            // for.
            if (step % 100 == 0) _ben.Send(Ben + Transform, Bytes.Movement(step, 0));
        }

        Visitor.Wait(
            () => cleo.At(Ana + Transform).Length == 300 && cleo.At(Ben + Transform).Length == 3 && _ben.At(Ana + Transform).Length == 300);
        _ana.WaitAt(Ben + Transform, 3);
        _ana.WaitUntilReceivedBy(cleo);
        Assert.Empty(_ana.At(Ana + Transform).Concat(_ben.At(Ben + Transform)));
        // The wait above shows that all steps arrived; this shows that the connection has not
        // counted any as lost either.
        Assert.Equal(0, cleo.Peer.Statistics.MessageReceiveLost);
    }

    [Fact]
    public async Task A_newcomer_finds_the_others_where_they_stand_and_whoever_leaves_is_gone_for_all()
    {
        _ana.Send(Ana + Transform, Bytes.Movement(3, 4));
        _ben.WaitAt(Ana + Transform);
        await Task.Delay(300);   // nobody believes that she has walked two metres in less
        var cleo = Enter(await _master.AddPlayerAsync());
        cleo.Spawn(30_000);
        // The answer describes the present, not the spawns as they were sent: Ana appears at 3, 4,
        // where she has walked since, and Cleo's own avatar is left out.
        cleo.Send(Avatars, new NetworkMessageSpawnRequest());
        cleo.WaitAt(Avatars, 2);
        Assert.Equal(
            [(Ana, new Vector3(3, 0, 4)), (Ben, Vector3.Zero)],
            cleo.At(Avatars).Select(heard => NetworkMessageSpawn.Read(heard.Open()))
                .Select(spawn => (spawn.PrefabID.Value, spawn.Position)));

        _ana.Peer.Disconnect();
        Assert.Equal([4, .. BitConverter.GetBytes(Ana)], cleo.WaitAt(Avatars, 3).Body);

        // Nobody else can bring her back, but she can.
        _ben.Spawn(Ana);
        _ben.WaitUntilReceivedBy(cleo);
        Assert.Equal(3, cleo.At(Avatars).Length);
        // The spawn follows the token at once. The server keeps it until the token has been
        // checked, so no wait is needed in between.
        Enter(_anasAccount).Spawn(Ana);
        cleo.WaitAt(Avatars, 4);

        await Open(settings => settings);   // a server that closes finishes its saves
        Assert.Equal("3 4", (await _anasAccount.GetAsync("/account")).Show("x", "z"));
    }

    [Fact]
    public void A_spawn_that_was_overtaken_by_its_despawn_leaves_no_ghost()
    {
        // The despawn has the higher sequence number but is sent first, as when packets overtake
        // each other. The late spawn with 900 must be ignored, or the avatar would stay with
        // nobody to take it away.
        _ana.Send(Avatars, new NetworkMessageDespawn(40_000), sequence: 901);
        _ana.Spawn(40_000, sequence: 900);
        _ana.WaitUntilReceivedBy(_ben);

        Assert.Single(_ben.At(Avatars));
    }

    [Fact]
    public async Task Others_may_only_ask_about_a_copy()
    {
        // Cleo takes no part at first. She is there to show that questions go to the owner of the
        // copy and to nobody else.
        var cleo = Enter(await _master.AddPlayerAsync());
        // Everything up to the map update tries to act for somebody else or to take an id that is
        // not Ben's. Only the three requests after it are allowed.
        _ben.Send(Ana + Transform, Bytes.Movement(9, 9));
        _ben.Send(Ana + Authority, new NetworkMessageClaim(9, 0));
        _ben.Send(Ana + State, new UpdatePlayerStateMessage(UpdatePlayerStateMessage.MessageType.ResponseMessage, "ben", "[]"));
        _ben.Send(Avatars, new NetworkMessageDespawn(Ana));
        _ben.Spawn(Ana);
        _ben.Spawn(Ana - 1);
        _ben.Spawn(NetworkIds.Chat);
        _ben.Send(NetworkIds.MapUpdater, new MapUpdateMessage(new()));
        _ben.Send(Ana + Transform, new NetworkMessageRequest());
        _ben.Send(Ana + Authority, new NetworkMessageAuthority(AuthorityHeader.Request));
        _ben.Send(Ana + State, new UpdatePlayerStateMessage(UpdatePlayerStateMessage.MessageType.RequestMessage));
        _ben.WaitUntilReceivedBy(_ana);
        _ben.WaitUntilReceivedBy(cleo);

        // Assert.Single rejects any second message at these addresses, and the lengths show which
        // one came: an empty request, a lone header byte and a state request of 9 bytes.
        Assert.Equal(
            [0, 1, 9], new[] { Ana + Transform, Ana + Authority, Ana + State }.Select(id => Assert.Single(_ana.At(id)).Body.Length));
        Assert.Single(cleo.All.DistinctBy(heard => heard.Header.NetworkID));   // nothing but the mark

        // Who asks right after somebody else is not forgotten.
        cleo.Send(Ana + Transform, new NetworkMessageRequest());
        _ben.Send(Ana + Transform, new NetworkMessageRequest());
        _ana.WaitAt(Ana + Transform, 2);
    }

    [Fact]
    public async Task Everybody_speaks_under_their_own_name()
    {
        // An announcement is for the server alone to make, and the type 200 below does not exist,
        // so neither reaches Ben.
        _ana.Send(NetworkIds.Chat, new ServerAnnouncement("Free hats!"));
        _ana.Send(NetworkIds.Chat, new Bytes(200, 0, 0, 0));
        // The line is kept but the name becomes "ana", and the id of Ben's avatar is blanked. In
        // the next line the id is her own and stays.
        _ana.Send(NetworkIds.Chat, new ServerChatMessage("ben", "I am Ben", $"{Ben + 1}"));
        _ana.Send(NetworkIds.Chat, new ServerChatMessage(null, "Hello", $"{Ana + 1}"));
        // A name tag for another avatar is dropped. One for her own is passed on, but with her
        // account's name in place of "The Queen".
        _ana.Send(NetworkIds.Username, new ServerUsernameMessage("Dunce", $"{Ben + 1}"));
        _ana.Send(NetworkIds.Username, new ServerUsernameMessage("The Queen", $"{Ana + 1}"));
        // Here the first id is the one who acts. Ben cannot be made to push, while Ana's own hug
        // goes through.
        _ana.Send(NetworkIds.Action, new ServerActionMessage($"{Ben + 1}", "Push", "Pushed", $"{Ana + 1}"));
        _ana.Send(NetworkIds.Action, new ServerActionMessage($"{Ana + 1}", "Hug", "Hug", $"{Ben + 1}"));
        _ana.Send(Ana + State, new UpdatePlayerStateMessage(UpdatePlayerStateMessage.MessageType.ResponseMessage, "somebody else", "[]"));
        _ana.WaitUntilReceivedBy(_ben);

        var lines = _ben.At(NetworkIds.Chat).Select(heard => ServerChatMessage.Read(heard.Open()));
        Assert.Equal(
            ["ana: I am Ben ", $"ana: Hello {Ana + 1}"], lines.Select(line => $"{line.Sender}: {line.MessageContent} {line.NetworkID}"));
        var tag = ServerUsernameMessage.Read(Assert.Single(_ben.At(NetworkIds.Username)).Open());
        Assert.Equal(("ana", $"{Ana + 1}"), (tag.Username, tag.NetworkID));
        Assert.Equal("Hug", ServerActionMessage.Read(Assert.Single(_ben.At(NetworkIds.Action)).Open()).MessageSenderAction);
        Assert.Equal(
            (await _anasAccount.GetAsync("/account")).Text("id"), UpdatePlayerStateMessage.Read(_ben.WaitAt(Ana + State).Open()).PlayerId);

        // What was refused to Ana works from the server's side, and it is the first line she
        // hears, as her own are not sent back to her.
        _region.Announce("The tide is coming in.");
        Assert.Equal("The tide is coming in.", ServerAnnouncement.Read(_ana.WaitAt(NetworkIds.Chat).Open()).MessageContent);
    }

    [Fact]
    public void A_flood_of_chat_is_cut_short()
    {
        for (var line = 0; line < 200; line++) _ana.Send(NetworkIds.Chat, new ServerChatMessage("ana", $"{line}", null));
        _ana.WaitUntilReceivedBy(_ben);

        // At least 20 of the 200 lines get through, so ordinary talk is not hurt, and at most 40.
        Assert.InRange(_ben.At(NetworkIds.Chat).Length, 20, 40);
    }

    [Fact]
    public async Task Clothes_are_checked_and_kept_before_the_others_see_them()
    {
        // Asks the master server anew each time, so the last call sees what has been saved and not
        // what was known at the start.
        async Task<JsonNode> FindHat() => (await _anasAccount.ListItemsAsync()).Single(item => item.Text("itemId") == "top_hat");
        var hat = await FindHat();
        // Owner and definition are false on purpose: the server has to fill in the true ones from
        // the item's id.
        InventoryUpdateMessage Wear(bool on) => new(
            new() { _id = hat.Text("inventoryItemId"), ownerAccountId = "x", itemDefinitionId = "x", equipped = on, slot = 20 });

        // Ben does not own this hat. Ana would hear of it if his message were passed on, and her
        // list stays empty below.
        _ben.Send(NetworkIds.InventoryUpdater, Wear(true));
        // A well-formed string: its length, 7, in four bytes and then seven letters. Only reading
        // it as JSON fails.
        _ana.Send(NetworkIds.InventoryUpdater, new Bytes([7, 0, 0, 0, .. "no JSON"u8]));
        _ana.Send(NetworkIds.InventoryUpdater, Wear(true), sequence: 901);
        _ana.Send(NetworkIds.InventoryUpdater, Wear(false), sequence: 900);   // was lost, and comes late

        var told = JsonNode.Parse(_ben.WaitAt(NetworkIds.InventoryUpdater).Open().ReadString()!)!;
        var owner = (await _anasAccount.GetAsync("/account")).Text("id");
        Assert.Equal($"{owner} {hat["itemDefinitionId"]} true", told.Show("ownerAccountId", "itemDefinitionId", "equipped"));
        Assert.Empty(_ana.At(NetworkIds.InventoryUpdater));
        await Open(settings => settings);   // a server that closes finishes its saves
        // The late "off" with 900 was sent after the "on" with 901 but is older, so the hat is
        // still worn once all is saved.
        Assert.True((await FindHat()).Is("equipped"));
    }

    [Fact]
    public async Task What_somebody_builds_is_told_to_everybody()
    {
        // Built through the master server over HTTP; Ben hears of it from the region server. The
        // uid joins the type and the x, y and z given here.
        await _anasAccount.PostAsync("/create_map_object", new { assetId = "Bench", itemType = "Prop", x = 12, y = 0, z = 20 });

        Assert.Equal(
            "Prop_12_0_20 true", JsonNode.Parse(_ben.WaitAt(NetworkIds.MapUpdater).Open().ReadString()!)!.Show("uid", "isExisting"));
    }

    [Fact]
    public async Task Who_walks_to_a_diamond_can_take_it()
    {
        await _anasAccount.PostAsync("/minigame_diamond_hunter_activate_progress", new { shouldCreateNew = false });
        var props = await _anasAccount.PostAsync(
            "/load_map_objects", new { itemTypes = new[] { "Prop" }, minX = 0, maxX = 9, minY = 0, maxY = 9 });
        var claim = new { diamondId = props.List("mapObjects")[0].Text("_id") };
        // A refusal makes PostAsync throw, so no exception means success. It blocks on the result
        // because Visitor.Wait takes a plain function.
        bool TryClaim() => Record.ExceptionAsync(
            () => _anasAccount.PostAsync("/minigame_diamond_hunter_update_progress", claim)).AsTask().Result == null;

        await _anasAccount.PostAsServerAsync("/region_update_server", new { address = "127.0.0.1:5212", connections = 2 });
        Assert.False(TryClaim());
        _ana.Send(Ana + Transform, Bytes.Movement(3, 4));
        // Tried again and again, since the master server learns of Ana's new place only after a
        // while. The first claim that succeeds ends the wait.
        Visitor.Wait(TryClaim);
    }

    [Fact]
    public async Task On_a_bad_network_every_line_arrives_once()
    {
        await Open(settings => settings with { Loss = 10, Delay = 100 });
        for (var line = 0; line < 100; line++)
        {
            _ana.Send(Ana + Animator, new Bytes(200, (byte)line));
            // Sends each line off at once; otherwise several could share a packet, and fewer
            // packets would meet the bad network.
            _ana.Peer.Flush();
        }

        _ben.WaitAt(Ana + Animator, 100);
        // Sorted before the comparison, so the order of arrival is free, but a line that is
        // missing or doubled fails.
        Assert.Equal(Enumerable.Range(0, 100), _ben.At(Ana + Animator).Select(heard => (int)heard.Body[1]).Order());
    }

    [Fact]
    public async Task The_master_server_hands_out_the_key_that_only_the_region_server_has()
    {
        using var theirs = new CryptoRSA();
        await Open(settings => settings with { Name = "127.0.0.1:5212" });
        // Null until the region server has reported its key to the master, hence the wait below.
        string? AskForKey() => (string?)_anasAccount.GetAsync("/servers").Result.List("servers").Single()!["publicKey"];
        Visitor.Wait(() => AskForKey() != null);

        Assert.True(Connect(AskForKey()).Peer.Connected);
        // A key pair that the region server does not hold: a visitor who expects it cannot
        // connect.
        Assert.False(Connect(theirs.ExportPublicKey()).Peer.Connected);
    }

    [Fact]
    public async Task Who_changes_the_password_sends_everybody_else_off_the_island()
    {
        // A shorter pause between saves, so that the change of password is noticed soon.
        await Open(settings => settings with { SavePause = TimeSpan.FromSeconds(0.2) });
        var owner = new TestPlayer(_master, "ana");
        await owner.SignInAsync();
        // Half a second spans more than two pauses: signing in a second time must not by itself
        // send the first session away.
        await Task.Delay(500);
        Assert.Null(_ana.End);

        await owner.PostAsync("/set_password", new { oldPassword = TestPlayer.Password, newPassword = "battery staple" });

        Visitor.Wait(() => _ana.End == "Please sign in again.");
        // Only the sessions of that one account end.
        Assert.Null(_ben.End);
    }

    /// <summary>A new region server, with Ana and Ben in it.</summary>
    private async Task Open(Func<RegionSettings, RegionSettings> change)
    {
        // Null only at the first call. Otherwise the old server finishes its saves before the new
        // one reads the same folder and master.
        if (_region != null) await _region.DisposeAsync();
        _region = new(change(new() { Folder = _master.Folder, Master = _master.Url, Console = new(TextWriter.Synchronized(_console)) }));
        _ana = Enter(_anasAccount);
        // Ben is a new account each time, while Ana keeps hers, so what is checked after a second
        // Open is her saved state.
        _ben = Enter(await _master.AddPlayerAsync());
        // Both must have been let in before anybody spawns, or Ben could miss the spawn that he
        // waits for next.
        _ana.WaitUntilReceivedBy(_ben);
        _ana.Spawn(Ana);
        _ben.WaitAt(Avatars);
        _ben.Spawn(Ben);
        _ana.WaitAt(Avatars);
    }

    /// <summary>
    /// Does not wait until the token has been accepted; what the visitor sends in the meantime is
    /// held back by the server and then follows.
    /// </summary>
    private Visitor Enter(TestPlayer account, IPEndPoint? region = null)
    {
        var visitor = Connect(region: region);
        visitor.ShowToken(account.Token);
        return visitor;
    }

    private Visitor Connect(string? publicKey = null, IPEndPoint? region = null)
    {
        // Recorded here, so a caller need not close the visitor. Without an address it goes to the
        // region server that is open at the moment.
        _visitors.Add(new(region ?? _region.Address, publicKey));
        return _visitors[^1];
    }
}
