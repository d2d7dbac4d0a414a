using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>How an outline leaves a crossing at one end: straight on, or into a wide corner towards the region or away from it.</summary>
internal enum Bend { None, Inwards, Outwards }

/// <summary>
/// Follows the outline of a region of cells from crossing to crossing. A round corner has a radius of a metre where the outline runs
/// straight on both sides of it, and else of half a metre.
/// </summary>
internal readonly struct RegionOutline<T>(GroundMap map, T wanted, Func<GroundCell, T, bool> belongs)
{
    // The cells around a crossing, as GroundPieces counts them.
    private static readonly (int X, int Z)[] s_cells = [(0, 0), (1, 0), (1, 1), (0, 1)];

    // From a straight crossing to the one at its first end, by the turn of its piece.
    private static readonly (int X, int Z)[] s_firstEnds = [(-1, 0), (0, -1), (1, 0), (0, 1)];

    public GroundPiece FindPiece(GroundPieces pieces, int row, int column)
    {
        var cells = FindCells(row, column);
        if (FindLoneCell(cells) is { } lone)
        {
            if (IsSharp(row, column, lone)) return pieces.GetSharp(cells);
            return IsWide(row, column, lone) ? pieces.GetWide(cells) : pieces.Get(cells);
        }
        if (!IsStraight(cells)) return pieces.Get(cells);

        var turn = cells == 0b1001 ? 3 : BitOperations.TrailingZeroCount(cells);
        var (x, z) = s_firstEnds[turn];
        return pieces.GetStraight(turn, FindBend(row + x, column + z), FindBend(row - x, column - z));
    }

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
        return IsStraight(FindCells(row + 2 * x - 1, column)) && IsStraight(FindCells(row, column + 2 * z - 1));
    }

    private bool IsSharp(int row, int column, int lone) => map[row + s_cells[lone].X, column + s_cells[lone].Z].IsSharp;

    /// <summary>The one that differs from the three others around a crossing.</summary>
    private static int? FindLoneCell(int cells) => BitOperations.PopCount((uint)cells) switch
    {
        1 => BitOperations.TrailingZeroCount(cells),
        3 => BitOperations.TrailingZeroCount(GroundPieces.All & ~cells),
        _ => null,
    };

    private static bool IsStraight(int cells) => cells is 0b0011 or 0b0110 or 0b1100 or 0b1001;
}
