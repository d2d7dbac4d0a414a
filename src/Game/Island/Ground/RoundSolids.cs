using System.Collections.Concurrent;
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>What people bump into where lawns and cliffs are rounder than the boxes of their cells.</summary>
internal static class RoundSolids
{
    private const float LevelHeight = CubeInfoHolder.LevelHeight;
    private const int ArcSteps = 4;

    // The cell's own place among the four around each of its corners, and the way to that corner.
    private static readonly (int Cell, int X, int Z)[] s_corners = [(2, -1, -1), (3, 1, -1), (0, 1, 1), (1, -1, 1)];

    // By the radius of each corner.
    private static readonly ConcurrentDictionary<Vector4, CollisionMesh> s_cutCells = [];
    private static readonly ConcurrentDictionary<(int Corner, float Radius), CollisionMesh> s_fills = [];

    /// <summary>Of the cells of a chunk.</summary>
    public static List<RoundSolid> Find(GroundMap map, int firstRow, int firstColumn, int size)
    {
        var found = new List<RoundSolid>();
        for (var row = firstRow; row < Math.Min(firstRow + size, map.Rows); row++)
            for (var column = firstColumn; column < Math.Min(firstColumn + size, map.Columns); column++) AddSolids(found, map, row, column);
        return found;
    }

    private static void AddSolids(List<RoundSolid> found, GroundMap map, int row, int column)
    {
        var cell = map[row, column];
        var isLand = cell.Reaches(cell.Height);
        if (isLand && GetCuts(map, row, column, cell.Height) is var cuts && cuts != default)
            found.Add(new(row, column, PlaceOf(row, column, cell.Height), s_cutCells.GetOrAdd(cuts, MakeCutCell), IsCut: true));

        var above = isLand ? cell.Height + 1 : cell.Height;
        for (var i = 0; i < s_corners.Length; i++)
        {
            var radius = Find(map, row, column, above, i).GetFill(s_corners[i].Cell);
            if (radius > 0) found.Add(new(row, column, PlaceOf(row, column, above), s_fills.GetOrAdd((i, radius), MakeFill), IsCut: false));
        }
    }

    private static Vector3 PlaceOf(int row, int column, int level) => new(row, (level - 0.5f) * LevelHeight, column);

    private static Vector4 GetCuts(GroundMap map, int row, int column, int level)
    {
        float Cut(int corner) => Find(map, row, column, level, corner).GetCut(s_corners[corner].Cell);
        return new(Cut(0), Cut(1), Cut(2), Cut(3));
    }

    private static Crossing Find(GroundMap map, int row, int column, int level, int corner)
    {
        var (_, x, z) = s_corners[corner];
        var outline = new RegionOutline<int>(map, level, static (cell, level) => cell.Reaches(level));
        return outline.Find(row + (x - 1) / 2, column + (z - 1) / 2);
    }

    private static CollisionMesh MakeCutCell(Vector4 radii)
    {
        var outline = new List<Vector2>();
        for (var i = 0; i < s_corners.Length; i++)
        {
            var way = new Vector2(s_corners[i].X, s_corners[i].Z);
            var steps = radii[i] > 0 ? ArcSteps : 0;
            for (var step = 0; step <= steps; step++)
            {
                var (sin, cos) = MathF.SinCos(step * MathF.PI / 2 / ArcSteps);
                outline.Add(way * (new Vector2(0.5f - radii[i]) + new Vector2(cos, sin) * radii[i]));
            }
        }
        return MakePrism(outline);
    }

    /// <summary>As much of the corner as is convex: up to the tangent in the middle of the arc.</summary>
    private static CollisionMesh MakeFill((int Corner, float Radius) fill)
    {
        var (_, x, z) = s_corners[fill.Corner];
        var corner = new Vector2(x, z) / 2;
        var length = fill.Radius * (2 - MathF.Sqrt(2));
        return MakePrism([corner, corner - new Vector2(x * length, 0), corner - new Vector2(0, z * length)]);
    }

    /// <summary>A level high, around its middle.</summary>
    private static CollisionMesh MakePrism(List<Vector2> outline)
    {
        var points = new List<Vector3>();
        foreach (var point in outline)
        {
            points.Add(new(point.X, LevelHeight / 2, point.Y));
            points.Add(new(point.X, -LevelHeight / 2, point.Y));
        }
        return new([.. points], []);
    }
}

/// <param name="IsCut">It takes the place of its cell's box, else it adds to that.</param>
internal sealed record RoundSolid(int Row, int Column, Vector3 Place, CollisionMesh Shape, bool IsCut);
