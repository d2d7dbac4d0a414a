/*
 * Builds the particle meshes and their material when the class is first used and hands the same
 * objects to everybody, so a change to one shows wherever it is worn. Balls and plates collect
 * points and triangle corners in lists and end in Finish, which gives all their points one colour
 * and one surface. The flame fills its mesh by itself, since its colours differ from ring to ring.
 */
using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Small bodies for particles, about one metre across and white.</summary>
public static class ParticleShapes
{
    private const uint Open = 0xFFFFFFFF;

    /// <summary>A puff of dust, smoke or foam.</summary>
    public static readonly Mesh Ball = MakeBall(rings: 5, sides: 8, shine: 0);

    /// <summary>The same, shining by itself: sparks, fireflies, magic.</summary>
    public static readonly Mesh Spark = MakeBall(rings: 3, sides: 6, shine: 255);

    /// <summary>A tongue of fire, yellow below and red at its tip. Wears <see cref="Glowing"/>.</summary>
    public static readonly Mesh Flame = MakeFlame(sides: 6);

    /// <summary>Keeps the colours of a shape by day and by night.</summary>
    public static readonly Material Glowing = MakeGlowing();

    /// <summary>A thin plate that catches the light as it turns: leaves, petals, paper.</summary>
    public static readonly Mesh Leaf = MakePlate([new(0, -0.5f), new(0.26f, 0), new(0, 0.5f), new(-0.26f, 0)]);

    /// <summary>
    /// With its centre and the repeated first tip the rim has 12 points, which makes 24 points and
    /// 20 triangles for both sides.
    /// </summary>
    public static readonly Mesh Star = MakePlate(StarRim());

    /// <summary>
    /// Lays rings + 1 rows of points from the top pole to the bottom one. With 5 rings and 8 sides
    /// that is 48 points and 80 triangles, 16 of them without area, because the points of a pole
    /// row coincide.
    /// </summary>
    private static Mesh MakeBall(int rings, int sides, byte shine)
    {
        var points = new List<Vector3>();
        var indices = new List<int>();
        for (var ring = 0; ring <= rings; ring++)
            for (var side = 0; side < sides; side++)
            {
                var up = MathF.PI * ring / rings;
                var around = MathF.Tau * side / sides;
                points.Add(new Vector3(MathF.Sin(up) * MathF.Cos(around), MathF.Cos(up), MathF.Sin(up) * MathF.Sin(around)) * 0.5f);
                if (ring == rings) continue;

                var next = (side + 1) % sides;
                var a = ring * sides + side;
                var b = ring * sides + next;
                var c = (ring + 1) * sides + side;
                var d = (ring + 1) * sides + next;
                indices.AddRange([a, b, d, a, d, c]);
            }

        // The ball is centred on zero, so the direction to a point is also its normal.
        return Finish(points, [.. points.Select(point => point.Normalized())], indices, shine);
    }

    private static Mesh MakeFlame(int sides)
    {
        (float Radius, float Height, string Color)[] rings =
            [(0, -0.3f, "FFF3B0"), (0.25f, -0.16f, "FFE98A"), (0.3f, 0.06f, "FFD45C"), (0.16f, 0.38f, "FF9E36"), (0, 0.7f, "F4622C")];
        var flame = new Mesh { Points = new Vector3[rings.Length * sides], Normals = new Vector3[rings.Length * sides] };
        var colors = new uint[flame.Points.Length];
        var indices = new List<int>();
        for (var i = 0; i < colors.Length; i++)
        {
            // Points lie ring by ring: with 6 sides, point 8 is side 2 of ring 1. Its triangles
            // are 8, 9, 3 and 8, 3, 2, which reach down to ring 0.
            var (ring, side) = Math.DivRem(i, sides);
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
            flame.Points[i] = new Vector3(cos * rings[ring].Radius, rings[ring].Height, sin * rings[ring].Radius);
            flame.Normals[i] = new Vector3(cos, 0, sin);
            colors[i] = Picture.Pack(Color.Parse(rings[ring].Color));
            if (ring == 0) continue;

            var next = ring * sides + (side + 1) % sides;
            indices.AddRange([i, next, next - sides, i, next - sides, i - sides]);
        }
        flame.Colors = colors;
        flame.Indices = [.. indices];
        return flame;
    }

    private static Material MakeGlowing()
    {
        var glowing = new Material("Glowing", MaterialKind.Picture);
        glowing.SetBlendMode(BlendMode.Opaque);
        return glowing;
    }

    // Both sides have points of their own, so that each faces its own way.
    private static Mesh MakePlate(Vector2[] rim)
    {
        var points = new List<Vector3>();
        var normals = new List<Vector3>();
        var indices = new List<int>();
        foreach (var side in (float[])[-1, 1])
        {
            var first = points.Count;
            foreach (var point in rim)
            {
                points.Add(new Vector3(point, 0));
                normals.Add(new Vector3(0, 0, side));
            }
            // A fan around the first rim point, which must therefore see the whole rim. The two
            // sides list their corners in opposite order.
            for (var i = 1; i + 1 < rim.Length; i++)
                indices.AddRange(side > 0 ? [first, first + i, first + i + 1] : [first, first + i + 1, first + i]);
        }
        return Finish(points, [.. normals], indices, shine: 0);
    }

    private static Vector2[] StarRim()
    {
        // Entry 0 stays zero and becomes the centre of the fan. Odd entries are tips and even ones
        // notches, 36 degrees apart; the first tip is repeated to close the last triangle.
        var rim = new Vector2[11];
        for (var i = 1; i < rim.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i - 1) / 10);
            rim[i] = new Vector2(sin, cos) * (i % 2 == 1 ? 0.5f : 0.24f);
        }
        return [.. rim, rim[1]];
    }

    /// <summary>
    /// Needs one normal for each point. The shine lands in the second lowest byte: 255 gives
    /// 0x4000FF00.
    /// </summary>
    private static Mesh Finish(List<Vector3> points, Vector3[] normals, List<int> indices, byte shine) => new()
    {
        Points = [.. points],
        Normals = normals,
        Indices = [.. indices],
        Colors = [.. Enumerable.Repeat(Open, points.Count)],
        Surfaces = [.. Enumerable.Repeat((uint)shine << 8 | 0x40000000u, points.Count)],
    };
}
