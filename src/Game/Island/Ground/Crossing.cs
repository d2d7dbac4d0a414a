using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>How an outline leaves a crossing at one end: straight on, or into a wide corner towards the region or away from it.</summary>
internal enum Bend { None, Inwards, Outwards }

internal enum CornerSize { Round, Sharp, Wide }

/// <summary>The outline of a region in the square metre around the corner that four cells share.</summary>
/// <param name="Cells">Those of the region. Bit 0 is the cell with the smaller x and z; on towards larger x, larger z and back.</param>
/// <param name="First">Of a straight outline, at its end with the smaller x before it is turned.</param>
internal readonly record struct Crossing(int Cells, CornerSize Corner = CornerSize.Round, Bend First = Bend.None, Bend Last = Bend.None)
{
    public const int AllCells = 15;

    /// <summary>Of an outline that keeps away from the borders of the cells.</summary>
    public (OutlineEnd First, OutlineEnd Last)? Ends { get; init; }

    /// <summary>One outline runs through it, not two or none.</summary>
    public bool HasOutline => Cells is not (0 or 0b0101 or 0b1010 or AllCells);

    /// <summary>Between the two ends, before it is turned.</summary>
    public SoftCurve Curve => new(Ways.Arriving, Ends!.Value.First, Ways.Leaving, Ends.Value.Last);

    public bool IsStraight => Cells is 0b0011 or 0b0110 or 0b1100 or 0b1001;

    /// <summary>The way along which an outline with the region on its right comes here, and how it goes on, before it is turned.</summary>
    public (Vector2 Arriving, Vector2 Leaving) Ways => BitOperations.PopCount((uint)Cells) switch
    {
        1 => (Vector2.UnitX, -Vector2.UnitY),
        3 => (Vector2.UnitY, -Vector2.UnitX),
        _ => (Vector2.UnitX, Vector2.UnitX),
    };

    /// <summary>How often the outline is turned, beginning with the first cell alone, with the first two, or with all others.</summary>
    public int Turn => BitOperations.PopCount((uint)Cells) switch
    {
        1 => BitOperations.TrailingZeroCount(Cells),
        3 => BitOperations.TrailingZeroCount(AllCells & ~Cells),
        _ => TurnOfStraight(Cells),
    };

    private float Radius => Corner switch
    {
        CornerSize.Sharp => 0,
        CornerSize.Wide => 1,
        _ => 0.5f,
    };

    /// <summary>How often the outline between the first two cells is turned to become that of these.</summary>
    public static int TurnOfStraight(int cells) => cells == 0b1001 ? 3 : BitOperations.TrailingZeroCount(cells);

    /// <summary>The radius of the corner that the region leaves out of one of its cells here; 0 if none.</summary>
    public float GetCut(int cell) => Cells == 1 << cell || Cells is 0b0101 or 0b1010 && Has(cell) ? Radius : 0;

    /// <summary>The radius of the corner that the region fills in a cell which is not its own; 0 if none.</summary>
    public float GetFill(int cell) => Cells == (AllCells & ~(1 << cell)) ? Radius : 0;

    /// <summary>Of an outline with ends, from 0 at the first to 1 at the last.</summary>
    public Vector2 PointAt(float share)
    {
        var point = Curve.PointAt(share, inset: 0).Place;
        for (var turn = Turn; turn > 0; turn--) point = new(-point.Y, point.X);
        return point;
    }

    /// <param name="x">From the crossing, at most half a metre.</param>
    public bool Contains(float x, float z)
    {
        if (Cells is 0 or AllCells) return Cells != 0;
        if (Ends != null) return Curve.Contains(TurnBack(x, z));
        if (IsStraight) return IsBeforeOutline(x, z);

        var cell = x < 0 ? z < 0 ? 0 : 3 : z < 0 ? 1 : 2;
        var radius = MathF.Max(GetCut(cell), GetFill(cell));
        var inX = radius - MathF.Abs(x);
        var inZ = radius - MathF.Abs(z);
        var isBeyondArc = inX > 0 && inZ > 0 && inX * inX + inZ * inZ > radius * radius;
        return Has(cell) != isBeyondArc;
    }

    private bool Has(int cell) => (Cells & 1 << cell) != 0;

    private bool IsBeforeOutline(float x, float z)
    {
        var point = TurnBack(x, z);
        var height = MathF.Sqrt(1 - point.X * point.X);
        var edge = (point.X < 0 ? First : Last) switch
        {
            Bend.Inwards => height - 1,
            Bend.Outwards => 1 - height,
            _ => 0,
        };
        return point.Y < edge;
    }

    private Vector2 TurnBack(float x, float z)
    {
        for (var turn = Turn; turn > 0; turn--) (x, z) = (z, -x);
        return new(x, z);
    }
}
