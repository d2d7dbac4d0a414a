namespace Quorrin.Art.Kit;

/// <summary>Takes away what nobody can see.</summary>
public static class Hiding
{
    // Corners, edges and the middle, a little inside the triangle.
    private static readonly Vector3[] Samples =
    [
        new(1 / 3f), new(0.90f, 0.05f, 0.05f), new(0.05f, 0.90f, 0.05f), new(0.05f, 0.05f, 0.90f),
        new(0.06f, 0.47f, 0.47f), new(0.47f, 0.06f, 0.47f), new(0.47f, 0.47f, 0.06f),
    ];

    private static readonly Vector3[] Rays = Directions.Dome(48);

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
            isSeen[i] = Samples.Any(s => IsSeen(a * s.X + b * s.Y + c * s.Z + normal * 0.002f, normal));
        });

        return mesh.Become(Kept(mesh, isSeen));

        bool IsSeen(Vector3 point, Vector3 normal)
        {
            var (side, up) = Directions.Across(normal);
            foreach (var ray in Rays)
            {
                var direction = side * ray.X + up * ray.Y + normal * ray.Z;
                if (ground is { } floor && (point.Y < floor || direction.Y < 0)) continue;
                if (tree.Reach(point, direction, longest) >= longest) return true;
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
