/*
 * Checks how transforms combine through parents, what a change of parent keeps, how siblings are
 * counted and when listeners are told. The tests write to one object and read another, so that a
 * value kept from before the write would show. Near allows for rounding by comparing within 0.001.
 */
using System.Numerics;

namespace Quorrin.Engine.Tests;

public class TransformTests
{
    [Fact]
    public void World_and_local_values_agree_through_turned_and_stretched_parents()
    {
        using var world = new TestWorld();
        var parent = new SceneObject("parent") { Position = new(5, 0, 0) };
        parent.Transform.LocalScale = new(1, 1, 2);
        parent.Transform.Euler = new(0, 90, 0);
        var child = new SceneObject("child", parent);
        child.Transform.LocalPosition = new(0, 0, 1);
        // The parent's scale makes 1 along Z into 2, the turn of 90 degrees points it along X, and
        // the parent's place adds 5, which gives 7.
        Near(new(7, 0, 0), child.Position);
        Near(new(1, 1, 2), child.Transform.WorldScale);

        child.Transform.Position = new(1, 2, 3);
        Near(new(1, 2, 3), child.Position);
        parent.Position += Vector3.UnitY;
        Near(new(1, 3, 3), child.Position);
    }

    [Fact]
    public void Changing_the_parent_keeps_the_place_in_the_world_or_the_one_in_the_parent()
    {
        using var world = new TestWorld();
        var house = new SceneObject("house") { Position = new(10, 0, 0) };
        house.Transform.Euler = new(0, 45, 0);
        var cat = new SceneObject("cat") { Position = new(1, 0, 1) };
        cat.SetParent(house);
        Near(new(1, 0, 1), cat.Position);
        cat.SetParent(null);
        // Without a parent, local and world place are both (1, 0, 1). Now the local one is kept,
        // so the cat moves in the world along with its new parent.
        cat.SetParent(house, keepWorldPose: false);
        Near(new(1, 0, 1), cat.Transform.LocalPosition);
    }

    [Fact]
    public void The_place_among_siblings_counts_only_those_that_stay()
    {
        using var world = new TestWorld();
        var row = new SceneObject("row");
        var first = new SceneObject("first", row);
        var second = new SceneObject("second", row);
        var third = new SceneObject("third", row);
        first.Destroy();
        // First is still in the row until the frame ends but is not counted, so index 1 means
        // behind second. Were it counted, third would land in front of second.
        third.SiblingIndex = 1;
        world.Frame();

        Assert.Equal([second, third], [row.GetChild(0), row.GetChild(1)]);
    }

    [Fact]
    public void Listeners_hear_of_a_parents_move_once_until_they_look()
    {
        using var world = new TestWorld();
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        var ear = new Ear();
        child.Transform.Listen(ear);
        parent.Position = Vector3.UnitX;
        // The listener is not called for this second move, as nobody has looked since the first.
        // Reading the position below must still give the latest place, and it also makes the next
        // move heard again.
        parent.Position = Vector3.UnitY;
        Assert.Equal(1, ear.Calls);
        Near(Vector3.UnitY, child.Position);
        parent.Position = Vector3.UnitZ;
        Assert.Equal(2, ear.Calls);
    }

    private sealed class Ear : ITransformListener
    {
        public int Calls;
        public void TransformChanged() => Calls++;
    }

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"expected {expected}, got {actual}");
}
