using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Drawing;
using Quorrin.Game.Tests.Work;

namespace Quorrin.Game.Tests.Avatar;

public class PointingTests
{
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
        var second = Assert.Single(Soil.GetAll(), soil => soil != first);
        Assert.Equal(s_bed + Vector3.UnitZ, second.Position with { Y = 0 });

        world.Player.Inventory.EquipItem(0);
        world.Click(s_bed + new Vector3(x, 0, z));
        world.Play(4);
        Assert.Equal((false, true), (first.IsWatered(), second.IsWatered()));
    }

    [Theory]
    [InlineData("pebbles")]
    [InlineData("toadstools")]
    public void Where_a_heap_was_taken_the_lawn_takes_clicks_again(string heap)
    {
        using var world = new WorkWorld();
        var provider = world.Put(heap, s_bed).Get<ItemProvider>()!;
        world.PointAt(s_bed);
        Assert.NotNull(PlayerControlsMouse.Get()!.GetPointedThing());

        while (provider.HasItem()) provider.RemoveItem();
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
        var tip = leaves.Mesh!.Points.Select(point => Vector3.Transform(point, leaves.Transform.WorldMatrix)).MaxBy(point => point.X);
        world.PointAt(tip);
        Assert.Same(tree.Get<Selectable>(), PlayerControlsMouse.Get()!.GetPointedThing());

        world.PointAt(tip + Vector3.UnitX * 0.3f);
        Assert.Null(PlayerControlsMouse.Get()!.GetPointedThing());
    }
}
