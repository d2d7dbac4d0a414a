using System.Numerics;

namespace Quorrin.Engine.Tests;

public class BodyTests
{
    [Fact]
    public void Boxes_fall_and_come_to_rest_on_each_other()
    {
        using var world = new TestWorld();
        world.AddFloor();
        var boxes = Enumerable.Range(0, 4).Select(i => world.AddBox(at: new Vector3(0.05f * i, 1 + 1.5f * i, 0))).ToArray();

        world.Play(seconds: 5);

        for (var i = 0; i < boxes.Length; i++) Assert.Equal(0.5f + i, boxes[i].Position.Y, 0.05f);
    }

    [Fact]
    public void A_walker_stays_upright_stops_at_a_wall_and_slides_along_it()
    {
        using var world = new TestWorld();
        world.AddFloor();
        world.AddBlock(at: new Vector3(3.5f, 1, 0), size: new Vector3(1, 2, 100));
        var walker = world.AddWalker(at: Vector3.Zero);

        walker.Way = new Vector3(4, 0, 1);
        world.Play(seconds: 3);

        Assert.Equal(new Vector3(2.7f, 0, 3), walker.Position, (a, b) => Vector3.Distance(a, b) < 0.15f);
        Assert.Equal(1f, walker.Transform.Up.Y, 0.0001f);
    }

    [Fact]
    public void Whoever_rests_on_something_falls_when_it_goes()
    {
        using var world = new TestWorld();
        world.AddFloor();
        var table = world.AddBlock(at: new Vector3(0, 1.5f, 0));
        var cup = world.AddBox(at: new Vector3(0, 2.6f, 0));
        world.Play(seconds: 4);
        Assert.Equal(2.5f, cup.Position.Y, 0.05f);

        table.Enabled = false;
        world.Play(seconds: 2);

        Assert.Equal(0.5f, cup.Position.Y, 0.05f);
    }
}
