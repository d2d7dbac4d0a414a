/*
 * Plays climbing through in a simulated world: keys and clicks go in, frames are played so that
 * the avatar can react, and then its position and climbing state are read. The tests share
 * AddCliff, whose terrace has its face at z = 3 and its top at y = 1.5. The heights and depths
 * they expect follow from these numbers, so the two have to change together.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Avatar;

public class ClimbTests
{
    [Fact]
    public void A_ladder_leads_up_a_cliff_by_key_and_down_again_by_click()
    {
        using var world = new AvatarWorld();
        var ana = world.Player;
        var ladder = AddCliff(world);
        world.Click(ladder.Position + Vector3.UnitY * 0.8f);
        world.Play(1.5f);
        Assert.True(ana.IsClimbing());

        world.Hold(Key.W, 0.5f);
        world.Play(0.5f);
        // Half a second of climbing ends short of the top at 1.5, so the next hold has to carry on
        // from the middle of the ladder.
        Assert.InRange(ana.Position.Y, 0.4f, 1);
        world.Hold(Key.W, 1.2f);
        world.Play(0.6f);
        Assert.True(!ana.IsClimbing() && ana.Position.Z > 3.1f);
        Assert.Equal(1.5f, ana.Position.Y, 0.03f);

        ana.InteractWithNearest();
        world.Play(1);
        Assert.True(ana.IsClimbing() && ana.Position.Z < ladder.Position.Z);
        world.Click(new Vector3(2, 0, 1));
        world.Play(2);
        Assert.False(ana.IsClimbing());
        Assert.Equal(0, ana.Position.Y, 0.03f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_climber_drops_at_the_jump_key_or_when_the_ladder_goes(bool byKey)
    {
        using var world = new AvatarWorld();
        var ladder = AddCliff(world);
        world.Play(0.5f);
        ladder.ClimbLadder(world.Player);
        world.Hold(Key.W, 0.7f);

        if (byKey) world.Tap(Key.Space);
        else ladder.Object.Destroy();
        world.Play(1);
        Assert.True(world.Player.IsMovementEnabled());
        Assert.Equal(0, world.Player.Position.Y, 0.03f);
    }

    [Theory]
    [InlineData("its face", 0.3f, 0.8f, 3, 0)]
    [InlineData("the grass before it", 0.3f, 0, 2.6f, 0)]
    [InlineData("its edge", 0.3f, 1.5f, 3.2f, 0)]
    [InlineData("the open meadow", 0.3f, 0, 1, null)]
    public void A_built_ladder_leans_on_the_cliff_that_one_points_at(string pointsAt, float x, float y, float z, int? leansAt)
    {
        using var world = new AvatarWorld();
        // The cliff is needed but not its ready-made ladder, which goes before another is built.
        AddCliff(world).Object.DestroyNow();
        var ladder = Construction.CreateBuildMode(ConstructionData.Get("ladder")!, Vector3.Zero);
        ladder.GetBuildable().StartBuild(world.Player);
        world.PointAt(new(x, y, z));
        world.Play(0.6f);

        Assert.True(ladder.GetBuildable().CheckIfCanBuild(), $"pointing at {pointsAt}");
        // Of leansAt only null or not null matters: the three places at the cliff all lead to z =
        // 2.75, while the meadow keeps the z = 1 that was pointed at.
        Assert.Equal(leansAt == null ? z : 2.75f, ladder.Position.Z, 0.1f);
        Assert.Equal(0, ladder.Position.Y, 0.03f);
        if (leansAt == null) return;

        ladder.GetBuildable().FinishBuild();
        ladder.Get<Ladder>()!.ClimbLadder(world.Player);
        world.Hold(Key.W, 2.2f);
        world.Play(0.5f);
        Assert.True(world.Player.Position is { Z: > 3, Y: > 1.47f and < 1.53f }, $"The climber ends at {world.Player.Position}.");
    }

    /// <summary>
    /// The block is 10 deep around z = 8, so its face lies at 8 - 5 = 3, and the ladder stands 0.25
    /// before it.
    /// </summary>
    private static Ladder AddCliff(AvatarWorld world)
    {
        GameTemplates.Register();
        world.AddBlock(new Vector3(0, 0.75f, 8), new Vector3(10, 1.5f, 10), Layers.Cells);
        return Template.Get("cliff_ladder")!.Make(new Vector3(0, 0, 2.75f), Angles.FromEuler(0, 180, 0)).Get<Ladder>()!;
    }
}
