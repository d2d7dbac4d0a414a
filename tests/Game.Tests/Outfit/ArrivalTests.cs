using System.Numerics;
using KorvelEngine;

namespace Quorrin.Game.Tests.Outfit;

public class ArrivalTests
{
    [Theory]
    [InlineData(0.5f, true)]
    [InlineData(5f, false)]
    public void Of_two_on_one_spot_only_the_newcomer_steps_aside(float secondsThere, bool stepsAside)
    {
        using var world = new OutfitWorld();
        world.Add<ElbowRoom>();
        world.Play(secondsThere);

        var ben = world.AddPlayer(Vector3.Zero, "ben");
        ben.Enabled = false;
        world.Play(2);
        Assert.Equal(stepsAside, Vector3.Distance(world.Player.Position, ben.Position) > 0.7f);
    }
}
