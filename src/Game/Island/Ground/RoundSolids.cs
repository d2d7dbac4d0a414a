using System.Collections.Concurrent;
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>What people bump into, and stand on, where lawns, cliffs and paths are rounder than the boxes of their cells.</summary>
internal static class RoundSolids
{
    private const float LevelHeight = CubeInfoHolder.LevelHeight;
    private const int ArcSteps = 4;
    private const int SoftSteps = 2;

    // Beside the round corner of a lower path nobody seems to float.
    private const float LowPath = 0.03f;

    // The cell's own place among the four around each of its corners, and the way to that corner.
    private static readonly (int Cell, int X, int Z)[] s_corners = [(2, -1, -1), (3, 1, -1), (0, 1, 1), (1, -1, 1)];

    // By how far the land reaches at each corner.
    private static readonly ConcurrentDictionary<(Reach, Reach, Reach, Reach), CollisionMesh> s_cutCells = [];
    private static readonly ConcurrentDictionary<(int Corner, Reach Reach), CollisionMesh?> s_fills = [];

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
        var place = PlaceOf(row, column, cell.Height);
        if (isLand && GetCuts(map, row, column, isPath: false) is var cuts && cuts != default)
            found.Add(new(row, column, place, s_cutCells.GetOrAdd(cuts, MakeCutCell), RoundKind.Land));

        var lift = CoverHeights.Of(cell.Cover);
        if (lift > LowPath && GetCuts(map, row, column, isPath: true) is var pathCuts && pathCuts != default)
            found.Add(new(row, column, place + Vector3.UnitY * lift, s_cutCells.GetOrAdd(pathCuts, MakeCutCell), RoundKind.Path));

        var above = isLand ? cell.Height + 1 : cell.Height;
        for (var i = 0; i < s_corners.Length; i++)
        {
            var crossing = Find(map, row, column, above, i);
            var reach = crossing.Ends != null ? new Reach(0, crossing) : new Reach(crossing.GetFill(s_corners[i].Cell));
            if (reach != default && s_fills.GetOrAdd((i, reach), MakeFill) is { } shape)
                found.Add(new(row, column, PlaceOf(row, column, above), shape, RoundKind.Addition));
        }
    }

    private static Vector3 PlaceOf(int row, int column, int level) => new(row, (level - 0.5f) * LevelHeight, column);

    private static (Reach, Reach, Reach, Reach) GetCuts(GroundMap map, int row, int column, bool isPath)
    {
        return (Cut(0), Cut(1), Cut(2), Cut(3));

        Reach Cut(int corner)
        {
            var crossing = isPath ? FindPath(map, row, column, corner) : Find(map, row, column, map[row, column].Height, corner);
            return crossing.Ends != null ? new(0, crossing) : new(crossing.GetCut(s_corners[corner].Cell));
        }
    }

    private static Crossing FindPath(GroundMap map, int row, int column, int corner)
    {
        var (_, x, z) = s_corners[corner];
        var cell = map[row, column];
        var outline = new RegionOutline<GroundCell>(map, cell, static (other, cell) => other.Carries(cell.Cover, cell.Height));
        return outline.FindSoft(row + (x - 1) / 2, column + (z - 1) / 2, cell.Height);
    }

    private static Crossing Find(GroundMap map, int row, int column, int level, int corner)
    {
        var (_, x, z) = s_corners[corner];
        var outline = new RegionOutline<int>(map, level, static (cell, level) => cell.Reaches(level));
        return outline.FindLand(row + (x - 1) / 2, column + (z - 1) / 2, level);
    }

    private static CollisionMesh MakeCutCell((Reach, Reach, Reach, Reach) cuts)
    {
        var outline = new List<Vector2>();
        Reach[] corners = [cuts.Item1, cuts.Item2, cuts.Item3, cuts.Item4];
        for (var i = 0; i < s_corners.Length; i++)
        {
            if (corners[i].Soft is { } crossing) AddPart(outline, crossing, i);
            else AddArc(outline, i, corners[i].Radius);
        }
        return MakePrism(outline);
    }

    private static void AddArc(List<Vector2> outline, int corner, float radius)
    {
        var way = new Vector2(s_corners[corner].X, s_corners[corner].Z);
        var steps = radius > 0 ? ArcSteps : 0;
        for (var step = 0; step <= steps; step++)
        {
            var (sin, cos) = MathF.SinCos(step * MathF.PI / 2 / ArcSteps);
            outline.Add(way * (new Vector2(0.5f - radius) + new Vector2(cos, sin) * radius));
        }
    }

    /// <summary>The points around what a diagonal outline leaves of this quarter of the cell.</summary>
    private static void AddPart(List<Vector2> outline, Crossing crossing, int corner)
    {
        var way = new Vector2(s_corners[corner].X, s_corners[corner].Z) / 2;
        foreach (var share in (ReadOnlySpan<Vector2>)[new(0, 0), new(0, 1), new(1, 0), new(1, 1)])
        {
            var point = -way * share;
            if (crossing.Contains(point.X, point.Y)) outline.Add(way + point);
        }

        var last = crossing.PointAt(0);
        AddIfInside(last);
        for (var step = 1; step <= SoftSteps; step++)
        {
            var point = crossing.PointAt(step / (float)SoftSteps);
            if (last.X * point.X < 0) AddIfInside(Vector2.Lerp(last, point, last.X / (last.X - point.X)) with { X = 0 });
            if (last.Y * point.Y < 0) AddIfInside(Vector2.Lerp(last, point, last.Y / (last.Y - point.Y)) with { Y = 0 });
            AddIfInside(point);
            last = point;
        }

        void AddIfInside(Vector2 point)
        {
            if (point.X * way.X <= 0 && point.Y * way.Y <= 0) outline.Add(way + point);
        }
    }

    /// <summary>As much of a round corner as is convex: up to the tangent in the middle of the arc.</summary>
    private static CollisionMesh? MakeFill((int Corner, Reach Reach) fill)
    {
        var outline = new List<Vector2>();
        if (fill.Reach.Soft is { } crossing)
        {
            AddPart(outline, crossing, fill.Corner);
            return outline.Count > 2 ? MakePrism(outline) : null;
        }

        var (_, x, z) = s_corners[fill.Corner];
        var corner = new Vector2(x, z) / 2;
        var length = fill.Reach.Radius * (2 - MathF.Sqrt(2));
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

    /// <summary>How the land ends at a corner of a cell: in an arc, or along a diagonal outline.</summary>
    private readonly record struct Reach(float Radius, Crossing? Soft = null);
}

/// <summary>It takes the place of its cell's box or of the path on that, or adds to them.</summary>
internal enum RoundKind { Land, Path, Addition }

internal sealed record RoundSolid(int Row, int Column, Vector3 Place, CollisionMesh Shape, RoundKind Kind);
