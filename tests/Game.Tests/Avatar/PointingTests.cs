/*
 * Points and clicks at places in a simulated world and checks which thing the mouse picks, or what
 * the player then does. The places are chosen where a choice is hard: between the pieces of a
 * heap, at the tip of a leaf, close behind a bed or behind a faded wall. Most of the comparisons
 * are between the Selectable of the expected thing and the one that the mouse controls report, and
 * null means open ground.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine.Drawing;
using Quorrin.Game.Tests.Panels;
using Quorrin.Game.Tests.Work;

namespace Quorrin.Game.Tests.Avatar;

public class PointingTests
{
    /// <summary>
    /// Where most things are placed; the beds lie on whole coordinates, so the next one behind is
    /// at z = 5.
    /// </summary>
    private static readonly Vector3 s_bed = new(2, 0, 4);

    [Theory]
    [InlineData(0, 0.8f)]
    [InlineData(-0.3f, 0.9f)]
    [InlineData(0.3f, 1.1f)]
    public void Right_behind_a_bed_a_click_tills_the_next_and_another_waters_that(float x, float z)
    {
        using var world = new WorkWorld("watering_can", holds: "hoe");
        var first = world.Build("soil", s_bed).Get<Soil>()!;
        world.Click(s_bed + new Vector3(x, 0, z));
        world.Play(4);
        // Fails for no further bed as well as for two, so the click must have tilled exactly once.
        var second = Assert.Single(Soil.GetAll(), soil => soil != first);
        Assert.Equal(s_bed + Vector3.UnitZ, second.Position with { Y = 0 });

        // Puts the watering can from the inventory into the hand in place of the hoe, so that the
        // same click now means watering.
        world.Player.Inventory.EquipItem(0);
        world.Click(s_bed + new Vector3(x, 0, z));
        world.Play(4);
        Assert.Equal((false, true), (first.IsWatered(), second.IsWatered()));
    }

    [Theory]
    [InlineData("pebbles")]
    [InlineData("toadstools")]
    public void A_heap_is_clicked_between_its_pieces_too_and_where_it_was_taken_the_lawn_is(string heap)
    {
        using var world = new WorkWorld();
        var provider = world.Put(heap, s_bed).Get<ItemProvider>()!;
        foreach (var aside in (float[])[-0.15f, -0.05f, 0.05f, 0.15f])
        {
            // The points run diagonally across the heap, from (-0.15, 0.15) to (0.15, -0.15)
            // around its centre, so some of them fall between the pieces.
            world.PointAt(s_bed + new Vector3(aside, 0, -aside));
            Assert.Same(provider.Get<Selectable>(), PlayerControlsMouse.Get()!.GetPointedThing());
        }

        while (provider.HasItem()) provider.RemoveItem();
        // The emptied heap must not catch clicks any more, neither at its centre nor 0.4 behind
        // it: the player walks to the very point.
        foreach (var behind in (float[])[0, 0.4f])
        {
            var lawn = s_bed + Vector3.UnitZ * behind;
            world.Click(lawn);
            Assert.Equal(0, Vector3.Distance(lawn, world.Player.Walk.Target), 0.1f);
        }
    }

    [Theory]
    [InlineData("palm")]
    [InlineData("fir_tall")]
    public void A_tree_is_clicked_on_its_outermost_leaf_and_not_beside_it(string kind)
    {
        using var world = new WorkWorld();
        var tree = world.Put(kind, new Vector3(1, 0, 8));
        var leaves = tree.GetAllBelow<MeshRenderer>().MaxBy(part => part.Bounds.Max.X)!;
        // Mesh points are relative to the part, so they are brought into the world before the one
        // furthest along x is taken. Bounds would not do, as a corner of the box need not touch a
        // leaf.
        var tip = leaves.Mesh!.Points.Select(point => Vector3.Transform(point, leaves.Transform.WorldMatrix)).MaxBy(point => point.X);
        world.PointAt(tip);
        Assert.Same(tree.Get<Selectable>(), PlayerControlsMouse.Get()!.GetPointedThing());

        world.PointAt(tip + Vector3.UnitX * 0.3f);
        Assert.Null(PlayerControlsMouse.Get()!.GetPointedThing());
    }

    [Fact]
    public void A_click_on_the_flames_means_the_campfire()
    {
        using var world = new WorkWorld();
        var fire = world.Build("campfire", s_bed);
        world.PointAt(s_bed + Vector3.UnitY * 0.55f);
        Assert.Same(fire.Get<Selectable>(), PlayerControlsMouse.Get()!.GetPointedThing());
    }

    [Fact]
    public void A_falling_tree_takes_no_click_from_the_next()
    {
        using var world = new WorkWorld();
        var felled = world.Put("tree", new Vector3(0.3f, 0, 3));
        var next = world.Put("tree", new Vector3(0.6f, 0, 5.2f));
        felled.Get<Destructible>()!.Kill();
        // After 0.4 s the tree is still falling, and it stood nearer, at z = 3, than the one at z
        // = 5.2 that is pointed at.
        world.Play(0.4f);
        world.PointAt(next.Position + Vector3.UnitY * 1.2f);
        Assert.Same(next.Get<Selectable>(), PlayerControlsMouse.Get()!.GetPointedThing());
    }

    [Fact]
    public void Behind_a_house_that_has_faded_a_thing_takes_clicks()
    {
        using var world = new WorkWorld();
        var chest = world.Build("chest", new Vector3(3, 0, 7));
        var size = new Vector3(3, 5, 1);
        // The wall fills z from 3.5 to 4.5 and is 5 high, so it stands before the chest at z = 7.
        var house = world.AddBlock(new Vector3(3, 2.5f, 4), size, Layers.Structure);
        house.Add<MeshRenderer>(walls => walls.Mesh = KorvelEngine.Samples.Shapes.Box(size, 0.1f)).Opacity = 0.2f;
        house.Add<BuildingCollisionControl>(control =>
        {
            control.look = house;
            control.Enabled = false;
        });
        world.PointAt(chest.Position + Vector3.UnitY * 0.3f);
        Assert.Same(chest.Get<Selectable>(), PlayerControlsMouse.Get()!.GetPointedThing());
    }

    [Fact]
    public void An_item_is_laid_down_right_beside_a_small_thing_that_a_click_would_take()
    {
        using var world = new WorkWorld("stone");
        world.Put("pebbles", s_bed);
        var lawn = s_bed + Vector3.UnitX * 0.4f;
        world.PointAt(lawn);
        // Makes sure that the case is the hard one: 0.4 beside the pebbles a click would still
        // take them, and yet the stone has to land there.
        Assert.NotNull(PlayerControlsMouse.Get()!.GetPointedThing());

        world.Drag(ItemWorld.At(world.Bar, 0), world.At(lawn));
        world.PlayUntil(() => WorkWorld.CountLying("stone") == 1, "the stone on the ground");
    }

    [Fact]
    public void In_a_shop_the_keeper_takes_clicks_through_a_wall_that_has_faded()
    {
        using var world = new WorkWorld();
        var shop = world.Put("shop");
        shop.Add<BuildingCollisionControl>(house =>
        {
            house.look = shop;
            house.Enabled = false;
        });
        shop.GetBelow<ShopHandler>()!.UpdateActiveInside(true, world.Player);
        world.Play(3);
        var keeper = Find.All<ShopNPC>().MinBy(keeper => Vector3.Distance(keeper.Position, world.Player.Position))!;
        // Each tap of E turns the view, so the keeper is tried from four sides with different
        // walls in between.
        for (var side = 0; side < 4; side++)
        {
            world.PointAt(keeper.Position + Vector3.UnitY);
            // The Selectable may sit on an object above the keeper, so it is looked up from there.
            Assert.Same(keeper.Object.GetAbove<Selectable>(), PlayerControlsMouse.Get()!.GetPointedThing());
            world.Tap(Key.E);
            world.Play(2);
        }
    }
}
