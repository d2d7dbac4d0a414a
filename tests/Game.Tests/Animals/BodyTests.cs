/*
 * Tests how the bodies of animals and islanders move through the world: stopping, walking round
 * things, finding their ground and keeping clear of beds, fences and the player. Most tests take
 * an animal from WithoutWill, give it a target and let the world play. Those that need drawn
 * ground use an IslandWorld, and PutBeside prepares the map, the ground and the animal in the
 * order they need.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Game.Tests.Grid;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Animals;

public class BodyTests
{
    [Theory]
    [InlineData("paused")]
    [InlineData("far away")]
    public void A_walker_stands_still_at_once_when_it_is(string how)
    {
        using var world = new Meadow();
        var cow = WithoutWill("cow");
        cow.MoveTo(new Vector3(20, 0, 3));
        world.Play(1);
        // Proves that the cow was walking, or standing still afterwards would mean nothing.
        Assert.True(cow.IsMoving() && !cow.IsStuck());

        if (how == "paused") world.Game.Pause();
        else cow.GetSelectable().SetActive(false);
        // A tenth of a second is granted for stopping; after that not even a small drift is
        // allowed.
        world.Play(0.1f);
        var place = cow.Position;
        world.Play(1);
        Assert.Equal(place, cow.Position);
    }

    [Fact]
    public void It_walks_round_a_rock_and_knows_when_it_is_stuck()
    {
        using var world = new Meadow();
        // The rock lies on the straight line from x = 3 to x = 7, so the sheep has to leave that
        // line to arrive.
        world.AddBlock(new Vector3(5, 0.5f, 3), Vector3.One);
        var sheep = WithoutWill("sheep");
        sheep.MoveTo(new Vector3(7, 0, 3));
        world.Expect("the arrival", () => !sheep.IsTryMoving());
        Assert.Equal(7, sheep.Position.X, 0.3f);

        // The wall covers z from -2 to 8 and begins at x = 8, between the sheep near 7 and its
        // target near 12.
        world.AddBlock(new Vector3(8.5f, 0.5f, 3), new Vector3(1, 1, 10));
        sheep.DirectMoveTo(sheep.Position + Vector3.UnitX * 5);
        world.Expect("the wall", sheep.IsStuck, seconds: 4);
    }

    [Fact]
    public void Animals_wait_for_their_ground_and_end_up_neither_in_water_nor_in_a_hill()
    {
        using var world = new IslandWorld();
        var late = new TaskCompletionSource();
        // The task stays open until SetResult, so the ground is missing during the first second.
        // Both animals are set down in that time, and the sheep must not fall or move.
        world.Serve(_ => late.Task);
        world.Draw(4, 4, "222~~~ 222~~~ 222~~~");
        world.Put(State.Prop, "cow", 70, 30);
        world.Add<TheData>();
        world.Frame();
        var inHill = WithoutWill("sheep", 5, 5);
        var inWater = WithoutWill("pig", 9, 5);
        world.Play(1);
        Assert.Equal(new Vector3(5, 0, 5), inHill.Position);

        late.SetResult();
        world.Load().centerobject.Position = new Vector3(5, 0, 5);
        world.Grid.RebuildWindow(2);
        world.Play(1);
        // The sheep was set down at height 0, inside the hill, and has to stand on top of it once
        // the ground is there.
        Assert.Equal(3, inHill.Position.Y, 0.05f);

        inWater.DirectMoveTo(new Vector3(7, 0, 5));
        world.Play(3);
        Assert.False(world.Grid.GetCellAt(inWater.Position)!.IsOpenWater);
        Assert.Equal(0, inWater.Position.Y, 0.05f);

        // Its chunk sleeps, and there is nothing under it.
        var cow = Assert.Single(Character.GetAllOf(CharacterData.Get("cow")!));
        // The distance includes the height, so a cow that fell would fail here as well.
        Assert.Equal(0, Vector3.Distance(new Vector3(70, 0, 30), cow.Position), 0.01f);
    }

    [Theory]
    [InlineData("chick")]
    [InlineData("chicken")]
    public void It_steps_onto_a_field_and_off_again(string id)
    {
        using var world = new IslandWorld();
        var animal = PutBeside(world, "000==000 000==000 000==000", id);

        animal.DirectMoveTo(new Vector3(10, 0, 5));
        var highest = 0f;
        // The peak lies somewhere on the way, so the height is noted in each frame by the
        // condition itself. Looking only at the end would miss it.
        world.PlayUntil(
            () =>
            {
                highest = MathF.Max(highest, animal.Position.Y);
                return animal.Position.X > 9.5f;
            },
            "the other side");
        // The lower bound rules out walking through the field, the upper one a leap over it.
        Assert.InRange(highest, 0.08f, 0.15f);
        world.Play(1);
        Assert.Equal(0, animal.Position.Y, 0.02f);
    }

    [Theory]
    [InlineData("chick")]
    [InlineData("cow")]
    public void It_stands_still_at_a_fence_on_the_edge_of_a_path(string id)
    {
        using var world = new IslandWorld();
        var animal = PutBeside(world, "000++000 000++000 000++000", id);
        Construction.Create(ConstructionData.Get("fence")!, new Vector3(6.6f, 0, 5), Angles.FromEuler(0, 90, 0));

        animal.DirectMoveTo(new Vector3(10, 0, 5));
        world.Play(6);
        // The target at x = 10 lies behind the fence at 6.6, so the animal has to come to rest
        // just before it.
        Assert.InRange(animal.Position.X, 6, 6.5f);
        var height = animal.Position.Y;
        for (var frame = 0; frame < 60; frame++)
        {
            world.Frame();
            // Compared in every frame, so that trembling up and down at the edge is noticed and
            // not only a lasting change of height.
            Assert.Equal(height, animal.Position.Y, 0.002f);
        }
    }

    [Fact]
    public void A_hen_makes_room_for_a_bed_and_does_not_come_home_into_it()
    {
        using var world = new Meadow();
        var hen = Meadow.Put("chicken", 3, 3);
        world.Play(0.1f);
        var bed = Construction.Create(ConstructionData.Get("bed")!, hen.Position);
        world.Play(1);
        Assert.False(FreeSpot.IsBuiltOn(hen.Position, 0.1f));

        world.Player.Position = new Vector3(-60, 0, 0);
        world.Play(1);
        // Player and hen are now 120 apart on opposite sides of the bed. The hen has to turn up
        // near the bed again, but at least 0.6 from its middle.
        hen.PutAt(new Vector3(60, 0, 0));
        world.Play(1);
        Assert.InRange(Vector3.Distance(hen.Position, bed.Position), 0.6f, 3);
        Assert.False(FreeSpot.IsBuiltOn(hen.Position, 0.1f));
    }

    [Theory]
    [InlineData(0, 0.2f)]
    [InlineData(90, -0.3f)]
    public void Islanders_are_shown_beside_the_player_and_the_bed_on_their_way(float turn, float aside)
    {
        using var world = new Meadow();
        var bed = Construction.Create(ConstructionData.Get("bed")!, Vector3.Zero, Angles.FromEuler(0, turn, 0)).Get<Collider>()!.Bounds;
        world.Player.Position = new Vector3(0, 0, 5);
        var islander = new SceneObject("Islander");
        var look = new SceneObject("Look", islander);
        islander.Add<FolkDetour>();
        // Moves the islander itself in a straight line past the bed at z = 0 and the player at z =
        // 5. Only its child "Look" may give way, so the distances are measured from that.
        for (var z = -6f; z < 11; z += 0.02f)
        {
            islander.Position = new Vector3(aside, 0, z);
            world.Frame();
            // Clamp gives the point of the bed's box nearest to the look, which is the look itself
            // when it stands inside; the distance would then be 0.
            Assert.True(Vector3.Distance(Vector3.Clamp(look.Position, bed.Min, bed.Max), look.Position) > 0.1f, $"{look.Position}");
            Assert.True(Vectors.FlatDistance(world.Player.Position, look.Position) > 0.4f, $"{look.Position}");
        }

        // Well past both, the look must be back at its islander.
        Assert.Equal(0, look.Transform.LocalPosition.Length(), 0.01f);
    }

    /// <summary>
    /// The map is drawn before anything loads, and the window of the grid is built round (5, 0, 5)
    /// before the animal is set down there. The second of play lets it settle on its ground.
    /// </summary>
    private static Character PutBeside(IslandWorld world, string path, string id)
    {
        world.Draw(4, 4, path);
        world.Add<TheData>();
        world.Load().centerobject.Position = new Vector3(5, 0, 5);
        world.Grid.RebuildWindow(2);
        var animal = WithoutWill(id, 5, 5);
        world.Play(1);
        return animal;
    }

    /// <summary>
    /// Switches off the Animal component, so that the body goes only where the test sends it.
    /// </summary>
    private static Character WithoutWill(string id, float x = 3, float z = 3)
    {
        var animal = Meadow.Put(id, x, z);
        animal.Get<Animal>()!.Enabled = false;
        return animal;
    }
}
