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

    public bool IsStraight => Cells is 0b0011 or 0b0110 or 0b1100 or 0b1001;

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

    /// <param name="x">From the crossing, at most half a metre.</param>
    public bool Contains(float x, float z)
    {
        if (Cells is 0 or AllCells) return Cells != 0;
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
        for (var turn = TurnOfStraight(Cells); turn > 0; turn--) (x, z) = (z, -x);
        var edge = (x < 0 ? First : Last) switch
        {
            Bend.Inwards => MathF.Sqrt(1 - x * x) - 1,
            Bend.Outwards => 1 - MathF.Sqrt(1 - x * x),
            _ => 0,
        };
        return z < edge;
    }
}
