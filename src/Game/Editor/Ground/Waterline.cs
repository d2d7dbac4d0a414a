/*
 * Fills a ShoreMap with two values for each texel: the signed distance to the water's edge in
 * metres, positive in water, and a blurred share of open sea. Measure first samples both as 0 or 1
 * at the texel centres, then lets DistanceMap measure and soften them. IsWet decides what counts
 * as water, and IsSolid rounds the corners of the land for it.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Measures for the water how far each spot is from the nearest shore, bank or pond's edge.</summary>
internal sealed class Waterline(GroundMap map, Coast coast)
{
    private const int TexelsInMetre = 8;
    private const int SoftReach = 6;

    // Water goes on a little under the edge of the land, so that no gap opens.
    private const float UnderLand = 0.05f;

    public static ShoreMap MakeShoreMap(int rows, int columns) =>
        new(-Coast.Margin, -Coast.Margin, rows + 2 * Coast.Margin, columns + 2 * Coast.Margin, TexelsInMetre);

    public void Measure(ShoreMap shore)
    {
        var distances = new DistanceMap(shore.Columns, shore.Rows);
        var (wet, openSea) = (new float[distances.Values.Length], new float[distances.Values.Length]);
        // Each i writes only its own run of shore.Rows entries, so the arrays need no lock.
        Parallel.For(0, shore.Columns, i =>
        {
            for (var j = 0; j < shore.Rows; j++)
            {
                var (x, z) = (PlaceOf(i), PlaceOf(j));
                var at = i * shore.Rows + j;
                wet[at] = IsWet(x, z) ? 1 : 0;
                openSea[at] = IsSeaAt(x, z) ? 1 : 0;
            }
        });
        distances.Measure(wet);
        // Must follow Measure, as it blurs the finished distances in place.
        distances.Soften(distances.Values, 1, times: 2);
        distances.Soften(openSea, SoftReach, times: 2);

        for (var i = 0; i < shore.Columns; i++)
            for (var j = 0; j < shore.Rows; j++) shore.Set(i, j, distances.Values[i * shore.Rows + j] / TexelsInMetre, openSea[i * shore.Rows + j]);
    }

    /// <summary>
    /// The centre of a texel, counted from the margin outside the grid as in MakeShoreMap: texel 0
    /// lies 0.0625 inside the edge.
    /// </summary>
    private static float PlaceOf(int texel) => (texel + 0.5f) / TexelsInMetre - Coast.Margin;

    private bool IsSeaAt(float x, float z) => coast.IsSea(GroundMap.CellOf(x), GroundMap.CellOf(z));

    private bool IsWet(float x, float z)
    {
        var cell = map.At(x, z);
        // Water above the lowest level is wet over its whole cell, whatever the land around it.
        if (cell is { IsWater: true, Height: > 0 }) return true;
        return !IsSolid(x, z) && (coast.IsStream(GroundMap.CellOf(x), GroundMap.CellOf(z)) || coast.GetInland(x, z) < UnderLand);
    }

    /// <summary>As the lowest lawn is drawn, with round corners.</summary>
    private bool IsSolid(float x, float z)
    {
        var (row, column) = (GroundMap.CellOf(x), GroundMap.CellOf(z));
        var off = new Vector2(x - row, z - column);
        var (beside, behind) = (row + (off.X < 0 ? -1 : 1), column + (off.Y < 0 ? -1 : 1));
        var neighbours = (map[beside, column].Reaches(0) ? 1 : 0) + (map[row, behind].Reaches(0) ? 1 : 0);
        // Outside the circle of radius 0.5 around the cell's middle: an offset of (0.4, 0.4) gives
        // 0.32 and is a corner. Land loses it when neither neighbour on that side is land; a cell
        // without land gains it when both neighbours and the diagonal one are.
        var isCorner = off.LengthSquared() > 0.25f;
        return map[row, column].Reaches(0)
            ? neighbours > 0 || !isCorner
            : neighbours == 2 && map[beside, behind].Reaches(0) && isCorner;
    }
}
