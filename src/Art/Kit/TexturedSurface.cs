namespace Quorrin.Art.Kit;

/// <summary>Finds the texture coordinates of a surface where another one, of nearly the same shape, has a point.</summary>
internal sealed class TexturedSurface
{
    private readonly (Vertex A, Vertex B, Vertex C, Vector3 Normal)[] _faces;

    public int Faces => _faces.Length;

    /// <summary>Later changes of the mesh do not count.</summary>
    public TexturedSurface(Mesh mesh) => _faces =
    [
        .. Enumerable.Range(0, mesh.Triangles).Select(i => (
            mesh.Vertices[mesh.Corners[i * 3]],
            mesh.Vertices[mesh.Corners[i * 3 + 1]],
            mesh.Vertices[mesh.Corners[i * 3 + 2]],
            mesh.FaceNormal(i))),
    ];

    /// <summary>Those that face another way count as further off.</summary>
    public int NearestFace(Vector3 point, Vector3 normal, Predicate<int>? among = null)
    {
        var nearest = 0;
        var least = float.PositiveInfinity;
        for (var i = 0; i < _faces.Length; i++)
        {
            if (among != null && !among(i)) continue;

            var turned = 3 - 2 * Vector3.Dot(_faces[i].Normal, normal);
            var (b, c) = SharesAt(i, point);
            var distance = (Vector3.DistanceSquared(PointAt(i, b, c), point) + 1e-8f) * turned * turned;
            if (distance >= least) continue;

            least = distance;
            nearest = i;
        }

        return nearest;
    }

    /// <summary>How much of the texture a face has for its size. On slopes, some layouts press faces to slivers.</summary>
    public float DensityOf(int face)
    {
        var (a, b, c, _) = _faces[face];
        var toB = b.Texture - a.Texture;
        var toC = c.Texture - a.Texture;
        var size = Vector3.Cross(b.Position - a.Position, c.Position - a.Position).Length();
        return size > 0 ? MathF.Abs(toB.X * toC.Y - toB.Y * toC.X) / size : 0;
    }

    /// <summary>At the point of a face that lies nearest.</summary>
    public Vector2 TextureAt(int face, Vector3 point)
    {
        var (b, c) = SharesAt(face, point);
        return _faces[face].A.Texture * (1 - b - c) + _faces[face].B.Texture * b + _faces[face].C.Texture * c;
    }

    private Vector3 PointAt(int face, float b, float c) =>
        _faces[face].A.Position * (1 - b - c) + _faces[face].B.Position * b + _faces[face].C.Position * c;

    /// <summary>How much its second and third corner weigh at the point of a face that lies nearest.</summary>
    private (float B, float C) SharesAt(int face, Vector3 point)
    {
        var a = _faces[face].A.Position;
        var toB = _faces[face].B.Position - a;
        var toC = _faces[face].C.Position - a;
        var way = point - a;
        var bb = toB.LengthSquared();
        var bc = Vector3.Dot(toB, toC);
        var cc = toC.LengthSquared();
        var wb = Vector3.Dot(way, toB);
        var wc = Vector3.Dot(way, toC);
        var size = bb * cc - bc * bc;
        var b = (wb * cc - wc * bc) / size;
        var c = (wc * bb - wb * bc) / size;
        if (b >= 0 && c >= 0 && b + c <= 1) return (b, c);

        // Outside of it, the nearest point lies on an edge.
        var onB = Math.Clamp(wb / bb, 0, 1);
        var onC = Math.Clamp(wc / cc, 0, 1);
        var across = Math.Clamp((wc - wb + bb - bc) / (bb - 2 * bc + cc), 0, 1);
        var toFirst = Vector3.DistanceSquared(toB * onB, way);
        var toSecond = Vector3.DistanceSquared(toC * onC, way);
        var toThird = Vector3.DistanceSquared(toB * (1 - across) + toC * across, way);
        if (toThird < MathF.Min(toFirst, toSecond)) return (1 - across, across);
        return toFirst < toSecond ? (onB, 0) : (0, onC);
    }
}
