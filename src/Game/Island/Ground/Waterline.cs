using System.Runtime.CompilerServices;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Measures for the water how far each spot is from the nearest shore, bank or pond's edge.</summary>
internal sealed class Waterline(GroundMap map, Coast coast)
{
    private const int TexelsInMetre = 8;
    private const int SeaTexelsInMetre = 2;

    // Farther from the shore all water looks alike. It is the whole margin, so that measuring all cells fills the map.
    private const int SeenDistance = Coast.Margin;

    // Water goes on a little under the edge of the land, so that no gap opens.
    private const float UnderLand = 0.05f;

    public static ShoreMap MakeShoreMap(int rows, int columns) =>
        new(-Coast.Margin, -Coast.Margin, rows + 2 * Coast.Margin, columns + 2 * Coast.Margin, TexelsInMetre);

    /// <summary>Brings the shore map up to date around these cells.</summary>
    /// <param name="room">To work in, with a number for each texel of the map.</param>
    public void Measure(ShoreMap shore, CellArea changed, float[] room)
    {
        // A shore just outside of what is written still counts for it.
        var (left, right, back, front) = TexelsAround(shore, changed, 2 * SeenDistance);
        var distances = new DistanceMap(right - left, front - back, room);
        Parallel.For(left, right, i => FindWet(distances.Line(i - left), PlaceOf(i), back));
        distances.Measure();
        distances.Soften(1, times: 2);

        var openSea = FindOpenSea();
        var written = TexelsAround(shore, changed, SeenDistance);
        Parallel.For(written.Left, written.Right,
            i => Write(shore, i, written.Back, distances.Line(i - left)[(written.Back - back)..(written.Front - back)], openSea));
    }

    private static (int Left, int Right, int Back, int Front) TexelsAround(ShoreMap shore, CellArea cells, int metres) => (
        Math.Max(TexelOf(cells.FirstRow - metres), 0), Math.Min(TexelOf(cells.LastRow + 1 + metres), shore.Columns),
        Math.Max(TexelOf(cells.FirstColumn - metres), 0), Math.Min(TexelOf(cells.LastColumn + 1 + metres), shore.Rows));

    private static int TexelOf(int place) => (place + Coast.Margin) * TexelsInMetre;
    private static float PlaceOf(int texel) => (texel + 0.5f) / TexelsInMetre - Coast.Margin;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Write(ShoreMap shore, int i, int first, Span<float> distances, DistanceMap openSea)
    {
        const float coarser = (float)SeaTexelsInMetre / TexelsInMetre;
        for (var j = first; j < first + distances.Length; j++)
            shore.Set(i, j, distances[j - first] / TexelsInMetre, openSea.Sample(i * coarser, j * coarser));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void FindWet(Span<float> line, float x, int first)
    {
        var lawns = new RegionOutline<int>(map, 0, static (cell, level) => cell.Reaches(level));
        var row = (int)MathF.Floor(x);
        int? column = null;
        var lawn = new Crossing();
        for (var j = 0; j < line.Length; j++)
        {
            var z = PlaceOf(first + j);
            if (column != (int)MathF.Floor(z))
            {
                column = (int)MathF.Floor(z);
                lawn = lawns.FindLand(row, column.Value, level: 0);
            }
            line[j] = IsWet(x, z, lawn.Contains(x - row - 0.5f, z - column.Value - 0.5f)) ? 1 : 0;
        }
    }

    /// <summary>It changes over some metres, or the border of the blues would run in steps. So few texels do.</summary>
    private DistanceMap FindOpenSea()
    {
        var sea = new DistanceMap((map.Rows + 2 * Coast.Margin) * SeaTexelsInMetre, (map.Columns + 2 * Coast.Margin) * SeaTexelsInMetre);
        for (var i = 0; i < sea.Width; i++)
            for (var j = 0; j < sea.Depth; j++) sea.Line(i)[j] = coast.IsSea(CellOf(i), CellOf(j)) ? 1 : 0;
        sea.Soften(3, times: 3);
        return sea;

        static int CellOf(int texel) => GroundMap.CellOf((float)texel / SeaTexelsInMetre - Coast.Margin);
    }

    private bool IsWet(float x, float z, bool isLawn)
    {
        var cell = map.At(x, z);
        if (cell is { IsWater: true, Height: > 0 }) return true;
        if (isLawn) return false;
        if (coast.GetInland(x, z) < UnderLand) return true;

        // The water of a stream goes on where a round corner is missing from its bank.
        return cell.Reaches(0) ? coast.IsBesideStream(x, z) : coast.IsStream(GroundMap.CellOf(x), GroundMap.CellOf(z));
    }
}
