/*
 * Plays Ana's world against a scripted peer, Ben, and a scripted master server, to check how a
 * player tells others what they wear and how copies of remote players follow what they are told.
 * Enter builds the network and brings in Ana; MeetBen does the same, then lets the peer spawn its
 * avatar and say what it wears. HearAnswer reads the next answer from Ana's side. Several tests
 * call it once right after Enter, to take the announcement of her arrival out of the way before
 * the one they care about.
 */
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Maths;
using Quorrin.Game.Tests.Master;
using Quorrin.Game.Tests.Net;
using static KorvelEngine.UpdatePlayerStateMessage.MessageType;

namespace Quorrin.Game.Tests.Outfit;

/// <summary>Ana plays in this world; Ben is on the far side.</summary>
public sealed class PresenceTests : IDisposable
{
    /// <summary>
    /// MeetBen numbers the avatar's components from BensAvatar + 1, so 5004 is the fourth component
    /// of the player template. If the order of components there changes, this number and the
    /// BensAvatar + 3 used for the animator must change with it.
    /// </summary>
    private const uint BensAvatar = 5000, BensPresence = 5004;

    private readonly NetworkWorld _world = new();
    private readonly ScriptedMaster _master = new();
    private readonly RemotePeer _ben;
    /// <summary>
    /// Set by Enter, so Ana and AnasPresence can be used after that call and not before.
    /// </summary>
    private MetaverseSpawners _players = null!;

    /// <summary>
    /// xUnit creates the class anew for each test case, so worlds, servers and peers are not shared
    /// between tests. The account answer is in place before a test can call Enter; a test that
    /// needs another one overrides it first.
    /// </summary>
    public PresenceTests()
    {
        GameModels.OpenWorks();
        _world.Add<TheGameplay>().isMetaverseScene = true;
        _world.Add<TheData>();
        _master.Answer("/account", 200, """{"id":"ana"}""");
        _ben = new RemotePeer(_world);
    }

    private PlayerCharacter Ana => _players.GetPlayerOfThisConnection()!.Get<PlayerCharacter>()!;
    private NetworkIdentity AnasPresence => Ana.Get<PlayerCharacterNetwork>()!.NetworkID;

    [Fact]
    public void Without_an_account_nothing_is_announced_or_saved_and_the_master_is_asked_again()
    {
        _world.ExpectError("down");
        _master.Answer("/account", 500, """{"message":"down"}""");
        _world.Add<TheGame>();
        // The hat is saved under Ana's id before the account is known, so the later announcement
        // shows that her own save was found.
        PlayerData.LoadLast().GetEquipInventory(InventoryType.Equipment, "ana").EquipItem(EquipSlot.Head, "straw_hat", 100, "u1", "d1");
        Enter();
        // Ben asks while Ana has no account; the question must stay without a reply for now.
        _ben.Send(AnasPresence, new UpdatePlayerStateMessage(RequestMessage));
        _world.PlayUntil(() => _master.Asked.Count >= 2, "a second try");
        Assert.Null(PlayerCharacter.GetFirst());
        Assert.Empty(_ben.TakeReceived(AnasPresence));

        _master.Answer("/account", 200, """{"id":"ana"}""");
        // Ben does not ask again: once the account arrives, Ana's id and saved hat are sent by
        // themselves.
        Assert.Equal(
            ("ana", """[{"item_id":"straw_hat","quantity":1,"durability":100.0,"uid":"u1","itemDefinitionId":"d1"}]"""), HearAnswer());
        _world.Frame();
        Assert.Equal(Ana, PlayerCharacter.GetFirst());
        Assert.DoesNotContain(PlayerData.LoadLast().inventories.Keys, key => key.EndsWith('0'));
        // A character saved under some other id while the account was missing would show up here
        // as a second key.
        Assert.Equal(["ana"], PlayerData.LoadLast().player_characters.Keys);
    }

    [Fact]
    public void The_owner_answers_questions_believes_no_answers_and_tells_of_what_no_server_knows()
    {
        Enter();
        HearAnswer();
        // The false answer goes out ahead of the question, so the reply would show a hoodie or the
        // name "ben" if Ana's side had believed it.
        _ben.Send(AnasPresence, new UpdatePlayerStateMessage(ResponseMessage, "ben", """[{"item_id":"hoodie"}]"""));
        _ben.Send(AnasPresence, new UpdatePlayerStateMessage(RequestMessage));
        Assert.Equal(("ana", "[]"), HearAnswer());

        // The cap has no account ids, so no server can report it and the owner must announce it to
        // the others herself.
        Ana.Inventory.GainItem(Ana.EquipData, ItemData.Get("wool_cap"), 1);
        Assert.Contains("wool_cap", HearAnswer().Worn);
        Assert.Equal(["wool_cap"], Ana.Inventory.ShownItems);
        Assert.Equal("", _ben.Receive(Ana.Get<PlayerCharacterDespawner>()!.NetworkID).Hex);
    }

    [Fact]
    public void An_account_piece_that_is_exchanged_for_a_found_one_of_its_kind_is_announced_anew()
    {
        PlayerData.LoadLast().GetEquipInventory(InventoryType.Equipment, "ana").EquipItem(EquipSlot.Hand, "axe", 100, "owned", "d1");
        Enter();
        HearAnswer();
        _world.Play(0.2f);

        // Found axe and owned axe share the item id, and the found one has no definition id. The
        // uid is what tells them apart in the announcement.
        Ana.InventoryData.AddItemAt("axe", 0, 1, 100, "found");
        Ana.Inventory.EquipItem(0);
        // Announcements from before the exchange may still be waiting, so reading goes on until
        // one no longer names the owned axe.
        var worn = HearAnswer().Worn;
        while (worn!.Contains("owned")) worn = HearAnswer().Worn;
        Assert.Contains("found", worn);
    }

    [Fact]
    public void Late_news_that_a_piece_was_taken_off_leaves_its_successor_in_the_hand()
    {
        var copy = MeetBen("""[{"item_id":"axe","uid":"found"}]""");
        // Definition d1 must lead to an axe, or the news below would not concern the same kind of
        // item that Ben's copy holds.
        _master.Answer("/inventory_definitions", 200, """{"definitions":[{"_id":"d1","assetId":"axe"}]}""");
        _world.Await(SingletonMasterClient.InventoryDefinitions());

        // The news is about uid "owned" while the hand holds "found", so matching by kind or slot
        // alone would wrongly empty the hand.
        Find.First<PlayerNetworkInventory>()!.OnPlayerInventoryUpdated(
            new MongoInventoryItem { _id = "owned", ownerAccountId = "ben", itemDefinitionId = "d1", equipped = false });
        Assert.True(copy.Inventory.IsSlotEquipped(EquipSlot.Hand));
    }

    /// <summary>
    /// Unknown fields, null entries, unknown ids and things that cannot be worn are passed over
    /// while the rest is put on. An empty list undresses the copy, but a text that is not valid
    /// JSON leaves the earlier straw hat.
    /// </summary>
    [Theory]
    [InlineData("""[{"item_id":"wool_cap","more":1},{"item_id":"jeans"}]""", "jeans wool_cap")]
    [InlineData("""[null,{},{"item_id":"nonsense"},{"item_id":"egg"},{"item_id":"wool_cap"},{"item_id":"moon_crown"}]""", "wool_cap")]
    [InlineData("[]", "")]
    [InlineData("[{", "straw_hat")]
    public void A_copy_wears_what_its_owner_said_last_as_far_as_that_makes_sense(string answer, string shown)
    {
        var copy = MeetBen("""[{"item_id":"straw_hat"}]""");
        _ben.Send(BensPresence, new UpdatePlayerStateMessage(ResponseMessage, "benno", answer));
        // The new id is taken over even when the list is broken, which makes it a signal that the
        // answer was handled in all four cases.
        _world.PlayUntil(() => copy.player_id == "benno", "the second answer");

        Assert.Equal(shown, string.Join(' ', copy.Inventory.ShownItems.Order()));
        // A copy must not act on local input or leave an inventory for Ben in Ana's save.
        Assert.False(copy.Enabled || PlayerData.LoadLast().HasEquipInventory("ben"));
    }

    /// <summary>
    /// Read as floats these are about 6.3e29 and its negative: finite themselves, but their squares
    /// overflow a float, so arithmetic on them can end in infinity or NaN.
    /// </summary>
    [Theory]
    [InlineData(0x71000001)]
    [InlineData(0xF1000001)]
    public void A_copy_keeps_its_shape_whatever_its_owner_says_about_its_movement(uint bits)
    {
        var copy = MeetBen("[]");
        for (byte header = 1; header < 4; header++)
            _ben.Send(BensAvatar + 3, new Number(header, BitConverter.UInt32BitsToSingle(bits)));
        // Sent after the numbers, so its arrival shows that they have come in too; the second of
        // play then lets them act on the pose.
        _ben.Send(BensPresence, new UpdatePlayerStateMessage(ResponseMessage, "benno", "[]"));
        _world.PlayUntil(() => copy.player_id == "benno", "the last word");
        _world.Play(1);

        // Yields the object itself and then its descendants at any depth, so one bone with a
        // broken position is enough to fail.
        static IEnumerable<SceneObject> PartsOf(SceneObject whole) =>
            Enumerable.Range(0, whole.ChildCount).Select(whole.GetChild).SelectMany(PartsOf).Prepend(whole);
        Assert.DoesNotContain(PartsOf(copy.Object), part => !part.Position.IsFinite());
    }

    [Fact]
    public void Changes_that_the_region_server_passes_on_dress_the_copy_of_their_owner()
    {
        var copy = MeetBen("[]");
        _master.Answer("/inventory_definitions", 200, """{"definitions":[{"_id":"d1","assetId":"straw_hat"}]}""");
        _world.Await(SingletonMasterClient.InventoryDefinitions());
        // The message is addressed to the shared inventory updater and not to Ben's avatar, so the
        // owner id in it is what picks the copy to dress.
        void Tell(string definition, bool equipped) => _ben.Send(NetworkIds.InventoryUpdater,
            new InventoryUpdateMessage(new() { ownerAccountId = "ben", itemDefinitionId = definition, equipped = equipped }));

        Tell("d1", equipped: true);
        _world.PlayUntil(() => copy.Inventory.IsSlotEquipped(EquipSlot.Head), "Ben's hat");
        Assert.Empty(Ana.Inventory.ShownItems);

        Tell("d1", equipped: false);
        _world.PlayUntil(() => !copy.Inventory.IsSlotEquipped(EquipSlot.Head), "Ben's hair");

        // A definition that cannot be looked up makes the copy ask its owner again, with the same
        // leading 00 as the question in MeetBen.
        Tell("unknown here", equipped: true);
        _ben.Receive(BensPresence, "00");
    }

    [Fact]
    public void A_copy_goes_with_all_it_wore_after_thirty_silent_seconds_but_not_for_a_stall_of_our_own()
    {
        var copy = MeetBen("""[{"item_id":"puppy"},{"item_id":"scooter"}]""");
        _world.Play(25);
        // A message to the despawner starts the count of silence afresh at 25 seconds. The
        // 120-second frame must not count, so after 29 more the copy is still there, and at 30.5
        // it is gone.
        copy.Get<PlayerCharacterDespawner>()!.OnNetworkMessage(_ben.InWorld, null!, default!);
        _world.Frame(seconds: 120);
        _world.Play(29);
        Assert.True(copy != null);

        _world.Play(1.5f);
        Assert.True(copy == null);
        Assert.Empty(Find.All<EquipItem>());
        Assert.Single(_players.GetAllSpawnedPlayers());
    }

    [Fact]
    public void A_networked_piece_is_spawned_by_its_wearer_and_never_made_by_a_copy()
    {
        var kite = new Template("test_kite_worn", worn =>
        {
            worn.Add<EquipItem>();
            worn.Add<NetworkPrefab>();
            worn.Add<NetworkAuthority>().Authority = false;
        });
        ItemData.Set([new ItemData { id = "kite", equip_slot = EquipSlot.Accessory, equipped_prefab = kite.Name }]);
        // The spawner is registered before anyone wears the kite, so its absence after MeetBen is
        // due to Ben's avatar being a copy.
        _world.Add<NetworkSpawner>(NetworkIds.FirstEquipmentSpawner, spawner => spawner.Prefab = kite);
        MeetBen("""[{"item_id":"kite"}]""");
        Assert.Empty(Find.All<EquipItem>());

        Ana.EquipData.EquipItem(EquipSlot.Accessory, "kite", 1, "u1");
        _world.Frame();
        Assert.True(Find.First<EquipItem>()!.Get<NetworkAuthority>()!.IsOwner);

        Ana.EquipData.UnequipItem(EquipSlot.Accessory);
        // Taking the kite off must reach Ben as well; the same 04 is expected from the avatar
        // spawner when Ana leaves the scene.
        _ben.Receive(NetworkIds.FirstEquipmentSpawner, "04");
    }

    [Fact]
    public void Who_leaves_the_scene_is_gone_for_the_others()
    {
        Enter();
        HearAnswer();
        _players.Object.Destroy();
        _ben.Receive(NetworkIds.AvatarSpawner, "04");
    }

    [Fact]
    public void The_avatar_that_the_network_brings_comes_in_at_its_exit_to_a_new_day_with_its_pet()
    {
        var exit = _world.Add<ExitZone>(at: new Vector3(20, 0, 0));
        exit.entry_index = 2;
        // The save is set up before Enter, since entry point and pet are read when the avatar
        // arrives.
        var game = PlayerData.LoadLast();
        game.current_entry_index = 2;
        game.GetPlayerCharacter("ana").AddPet("rex", "dog");
        game.trained_characters["rex"] = new() { uid = "rex", character_id = "dog", scene = "Far away" };
        var heardByPlayer = false;
        // Notes whether the player already exists when the new day is called out, because
        // listeners may look for them.
        _world.Add<TheGame>().onNewDay.Add(() => heardByPlayer = PlayerCharacter.GetFirst() != null);

        Enter();
        _world.PlayUntil(() => !game.new_day, "the new day");
        Assert.True(heardByPlayer);
        Assert.Equal(20 + exit.entry_offset.X, Ana.Position.X, 0.1f);
        // The dog's record names another scene, yet it must be brought to within 1.5 of Ana.
        Assert.InRange(Vector3.Distance(game.trained_characters["rex"].pos, Ana.Position), 0.5f, 1.5f);
    }

    public void Dispose()
    {
        // The peer was built on the world, so it is closed before the world.
        _ben.Dispose();
        _master.Dispose();
        _world.Dispose();
    }

    private void Enter()
    {
        WorldNetwork.Build();
        _players = MetaverseSpawners.Add(AvatarTemplates.Player);
        _world.Frame();
    }

    private PlayerCharacter MeetBen(string worn)
    {
        Enter();
        // One id per networked component of Ana's own avatar, counted from 5001, so that Ben's
        // spawn message fits the same template.
        var parts = Ana.Get<NetworkPrefab>()!.Components.Select((_, i) => (NetworkIdentity)(BensAvatar + 1 + (uint)i));
        _ben.Send(NetworkIds.AvatarSpawner, new NetworkMessageSpawn
        {
            Position = Vector3.UnitX,
            Rotation = Quaternion.Identity,
            PrefabID = BensAvatar,
            Components = [.. parts],
        });
        // A new copy first asks its owner what they wear; taking that question here keeps it away
        // from later reads.
        Assert.Equal("00FFFFFFFFFFFFFFFF", _ben.Receive(BensPresence).Hex);

        _ben.Send(BensPresence, new UpdatePlayerStateMessage(ResponseMessage, "ben", worn));
        // Ana's account and Ben's answer arrive independently, so both are awaited.
        _world.PlayUntil(() => PlayerCharacter.Get("ben") != null && PlayerCharacter.GetFirst() != null, "Ana and Ben");
        return PlayerCharacter.Get("ben")!;
    }

    /// <summary>
    /// Answers start with 01 and questions with 00; the body is decoded by the game's own Read.
    /// </summary>
    private (string? Id, string? Worn) HearAnswer()
    {
        using var reader = new Reader(_ben.Receive(AnasPresence, "01").Body);
        var answer = UpdatePlayerStateMessage.Read(reader);
        return (answer.PlayerId, answer.JsonPlayerEquippedItem);
    }

    /// <summary>A parameter of an animator.</summary>
    private sealed class Number(byte header, float value) : ComponentMessage
    {
        public override void Write(Writer writer)
        {
            writer.Write(header);
            writer.Write(value);
        }
    }
}
