using System.Numerics;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Draws sand, the sea bed and the beds of streams: all ground that bends softly.</summary>
internal sealed class BeachMesher(GroundMap map, Coast coast, float step)
{
    // Metres from the shore. The water is opaque by then.
    private const int SeenBed = 9;
    private const float Slope = 0.25f;

    [ThreadStatic] private static Dictionary<(int, int), int>? s_points;

    // Kept from chunk to chunk, like the room of the writer.
    private readonly Dictionary<(int, int), int> _points = s_points ??= [];

    public void Add(MeshWriter mesh, int firstRow, int firstColumn, int rows, int columns)
    {
        _points.Clear();
        var fromX = IndexOf(PastEdge(firstRow, map.Rows));
        var fromZ = IndexOf(PastEdge(firstColumn, map.Columns));
        var toX = IndexOf(PastEdge(firstRow + rows, map.Rows));
        var toZ = IndexOf(PastEdge(firstColumn + columns, map.Columns));
        for (var i = fromX; i < toX; i++)
            for (var j = fromZ; j < toZ; j++) AddSquare(mesh, i, j);
    }

    /// <summary>Shores at the edge of the map slope on outside of it.</summary>
    private static int PastEdge(int cell, int cells) => cell == 0 ? -SeenBed : cell == cells ? cells + SeenBed : cell;

    private int IndexOf(int cell) => (int)MathF.Round(cell / step);

    private void AddSquare(MeshWriter mesh, int i, int j)
    {
        var (x, z) = ((i + 0.5f) * step, (j + 0.5f) * step);
        if (coast.GetInland(x, z) < -SeenBed || IsHidden(x, z)) return;

        var a = PointAt(mesh, i, j);
        var b = PointAt(mesh, i, j + 1);
        var c = PointAt(mesh, i + 1, j + 1);
        var d = PointAt(mesh, i + 1, j);
        mesh.AddTriangle(a, b, c);
        mesh.AddTriangle(a, c, d);
    }

    /// <summary>Under closed lawn nobody sees it.</summary>
    private bool IsHidden(float x, float z)
    {
        var reach = 0.35f + step / 2;
        for (var i = -1; i <= 1; i++)
            for (var j = -1; j <= 1; j++)
                if (!map.At(x + i * reach, z + j * reach).Reaches(0)) return false;
        return true;
    }

    private int PointAt(MeshWriter mesh, int i, int j)
    {
        if (_points.TryGetValue((i, j), out var known)) return known;

        var (x, z) = (i * step, j * step);
        var color = Vector3.Lerp(GroundPaint.Sand(x, z, coast.GetInland(x, z)), GroundPaint.RiverBed, coast.GetStreamBed(x, z));
        return _points[(i, j)] = mesh.Add(new(x, coast.GetSandHeight(x, z), z), NormalAt(x, z), GroundPaint.Pack(color, 1));
    }

    private Vector3 NormalAt(float x, float z)
    {
        var alongX = coast.GetSandHeight(x - Slope, z) - coast.GetSandHeight(x + Slope, z);
        var alongZ = coast.GetSandHeight(x, z - Slope) - coast.GetSandHeight(x, z + Slope);
        return new Vector3(alongX, 2 * Slope, alongZ).Normalized();
    }
}
