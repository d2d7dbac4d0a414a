namespace Quorrin.Art.Kit;

/// <summary>
/// Spreads the surface of a model flat on one square texture, for things that players paint. The surface falls into
/// pieces that each face one of six ways, or into those in which <see cref="Unwrap"/> has made it. Pieces stand upright, all at one
/// scale, and none lies on another.
/// </summary>
public sealed class TextureLayout
{
    private const float Margin = 0.004f;   // 8 pixels at 2048, so that brush strokes do not bleed over

    private readonly List<Face> _faces = [];
    private readonly List<TexturePiece> _pieces = [];

    // What is left of the rows, at their right ends.
    private readonly List<(Vector2 At, float Height)> _room = [];
    private float _scale;

    // Of a surface that came unwrapped, with its own coordinates and the piece of each of its faces.
    private readonly TexturedSurface? _unwrapped;

    private readonly record struct Face(Vector3 Middle, Vector3 Normal, TexturePiece Piece);

    /// <summary>Lays out all meshes together and writes their texture coordinates.</summary>
    public TextureLayout(params IReadOnlyList<Mesh> meshes) : this(meshes, isUnwrapped: false) { }

    public TextureLayout(IReadOnlyList<Mesh> meshes, bool isUnwrapped)
    {
        var surface = Mesh.Of(meshes);
        if (isUnwrapped) _unwrapped = new TexturedSurface(surface);
        var pieces = Divide(surface);
        _pieces.AddRange(pieces.Distinct());
        Pack();

        var first = 0;
        foreach (var mesh in meshes)
        {
            Write(mesh, [.. pieces.Skip(first).Take(mesh.Triangles)]);
            first += mesh.Triangles;
        }
    }

    /// <summary>Finds room for a further surface beside the others, which stay where they are. It may have to be smaller.</summary>
    public void Add(Mesh mesh)
    {
        TexturePiece[] pieces = [.. Divide(mesh).Distinct().OrderByDescending(piece => piece.Size.Y)];
        var scale = _scale;
        while (!TryAdd(pieces, scale))
        {
            scale *= 0.9f;
            if (scale < _scale * 0.3f) throw new InvalidOperationException("The texture has no room for a further surface.");
        }
    }

    /// <summary>Gives another version of the same surface coordinates that fit the same painting.</summary>
    public void Follow(Mesh far)
    {
        if (_unwrapped != null) Write(far, UnwrapLikeNear(far, _unwrapped));
        else Write(far, [.. Enumerable.Range(0, far.Triangles).Select(i => Nearest(far.MiddleOf(i), far.FaceNormal(i)))]);
    }

    private TexturePiece[] UnwrapLikeNear(Mesh far, TexturedSurface near)
    {
        // Two edges of a piece may meet in a seam. A point a little within the triangle tells on which side of it a corner lies.
        const float Within = 0.02f;
        var pieces = new TexturePiece[far.Triangles];
        for (var i = 0; i < pieces.Length; i++)
        {
            var (middle, normal) = (far.MiddleOf(i), far.FaceNormal(i));
            var piece = _faces[near.NearestFace(middle, normal)].Piece;
            pieces[i] = piece;
            foreach (var corner in far.Corners.GetRange(i * 3, 3))
            {
                var vertex = far.Vertices[corner];
                var point = Vector3.Lerp(vertex.Position, middle, Within);
                vertex.Texture = near.TextureAt(near.NearestFace(point, normal, face => _faces[face].Piece == piece), vertex.Position);
                far.Vertices[corner] = vertex;
            }
        }

        return pieces;
    }

    private TexturePiece Nearest(Vector3 point, Vector3 normal) =>
        _faces.MinBy(face => (Vector3.DistanceSquared(face.Middle, point) + 100 * HeightAbove(face, point))
            * (3 - 2 * Vector3.Dot(face.Normal, normal))).Piece;

    // Squared. A long face may have its middle far from a point that lies on it.
    private static float HeightAbove(Face face, Vector3 point)
    {
        var height = Vector3.Dot(point - face.Middle, face.Normal);
        return height * height;
    }

    /// <summary>For each triangle its piece, which has no place yet.</summary>
    private TexturePiece[] Divide(Mesh surface)
    {
        var pieces = _unwrapped != null ? Unwrap.Divide(surface) : new SurfaceDivider(surface).Divide();
        _faces.AddRange(pieces.Select((piece, i) => new Face(surface.MiddleOf(i), surface.FaceNormal(i), piece)));
        return pieces;
    }

    /// <summary>Vertices on the border of two pieces are divided, since they need two places on the texture.</summary>
    private static void Write(Mesh mesh, TexturePiece[] pieces)
    {
        var result = new Mesh();
        var known = new Dictionary<(int, TexturePiece), int>();
        for (var i = 0; i < mesh.Corners.Count; i++)
        {
            var key = (mesh.Corners[i], pieces[i / 3]);
            if (!known.TryGetValue(key, out var place))
            {
                var vertex = mesh.Vertices[mesh.Corners[i]];
                result.Vertices.Add(vertex with { Texture = pieces[i / 3].PlaceOf(vertex) });
                known[key] = result.Vertices.Count - 1;
                place = known[key];
            }

            result.Corners.Add(place);
        }

        mesh.Become(result);
    }

    /// <summary>Puts the pieces into rows, the tallest first, as large as the square allows.</summary>
    private void Pack()
    {
        _pieces.Sort((a, b) => b.Size.Y.CompareTo(a.Size.Y));
        float fits = 0, tooLarge = 1 / _pieces.Max(piece => MathF.Max(piece.Size.X, piece.Size.Y));
        for (var i = 0; i < 20; i++)
        {
            var scale = (fits + tooLarge) / 2;
            if (TryPlace(scale)) fits = scale;
            else tooLarge = scale;
        }

        TryPlace(fits);
    }

    private bool TryAdd(TexturePiece[] pieces, float scale)
    {
        var room = _room.ToArray();
        foreach (var piece in pieces)
        {
            var size = piece.Size * scale + new Vector2(Margin);
            var row = Array.FindIndex(room, left => left.At.X + size.X <= 1 && size.Y <= left.Height);
            if (row < 0) return false;

            piece.Put(room[row].At, scale);
            room[row].At.X += size.X;
        }

        _room.Clear();
        _room.AddRange(room);
        return true;
    }

    private bool TryPlace(float scale)
    {
        _scale = scale;
        _room.Clear();
        var at = new Vector2(Margin);
        var rowHeight = 0f;
        foreach (var piece in _pieces)
        {
            var size = piece.Size * scale;
            if (at.X + size.X + Margin > 1)
            {
                _room.Add((at, rowHeight + Margin));
                at = new Vector2(Margin, at.Y + rowHeight + Margin);
                rowHeight = 0;
            }

            if (at.X + size.X + Margin > 1 || at.Y + size.Y + Margin > 1) return false;

            piece.Put(at, scale);
            at.X += size.X + Margin;
            rowHeight = MathF.Max(rowHeight, size.Y);
        }

        _room.Add((at, 1 - at.Y));
        return true;
    }
}
