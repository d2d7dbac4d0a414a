using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>
/// A corner of a piece: its place around the crossing, the way it faces, its paint (null for that of the surface) and its light.
/// </summary>
internal readonly record struct PieceCorner(Vector3 Place, Vector3 Normal, Vector3? Paint, float Openness);

/// <summary>The part of a region's surface and edge that lies around one crossing, ready to be copied to its place.</summary>
internal sealed class GroundPiece
{
    public List<PieceCorner> Corners { get; } = [];
    public List<int> Triangles { get; } = [];

    public int Add(PieceCorner corner)
    {
        Corners.Add(corner);
        return Corners.Count - 1;
    }

    /// <summary>Whatever the order of its corners, the triangle faces the way that they do.</summary>
    public void AddTriangle(int a, int b, int c)
    {
        var p = Corners[a].Place;
        var q = Corners[b].Place;
        var r = Corners[c].Place;
        var facing = Vector3.Dot(Vector3.Cross(q - p, r - p), Corners[a].Normal + Corners[b].Normal + Corners[c].Normal);
        if (MathF.Abs(facing) < 1e-9f) return;

        Triangles.AddRange(facing > 0 ? [a, b, c] : [a, c, b]);
    }

    public GroundPiece Turned(int quarters)
    {
        var turned = new GroundPiece();
        foreach (var corner in Corners)
            turned.Add(corner with { Place = Turn(corner.Place, quarters), Normal = Turn(corner.Normal, quarters) });
        turned.Triangles.AddRange(Triangles);
        return turned;
    }

    public GroundPiece With(GroundPiece other)
    {
        var both = new GroundPiece();
        both.Corners.AddRange([.. Corners, .. other.Corners]);
        both.Triangles.AddRange([.. Triangles, .. other.Triangles.Select(corner => corner + Corners.Count)]);
        return both;
    }

    private static Vector3 Turn(Vector3 v, int quarters)
    {
        for (; quarters > 0; quarters--) v = new Vector3(-v.Z, v.Y, v.X);
        return v;
    }
}
