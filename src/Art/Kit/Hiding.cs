namespace Quorrin.Art.Kit;

/// <summary>Takes away what nobody can see.</summary>
public static class Hiding
{
    // The middle first; then close to the rim, where a triangle looks out from below another one.
    private static readonly Vector3[] s_samples =
        [new(1 / 3f), .. Corners(0.96f, 0.02f), .. Corners(0.02f, 0.49f), .. Corners(0.02f, 0.24f), .. Corners(0.6f, 0.2f)];

    private static readonly Vector3[] s_rays = Directions.Dome(56);

    /// <summary>A point with such shares of the first two corners, seen from each side.</summary>
    private static IEnumerable<Vector3> Corners(float a, float b)
    {
        var c = 1 - a - b;
        return [new(a, b, c), new(c, a, b), new(b, c, a), new(b, a, c), new(c, b, a), new(a, c, b)];
    }

    /// <summary>
    /// Removes triangles that no ray from outside can reach: where parts overlap, and on the ground. Only for things
    /// whose parts never move.
    /// </summary>
    /// <param name="ground">The height of the ground, through which nobody looks; none for what can be seen from below.</param>
    public static Mesh DropHidden(this Mesh mesh, float? ground = 0)
    {
        var tree = new TriangleTree(mesh);
        var longest = mesh.GetBounds().Size.Length();
        var isSeen = new bool[mesh.Triangles];
        Parallel.For(0, isSeen.Length, i =>
        {
            var normal = mesh.FaceNormal(i);
            var (a, b, c) = mesh.Points(i);
            for (var k = 0; k < s_samples.Length && !isSeen[i]; k++)
                isSeen[i] = IsSeen(a * s_samples[k].X + b * s_samples[k].Y + c * s_samples[k].Z + normal * 0.002f, normal, k);
        });

        return mesh.Become(Kept(mesh, isSeen));

        // Neighbouring points share the directions between them.
        bool IsSeen(Vector3 point, Vector3 normal, int sample)
        {
            const int Share = 4;
            var (side, up) = Directions.Across(normal);
            for (var i = sample % Share; i < s_rays.Length; i += Share)
            {
                var direction = side * s_rays[i].X + up * s_rays[i].Y + normal * s_rays[i].Z;
                if (ground is { } floor && (point.Y < floor || direction.Y < 0)) continue;
                if (tree.IsFree(point, direction, longest)) return true;
            }

            return false;
        }
    }

    private static Mesh Kept(Mesh mesh, bool[] isKept)
    {
        var result = new Mesh();
        var places = new Dictionary<int, int>();
        for (var i = 0; i < mesh.Corners.Count; i++)
            if (isKept[i / 3]) result.Corners.Add(Place(mesh.Corners[i]));
        return result;

        int Place(int vertex)
        {
            if (places.TryGetValue(vertex, out var place)) return place;

            result.Vertices.Add(mesh.Vertices[vertex]);
            return places[vertex] = result.Vertices.Count - 1;
        }
    }
}
