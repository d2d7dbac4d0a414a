using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>
/// Follows the outline of a region of cells from crossing to crossing. A round corner has a radius of a metre where the outline runs
/// straight on both sides of it, and else of half a metre.
/// </summary>
internal readonly struct RegionOutline<T>(GroundMap map, T wanted, Func<GroundCell, T, bool> belongs)
{
    // The cells around a crossing, as Crossing counts them.
    private static readonly (int X, int Z)[] s_cells = [(0, 0), (1, 0), (1, 1), (0, 1)];

    // From a straight crossing to the one at its first end, by the turn of its piece.
    private static readonly (int X, int Z)[] s_firstEnds = [(-1, 0), (0, -1), (1, 0), (0, 1)];

    /// <param name="row">Of the cell whose corner towards larger x and z it is.</param>
    public Crossing Find(int row, int column)
    {
        var crossing = new Crossing(FindCells(row, column));
        if (FindLoneCell(crossing.Cells) is { } lone)
        {
            if (IsSharp(row, column, lone)) return crossing with { Corner = CornerSize.Sharp };
            return crossing with { Corner = IsWide(row, column, lone) ? CornerSize.Wide : CornerSize.Round };
        }
        if (!crossing.IsStraight) return crossing;

        var (x, z) = s_firstEnds[Crossing.TurnOfStraight(crossing.Cells)];
        return crossing with { First = FindBend(row + x, column + z), Last = FindBend(row - x, column - z) };
    }

    /// <summary>
    /// Of all land that reaches up to a level. Cliffs keep to their cells, since stairs and waterfalls lean against them.
    /// </summary>
    public Crossing FindLand(int row, int column, int level) => level == 0 ? FindSoft(row, column, level) : Find(row, column);

    /// <summary>The same, but for straight diagonals.</summary>
    /// <param name="level">Of the region.</param>
    public Crossing FindSoft(int row, int column, int level) =>
        new SoftOutline<T>(map, wanted, belongs, level).Soften(Find(row, column), row, column);

    private int FindCells(int row, int column)
    {
        var found = 0;
        for (var i = 0; i < s_cells.Length; i++)
            if (belongs(map[row + s_cells[i].X, column + s_cells[i].Z], wanted)) found |= 1 << i;
        return found;
    }

    private Bend FindBend(int row, int column)
    {
        var cells = FindCells(row, column);
        if (FindLoneCell(cells) is not { } lone || IsSharp(row, column, lone) || !IsWide(row, column, lone)) return Bend.None;

        return BitOperations.IsPow2(cells) ? Bend.Inwards : Bend.Outwards;
    }

    private bool IsWide(int row, int column, int lone)
    {
        var (x, z) = s_cells[lone];
        return new Crossing(FindCells(row + 2 * x - 1, column)).IsStraight && new Crossing(FindCells(row, column + 2 * z - 1)).IsStraight;
    }

    private bool IsSharp(int row, int column, int lone) => map[row + s_cells[lone].X, column + s_cells[lone].Z].IsSharp;

    /// <summary>The one that differs from the three others around a crossing.</summary>
    private static int? FindLoneCell(int cells) => BitOperations.PopCount((uint)cells) switch
    {
        1 => BitOperations.TrailingZeroCount(cells),
        3 => BitOperations.TrailingZeroCount(Crossing.AllCells & ~cells),
        _ => null,
    };
}
