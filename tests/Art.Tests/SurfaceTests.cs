/*
 * Checks the shapes that the workshop's tools produce. Each entry of s_solids is made and tested
 * for a closed surface, a positive volume and normals that agree with its faces. A separate test
 * lays out the texture of a spiral and counts shared pixels with TextureOverlap.
 */
namespace Quorrin.Art.Tests;

public class SurfaceTests
{
    private static readonly Field s_soft = Field.Join(0.05f, Field.Ball(new(0, 0.2f, 0), 0.2f),
        Field.Limb(new(0.1f, 0.3f, 0), new(0.3f, 0.4f, 0), 0.06f, 0.03f).OnBothSides());

    /// <summary>
    /// Holds functions, so a mesh is made only in the test that asks for it, and a failure there
    /// stays with its name. A new entry becomes a test case through Names.
    /// </summary>
    private static readonly Dictionary<string, Func<Mesh>> s_solids = new()
    {
        ["box"] = () => Shapes.Box(1, 0.5f, 0.3f, 0.04f),
        ["cushion"] = () => Shapes.Box(1, 0.5f, 0.3f, 0.1f, 3),
        ["mirrored box"] = () => Shapes.Box(1, 0.5f, 0.3f, 0.04f).Move(2, 0, 0).Mirror(),
        ["ball"] = () => Shapes.Ball(0.5f, 0.3f, 0.4f),
        ["bowl"] = () => Shapes.Lathe(12, [(0, 0), (0.4f, 0), (0.5f, 0.4f), (0.4f, 0.4f), (0.3f, 0.1f), (0, 0.1f)]),
        ["pumpkin"] = () =>
        Shapes.Lathe(21, [(0, 0), (0.5f, 0.1f), (0.4f, 0.5f), (0, 0.4f)], (angle, _) => 1 + 0.1f * MathF.Cos(angle * 7)),
        ["bent tube"] = () => Shapes.Tube(8, Curve.Through(4, (new(0, 0, 0), 0.1f), (new(0, 0.5f, 0), 0.08f), (new(0.4f, 0.7f, 0), 0.05f))),
        ["star board"] = () =>
        Shapes.Board(Outline.Of((0, 1), (0.25f, 0.25f), (1, 0), (0.25f, -0.25f), (0, -1), (-0.25f, -0.25f), (-1, 0), (-0.25f, 0.25f)),
        0.1f, 0.02f),
        ["soft body"] = () => s_soft.ToMesh(0.03f, 400),
        ["far soft body"] = () => Detail.Of(0.3f, () => s_soft.ToMesh(0.03f, 400)),
        ["painted and reduced body"] = () => s_soft.ToMesh(0.03f, 900).PaintBand(p => p.Y, 0.1f, 0.2f, Palette.Red).Reduce(500),
    };

    public static TheoryData<string> Names => [.. s_solids.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Solid_things_are_closed_and_face_outwards(string name)
    {
        var mesh = s_solids[name]();

        var edges = new Dictionary<(Vector3, Vector3), int>();
        for (var i = 0; i < mesh.Triangles; i++)
        {
            var (a, b, c) = mesh.Points(i);
            Vector3[] points = [Rounded(a), Rounded(b), Rounded(c)];
            // Counts edges with their direction and by position, since vertices at one place may
            // be separate for the sake of their normals.
            for (var k = 0; k < 3; k++) edges[(points[k], points[(k + 1) % 3])] = edges.GetValueOrDefault((points[k], points[(k + 1) % 3]))
                + 1;
        }

        // On a closed surface, each edge from a to b meets as many from b to a. At a hole one
        // direction counts 1 and the other 0.
        Assert.DoesNotContain(edges, edge => edges.GetValueOrDefault((edge.Key.Item2, edge.Key.Item1)) != edge.Value);
        Assert.True(mesh.Volume() > 0, "It is inside out.");
        for (var i = 0; i < mesh.Triangles; i++)
        {
            // The sum of the three corner normals stands for the light on the triangle and has to
            // point to the same side as its face.
            var normals = mesh.Corners.GetRange(i * 3, 3).Select(corner => mesh.Vertices[corner].Normal).Aggregate(Vector3.Add);
            Assert.True(Vector3.Dot(mesh.FaceNormal(i), normals) > 0, "Light falls on it from the wrong side.");
        }
    }

    /// <summary>
    /// Four decimals let points match that differ only by rounding. Adding 0 turns a negative zero,
    /// as mirroring can produce, into a plain one.
    /// </summary>
    private static Vector3 Rounded(Vector3 point) =>
        new(MathF.Round(point.X, 4) + 0f, MathF.Round(point.Y, 4) + 0f, MathF.Round(point.Z, 4) + 0f);

    [Fact]
    public void Paint_on_one_side_of_a_thing_never_shows_on_another()
    {
        // A spiral ramp lies above itself, seen from every side.
        var ramp = Shapes.Tube(6,
            [.. Enumerable.Range(0, 60).Select(i => (new Vector3(MathF.Cos(i * 0.3f), i * 0.02f, MathF.Sin(i * 0.3f)), 0.08f))]);
        // One turn takes about 21 steps and rises by 0.42, well over the tube's thickness of 0.16,
        // so the windings lie above each other without touching.
        _ = new TextureLayout(ramp);

        Assert.Equal(0, TextureOverlap.Of([ramp]));
    }
}
