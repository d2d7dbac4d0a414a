/*
 * Draws a row of five different cells, lays a bridge over the last and asks Footing for the ground
 * at each, from x = 5 to x = 9.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Game.Tests.Grid;

namespace Quorrin.Game.Tests.Avatar;

public class FootstepTests
{
    [Fact]
    public void Steps_sound_of_the_ground_and_of_boards_on_a_bridge()
    {
        using var world = new IslandWorld();
        world.Draw(5, 5, "+:#0~");
        world.Load();
        var bridge = new SceneObject("Bridge") { Layer = Layers.Structure, Position = new(9, 0, 5) };
        bridge.Add<BoxCollider>().Size = new(1, 0.2f, 1);
        world.Play(0.1f);

        var heard = Enumerable.Range(5, 5).Select(x => Footing.CoverAt(new Vector3(x, 0, 5)));
        Assert.Equal([GroundCover.Paving, GroundCover.Sand, GroundCover.Earth, GroundCover.Grass, GroundCover.Boards], heard);

        // Without the bridge the same place has to answer with the water below, so the boards may
        // not be remembered.
        bridge.Destroy();
        world.Frame();
        Assert.Equal(GroundCover.Water, Footing.CoverAt(new Vector3(9, 0, 5)));
    }
}
