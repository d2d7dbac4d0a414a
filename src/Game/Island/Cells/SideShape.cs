using System.Numerics;
using Sides = KorvelEngine.Editor.MakeGrid.Sides;

namespace KorvelEngine.Editor;

/// <summary>How water, a path or a fence goes on from a cell into its neighbours.</summary>
internal enum Joint { Lone, End, Straight, Corner, Tee, Cross }

/// <summary>
/// The joint that some sides of a cell make, and its turn from the one that has the left side, or of tees lacks the down side.
/// </summary>
internal readonly record struct SideShape(Joint Joint, int Degrees)
{
    public static SideShape Of(Sides sides) => sides switch
    {
        0 => new(Joint.Lone, 0),
        Sides.left or Sides.up or Sides.right or Sides.down => new(Joint.End, DegreesOf(sides)),
        Sides.left | Sides.right => new(Joint.Straight, 0),
        Sides.up | Sides.down => new(Joint.Straight, 90),
        Sides.left | Sides.up => new(Joint.Corner, 0),
        Sides.up | Sides.right => new(Joint.Corner, 90),
        Sides.right | Sides.down => new(Joint.Corner, 180),
        Sides.down | Sides.left => new(Joint.Corner, 270),
        Sides.all => new(Joint.Cross, 0),
        _ => new(Joint.Tee, (DegreesOf(Sides.all & ~sides) + 90) % 360),
    };

    private static int DegreesOf(Sides side) => BitOperations.TrailingZeroCount((int)side) * 90;
}
