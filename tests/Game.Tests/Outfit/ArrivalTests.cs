/*
 * StepAsideOnArrival is tried here on a player who shares a spot with "ben", whose disabled,
 * kinematic body keeps him from moving by himself, so a gap between them is the player's doing.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Outfit;

public class ArrivalTests
{
    [Theory]
    [InlineData(0.5f, true)]
    [InlineData(5f, false)]
    public void Of_two_on_one_spot_the_newcomer_steps_aside_and_the_other_is_not_pushed(float secondsThere, bool stepsAside)
    {
        // After half a second the player still counts as newly arrived and must end over 0.9 away;
        // after five seconds they must stay within 0.05.
        using var world = new OutfitWorld();
        world.Add<StepAsideOnArrival>();
        world.Play(secondsThere);

        var ben = world.AddPlayer(Vector3.Zero, "ben");
        ben.Enabled = false;
        ben.Get<Body>()!.IsKinematic = true;
        world.Play(2);
        Assert.True(
            stepsAside ? world.Player.Position.Flat().Length() > 0.9f : world.Player.Position.Length() < 0.05f, $"{world.Player.Position}");
    }

    [Fact]
    public void Two_newcomers_who_step_to_the_same_side_step_again()
    {
        using var world = new OutfitWorld();
        world.Add<StepAsideOnArrival>();
        var ben = world.AddPlayer(Vector3.Zero, "ben");
        ben.Enabled = false;
        ben.Get<Body>()!.IsKinematic = true;
        world.Play(2);

        // Ben takes the very spot the player chose, so one step is not enough.
        ben.Position = world.Player.Position;
        world.Play(2);
        Assert.True(Vector3.Distance(world.Player.Position, ben.Position) > 0.9f, $"{world.Player.Position} and {ben.Position}");
    }
}
