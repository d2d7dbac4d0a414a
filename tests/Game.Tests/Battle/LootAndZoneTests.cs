/*
 * Runs a simulated battle for a set number of seconds and checks what has become of loot, weapons,
 * health and the shrinking ring. The loot and ring tests place objects around the player of a
 * BattleWorld, let time pass with Play and then read the state. The last test needs no battle and
 * compares a KdTree with a plain search over the same items. World time passes only through Play,
 * so the order of placing, playing and asserting matters.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using KorvelEngine.Multiplayer;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Battle;

public class LootAndZoneTests
{
    [Fact]
    public void A_weapon_is_taken_by_standing_on_it_without_a_break()
    {
        using var world = new BattleWorld();
        var lying = Template.Get("Battle Spear")!.Make(Vector3.Zero);
        world.Play(0.5f);
        world.Player.Position = Vector3.UnitX * 4;
        world.Play(0.1f);
        // Stepping aside must restart the wait: 0.5 s before and 0.5 s after it add up to 1 s, yet
        // the Punch is still held. Only the further 0.4 s, 0.9 s without a break, brings the
        // Spear.
        world.Player.Position = Vector3.Zero;
        world.Play(0.5f);
        Assert.Equal("Punch", world.Weapon.Name);

        world.Play(0.4f);
        Assert.Equal("Spear", world.Weapon.Name);
        Assert.False(lying.IsActive);
    }

    [Fact]
    public void Who_keeps_attacking_on_a_weapon_takes_it_after_a_blow()
    {
        using var world = new BattleWorld();
        Template.Get("Battle Spear")!.Make(Vector3.Zero);
        world.Input.ShootButton.State.Change(ButtonState.Down);
        world.Play(1.5f);

        Assert.Equal("Spear", world.Weapon.Name);
    }

    [Fact]
    public void An_orb_counts_once_and_potions_stop_at_the_maximum()
    {
        using var world = new BattleWorld();
        // Both values start 10 below the expected 100 and 50, so anything a potion gives beyond 10
        // must be cut off.
        world.Health.SetForHPShield(90, 40);
        foreach (var loot in (Template[])[LootTemplates.Orb, LootTemplates.HealthPotion, LootTemplates.ShieldPotion])
            loot.Make(Vector3.Zero);
        world.Play(3);

        Assert.Equal(LootTemplates.Orb.Prototype.Get<PickableExp>()!.ExpToGive, world.Player.Get<Exp>()!.CurrentExp);
        Assert.Equal((100, 50), (world.Health.CurrentHealth, world.Health.CurrentShield));
    }

    [Fact]
    public void A_box_throws_its_items_around_itself_once()
    {
        using var world = new BattleWorld();
        var box = LootTemplates.Box.Make(Vector3.UnitZ).Get<PickableLootBox>()!;
        world.Play(2);

        Assert.Equal(box.Count, box.itemObjects.Count);
        Assert.All(box.itemObjects, item => Assert.InRange(Vector3.Distance(item.Position, box.Position), 2, 3));
        Assert.False(box.modelRenderer.IsActive);

        world.Player.Position = box.itemObjects[0].Position;
        world.Play(0.1f);
        Assert.False(box.itemObjects[0].IsActive);
    }

    [Fact]
    public void Outside_the_ring_health_falls_although_the_shield_is_full()
    {
        using var world = new BattleWorld();
        world.Health.SetForHPShield(100, 50);
        // The dummy at 24 and the player at 26 stand on different sides of the ring's edge. Only
        // the player loses health, 30 in 2.5 s, while the shield stays at 50.
        var inside = world.AddDummy(24, 0);
        world.Player.Position = Vector3.UnitZ * 26;
        world.Play(2.5f);

        Assert.Equal((70, 50), (world.Health.CurrentHealth, world.Health.CurrentShield));
        Assert.Equal(500, inside.CurrentHealth);
    }

    [Fact]
    public void The_ring_warns_moves_once_and_stops_at_its_least()
    {
        using var world = new BattleWorld();
        var heard = new List<RestrictedAreaEvent>();
        EventBus.Listen<RestrictedAreaEvent>(heard.Add);
        world.Play(75);

        var narrowings = heard.FindAll(zone => zone.restrictedAreaState == RestrictedAreaState.OnNarrow);
        // What is not a narrowing is a countdown, 2, 1, 0 before each of the two. A third
        // narrowing within the 75 s would lengthen both lists.
        Assert.Equal([2, 1, 0, 2, 1, 0], heard.Where(zone => !narrowings.Contains(zone)).Select(zone => zone.timeLeftBeforeNarrow));
        Assert.Equal([15, 10], narrowings.Select(zone => zone.currentAreaRadius));
        Assert.All(narrowings, zone => Assert.Equal(BattleWorld.Zone.Position, zone.currentAreaCenter));
        Assert.Equal(10, BattleWorld.Zone.RingRadius, 0.001f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_tree_finds_what_a_plain_search_finds_also_after_moves_and_removals(bool just2D)
    {
        using var world = new TestWorld();
        var chance = new Chance(7);
        var tree = new KdTree<BoxCollider>(just2D);
        tree.AddAll(Enumerable.Range(0, 60).Select(_ => world.Add<BoxCollider>(chance.InSphere() * 20)));
        // The items move after they were added, so the tree has to answer for their present
        // positions, not for those it was built from.
        foreach (var item in tree) item.Position += chance.InSphere() * 10;
        tree.RemoveAt(0);

        for (var i = 0; i < 100; i++)
        {
            var point = chance.InSphere() * 25;
            // The plain search must measure as the tree does, flat for just2D and in space
            // otherwise, or the two could rightly disagree.
            var nearest = tree.MinBy(item => just2D ? Vectors.FlatDistance(item.Position, point) : Vector3.Distance(item.Position, point));
            Assert.Same(nearest, tree.FindClosest(point));
        }

        Assert.Equal(59, tree.Count);
        // Of the 59 items left, some but not all must be close, so neither an empty nor an
        // unfiltered answer passes.
        Assert.InRange(tree.FindClose(Vector3.Zero).Count(), 1, 58);
    }
}
