using System.Numerics;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Collects the points and triangles of a mesh.</summary>
internal sealed class MeshWriter
{
    private readonly List<Vector3> _points = [], _normals = [];
    private readonly List<uint> _colors = [];
    private readonly List<int> _indices = [];

    [ThreadStatic] private static MeshWriter? s_ofThread;

    public int Count => _points.Count;

    /// <summary>An empty one that keeps its room from mesh to mesh; new lists for every chunk would double the garbage.</summary>
    public static MeshWriter Reuse()
    {
        var writer = s_ofThread ??= new();
        writer._points.Clear();
        writer._normals.Clear();
        writer._colors.Clear();
        writer._indices.Clear();
        return writer;
    }

    public int Add(Vector3 point, Vector3 normal, uint color)
    {
        _points.Add(point);
        _normals.Add(normal);
        _colors.Add(color);
        return _points.Count - 1;
    }

    public void AddTriangle(int a, int b, int c)
    {
        _indices.Add(a);
        _indices.Add(b);
        _indices.Add(c);
    }

    public void AddTriangles(List<int> corners, int first)
    {
        foreach (var corner in corners) _indices.Add(first + corner);
    }

    /// <summary>Copies a piece whose corners all have paint, turned around its middle and scaled.</summary>
    public void AddPainted(GroundPiece piece, Vector3 place, float radians = 0, float scale = 1, Vector3? shade = null)
    {
        var first = Count;
        var (sin, cos) = MathF.SinCos(radians);
        foreach (var corner in piece.Corners)
            Add(place + Turn(corner.Place) * scale, Turn(corner.Normal),
                GroundPaint.Pack(corner.Paint!.Value * (shade ?? Vector3.One), corner.Openness));
        AddTriangles(piece.Triangles, first);

        Vector3 Turn(Vector3 v) => new(v.X * cos + v.Z * sin, v.Y, v.Z * cos - v.X * sin);
    }

    public Mesh ToMesh(string name) => new()
    {
        Name = name,
        Points = ToLasting(_points),
        Normals = ToLasting(_normals),
        Colors = ToLasting(_colors),
        Indices = ToLasting(_indices),
    };

    // On the pinned heap. Ordinary arrays would be copied by the next two collections, which then take longer than a frame has.
    private static T[] ToLasting<T>(List<T> values) where T : unmanaged
    {
        var array = GC.AllocateUninitializedArray<T>(values.Count, pinned: true);
        values.CopyTo(array);
        return array;
    }
}
