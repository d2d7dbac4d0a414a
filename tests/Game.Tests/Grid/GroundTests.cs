/*
 * Checks the shape of the ground: the mesh that is drawn, the slope and ground that people walk
 * on, and how the two agree. Some tests need no island: they fill a GroundMap, by hand or from a
 * drawing, derive a Coast from it and pass both to GroundMesher or BeachSlope, whose meshes they
 * inspect point by point. The others load an IslandWorld and compare its colliders and placed
 * things with the drawn triangles. Vertex colours tell which part of the ground a point belongs
 * to.
 */
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine.Drawing;

namespace Quorrin.Game.Tests.Grid;

public class GroundTests
{
    // In the west of the island, seen from above.
    private const string StreamMouth =
        "~~~~~~~::........... ~~~~~~~:::.......... ~~~~~~~~::.......... ~~~~~~~~~~~......... ~~~~~~~~~~~~~~...... "
        + "~~~~~~~~~~~~~~~~.... ~~~~~~~~~~~~~~~~~~.. ~~~~~~~~~::~~~~~~~~~ ~~~~~~~~~~::.~~~~~~~ ~~~~~~~~~~:::..~~~~~ "
        + "~~~~~~~~~~~::.....~~ ~~~~~~~~~~~:::...... ~~~~~~~~~~~~:::..... ~~~~~~~~~~~~~:::....";

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void The_edge_of_a_diagonal_lane_has_no_teeth(int cellsInStep)
    {
        var map = new GroundMap(40, 40);
        // The division drops the remainder, so the border climbs one cell in every cellsInStep:
        // with 2 it lies at z 20 for x 20 and 21, and at z 21 for x 22.
        for (var x = 0; x < 40; x++)
            for (var z = 0; z < 40; z++) map[x, z] = new(z <= 10 + x / cellsInStep ? GroundCover.Earth : GroundCover.Grass);

        var mesh = new GroundMesher(map, new Coast(map)).Build(10, 10, 20);

        var edge = GroundPaint.Pack(GroundPaint.PathEdge, 1);
        // This is the unit normal of the ideal border, which runs along (cellsInStep, 1). Points
        // on one such line give the same product, so the spread of the products is the height of
        // the teeth.
        var across = Vector2.Normalize(new(-1, cellsInStep));
        var places = mesh.Points.Where((_, i) => mesh.Colors[i] == edge)
            .Select(point => Vector2.Dot(new(point.X, point.Z), across)).ToList();
        // Bare cell steps would spread by 0.71 for a step of one cell and 0.95 for three. The
        // lower limit asks for an edge that is not perfectly straight, and without any edge points
        // Max throws.
        Assert.InRange(places.Max() - places.Min(), 0.005f, 0.2f);
    }

    [Fact]
    public void No_grass_hangs_out_from_below_a_boardwalk_on_the_beach()
    {
        var map = Draw(string.Join(' ', Enumerable.Repeat(":::::::::%%:::::::::", 20)));

        // The built part covers 5 to 15, with the boards at 9 and 10 and sand on both sides, so
        // the border of the map plays no part.
        var mesh = new GroundMesher(map, new Coast(map)).Build(5, 5, 10);

        uint[] grass = [GroundPaint.Pack(GroundPaint.Rim, 1), GroundPaint.Pack(GroundPaint.RimBelow, 1)];
        Assert.DoesNotContain(mesh.Colors.ToArray(), grass.Contains);
    }

    [Fact]
    public void A_shore_at_the_edge_of_the_map_slopes_on_until_the_sea_hides_it()
    {
        var map = Draw(string.Join(' ', Enumerable.Repeat("::::::::::::::::::::", 20)));

        var mesh = new GroundMesher(map, new Coast(map)).Build(0, 0, 20);

        // The cells end at -0.5 and 19.5, so the mesh has to reach some eight to nine units beyond
        // the map.
        Assert.InRange(mesh.Points.Min(point => point.X), -10, -8);
        Assert.InRange(mesh.Points.Max(point => point.Z), 27, 29);
        // The outermost points lie at least 1.8 below the sea, where the end of the mesh does not
        // show.
        Assert.All(mesh.Points.Where(point => point.X < -8), point => Assert.InRange(point.Y, -3, Coast.SeaLevel - 1.8f));
    }

    [Fact]
    public void People_walk_on_the_path_that_they_see()
    {
        using var world = new IslandWorld();
        world.Draw(38, 18, "000000000 0+++0###0 0+++0###0 0+++0###0 000000000", isRound: true);
        world.Load();

        // The points are the middle of the paving, a spot beside it, the earth and the lawn.
        // Collider and FindLandAt both have to agree with the drawn triangles.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(40, 20), (39.8f, 20.1f), (44, 20), (42, 18)])
        {
            Assert.True(Physics.Ray(new(x, 1, z), -Vector3.UnitY, out var ground, mask: Layers.Ground));
            var seen = FindTop(world.Grid.ground, x, z);
            Assert.Equal(seen, ground.Point.Y, 0.025f);   // stones lie on a path of earth
            Assert.Equal(seen, world.Grid.ground.FindLandAt(x, z)!.Value, 0.025f);
        }
        // The point lies just inside the corner of paving cell 39, which begins at 38.5, but the
        // rounding leaves that corner to the lawn.
        Assert.Equal(0, IslandWorld.HeightAt(38.56f, 18.56f));   // lawn beside the round corner of the paving
    }

    [Fact]
    public void Placed_things_stand_on_top_of_paving_but_neither_over_lawn_nor_on_furrows()
    {
        using var world = new IslandWorld();
        world.Draw(10, 10, "++0== ++0==");
        world.Put(State.Prop, "barrel", 10, 10);
        world.Put(State.Prop, "bench", 11.5f, 11);
        world.Put(State.Prop, "straw_doll", 14, 10);
        world.Load();
        world.PlayUntil(() => !world.Grid.ground.IsBusy, "the ground");

        // The barrel stands wholly on paving and is raised. The bench at 11.5 reaches from paving
        // over lawn, and the doll stands on a field, so both stay at 0. ToDictionary needs each
        // name to be there just once.
        var heights = world.FindPlaced().ToDictionary(thing => thing.entry!.name, thing => thing.look.Position.Y);
        Assert.Equal(0.056f, heights["barrel"], 0.001f);
        Assert.Equal(0, heights["bench"], 0.001f);
        Assert.Equal(0, heights["straw_doll"], 0.001f);
    }

    /// <summary>Of the triangles that are drawn there.</summary>
    private static float FindTop(GroundView ground, float x, float z)
    {
        var top = float.NegativeInfinity;
        foreach (var mesh in ground.Object.GetAllBelow<MeshRenderer>().ConvertAll(renderer => renderer.Mesh!))
        {
            for (var i = 0; i < mesh.Indices.Length; i += 3)
            {
                var a = mesh.Points[mesh.Indices[i]];
                var b = mesh.Points[mesh.Indices[i + 1]] - a;
                var c = mesh.Points[mesh.Indices[i + 2]] - a;
                // Seen from above, u and v are the shares of the sides b and c. With a at the
                // origin, b = (1, 0) and c = (0, 1), the point (0.25, 0.5) gives 0.25 and 0.5,
                // which is inside as the sum is at most 1. The sign of the area cancels out, so
                // either winding works. An upright triangle has no area, and the infinity or NaN
                // that follows fails the test.
                var area = b.X * c.Z - b.Z * c.X;
                var u = ((x - a.X) * c.Z - (z - a.Z) * c.X) / area;
                var v = (b.X * (z - a.Z) - b.Z * (x - a.X)) / area;
                if (u >= 0 && v >= 0 && u + v <= 1) top = MathF.Max(top, a.Y + u * b.Y + v * c.Y);
            }
        }
        return top;
    }

    // Seen from above, as on the island: the bay beside the soccer pitch, and the mouth of the stream.
    [Theory]
    [InlineData("..:::::::::::::..... ..::::::::::::::.... ::::::::::::~~::.... :::::~~~~~~~~~::.... ~~~~~~~~~~~~~:::.... "
        + "~~~~~~~~~~~~::::.... ~~~~~~~~~~~:::::.... ~~~~~~~~~~::::::.... ~~~~~~~~~~:::::..... ~~~~~~~~~~::::...... "
        + "~~~~~~~~~~~::....... ~~~~~~~~~~~::.......")]
    [InlineData(StreamMouth)]
    public void People_walk_on_the_sand_that_they_see(string drawing)
    {
        using var world = new TestWorld();
        var map = Draw(drawing);
        var coast = new Coast(map);
        // Several vertices may share a place with different heights, so each place keeps them all.
        var seen = new GroundMesher(map, coast).Build(0, 0, 20).Points.ToLookup(point => (point.X, point.Z), point => point.Y);
        world.Add<MeshCollider>().Mesh = new BeachSlope(map, coast).Make(0, 0, 20);

        foreach (var spot in seen)
        {
            var (x, z) = spot.Key;
            // Only points on whole and half cells count: 3.5 passes, 3.25 does not.
            var isOfSand = x * 2 % 1 == 0 && z * 2 % 1 == 0 && map.At(x, z).IsBeach;
            if (!isOfSand || !Physics.Ray(new(x + 0.005f, 5, z + 0.01f), -Vector3.UnitY, out var sand)) continue;

            // At the lawn it rises to meet that.
            var height = sand.Point.Y;
            // Below -0.02 the slope has to be within 0.02 of some vertex at that place; above that
            // it is free to climb to the lawn.
            Assert.True(height > -0.02f || spot.Min(point => MathF.Abs(point - height)) < 0.02f,
                $"One walks at {height} over sand at {spot.Min()}, at {x} {z}.");
            // Further than half a cell inland, nobody may sink more than 0.1 below the sea.
            Assert.True(height > Coast.SeaLevel - 0.1f || coast.GetInland(x, z) < 0.5f, $"One walks under water at {x} {z}.");
        }
    }

    [Fact]
    public void Sand_slopes_softly_into_the_mouth_of_a_stream()
    {
        // It comes from far away, or it would be a bay.
        var map = Draw(string.Join(' ', StreamMouth.Split(' ').Select(line => line + new string(line[^1], 14))));
        var coast = new Coast(map);
        Assert.True(coast.IsStream(25, 5));

        for (var x = 10f; x < 14; x += 0.25f)
        {
            for (var z = 4f; z < 8; z += 0.25f)
            {
                if (!map.At(x, z).IsBeach) continue;

                var rise = coast.GetSandHeight(x + 0.25f, z) - coast.GetSandHeight(x, z);
                // Over a step of 0.25 this allows a slope of 0.4.
                Assert.True(MathF.Abs(rise) < 0.1f, $"The sand rises by {rise} at {x} {z}.");
            }
        }
    }

    private static GroundMap Draw(string drawing)
    {
        var lines = drawing.Split(' ');
        var map = new GroundMap(lines[0].Length, lines.Length);
        // The last line of the drawing is z 0, so the rows are read from the end. Each line must
        // be at least as long as the first, which sets the width.
        for (var x = 0; x < map.Rows; x++)
            for (var z = 0; z < map.Columns; z++)
                map[x, z] = new(lines[^(z + 1)][x] switch
                {
                    '~' => GroundCover.Water,
                    ':' => GroundCover.Sand,
                    '%' => GroundCover.Boards,
                    _ => GroundCover.Grass,
                });
        return map;
    }
}
