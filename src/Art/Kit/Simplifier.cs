/*
 * Thins out a mesh in place by merging the two ends of one edge after another. Vertices at the
 * same place are first welded into points, each point gathers the planes of its triangles and
 * borders, and a queue ranks edges by how far a merge would stray from those planes. A merge
 * changes only the point-based state and queues the edges around the kept point anew. The mesh
 * stays as it was until the last step, because borders and patches are read from its own corners.
 */
namespace Quorrin.Art.Kit;

/// <summary>
/// Takes triangles out of a surface where they are missed least: edges collapse to a point, the one that moves the surface
/// least first. Rims, hard edges and colour borders stay where they are.
/// </summary>
internal sealed class Simplifier
{
    private const float BorderWeight = 20;

    private readonly Mesh _mesh;
    private readonly int[] _corners;              // points, shared by all triangles that meet there
    private readonly int[] _pointOf;              // for each vertex of the mesh
    private readonly List<Vector3> _points = [];
    private readonly Quadric[] _quadrics;
    /// <summary>
    /// Goes up each time a point survives a merge. A queued edge carries the counts it saw, so a
    /// mismatch shows that its cost is out of date.
    /// </summary>
    private readonly int[] _changes;
    private readonly bool[] _isGone;
    private readonly bool[] _isOnBorder;
    private readonly bool[] _isFaceGone;
    /// <summary>
    /// These lists may still hold faces that are gone, since a collapse cleans only the list of the
    /// point it keeps. Check _isFaceGone when reading them.
    /// </summary>
    private readonly List<int>[] _faces;
    private readonly HashSet<(int, int)> _borders = [];
    private readonly PriorityQueue<Edge, double> _queue = new();
    private int _left;

    private readonly record struct Edge(int A, int B, int ChangesA, int ChangesB, Vector3 Point);

    /// <summary>Reduces a mesh to so many triangles, or stops earlier where nothing more can go without a fold.</summary>
    public static void Reduce(Mesh mesh, int triangles)
    {
        if (mesh.Triangles > triangles) new Simplifier(mesh).Run(triangles);
    }

    private Simplifier(Mesh mesh)
    {
        _mesh = mesh;
        var known = new Dictionary<(int, int, int), int>();
        _pointOf = [.. mesh.Vertices.Select(vertex =>
        {
            // Vertices that round to the same multiples of 1e-5 become one point, placed where the
            // first of them lies. Without this weld the two sides of a colour border could drift
            // apart.
            if (known.TryGetValue(Smoothing.Rounded(vertex.Position, 1e-5f), out var point)) return point;

            _points.Add(vertex.Position);
            return known[Smoothing.Rounded(vertex.Position, 1e-5f)] = _points.Count - 1;
        })];
        _corners = [.. mesh.Corners.Select(corner => _pointOf[corner])];
        _quadrics = new Quadric[_points.Count];
        _changes = new int[_points.Count];
        _isGone = new bool[_points.Count];
        _isOnBorder = new bool[_points.Count];
        _isFaceGone = new bool[mesh.Triangles];
        _faces = [.. _points.Select(_ => new List<int>(6))];
        _left = mesh.Triangles;
    }

    private void Run(int triangles)
    {
        // Planes and borders must be complete before the first Enqueue, which reads the quadrics
        // to set its costs.
        for (var face = 0; face < _isFaceGone.Length; face++) AddPlane(face);
        FindBorders();
        for (var i = 0; i < _corners.Length; i++)
        {
            var (a, b) = (_corners[i], _corners[Next(i)]);
            // Two triangles pass an inner edge in opposite directions, so a < b queues it once. A
            // rim is passed in one direction, perhaps with a > b, so borders are let through
            // either way.
            if (a < b || _borders.Contains(Key(a, b))) Enqueue(a, b);
        }

        // Outdated edges are not taken out of the queue but skipped here. An inner edge takes two
        // triangles with it, so the count can end one below the target: 101 with a target of 100
        // leaves 99. A refused edge returns only when a later collapse keeps one of its ends.
        while (_left > triangles && _queue.TryDequeue(out var edge, out _))
            if (IsCurrent(edge) && CanCollapse(edge)) Collapse(edge);
        Rebuild();
    }

    private static int Next(int corner) => corner % 3 == 2 ? corner - 2 : corner + 1;

    private static (int, int) Key(int a, int b) => a < b ? (a, b) : (b, a);

    private void AddPlane(int face)
    {
        var (a, b, c) = Corners(face);
        var cross = Vector3.Cross(_points[b] - _points[a], _points[c] - _points[a]);
        // A triangle without area has weight 0, so its plane adds nothing; UnitY just keeps a
        // division by zero out of the sums.
        var normal = cross.LengthSquared() > 0 ? Vector3.Normalize(cross) : Vector3.UnitY;
        var plane = Quadric.Of(normal, -Vector3.Dot(normal, _points[a]), cross.Length());
        foreach (var corner in (ReadOnlySpan<int>)[a, b, c])
        {
            _quadrics[corner] += plane;
            _faces[corner].Add(face);
        }
    }

    private (int, int, int) Corners(int face) => (_corners[face * 3], _corners[face * 3 + 1], _corners[face * 3 + 2]);

    /// <summary>An edge is a border when its two sides do not share their vertices, or when it has only one side.</summary>
    private void FindBorders()
    {
        var sides = new Dictionary<(int, int), (int, int)>();
        for (var i = 0; i < _corners.Length; i++) sides[(_corners[i], _corners[Next(i)])] = (_mesh.Corners[i], _mesh.Corners[Next(i)]);

        for (var i = 0; i < _corners.Length; i++)
        {
            var (a, b) = (_corners[i], _corners[Next(i)]);
            // Neighbours wound the same way pass their edge in opposite directions. Where the
            // points match but the mesh vertices differ, the edge is a border, and each of its
            // sides adds a plane of its own.
            if (sides.TryGetValue((b, a), out var other) && other == (_mesh.Corners[Next(i)], _mesh.Corners[i])) continue;

            _borders.Add(Key(a, b));
            _isOnBorder[a] = true;
            _isOnBorder[b] = true;
            AddBorderPlane(i / 3, a, b);
        }
    }

    /// <summary>A plane that stands upright on the edge makes it dear to move the border sideways.</summary>
    private void AddBorderPlane(int face, int a, int b)
    {
        var way = _points[b] - _points[a];
        var across = Vector3.Cross(way.Normalized(), _mesh.FaceNormal(face)).Normalized();
        // The squared edge length is an area, like the doubled triangle area that AddPlane uses as
        // weight, so the balance between the two does not depend on the size of the model.
        var plane = Quadric.Of(across, -Vector3.Dot(across, _points[a]), way.LengthSquared() * BorderWeight);
        _quadrics[a] += plane;
        _quadrics[b] += plane;
    }

    private void Enqueue(int a, int b)
    {
        var quadric = _quadrics[a] + _quadrics[b];
        // The middle and both ends are tried, and the middle wins a tie. An end wins where leaving
        // it in place keeps closer to the planes, as at a corner.
        var point = (_points[a] + _points[b]) / 2;
        var cost = quadric.At(point);
        foreach (var end in (ReadOnlySpan<Vector3>)[_points[a], _points[b]])
        {
            var atEnd = quadric.At(end);
            if (atEnd < cost)
            {
                point = end;
                cost = atEnd;
            }
        }

        // On flat ground every edge costs nothing; the shortest go first there, which keeps triangles even.
        var length = Vector3.DistanceSquared(_points[a], _points[b]);
        // Rounding can bring the sum slightly below zero. The length is already squared, so its
        // square is a fourth power, as is area times squared distance: an edge of 0.1 adds 0.0001
        // * 0.002 = 2e-7.
        _queue.Enqueue(new Edge(a, b, _changes[a], _changes[b], point), Math.Max(0, cost) + length * length * 0.002 + 1e-14);
    }

    private bool IsCurrent(in Edge edge) =>
        !_isGone[edge.A] && !_isGone[edge.B] && _changes[edge.A] == edge.ChangesA && _changes[edge.B] == edge.ChangesB;

    /// <summary>Not when it would pinch the surface, join two borders, or turn a triangle over.</summary>
    private bool CanCollapse(in Edge edge) =>
        CountSharedNeighbours(edge.A, edge.B) == CountFaces(edge.A, edge.B)
        && (!_isOnBorder[edge.A] || !_isOnBorder[edge.B] || _borders.Contains(Key(edge.A, edge.B)))
        && KeepsItsSide(edge, edge.A) && KeepsItsSide(edge, edge.B);

    private int CountFaces(int a, int b)
    {
        var count = 0;
        foreach (var face in _faces[a])
            if (!_isFaceGone[face] && _faces[b].Contains(face)) count++;
        return count;
    }

    /// <summary>
    /// An inner edge normally has two faces and two shared neighbours, a rim one of each. Around a
    /// tube with three sides, an edge of a ring has two faces but three shared neighbours, and
    /// merging it would pinch the tube flat.
    /// </summary>
    private int CountSharedNeighbours(int a, int b)
    {
        var near = Neighbours(a);
        near.IntersectWith(Neighbours(b));
        return near.Count;
    }

    private HashSet<int> Neighbours(int point)
    {
        var near = new HashSet<int>();
        foreach (var face in _faces[point])
        {
            if (_isFaceGone[face]) continue;

            var (a, b, c) = Corners(face);
            near.Add(a);
            near.Add(b);
            near.Add(c);
        }

        near.Remove(point);
        return near;
    }

    private bool KeepsItsSide(Edge edge, int end)
    {
        foreach (var face in _faces[end])
        {
            if (_isFaceGone[face]) continue;

            var (a, b, c) = Corners(face);
            // Faces that hold both ends vanish in the collapse, so their direction does not
            // matter.
            if (Has(edge.A) && Has(edge.B)) continue;

            var before = Vector3.Cross(_points[b] - _points[a], _points[c] - _points[a]);
            var after = Vector3.Cross(Moved(b) - Moved(a), Moved(c) - Moved(a));
            var lengthBefore = before.Length();
            var lengthAfter = after.Length();
            // Refuses a face that would shrink to nothing or turn by more than about 70 degrees
            // (cosine 0.35). The comparison is with the surface as earlier collapses left it. A
            // face that had no area before passes if it gains some.
            if (lengthAfter < 1e-12f || Vector3.Dot(before, after) < 0.35f * lengthBefore * lengthAfter) return false;

            bool Has(int point) => a == point || b == point || c == point;
        }

        return true;

        Vector3 Moved(int point) => point == edge.A || point == edge.B ? edge.Point : _points[point];
    }

    private void Collapse(in Edge edge)
    {
        var keep = edge.A;
        var drop = edge.B;
        _points[keep] = edge.Point;
        // The kept point takes over the planes of the dropped one, so later costs still measure
        // the distance to the surface that both stood for.
        _quadrics[keep] += _quadrics[drop];
        _isGone[drop] = true;
        _isOnBorder[keep] |= _isOnBorder[drop];
        // This must come before Enqueue below, which stamps new edges with the count.
        _changes[keep]++;
        // Borders move while the corners still name the dropped point; after the loop its
        // neighbours could no longer be found by it.
        MoveBorders(drop, keep);

        foreach (var face in _faces[drop])
        {
            if (_isFaceGone[face]) continue;

            for (var i = face * 3; i < face * 3 + 3; i++)
                if (_corners[i] == drop) _corners[i] = keep;
            var (a, b, c) = Corners(face);
            // A face with two equal corners held both ends and has collapsed to a line. The others
            // did not touch the kept point before, so adding them to its list makes no duplicates.
            if (a != b && b != c && a != c)
            {
                _faces[keep].Add(face);
                continue;
            }

            _isFaceGone[face] = true;
            _left--;
        }

        _faces[keep].RemoveAll(face => _isFaceGone[face]);
        foreach (var near in Neighbours(keep)) Enqueue(keep, near);
    }

    private void MoveBorders(int from, int to)
    {
        // The border between the two merged points is removed and not put back, since that edge no
        // longer exists.
        foreach (var near in Neighbours(from))
            if (_borders.Remove(Key(from, near)) && near != to) _borders.Add(Key(to, near));
    }

    private void Rebuild()
    {
        var patches = new Patches(_mesh);
        var vertices = new List<Vertex>();
        var corners = new List<int>();
        var places = new Dictionary<(int, int), int>();
        // Vertices that stayed where they were come first: their paint and normals are right for the place.
        foreach (var i in Enumerable.Range(0, _corners.Length).Where(i => !_isFaceGone[i / 3])
            .OrderBy(i => _pointOf[_mesh.Corners[i]] == _corners[i] ? 0 : 1))
        {
            // One vertex is made for each point and patch, so a point on a colour border keeps a
            // separate vertex for each colour.
            var key = (_corners[i], patches.Of(_mesh.Corners[i]));
            if (places.ContainsKey(key)) continue;

            places[key] = vertices.Count;
            vertices.Add(_mesh.Vertices[_mesh.Corners[i]] with { Position = _points[_corners[i]] });
        }

        // Going through the corners in their old order keeps the order and winding of the
        // triangles that are left. The loop above visited the same corners, so each key is
        // present.
        for (var i = 0; i < _corners.Length; i++)
            if (!_isFaceGone[i / 3]) corners.Add(places[(_corners[i], patches.Of(_mesh.Corners[i]))]);

        _mesh.Vertices.Clear();
        _mesh.Vertices.AddRange(vertices);
        _mesh.Corners.Clear();
        _mesh.Corners.AddRange(corners);
    }

    /// <summary>Parts of the surface whose triangles share vertices: one colour, one side of a hard edge.</summary>
    private sealed class Patches
    {
        private readonly int[] _parents;

        public Patches(Mesh mesh)
        {
            _parents = [.. Enumerable.Range(0, mesh.Vertices.Count)];
            // Joins the corners of each triangle into one group; triangles that share a vertex
            // thereby end up in the same patch.
            for (var i = 0; i < mesh.Corners.Count; i++) _parents[Of(mesh.Corners[i])] = Of(mesh.Corners[Next(i)]);
        }

        public int Of(int vertex)
        {
            while (_parents[vertex] != vertex)
            {
                // Skipping a step on the way up shortens later searches: with 5 under 4 and 4
                // under the root 3, looking up 5 puts it directly under 3.
                _parents[vertex] = _parents[_parents[vertex]];
                vertex = _parents[vertex];
            }

            return vertex;
        }
    }

    /// <summary>The sum of squared distances to many planes, kept as the ten different numbers of a symmetric 4 x 4 matrix.</summary>
    private readonly record struct Quadric(
        double Xx, double Xy, double Xz, double Xw, double Yy, double Yz, double Yw, double Zz, double Zw, double Ww)
    {
        /// <summary>
        /// The plane is n · p + w = 0 with n of length 1, so w is minus the distance along n.
        /// </summary>
        public static Quadric Of(Vector3 n, double w, double weight) => new(
            n.X * n.X * weight, n.X * n.Y * weight, n.X * n.Z * weight, n.X * w * weight,
            n.Y * n.Y * weight, n.Y * n.Z * weight, n.Y * w * weight, n.Z * n.Z * weight, n.Z * w * weight, w * w * weight);

        /// <summary>
        /// For n = (0, 1, 0), w = -2 and weight 3, the point (0, 5, 0) gives 75 + 12 - 60 = 27,
        /// which is 3 times the squared distance 3.
        /// </summary>
        public double At(Vector3 p) =>
            Xx * p.X * p.X + Yy * p.Y * p.Y + Zz * p.Z * p.Z + Ww
            + 2 * (Xy * p.X * p.Y + Xz * p.X * p.Z + Yz * p.Y * p.Z + Xw * p.X + Yw * p.Y + Zw * p.Z);

        /// <summary>
        /// Adding the numbers adds the costs at any point, so a merged point needs no list of its
        /// planes.
        /// </summary>
        public static Quadric operator +(in Quadric a, in Quadric b) => new(
            a.Xx + b.Xx, a.Xy + b.Xy, a.Xz + b.Xz, a.Xw + b.Xw, a.Yy + b.Yy,
            a.Yz + b.Yz, a.Yw + b.Yw, a.Zz + b.Zz, a.Zw + b.Zw, a.Ww + b.Ww);
    }
}
