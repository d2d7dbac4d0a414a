using System.Numerics;

namespace Quorrin.ItemMaker;

/// <summary>
/// The heights of the surface below a mark, in a coarse grid. From the middle a mark spreads over laces, seams and gaps, but not down from
/// a pocket onto the bag behind. All lengths are in halves of the mark's side.
/// </summary>
public sealed class MarkRelief
{
    private const int Cells = 33;

    // Down to what lies behind, and up to what stands before it.
    private const float MaxDrop = 0.5f;
    private const float MaxRise = 1.5f;

    // Not a number where there is no surface.
    private readonly float[] _heights = new float[Cells * Cells];

    // Not a number where the mark does not get to.
    private readonly float[] _reached = new float[Cells * Cells];

    private readonly bool[] _isQueued = new bool[Cells * Cells];
    private readonly int[] _queue = new int[Cells * Cells];
    private int _count;

    public void Clear() => Array.Fill(_heights, float.NaN);

    /// <summary>A triangle. Of several above each other, the one nearest to the middle's height counts.</summary>
    public void Add(Vector3 corner, Vector3 sideB, Vector3 sideC)
    {
        if (!Matrix3x2.Invert(new Matrix3x2(sideB.X, sideB.Y, sideC.X, sideC.Y, corner.X, corner.Y), out var toShares)) return;

        var low = corner + Vector3.Min(Vector3.Zero, Vector3.Min(sideB, sideC));
        var high = corner + Vector3.Max(Vector3.Zero, Vector3.Max(sideB, sideC));
        for (var row = CellOf(low.Y); row <= CellOf(high.Y); row++)
            for (var column = CellOf(low.X); column <= CellOf(high.X); column++)
            {
                var share = Vector2.Transform(new Vector2(MiddleOf(column), MiddleOf(row)), toShares);
                if (share.X < 0 || share.Y < 0 || share.X + share.Y > 1) continue;

                var height = corner.Z + sideB.Z * share.X + sideC.Z * share.Y;
                ref var known = ref _heights[row * Cells + column];
                if (!(MathF.Abs(known) < MathF.Abs(height))) known = height;
            }
    }

    /// <summary>Finds out how far the mark gets. Call it after the last triangle.</summary>
    public void Spread()
    {
        Array.Fill(_reached, float.NaN);
        Array.Clear(_isQueued);
        _count = 0;
        Enter(_heights.Length / 2, 0);
        for (var next = 0; next < _count; next++)
        {
            var (row, column) = Math.DivRem(_queue[next], Cells);
            for (var y = Math.Max(row - 1, 0); y <= Math.Min(row + 1, Cells - 1); y++)
                for (var x = Math.Max(column - 1, 0); x <= Math.Min(column + 1, Cells - 1); x++)
                    Step(y * Cells + x, _reached[_queue[next]]);
        }
    }

    /// <summary>Whether the mark gets to a place within its square.</summary>
    public bool Holds(Vector3 at) => at.Z - _reached[CellOf(at.Y) * Cells + CellOf(at.X)] is >= -MaxDrop and <= MaxRise;

    private void Step(int cell, float from)
    {
        if (_isQueued[cell]) return;

        // Gaps are crossed at the height of their edge, and so is what stands out, such as a buckle.
        var rise = float.IsNaN(_heights[cell]) ? 0 : _heights[cell] - from;
        if (rise is >= -MaxDrop and <= MaxRise) Enter(cell, rise > MaxDrop ? from : from + rise);
        else _reached[cell] = from;     // the surface may end within this cell
    }

    private void Enter(int cell, float height)
    {
        _reached[cell] = height;
        _isQueued[cell] = true;
        _queue[_count++] = cell;
    }

    private static int CellOf(float place) => Math.Clamp((int)((place + 1) * (Cells / 2f)), 0, Cells - 1);

    private static float MiddleOf(int cell) => (cell + 0.5f) * 2 / Cells - 1;
}
