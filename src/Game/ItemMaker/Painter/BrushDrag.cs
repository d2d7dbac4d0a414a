using System.Numerics;

namespace Quorrin.ItemMaker;

/// <summary>
/// What the left button does from its press over the studio to its release, wherever that is. The press decides it: letting go of a key on
/// the way changes nothing.
/// </summary>
public sealed class BrushDrag(BrushDeed deed, Vector2 start, float valueAtStart = 0)
{
    public BrushDeed Deed { get; } = deed;

    /// <summary>The step of the history that its marks belong to; 0 before the first one.</summary>
    public int Step { get; set; }

    /// <summary>Right and up make it larger.</summary>
    public float ValueAt(Vector2 pointer, float gain) => valueAtStart + gain * (pointer.X - start.X + pointer.Y - start.Y);
}

public enum BrushDeed { Paint, PickColor, Resize, Turn }
