/*
 * Plays out gathering with a tool, a bow or a fishing rod, and what becomes of the tree, the loot
 * and the catch. Most tests open a WorkWorld with something in the hand, put a thing ahead, click
 * it and let the game run for a fixed time or until a condition holds. They then judge by hit
 * points, by the backpack as text in Carried, or by what lies on the ground. The test of restarts
 * drives a GameWorld itself, because it has to save and enter again.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Animation;
using Quorrin.Game.Tests.Core;

namespace Quorrin.Game.Tests.Work;

public class GatheringTests
{
    [Theory]
    [InlineData("tree", "axe", "wood")]
    [InlineData("copper_rock", "pickaxe", "copper_ore")]
    public void One_click_with_the_right_tool_walks_round_a_rock_and_works_until_the_loot_falls(string resource, string tool, string loot)
    {
        using var world = new WorkWorld(holds: tool);
        // The rock put next, at x = 2, stands halfway between the origin and this thing, so a
        // straight walk along the axis is blocked.
        var thing = world.Put(resource, new Vector3(4, 0, 0));
        world.Put("rock", new Vector3(2, 0, 0));

        world.ClickOn(thing);
        // The variable is not assigned again, so the comparison turns true through the engine's
        // equality, which treats a destroyed object as null.
        world.PlayUntil(() => thing == null, "its end", 20);

        // Loot may still lie on the ground or be in the backpack already, so both are added up.
        Assert.True(WorkWorld.CountLying(loot) + world.Count(loot) > 0);
        Assert.True(world.Player.EquipData.GetEquippedItem(EquipSlot.Hand)!.durability < ItemData.Get(tool)!.durability);
    }

    [Theory]
    [InlineData("")]
    [InlineData("pickaxe")]
    [InlineData("bow")]
    public void A_tree_takes_no_damage_from_anything_but_an_axe(string tool)
    {
        // The arrows give the bow something to shoot. They must all be there at the end, so a shot
        // at the tree fails the test even if it does no damage.
        using var world = new WorkWorld("arrow*5", holds: tool);
        var tree = world.Put("tree").Get<Destructible>()!;

        world.ClickOn(tree.Object);
        world.Play(4);

        Assert.Equal(tree.GetMaxHP(), tree.hp);
        Assert.Equal("arrow*5", world.Carried);
    }

    [Fact]
    public void A_blow_waits_for_the_end_of_a_pause()
    {
        using var world = new WorkWorld(holds: "axe");
        var tree = world.Put("tree", Vector3.UnitZ).Get<Destructible>()!;
        world.Player.Attack(tree);
        // Long enough for the blow to begin but not to land: had it landed, the check after the
        // pause would already find lost hit points.
        world.Play(0.4f);

        world.Game.Pause();
        world.Play(3);
        Assert.Equal(tree.GetMaxHP(), tree.hp);

        world.Game.Unpause();
        world.Play(1);
        Assert.True(tree.hp < tree.GetMaxHP());
    }

    [Fact]
    public void A_click_on_the_rim_of_the_leaves_means_that_tree()
    {
        using var world = new WorkWorld(holds: "axe");
        var tree = world.Put("tree").Get<Destructible>()!;

        // Aims 0.9 to the side and 2 up, where ClickOn would aim 0.3 above the foot.
        world.Click(tree.Position + new Vector3(0.9f, 2, 0));
        world.Play(4);

        Assert.True(tree.hp < tree.GetMaxHP());
    }

    [Fact]
    public void A_bow_hits_from_afar_for_as_long_as_there_are_arrows()
    {
        using var world = new WorkWorld("arrow*2", holds: "bow");
        var target = world.Put("archery_target", new Vector3(0, 0, 6)).Get<Destructible>()!;
        var hits = new List<float>();
        // The distance is taken at the moment of each hit, since the player may stand elsewhere by
        // the time of the checks.
        target.onDamaged.Add(() => hits.Add(Vector3.Distance(world.Player.Position, target.Position)));

        world.ClickOn(target.Object);
        world.PlayUntil(() => hits.Count == 2, "two hits");

        // The target is 6 away, so more than 4 means that the archer did not walk up to it.
        Assert.All(hits, distance => Assert.True(distance > 4));
        // A dash is how an empty slot reads: both arrows are spent.
        Assert.Equal("-", world.Carried);
    }

    [Fact]
    public void A_tree_keeps_its_wounds_over_a_restart_stays_away_when_felled_and_grows_back_in_its_place()
    {
        var place = new Vector3(3, 0, 4);
        // Looks the tree up anew at each call, because a restart replaces the objects of the
        // scene.
        static Destructible? Tree() => Find.First<Destructible>();
        // The fixed id ties the newly made tree to what was saved about the one before it.
        void Plant() => Template.Get("tree")!.Make(place).Get<UniqueID>()!.SetUID("the tree");
        void Restart(GameWorld world)
        {
            world.Manager.Save();
            // Drops the loaded data after saving, so that the next visit has to go by the save.
            PlayerData.Unload();
            world.Enter(extras: () =>
            {
                TheGameplay.Get().destructibleHpEnabled = true;
                Plant();
            }).Play(0.1f);
        }

        using var world = new GameWorld().Enter();
        // Models and templates have to be there before the first Restart, because Plant looks up
        // the tree's template.
        GameModels.OpenWorks();
        GameTemplates.Register();
        Restart(world);
        Tree()!.TakeDamage(12);

        Restart(world);
        Assert.Equal(Tree()!.GetMaxHP() - 12, Tree()!.hp);
        // With 12 points gone already, 100 more are enough to fell it.
        Tree()!.TakeDamage(100);

        Restart(world);
        Assert.Null(Tree());
        // At this speed the tree must still be missing after 8 played seconds and be back after
        // 12, which brackets the time it takes to grow.
        world.Manager.SetGameSpeedMultiplier(60);
        world.Play(8);
        Assert.Null(Tree());
        world.Play(4);
        Assert.Equal(place, Tree()!.Position);
        Assert.Equal(Tree()!.GetMaxHP(), Tree()!.hp);
    }

    [Fact]
    public void A_tree_does_not_grow_back_through_what_was_built_in_its_place()
    {
        using var world = new WorkWorld();
        world.Put("tree").Get<Destructible>()!.Kill();
        world.Play(2);
        // Stands 0.3 beside the tree's place, so it covers the place without sharing its exact
        // position.
        var chest = world.Build("chest", WorkWorld.Ahead + new Vector3(0.3f, 0, 0));

        world.Game.SetGameSpeedMultiplier(60);
        // Longer than the 12 seconds after which the tree in the restart test is back, so here it
        // is the chest that keeps it away.
        world.Play(14);
        Assert.Empty(Spawnable.GetAll());

        chest.Kill();
        world.Play(3);
        Assert.Equal(WorkWorld.Ahead, Assert.Single(Spawnable.GetAll()).Position);
    }

    [Theory]
    [InlineData(false, "fish")]
    [InlineData(true, "-")]
    public void A_fish_bites_only_for_who_waits(bool walksOff, string carried)
    {
        using var world = new WorkWorld(holds: "fishing_rod");
        // Made only if there is none yet. The last check asks it for the channel of the catch.
        if (TheAudio.Get() == null) TheAudio.Template.Make(Vector3.Zero);
        world.ClickOn(world.Put("fishing_place"));
        world.Play(0.5f);
        world.Choose("Cast the line");
        world.Play(1);

        // A short step back after the cast, before the fish has bitten, has to end the fishing
        // without a catch.
        if (walksOff) world.Hold(Key.S, 0.3f);
        world.Play(4);

        Assert.Equal(carried, world.Carried);
        Assert.False(world.Player.IsFishing());
        Assert.Equal(!walksOff, TheAudio.Get()!.DoesChannelExist("item"));
    }

    [Fact]
    public void A_friend_who_fishes_is_seen_with_a_float_on_the_water()
    {
        using var world = new WorkWorld(holds: "fishing_rod");
        var place = world.Put("fishing_place");
        var friend = world.Player;
        // With the character and its animation script switched off, nothing but the animator's
        // flag tells that this person fishes, and the float has to appear from that alone.
        friend.Enabled = false;
        friend.Animation!.Enabled = false;
        friend.GetBelow<Animator>()!.Set("Fish", true);
        world.Play(2);
        Assert.Equal(0, Vector3.Distance(place.Position, friend.Object.FindChild("fishing_float")!.Position), 0.1f);
    }

    [Fact]
    public void Loot_does_not_land_on_the_cliffs_around_a_narrow_place()
    {
        using var world = new WorkWorld();
        // Boxes of size 3 at a distance of 2 begin 0.5 from the middle, on three sides. The side
        // towards negative Z stays open.
        foreach (var way in new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ })
            new SceneObject("Cliff") { Layer = Layers.Cells, Position = WorkWorld.Ahead + way * 2 }.Add<BoxCollider>().Size = new(3);
        world.Play(0.1f);

        // A hundred picks make it likely that a spot which is wrong only now and then shows up.
        for (var i = 0; i < 100; i++) Item.Create(ItemData.Get("stone")!, Item.PickSpotAround(WorkWorld.Ahead), 1);
        world.Play(0.1f);

        Assert.All(Item.GetAll(), item => Assert.Equal(0, item.Position.Y, 0.1f));
    }
}
