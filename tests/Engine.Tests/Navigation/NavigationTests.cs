/*
 * Bakes small yards into walkable ground and checks the paths, the nearest points and the walking
 * agent that depend on it. The geometry has to stand before Navigation.Bake is called. FindPath
 * writes its corners, start and end included, into the list _corners that the tests read
 * afterwards. The yard is 16 by 16 with its top at height 0, so it reaches from -8 to 8 on X and
 * Z.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Tests;

public class NavigationTests
{
    private readonly List<Vector3> _corners = [];

    [Fact]
    public void A_path_leads_around_a_wall_with_as_few_corners_as_it_takes()
    {
        using var world = new TestWorld();
        AddYard(world);
        // The wall covers Z from -6 to 8 and leaves a gap from -8 to -6, so the path has to turn
        // below -6. The box at X 4 must not draw a corner to itself, hence the limit of 2 on X.
        world.AddBlock(at: new Vector3(0, 1, 1), size: new Vector3(1, 2, 14), name: "wall with a gap at the far end");
        world.AddBox(at: new Vector3(4, 0.5f, -6.5f));
        Navigation.Bake();

        Assert.True(Navigation.FindPath(new Vector3(-5, 0, 2), new Vector3(5, 0, 2), _corners));

        Assert.Equal([new Vector3(-5, 0, 2), new Vector3(5, 0, 2)], [_corners[0], _corners[^1]]);
        Assert.InRange(_corners.Count, 3, 5);
        Assert.True(_corners[1..^1].TrueForAll(c => c.Z < -6 && MathF.Abs(c.X) < 2), string.Join(' ', _corners));
    }

    [Fact]
    public void Where_no_path_leads_one_gets_as_near_as_possible()
    {
        using var world = new TestWorld();
        AddYard(world);
        world.AddBlock(at: new Vector3(0, 1, 0), size: new Vector3(1, 2, 16), name: "wall without a gap");
        Assert.False(Navigation.FindPath(Vector3.Zero, Vector3.One, _corners));
        Assert.Empty(_corners);
        Navigation.Bake();

        Assert.False(Navigation.FindPath(new Vector3(-5, 0, 0), new Vector3(5, 0, 0), _corners));
        // The answer is false, yet the corners lead up to the wall: its face is at X -0.5, and the
        // path ends about half a unit before it.
        Assert.Equal(-1, _corners[^1].X, 0.3f);
        Assert.False(Navigation.FindPath(new Vector3(-5, 9, 0), new Vector3(-3, 0, 0), _corners));

        // The point lies inside the wall. Ground at about X 1 is 0.6 away and within the reach of
        // 1, while that at -1 is 1.4 away.
        Assert.True(Navigation.FindNearest(new Vector3(0.4f, 0, 0), 1, out var beside));
        Assert.Equal(1, beside.X, 0.3f);
        Assert.False(Navigation.FindNearest(new Vector3(30, 0, 0), 1, out _));
    }

    [Fact]
    public void One_walks_up_a_slope_onto_a_bridge_and_under_it()
    {
        using var world = new TestWorld();
        AddYard(world);
        world.AddBlock(at: new Vector3(3, 2.9f, 0), size: new Vector3(4, 0.2f, 3), name: "bridge");
        // Tilted by 25.4 degrees, the upper side of the ramp climbs from height 0 near X -5.3 to
        // height 3 near X 1, where the top of the bridge begins.
        var ramp = world.AddBlock(at: new Vector3(-2.15f, 1.41f, 0), size: new Vector3(7, 0.2f, 3), name: "ramp");
        ramp.Transform.Euler = new Vector3(0, 0, 25.4f);
        Navigation.Bake();

        Assert.True(Navigation.FindPath(new Vector3(-7, 0, 0), new Vector3(4, 3, 0), _corners));
        Assert.Equal(new Vector3(4, 3, 0), _corners[^1], (a, b) => Vector3.Distance(a, b) < 0.01f);
        Assert.True(Navigation.FindPath(new Vector3(4, 0, -5), new Vector3(4, 0, 5), _corners));
        // Start and end alone mean a straight walk beneath the bridge, whose underside is at 2.8.
        Assert.Equal(2, _corners.Count);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_agent_walks_to_its_destination_around_the_wall_if_the_ground_is_baked(bool isBaked)
    {
        using var world = new TestWorld();
        AddYard(world);
        world.AddBlock(at: new Vector3(0, 1, 1), size: new Vector3(1, 2, 14));
        if (isBaked) Navigation.Bake();
        var agent = world.Add<WalkingAgent>(at: new Vector3(-5, 0, 2));
        agent.Speed = 4;
        agent.StoppingDistance = 1.5f;
        agent.TurnSpeed = 10;

        agent.Destination = new Vector3(5, 0, 2);
        world.Play(seconds: 1);
        Assert.Equal(4f, agent.Velocity.Length(), 0.1f);
        Assert.Equal(10f, Angles.Between(agent.Transform.Forward, Vector3.UnitZ), 0.5f);
        // Baked ground sends the agent towards the gap at negative Z; without it the agent heads
        // straight along Z 2.
        Assert.Equal(isBaked, agent.Velocity.Z < -1);

        world.Play(seconds: 8);
        // The way round the wall is about 21 units, a little over 5 seconds at speed 4, so 9
        // seconds in all are enough. Without baked ground the agent must arrive too, though the
        // wall stands in its line.
        Assert.Equal(1.5f, Vectors.FlatDistance(agent.Position, agent.Destination), 0.1f);
        Assert.Equal(Vector3.Zero, agent.Velocity);
    }

    private static void AddYard(TestWorld world) =>
        world.AddBlock(at: new Vector3(0, -0.5f, 0), size: new Vector3(16, 1, 16), name: "yard");
}
