namespace Quorrin.Art.Kit;

/// <summary>
/// Surfaces that bring their own texture coordinates, in metres: unwrapped with the least stretching, for shapes that would fold when they
/// are only seen from six sides. <see cref="TextureLayout"/> moves them apart. Points run left to right and upwards, seen from outside.
/// </summary>
public static class Unwrap
{
    private const int Rounds = 400;

    /// <summary>Joins rows of equally many points, the lowest first. When they end as they begin, it is a tube that was cut open.</summary>
    public static Mesh Grid(IReadOnlyList<Vector3[]> rows)
    {
        var columns = rows[0].Length;
        var flat = rows.All(row => Vector3.Distance(row[0], row[^1]) < 1e-5f) ? Unroll(rows) : Flatten(rows);
        var mesh = new Mesh();
        for (var row = 0; row < rows.Count; row++)
            for (var column = 0; column < columns; column++)
                mesh.Vertices.Add(new Vertex(rows[row][column], Vector3.Zero) { Texture = flat[row, column] });

        for (var row = 0; row + 1 < rows.Count; row++)
            for (var column = 0; column + 1 < columns; column++)
            {
                var corner = row * columns + column;
                mesh.AddQuadAsIs(corner, corner + columns, corner + columns + 1, corner + 1);
            }

        return mesh;
    }

    /// <summary>
    /// Joins rings of equally many points around a middle axis, the innermost first, to be seen from above or from below. The hole in the
    /// first one is closed, or stays.
    /// </summary>
    public static Mesh Disk(IReadOnlyList<Vector3[]> rings, bool isSeenFromAbove, bool hasHole = false)
    {
        var sides = rings[0].Length;
        var middle = rings[0].Aggregate(Vector3.Zero, (sum, point) => sum + point) / sides;
        var mesh = new Mesh();
        mesh.Vertices.Add(new Vertex(middle, Vector3.Zero));
        for (var side = 0; side < sides; side++)
        {
            var before = middle;
            var radius = 0f;
            for (var ring = 0; ring < rings.Count; ring++)
            {
                var point = rings[ring][side];
                var way = new Vector2((point.X - middle.X) * (isSeenFromAbove ? 1 : -1), point.Z - middle.Z);
                radius += Vector3.Distance(before, point);
                before = point;
                mesh.Vertices.Add(new Vertex(point, Vector3.Zero) { Texture = Vector2.Normalize(way) * radius });
            }
        }

        for (var side = 0; side < sides; side++)
        {
            var here = side * rings.Count + 1;
            var next = (side + 1) % sides * rings.Count + 1;
            if (!hasHole) AddFacing(0, here, next);
            for (var ring = 0; ring + 1 < rings.Count; ring++)
            {
                AddFacing(here + ring, here + ring + 1, next + ring + 1);
                AddFacing(here + ring, next + ring + 1, next + ring);
            }
        }

        return mesh;

        // On the texture, triangles run clockwise too.
        void AddFacing(int a, int b, int c)
        {
            var toB = mesh.Vertices[b].Texture - mesh.Vertices[a].Texture;
            var toC = mesh.Vertices[c].Texture - mesh.Vertices[a].Texture;
            if (toB.X * toC.Y - toB.Y * toC.X > 0) (b, c) = (c, b);
            mesh.AddTriangleAsIs(a, b, c);
        }
    }

    /// <summary>The same for the other side. Letters on it stay readable.</summary>
    public static Mesh MirrorWithTexture(this Mesh mesh) => mesh.Mirror().Each(v =>
    {
        v.Texture.X = -v.Texture.X;
        return v;
    });

    /// <summary>For each triangle its piece: those that share a corner on the model and on the texture lie in one.</summary>
    internal static TexturePiece[] Divide(Mesh mesh)
    {
        var pieces = new TexturePiece?[mesh.Triangles];
        var around = Enumerable.Range(0, mesh.Corners.Count)
            .ToLookup(corner => KeyOf(mesh.Vertices[mesh.Corners[corner]]), corner => corner / 3);
        for (var i = 0; i < pieces.Length; i++)
        {
            if (pieces[i] != null) continue;

            var piece = new UnwrappedPiece();
            var waiting = new Stack<int>([i]);
            while (waiting.TryPop(out var triangle))
            {
                if (pieces[triangle] != null) continue;

                pieces[triangle] = piece;
                foreach (var corner in mesh.Corners.GetRange(triangle * 3, 3))
                {
                    piece.Include(mesh.Vertices[corner].Texture);
                    foreach (var next in around[KeyOf(mesh.Vertices[corner])]) waiting.Push(next);
                }
            }
        }

        return pieces!;

        static ((int, int, int), (int, int, int)) KeyOf(in Vertex vertex) =>
            (Smoothing.Rounded(vertex.Position, 1e-4f), Smoothing.Rounded(new Vector3(vertex.Texture, 0), 1e-4f));
    }

    /// <summary>Upright columns and level rows, at their mean distances.</summary>
    private static Vector2[,] Unroll(IReadOnlyList<Vector3[]> rows)
    {
        var columns = rows[0].Length;
        var flat = new Vector2[rows.Count, columns];
        for (var row = 0; row < rows.Count; row++)
            for (var column = 0; column < columns; column++)
            {
                var left = column == 0 ? 0 : flat[row, column - 1].X + rows.Average(at => Vector3.Distance(at[column - 1], at[column]));
                var below = row == 0 ? 0 : flat[row - 1, column].Y + rows[row].Zip(rows[row - 1], Vector3.Distance).Average();
                flat[row, column] = new Vector2(left, below);
            }

        return flat;
    }

    /// <summary>Lets every edge and diagonal pull or push until it has its length.</summary>
    private static Vector2[,] Flatten(IReadOnlyList<Vector3[]> rows)
    {
        var columns = rows[0].Length;
        var flat = Unroll(rows);
        for (var round = 0; round < Rounds; round++)
            for (var row = 0; row < rows.Count; row++)
                for (var column = 0; column < columns; column++)
                {
                    Pull(row, column, row, column + 1);
                    Pull(row, column, row + 1, column);
                    Pull(row, column, row + 1, column + 1);
                    Pull(row, column, row + 1, column - 1);
                }

        return flat;

        void Pull(int row, int column, int otherRow, int otherColumn)
        {
            if (otherRow >= rows.Count || otherColumn >= columns || otherColumn < 0) return;

            var way = flat[otherRow, otherColumn] - flat[row, column];
            var length = way.Length();
            if (length < 1e-6f) return;

            var wanted = Vector3.Distance(rows[row][column], rows[otherRow][otherColumn]);
            var step = way * ((length - wanted) / length * 0.25f);
            flat[row, column] += step;
            flat[otherRow, otherColumn] -= step;
        }
    }
}
