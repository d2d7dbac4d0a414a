namespace Quorrin.Art.Kit;

/// <summary>
/// Surfaces that bring their own texture coordinates, in metres: unwrapped with the least stretching, for shapes that would fold when they
/// are only seen from six sides. <see cref="TextureLayout"/> moves them apart. Points run left to right and upwards, seen from outside.
/// </summary>
public static class Unwrap
{
    private const int Rounds = 400;

    /// <summary>Joins rows of equally many points, the lowest first.</summary>
    public static Mesh Grid(IReadOnlyList<Vector3[]> rows)
    {
        var columns = rows[0].Length;
        var flat = Flatten(rows);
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

    /// <summary>Closes a level ring of points, to be seen from above or from below.</summary>
    public static Mesh Lid(Vector3[] ring, bool isSeenFromAbove)
    {
        var side = isSeenFromAbove ? 1 : -1;
        var mesh = new Mesh();
        var middle = ring.Aggregate(Vector3.Zero, (sum, point) => sum + point) / ring.Length;
        foreach (var point in (Vector3[])[.. ring, middle])
            mesh.Vertices.Add(new Vertex(point, Vector3.Zero) { Texture = new Vector2(point.X * side, point.Z) });

        var isTurned = ring.Select(point => new Vector2(point.X, point.Z)).ToArray().Area() * side > 0;
        for (var i = 0; i < ring.Length; i++)
        {
            var next = (i + 1) % ring.Length;
            mesh.AddTriangleAsIs(ring.Length, isTurned ? next : i, isTurned ? i : next);
        }

        return mesh;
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

    /// <summary>Begins with straight rows and then lets every edge and diagonal pull or push until it has its length.</summary>
    private static Vector2[,] Flatten(IReadOnlyList<Vector3[]> rows)
    {
        var columns = rows[0].Length;
        var flat = new Vector2[rows.Count, columns];
        for (var row = 0; row < rows.Count; row++)
            for (var column = 0; column < columns; column++)
            {
                var left = column > 0 ? flat[row, column - 1].X + Vector3.Distance(rows[row][column - 1], rows[row][column]) : 0;
                var below = row > 0 ? flat[row - 1, column].Y + Vector3.Distance(rows[row - 1][column], rows[row][column]) : 0;
                flat[row, column] = new Vector2(left, below);
            }

        for (var row = 0; row < rows.Count; row++)
        {
            var half = flat[row, columns - 1].X / 2;
            for (var column = 0; column < columns; column++) flat[row, column].X -= half;
        }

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
