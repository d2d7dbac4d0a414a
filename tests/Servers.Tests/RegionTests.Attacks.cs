/*
 * Sends the region server malformed, forged and excessive messages and checks what the other
 * visitors hear of them. Most tests have the same shape: one visitor sends, WaitUntilReceivedBy
 * lets a later mark from that visitor get through, and only then does an empty or short list at an
 * address prove that something was dropped. Ana and Ben already stand in the world when a test
 * begins, so each has heard one message at Avatars. Tests that need other limits call Open first,
 * which replaces the region server and both visitors.
 */
using System.Text.Json.Nodes;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Scene.Components;
using KorvelEngine;
using Quorrin.Servers.Region;
using static Quorrin.Servers.Tests.Visitor;

namespace Quorrin.Servers.Tests;

// What one hostile player may try.
public sealed partial class RegionTests
{
    [Fact]
    public void An_owner_is_heard_only_with_what_each_component_can_say()
    {
        // Keeps just the body of a movement. It is then sent as plain Bytes, without the time and
        // delivery settings that Bytes.Movement brings along.
        byte[] Reliably(Bytes movement) => Envelope.BytesOf(movement);
        (uint Address, byte[] Body)[] rubbish =
        [
            (Ana + Authority, [(byte)AuthorityHeader.Grant]),
            (Ana + Authority, [(byte)AuthorityHeader.Grant, 0]),
            (Ana + Authority, Envelope.BytesOf(new NetworkMessageClaim(1, float.NaN))),
            (Ana + Transform, Reliably(Bytes.Movement(float.NaN, 4))),
            (Ana + Transform, Reliably(Bytes.Movement(1e9f, 4))),
            (Ana + Transform, [.. Reliably(Bytes.Movement(float.PositiveInfinity, 4)), 0]),
            (Ana + Transform, [3, 0, 0, 0, 0]),
            (Ana + Animator, [1, 2, 3]),
            (Ana + State, [1, 200, 0, 0, 0]),
            (Ana + KeepAlive, [1]),
            (Ana, [1]),
            (555_555, [1]),
            (NetworkIds.Room, [1]),
            (NetworkIds.Room, [2]),
            (NetworkIds.BallAuthority, [(byte)AuthorityHeader.Grant]),
            (NetworkIds.BallAuthority, Envelope.BytesOf(new NetworkMessageClaim(uint.MaxValue, 0))),
        ];
        // The rows mix bodies that are too short or too long, numbers that are no real position,
        // addresses that belong to nobody and claims that no player may make. Ben must hear none
        // of them.
        foreach (var (address, body) in rubbish) _ana.Send(address, new Bytes(body));
        // Ana + KeepAlive is in the table too, so the check below also covers this request on a
        // channel that is out of range.
        _ana.Send(Ana + KeepAlive, new NetworkMessageRequest(channel: 200));
        _ana.WaitUntilReceivedBy(_ben);
        Assert.All(rubbish, sent => Assert.Empty(_ben.At(sent.Address)));
        // Two rows go to Room, yet the console has a single line about it: a dropped address is
        // reported once, not per message.
        Assert.Single(_console.ToString().Split('\n'), line => line.Contains($"{NetworkIds.Room} are dropped"));

        // Proper messages to the same addresses still pass, so the rubbish has not blocked them
        // for Ana.
        _ana.Send(NetworkIds.BallAuthority, new NetworkMessageClaim(1, 0));
        // Sent as ordered but heard as unordered: the server keeps the delivery reliable and takes
        // the order away.
        _ana.Send(Ana + Animator, new Bytes(1, 1) { IsOrdered = true });
        _ben.WaitAt(NetworkIds.BallAuthority);
        Assert.True(_ben.WaitAt(Ana + Animator).Travel is { Ordered: false, Reliable: true });
    }

    [Fact]
    public void Neither_rubbish_nor_unknown_ids_fill_the_console_of_the_host()
    {
        // The stranger never shows a token, so all of this reaches the server before it knows who
        // is speaking.
        var stranger = Connect().Peer;
        // Plain text under the Compressed flag makes unpacking fail, which must not end up as an
        // exception in the console.
        var rubbish = "This only seems to be packed."u8.ToArray();
        for (var i = 0; i < 50; i++) stranger.Wire.SendPacked(rubbish, PacketFlags.Compressed | PacketFlags.Verified);
        // The fixed seed repeats the same noise in every run, so a failure can be reproduced.
        var random = new Random(1);
        for (var i = 0; i < 1000; i++)
        {
            // The upper bound is exclusive: lengths run from 0 to 39, and the empty packet is
            // among them. The flags below add 1 for the same reason, so that the full Mask can be
            // drawn.
            var noise = new byte[random.Next(0, 40)];
            random.NextBytes(noise);
            stranger.Wire.SendPacked(noise, (PacketFlags)random.Next(0, 1 + (int)PacketFlags.Mask));
        }

        _ana.WaitUntilReceivedBy(_ben);
        Assert.DoesNotContain("Exception", _console.ToString());

        for (var id = 1u; id < 3000; id++) _ana.Send(id, new Bytes(1));
        _ana.WaitUntilReceivedBy(_ben);
        // 2,999 ids are tried. One written line already splits into two pieces because of its line
        // break, so 2 means that something was reported and 10 that the reports stop early.
        Assert.InRange(_console.ToString().Split('\n').Length, 2, 10);
    }

    [Fact]
    public async Task Who_only_claims_to_stand_somewhere_does_not_begin_there_next_time()
    {
        // Ben still hears the leap to 400, as it is passed on. What the test is about is the place
        // that gets saved.
        _ana.Send(Ana + Transform, Bytes.Movement(400, 4));
        _ben.WaitAt(Ana + Transform);
        _ana.Peer.Disconnect();
        // The first message at Avatars was Ana's spawn, the second is her despawn, so the server
        // has noticed that she left.
        _ben.WaitAt(Avatars, 2);

        await Open(settings => settings);   // a server that closes finishes its saves
        // The account holds 5 and 4.5, not the claimed 400 and 4.
        Assert.Equal("5 4.5", (await _anasAccount.GetAsync("/account")).Show("x", "z"));
    }

    [Fact]
    public void A_movement_from_the_future_counts_as_one_of_now()
    {
        // the clocks are compared
        Visitor.Wait(() => _ana.Peer.Statistics.MessageReceivePing > 1 && _ben.Peer.Statistics.MessageSendPing > 1);
        // Minus 20 seconds ago is 20 seconds ahead. Passed on as it is, the stamp would show about
        // -20 elapsed; the check allows no less than -0.4.
        _ana.Send(NetworkIds.BallTransform, Bytes.Movement(3, 4, secondsAgo: -20));

        Assert.InRange(_ben.WaitAt(NetworkIds.BallTransform).Travel.Timestamp.Elapsed.Seconds, -0.4, 5);
    }

    [Fact]
    public async Task A_false_request_does_not_displace_a_true_one()
    {
        var cleo = Enter(await _master.AddPlayerAsync());
        cleo.WaitUntilReceivedBy(_ana);
        var request = new UpdatePlayerStateMessage(UpdatePlayerStateMessage.MessageType.RequestMessage);

        // One byte is no complete request. Were it counted as one, Cleo's real request right after
        // it could be held back as a repetition; instead hers is the first that Ana hears.
        _ben.Send(Ana + State, new Bytes(1));
        cleo.Send(Ana + State, request);
        _ben.Send(Ana + State, new Bytes(1));

        Assert.Equal(Envelope.BytesOf(request), _ana.WaitAt(Ana + State).Body);
    }

    [Fact]
    public async Task Only_the_folk_account_spawns_walkers_and_everybody_may_ask_for_them()
    {
        // Both ends of the range of spawners are tried, so that a limit that is off by one shows.
        const uint First = NetworkIds.FirstNpcSpawner;
        const uint Last = NetworkIds.LastNpcSpawner;
        var folk = Enter(await _master.AddFolkAsync());
        var cleo = Enter(await _master.AddPlayerAsync());
        cleo.Spawn(50_000, spawner: First);
        cleo.Spawn(51_000, spawner: Last);
        cleo.WaitUntilReceivedBy(_ben);
        Assert.Empty(_ben.At(First));
        Assert.Empty(_ben.At(Last));

        folk.Spawn(52_000, spawner: First);
        _ben.WaitAt(First);
        // Ben has heard the walker once already, so the answer to his request is the second
        // message at this address.
        _ben.Send(First, new NetworkMessageSpawnRequest());
        Assert.Equal(52_000u, NetworkMessageSpawn.Read(_ben.WaitAt(First, count: 2).Open()).PrefabID.Value);
    }

    [Fact]
    public void Floods_of_requests_and_spawns_are_thinned_out()
    {
        const uint Pets = NetworkIds.FirstEquipmentSpawner;
        // The limits grow with time, so the clock starts before the flood. After 1.3 seconds, for
        // example, the count is (int)1.3 + 1 = 2, which allows 4 messages at Avatars and 30
        // spawns.
        var start = Host.Now;
        for (var i = 0; i < 500; i++) _ben.Send(Avatars, new NetworkMessageSpawnRequest());
        // A hundred pets, each taken away again at once, so that they do not pile up against the
        // limit on pets that Nobody_fills_the_island_with_pets checks.
        for (var id = 50_000u; id < 51_000; id += 10)
        {
            _ben.Spawn(id, spawner: Pets);
            _ben.Send(Pets, new NetworkMessageDespawn(id));
        }
        _ben.WaitUntilReceivedBy(_ana);
        _ana.WaitUntilReceivedBy(_ben);

        var seconds = (int)start.Elapsed.Seconds + 1;
        // Ben's list begins with Ana's spawn from Open, so the lower bound of 2 means that at
        // least one of his 500 requests was answered.
        Assert.InRange(_ben.At(Avatars).Length, 2, 2 + seconds);
        Assert.InRange(_ana.At(Pets).Count(heard => heard.Body[0] == (byte)SpawnerHeader.Spawn), 9, 20 + 5 * seconds);
    }

    [Fact]
    public void Who_changes_clothes_all_the_time_is_seen_in_the_last_ones_after_a_few()
    {
        // Only the last of the 200 outfits has the cap. Changes in between may be skipped, but the
        // final one must arrive, or the others would go on seeing old clothes.
        for (var i = 0; i < 200; i++)
        {
            var worn = i == 199 ? "cap" : $"hat{i}";
            _ana.Send(
                Ana + State, new UpdatePlayerStateMessage(
                    UpdatePlayerStateMessage.MessageType.ResponseMessage, "ana", $$"""[{"item_id":"{{worn}}"}]"""));
        }

        Visitor.Wait(() => _ben.At(Ana + State) is [.., var last]
            && UpdatePlayerStateMessage.Read(last.Open()).JsonPlayerEquippedItem!.Contains("cap"));
        Assert.InRange(_ben.At(Ana + State).Length, 2, 20);
    }

    [Fact]
    public void Nobody_fills_the_island_with_pets()
    {
        const uint Pets = NetworkIds.FirstEquipmentSpawner;
        // Ten pets are tried, with ids from 50,000 to 50,090, and none is taken away. Ana hears of
        // three.
        for (var id = 50_000u; id < 50_100; id += 10) _ben.Spawn(id, spawner: Pets);
        _ben.WaitUntilReceivedBy(_ana);

        Assert.Equal(3, _ana.At(Pets).Length);
    }

    [Fact]
    public async Task Who_stops_acknowledging_is_dropped_before_the_backlog_grows()
    {
        await Open(settings => settings with { LargestBacklog = 20_000 });
        // Ben goes without a word, so the server still counts him as present and keeps what he
        // does not acknowledge.
        _ben.Dispose();

        // Ten messages of 4,000 bytes make 40,000, twice the backlog allowed above. Ana then hears
        // a second message at Avatars, Ben's despawn after his spawn.
        for (var i = 0; i < 10; i++) _ana.Send(NetworkIds.ScoreBoard, new Bytes(new byte[4000]));

        // Long before his pings would have given him away.
        Assert.True(SpinWait.SpinUntil(() => _ana.At(Avatars).Length == 2, TimeSpan.FromSeconds(7)));
    }

    [Fact]
    public async Task Connections_without_a_token_take_no_seat()
    {
        await Open(settings => settings with { MostPlayers = 3, MostWaiting = 4 });
        // Ana and Ben hold two of the three seats. All eight connections are let in even so,
        // although MostWaiting is 4.
        for (var i = 0; i < 8; i++) Assert.True(Connect().Peer.Connected);

        // This player takes the third seat in spite of the eight that wait. Now the region is
        // full, and the next connection is turned away before it could show a token.
        Enter(await _master.AddPlayerAsync()).WaitUntilReceivedBy(_ben);
        Assert.False(Connect().Peer.Connected);
    }

    [Fact]
    public async Task An_avatar_cannot_be_taken_in_a_region_that_its_owner_has_not_reached()
    {
        // The master server has to know both regions, and Ana stands only in the first of them.
        await _master.RestartAsync(settings => settings with { Regions = ["127.0.0.1:5212", "127.0.0.1:5213"] });
        await Open(settings => settings);
        await using var second = new RegionServer(new() { Folder = _master.Folder, Master = _master.Url });
        var cleo = Enter(await _master.AddPlayerAsync(), second.Address);
        var thief = Enter(await _master.AddPlayerAsync(), second.Address);
        thief.WaitUntilReceivedBy(cleo);

        thief.Send(Avatars, new NetworkMessageDespawn(Ana));
        thief.Spawn(Ana);
        // The thief's own avatar is the first that Cleo hears of, which shows that the despawn and
        // the spawn of Ana before it were both dropped.
        thief.Spawn(30_000);
        Assert.Equal(30_000u, NetworkMessageSpawn.Read(cleo.WaitAt(Avatars).Open()).PrefabID.Value);

        // The failed attempt must not have reserved the id: Ana can still use it here, and her
        // components are heard under it.
        var ana = Enter(_anasAccount, second.Address);
        ana.Spawn(Ana);
        ana.Send(Ana + Animator, new Bytes(1, 1));
        Assert.Equal(Ana, NetworkMessageSpawn.Read(cleo.WaitAt(Avatars, 2).Open()).PrefabID.Value);
        cleo.WaitAt(Ana + Animator);
    }

    [Fact]
    public async Task A_prize_pet_is_spawned_only_by_its_owner_even_when_it_was_won_a_moment_ago()
    {
        const uint Mice = NetworkIds.FirstEquipmentSpawner;
        const uint Foals = Mice + 1;
        // The foal is sent before the mouse, so once Ana has heard the mouse, the foal has been
        // dealt with as well.
        _ben.Spawn(50_000, spawner: Foals);
        _ben.Spawn(51_000, spawner: Mice);
        _ana.WaitAt(Mice);

        // The purchase goes to the master server, and the spawn follows at once. The region server
        // must not refuse it because of what it knew of her items before.
        await _anasAccount.PostAsync("/event_shop_buy_item", new { slotIndex = 5 });
        _ana.Spawn(52_000, spawner: Foals);
        _ben.WaitAt(Foals);
        // Looks once more after the purchase: Ben's foal must not come through late because
        // somebody else now owns one.
        _ben.WaitUntilReceivedBy(_ana);
        Assert.Empty(_ana.At(Foals));
    }

    [Fact]
    public async Task A_prize_is_seen_only_on_its_owner()
    {
        // Ana states the same outfit each time, and count tells which of her messages Ben waits
        // for: 1 before she owns the crown, 2 after.
        async Task<string> ShowAsync(int count)
        {
            // One entry names item_id twice and one is null. Without the crown both entries
            // vanish; once she owns it, the doubled entry comes out as "crown", its last value.
            const string Worn = """[{"item_id":"cap"},{"item_id":"peas","item_id":"crown"},null,{"item_id":"top_hat"}]""";
            _ana.Send(Ana + State, new UpdatePlayerStateMessage(UpdatePlayerStateMessage.MessageType.ResponseMessage, "ana", Worn));
            var seen = UpdatePlayerStateMessage.Read((await Task.Run(() => _ben.WaitAt(Ana + State, count))).Open());
            return string.Join(' ', JsonNode.Parse(seen.JsonPlayerEquippedItem!)!.AsArray().Select(item => item!.Text("item_id")));
        }

        Assert.Equal("cap top_hat", await ShowAsync(1));

        await _anasAccount.PostAsync("/event_shop_buy_item", new { slotIndex = 3 });
        var crown = (await _anasAccount.ListItemsAsync()).Single(item => item.Text("itemId") == "crown");
        _ana.Send(NetworkIds.InventoryUpdater, new InventoryUpdateMessage(new() { _id = crown.Text("inventoryItemId"), equipped = true }));
        // The second outfit may go out only after the crown has been accepted, and Ben hearing of
        // it is the sign.
        _ben.WaitAt(NetworkIds.InventoryUpdater);
        Assert.Equal("cap crown top_hat", await ShowAsync(2));
    }
}
