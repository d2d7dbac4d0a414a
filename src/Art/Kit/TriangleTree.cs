/*
 * Answers ray queries with a tree of bounding boxes over a copy of the triangles, so later changes
 * of the meshes do not count. The constructor has Divide sort the triangles in place, so that each
 * node covers one unbroken range, and store the nodes depth first. Both public queries run through
 * Follow, which skips boxes that the ray misses or reaches only beyond the best hit so far.
 */
namespace Quorrin.Art.Kit;

/// <summary>Finds what a ray hits first among many triangles.</summary>
public sealed class TriangleTree
{
    private const int LeafSize = 4;

    private readonly (Vector3 A, Vector3 B, Vector3 C)[] _triangles;
    private readonly List<Node> _nodes = [];

    // A leaf has triangles; any other node has its first child behind it and its second at Second.
    private record struct Node(Bounds Bounds, int First, int Count, int Second);

    public TriangleTree(params IEnumerable<Mesh> meshes)
    {
        var triangles = new List<(Vector3, Vector3, Vector3)>();
        foreach (var mesh in meshes)
            for (var i = 0; i < mesh.Corners.Count; i += 3) triangles.Add((Point(mesh, i), Point(mesh, i + 1), Point(mesh, i + 2)));

        _triangles = [.. triangles];
        if (_triangles.Length > 0) Divide(0, _triangles.Length);
    }

    private static Vector3 Point(Mesh mesh, int corner) => mesh.Vertices[mesh.Corners[corner]].Position;

    private void Divide(int first, int count)
    {
        var bounds = Bounds.Empty;
        foreach (var (a, b, c) in _triangles.AsSpan(first, count)) bounds = bounds.With(a).With(b).With(c);

        var node = _nodes.Count;
        _nodes.Add(new Node(bounds, first, count, 0));
        if (count <= LeafSize) return;

        var size = bounds.Size;
        var axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        // The sum of the corners is three times the middle, which sorts the same without a
        // division.
        _triangles.AsSpan(first, count).Sort((s, t) => (s.A + s.B + s.C)[axis].CompareTo((t.A + t.B + t.C)[axis]));

        Divide(first, count / 2);
        // The second child's index is known only once the first subtree is stored. With 10
        // triangles the first half takes nodes 1 to 3, so the root's Second is 4. A Count of 0
        // marks an inner node, since leaves hold at least one triangle.
        _nodes[node] = new Node(bounds, first, 0, _nodes.Count);
        Divide(first + count / 2, count - count / 2);
    }

    /// <summary>The distance to the first triangle along a direction of length 1, or the longest one given.</summary>
    public float Reach(Vector3 from, Vector3 direction, float longest) => Follow(from, direction, longest, stopsAtFirst: false);

    /// <summary>Whether nothing stands in the way for so many metres. Much quicker than asking where it stands.</summary>
    public bool IsFree(Vector3 from, Vector3 direction, float distance) =>
        Follow(from, direction, distance, stopsAtFirst: true) >= distance;

    private float Follow(Vector3 from, Vector3 direction, float longest, bool stopsAtFirst)
    {
        if (_nodes.Count == 0) return longest;

        // Each level leaves at most one more node waiting, and halving the counts keeps the depth
        // near 30 even for the largest array.
        Span<int> waiting = stackalloc int[64];
        var count = 1;
        var whole = longest;
        // A component of 0 becomes an infinity, with which Passes can still compare.
        var inverse = Vector3.One / direction;
        while (count > 0 && !(stopsAtFirst && longest < whole))
        {
            var index = waiting[--count];
            var node = _nodes[index];
            if (!Passes(node.Bounds, from, inverse, longest)) continue;

            if (node.Count == 0)
            {
                waiting[count++] = index + 1;
                waiting[count++] = node.Second;
                continue;
            }

            foreach (var (a, b, c) in _triangles.AsSpan(node.First, node.Count)) longest = Reach(from, direction, a, b, c, longest);
        }

        return longest;
    }

    private static bool Passes(in Bounds bounds, Vector3 from, Vector3 inverse, float longest)
    {
        var (a, b) = ((bounds.Min - from) * inverse, (bounds.Max - from) * inverse);
        var (near, far) = (Vector3.Min(a, b), Vector3.Max(a, b));
        var enter = MathF.Max(near.X, MathF.Max(near.Y, near.Z));
        var leave = MathF.Min(far.X, MathF.Min(far.Y, far.Z));
        // A negative enter is fine: the ray then starts inside the box.
        return leave >= 0 && enter <= leave && enter <= longest;
    }

    private static float Reach(Vector3 from, Vector3 direction, Vector3 a, Vector3 b, Vector3 c, float longest)
    {
        var ab = b - a;
        var ac = c - a;
        var across = Vector3.Cross(direction, ac);
        var size = Vector3.Dot(ab, across);
        // Near 0 the ray runs parallel to the triangle, or the triangle has no area. The sign is
        // ignored, so both sides are hit.
        if (MathF.Abs(size) < 1e-12f) return longest;

        // Here u and v are the weights of b and c at the hit; outside the triangle one is negative
        // or their sum exceeds 1.
        var u = Vector3.Dot(from - a, across) / size;
        if (u is < 0 or > 1) return longest;

        var turned = Vector3.Cross(from - a, ab);
        var v = Vector3.Dot(direction, turned) / size;
        if (v < 0 || u + v > 1) return longest;

        var distance = Vector3.Dot(ac, turned) / size;
        // The lower limit keeps a ray from hitting the surface it starts on. A hit exactly at
        // longest does not count, so IsFree still reports free there.
        return distance > 1e-4f && distance < longest ? distance : longest;
    }
}
