/*
 * Sorts the triangles of a mesh into pieces that are each projected along one of six axis
 * directions, and starts a further piece where projections collide. The constructor gives each
 * triangle the direction nearest to its normal and links triangles across shared edges. Divide
 * lets small groups take over a neighbour's direction, then presses each group that remains into
 * one or more pieces. These steps share _ways: JoinSmallGroups rewrites it, so groups found
 * earlier are out of date and Groups has to run again.
 */
namespace Quorrin.Art.Kit;

/// <summary>Divides a surface into pieces that can be pressed flat without folds.</summary>
internal sealed class SurfaceDivider
{
    private static readonly Vector3[] s_ways =
        [Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY];

    private readonly Mesh _mesh;
    private readonly Vector3[] _normals;
    /// <summary>
    /// Holds exact copies out of s_ways, so ways can be compared with == although they are made of
    /// floats.
    /// </summary>
    private readonly Vector3[] _ways;
    private readonly List<int>[] _neighbours;

    public SurfaceDivider(Mesh mesh)
    {
        _mesh = mesh;
        _normals = [.. Enumerable.Range(0, mesh.Triangles).Select(mesh.FaceNormal)];
        // On a tie the first of s_ways wins: a normal that leans equally to Z and X goes to Z.
        _ways = [.. _normals.Select(normal => s_ways.MaxBy(way => Vector3.Dot(way, normal)))];
        _neighbours = FindNeighbours();
    }

    /// <summary>For each triangle the piece that it belongs to.</summary>
    public TexturePiece[] Divide()
    {
        // A crumb among crumbs may first merge with one of them, and only as part of that larger
        // group find a lasting neighbour in a later round.
        for (var round = 0; round < 3; round++) JoinSmallGroups();

        var pieces = new TexturePiece[_mesh.Triangles];
        foreach (var group in Groups()) Press(group, pieces);
        return pieces;
    }

    private List<int>[] FindNeighbours()
    {
        // Edges have a direction. Of two triangles that wind alike, one runs along the shared edge
        // from a to b and the other from b to a, so a lookup of (b, a) finds the one across. Keys
        // are rounded positions instead of vertex indices, so doubled vertices still connect.
        var edges = new Dictionary<((int, int, int), (int, int, int)), int>();
        var neighbours = Enumerable.Range(0, _mesh.Triangles).Select(_ => new List<int>(3)).ToArray();
        for (var i = 0; i < _mesh.Corners.Count; i++)
        {
            // The third corner leads back to the first: 3 to 4, 4 to 5, 5 to 3.
            var (a, b) = (Key(i), Key(i % 3 == 2 ? i - 2 : i + 1));
            if (edges.TryGetValue((b, a), out var other))
            {
                neighbours[i / 3].Add(other);
                neighbours[other].Add(i / 3);
            }

            edges[(a, b)] = i / 3;
        }

        return neighbours;

        (int, int, int) Key(int corner) => Smoothing.Rounded(_mesh.Vertices[_mesh.Corners[corner]].Position, 1e-4f);
    }

    /// <summary>Triangles that touch and face the same way.</summary>
    private List<List<int>> Groups()
    {
        var groups = new List<List<int>>();
        var isTaken = new bool[_mesh.Triangles];
        for (var start = 0; start < isTaken.Length; start++)
        {
            if (isTaken[start]) continue;

            var group = new List<int> { start };
            isTaken[start] = true;
            // The list is its own queue: what is appended here is visited later by the same loop,
            // until no new triangle joins.
            for (var i = 0; i < group.Count; i++)
                foreach (var next in _neighbours[group[i]])
                {
                    if (isTaken[next] || _ways[next] != _ways[start]) continue;

                    isTaken[next] = true;
                    group.Add(next);
                }

            groups.Add(group);
        }

        return groups;
    }

    /// <summary>Crumbs turn to the way of their neighbours, as long as they do not stand on edge there.</summary>
    private void JoinSmallGroups()
    {
        var total = Enumerable.Range(0, _mesh.Triangles).Sum(_mesh.FaceArea);
        foreach (var group in Groups())
        {
            if (group.Sum(_mesh.FaceArea) > total * 0.02f) continue;

            var around = group.SelectMany(i => _neighbours[i]).Select(i => _ways[i]).Where(way => way != _ways[group[0]]);
            foreach (var way in around.GroupBy(way => way).OrderByDescending(same => same.Count()).Select(same => same.Key))
            {
                // With normals of length 1, 0.15 means at most about 81 degrees off. One steeper
                // triangle rules the way out for the whole group, and the next most frequent one
                // is tried.
                if (!group.All(i => Vector3.Dot(_normals[i], way) > 0.15f)) continue;

                foreach (var i in group) _ways[i] = way;
                break;
            }
        }
    }

    /// <summary>Makes a piece of a group. Triangles that would lie on others, as on a spiral, go to a further piece.</summary>
    private void Press(List<int> group, TexturePiece[] pieces)
    {
        // This ends because the first triangle meets an empty sheet and is taken, so the group
        // shrinks every time.
        while (group.Count > 0)
        {
            var piece = new TexturePiece(_ways[group[0]]);
            var sheet = new Sheet([.. group.SelectMany(i => Corners(i, piece))]);
            var left = new List<int>();
            foreach (var i in group)
            {
                var corners = Corners(i, piece);
                if (!sheet.TryCover(corners[0], corners[1], corners[2]))
                {
                    left.Add(i);
                    continue;
                }

                pieces[i] = piece;
                foreach (var corner in corners) piece.Include(corner);
            }

            group = left;
        }
    }

    private Vector2[] Corners(int triangle, TexturePiece piece)
    {
        var (a, b, c) = _mesh.Points(triangle);
        return [piece.Flatten(a), piece.Flatten(b), piece.Flatten(c)];
    }

    /// <summary>A grid that remembers where triangles lie, the finer the more there are.</summary>
    private sealed class Sheet
    {
        private readonly int _size;
        private readonly bool[] _isCovered;
        private readonly Vector2 _low;
        private readonly float _scale;

        public Sheet(Vector2[] points)
        {
            // The root is cut to a whole number first: 100 triangles have 300 points, which gives
            // 17 * 16 = 272 cells a side.
            _size = Math.Clamp((int)MathF.Sqrt(points.Length) * 16, 32, 512);
            _isCovered = new bool[_size * _size];
            var (low, high) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
            foreach (var point in points)
            {
                low = Vector2.Min(low, point);
                high = Vector2.Max(high, point);
            }
            _low = low;
            // Two cells are spare, so the far edge stays inside the grid: with 32 cells and a
            // width of 3, the scale is 10 and the edge lies at 30. The lower bound avoids division
            // by zero when all points coincide.
            _scale = (_size - 2) / MathF.Max(1e-6f, MathF.Max(high.X - low.X, high.Y - low.Y));
        }

        public bool TryCover(Vector2 a, Vector2 b, Vector2 c)
        {
            var cells = CellsWithin((a - _low) * _scale, (b - _low) * _scale, (c - _low) * _scale);
            // Checked before anything is marked, so a refused triangle leaves no trace.
            if (cells.Exists(cell => _isCovered[cell])) return false;

            foreach (var cell in cells) _isCovered[cell] = true;
            return true;
        }

        private List<int> CellsWithin(Vector2 a, Vector2 b, Vector2 c)
        {
            var cells = new List<int>();
            var area = Cross(b - a, c - a);
            if (area < 0) (b, c, area) = (c, b, -area);
            // Without cells, a triangle seen edge-on collides with nothing and is accepted.
            if (area < 1e-6f) return cells;

            var (low, high) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
            for (var y = (int)low.Y; y <= (int)high.Y; y++)
                for (var x = (int)low.X; x <= (int)high.X; x++)
                {
                    var p = new Vector2(x + 0.5f, y + 0.5f);
                    // A hair inside the edges, which neighbours share.
                    if (Cross(b - a, p - a) > 0.01f && Cross(c - b, p - b) > 0.01f && Cross(a - c, p - c) > 0.01f) cells.Add(y * _size + x);
                }

            return cells;
        }

        private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    }
}
