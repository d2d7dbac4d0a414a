using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>Where an outline leaves a crossing: metres out of the region from the border of the cells, and how it leans that way.</summary>
internal readonly record struct OutlineEnd(float Shift, float Radians);

/// <summary>
/// Draws the stairs of a diagonal border as a straight line. It leads through the middle of each step that is one cell high, and bends
/// softly where a long straight border makes such a step.
/// </summary>
/// <param name="level">Of the region. Beside cells that are higher it keeps to the cells, as cliffs do.</param>
internal readonly struct SoftOutline<T>(GroundMap map, T wanted, Func<GroundCell, T, bool> belongs, int level)
{
    // A step is felt so many metres along the border.
    private const float Reach = 2.5f;

    // Farther inside, the rim would leave the square metre around its crossing.
    private const float LargestShift = 0.25f;

    // A round corner takes up so much of the borders beside it.
    private const float CornerLength = 1.5f;

    /// <summary>The same crossing, with its two ends if a step is near.</summary>
    public Crossing Soften(Crossing crossing, int row, int column)
    {
        if (!crossing.HasOutline || crossing.Corner == CornerSize.Sharp) return crossing;

        var (x, z) = ((int)crossing.Ways.Arriving.X, (int)crossing.Ways.Arriving.Y);
        for (var turn = crossing.Turn; turn > 0; turn--) (x, z) = (-z, x);
        var side = new Side(row, column, x, z, Hand: 1);
        var next = side.Next(GetTurn(side));
        if (!crossing.IsStraight && !IsStep(side) && !IsStep(next)) return crossing;

        var first = FindEnd(side);
        var last = FindEnd(next);
        return first == default && last == default ? crossing : crossing with { Ends = (first, last) };
    }

    private OutlineEnd FindEnd(Side side)
    {
        if (IsAtCliff(side)) return default;
        if (!IsStep(side) && (IsAtCorner(FollowBorder(side)) || IsAtCorner(FollowBorder(side.Reversed)))) return default;

        var way = PlaceOf(side.Next(GetTurn(side))) - PlaceOf(side.Reversed.Next(GetTurn(side.Reversed)));
        return new(GetShift(side), MathF.Atan2(Vector2.Dot(way, side.Out), Vector2.Dot(way, side.Heading)));
    }

    private static bool IsAtCorner(BorderEnd end) => end is { IsCorner: true, Distance: <= CornerLength };

    private Vector2 PlaceOf(Side side) => side.Middle + side.Out * GetShift(side);

    private float GetShift(Side side)
    {
        if (IsStep(side) || IsAtCliff(side)) return 0;

        var ahead = FollowBorder(side);
        var behind = FollowBorder(side.Reversed);
        return Math.Clamp(GetPull(ahead, behind) + GetPull(behind, ahead), -LargestShift, LargestShift);
    }

    private static float GetPull(BorderEnd step, BorderEnd other)
    {
        var length = step.Distance + other.Distance;
        var reach = MathF.Min(Reach, other.IsCorner ? length - CornerLength : other.Step == step.Step ? length / 2 : length);
        return step.Distance < reach ? step.Step * 0.5f * (1 - step.Distance / reach) : 0;
    }

    private BorderEnd FollowBorder(Side side)
    {
        for (var distance = 0.5f; distance <= Reach; distance++)
        {
            var turn = GetTurn(side);
            side = side.Next(turn);
            if (turn != 0) return IsStep(side) ? new(distance, -turn, IsCorner: false) : new(distance, 0, IsCorner: true);
        }
        return new(Reach, 0, IsCorner: false);
    }

    /// <summary>It is one cell long, and the border goes on in the old direction behind it.</summary>
    private bool IsStep(Side side) => GetTurn(side) * GetTurn(side.Reversed) < 0 && !IsSharp(side) && !IsSharp(side.Reversed);

    /// <summary>How the border goes on at the end of a side: 1 round the region, -1 away from it.</summary>
    private int GetTurn(Side side) => !Has(side, 1, 1) ? 1 : Has(side, 1, -1) ? -1 : 0;

    private bool IsSharp(Side side)
    {
        var turn = GetTurn(side);
        return CellAt(side, -1, turn).IsSharp || turn > 0 && Has(side, 1, -1) || IsBesideCliff(side);
    }

    private bool IsAtCliff(Side side) => IsBesideCliff(side) || IsBesideCliff(side.Reversed);

    private bool IsBesideCliff(Side side)
    {
        for (var ahead = -1; ahead <= 1; ahead += 2)
            for (var inwards = -1; inwards <= 1; inwards += 2)
                if (CellAt(side, ahead, inwards).Height > level) return true;
        return false;
    }

    private bool Has(Side side, int ahead, int inwards) => belongs(CellAt(side, ahead, inwards), wanted);

    private GroundCell CellAt(Side side, int ahead, int inwards)
    {
        var way = side.Heading * ahead - side.Out * inwards;
        return map[side.Row + (way.X > 0 ? 1 : 0), side.Column + (way.Y > 0 ? 1 : 0)];
    }

    /// <summary>What a straight border comes to.</summary>
    /// <param name="Step">1 if it goes on farther out of the region, -1 farther inside; 0 if it does neither.</param>
    private readonly record struct BorderEnd(float Distance, int Step, bool IsCorner);

    /// <summary>The side of a cell along which the border of the region comes to a crossing.</summary>
    /// <param name="Hand">The region is on the right (1) or on the left (-1).</param>
    private readonly record struct Side(int Row, int Column, int X, int Z, int Hand)
    {
        public Vector2 Heading => new(X, Z);
        public Vector2 Out => new(-Hand * Z, Hand * X);
        public Vector2 Middle => new Vector2(Row, Column) - Heading / 2;
        public Side Reversed => new(Row - X, Column - Z, -X, -Z, -Hand);

        public Side Next(int turn)
        {
            var (x, z) = turn == 0 ? (X, Z) : (turn * Hand * Z, -turn * Hand * X);
            return new(Row + x, Column + z, x, z, Hand);
        }
    }
}
