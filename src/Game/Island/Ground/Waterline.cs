using System.Numerics;
using System.Runtime.CompilerServices;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Measures for the water how far each spot is from the nearest shore, bank or pond's edge.</summary>
internal sealed class Waterline(GroundMap map, Coast coast)
{
    private const int TexelsInMetre = 8;
    private const int SeaTexelsInMetre = 2;

    // Water goes on a little under the edge of the land, so that no gap opens.
    private const float UnderLand = 0.05f;

    public static ShoreMap MakeShoreMap(int rows, int columns) =>
        new(-Coast.Margin, -Coast.Margin, rows + 2 * Coast.Margin, columns + 2 * Coast.Margin, TexelsInMetre);

    public void Measure(ShoreMap shore)
    {
        var distances = new DistanceMap(shore.Columns, shore.Rows);
        Parallel.For(0, shore.Columns, i => FindWet(distances.Line(i), PlaceOf(i)));
        distances.Measure();
        distances.Soften(1, times: 2);

        var openSea = FindOpenSea();
        Parallel.For(0, shore.Columns, i => Write(shore, i, distances.Line(i), openSea));
    }

    private static float PlaceOf(int texel) => (texel + 0.5f) / TexelsInMetre - Coast.Margin;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Write(ShoreMap shore, int i, Span<float> distances, DistanceMap openSea)
    {
        const float coarser = (float)SeaTexelsInMetre / TexelsInMetre;
        for (var j = 0; j < distances.Length; j++) shore.Set(i, j, distances[j] / TexelsInMetre, openSea.Sample(i * coarser, j * coarser));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void FindWet(Span<float> line, float x)
    {
        for (var j = 0; j < line.Length; j++) line[j] = IsWet(x, PlaceOf(j)) ? 1 : 0;
    }

    /// <summary>It changes over a metre and more, so few texels do.</summary>
    private DistanceMap FindOpenSea()
    {
        var sea = new DistanceMap((map.Rows + 2 * Coast.Margin) * SeaTexelsInMetre, (map.Columns + 2 * Coast.Margin) * SeaTexelsInMetre);
        for (var i = 0; i < sea.Width; i++)
            for (var j = 0; j < sea.Depth; j++) sea.Line(i)[j] = coast.IsSea(CellOf(i), CellOf(j)) ? 1 : 0;
        sea.Soften(1, times: 3);
        return sea;

        static int CellOf(int texel) => GroundMap.CellOf((float)texel / SeaTexelsInMetre - Coast.Margin);
    }

    private bool IsWet(float x, float z)
    {
        var cell = map.At(x, z);
        if (cell is { IsWater: true, Height: > 0 }) return true;
        return !IsSolid(x, z) && (coast.IsStream(GroundMap.CellOf(x), GroundMap.CellOf(z)) || coast.GetInland(x, z) < UnderLand);
    }

    /// <summary>As the lowest lawn is drawn, with round corners.</summary>
    private bool IsSolid(float x, float z)
    {
        var (row, column) = (GroundMap.CellOf(x), GroundMap.CellOf(z));
        var off = new Vector2(x - row, z - column);
        var beside = row + (off.X < 0 ? -1 : 1);
        var behind = column + (off.Y < 0 ? -1 : 1);
        var neighbours = (map[beside, column].Reaches(0) ? 1 : 0) + (map[row, behind].Reaches(0) ? 1 : 0);
        var isCorner = off.LengthSquared() > 0.25f;
        return map[row, column].Reaches(0)
            ? neighbours > 0 || !isCorner
            : neighbours == 2 && map[beside, behind].Reaches(0) && isCorner;
    }
}
