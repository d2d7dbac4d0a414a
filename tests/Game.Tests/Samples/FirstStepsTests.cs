/*
 * Holds the W key for thirty seconds in the sample scene: the walker covers about one unit in the
 * first second and ends at Z 3.2, by when all bodies have almost stopped.
 */
using KorvelEngine.Samples;

namespace Quorrin.Game.Tests;

public class FirstStepsTests
{
    [Fact]
    public void Boxes_come_to_rest_and_the_walker_stops_at_the_wall()
    {
        using var world = new TestWorld();
        Scenes.Add<FirstSteps>("First Steps");
        Scenes.Load("First Steps");
        world.Frame();

        InputFeed.Press(Key.W);
        world.Play(1);
        var walker = Find.Object("Walker")!;
        Assert.Equal(1, walker.Position.Z, 0.2f);

        world.Play(29);
        Assert.Equal(3.2f, walker.Position.Z, 0.1f);
        Assert.Equal(1, walker.Position.Y, 0.05f);
        foreach (var body in Find.All<Body>()) Assert.InRange(body.Velocity.Length(), 0, 0.1f);
    }
}
