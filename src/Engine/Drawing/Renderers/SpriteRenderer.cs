using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Shows a flat picture in the world, seen from both sides. A negative scale mirrors it.</summary>
public sealed class SpriteRenderer : Renderer
{
    private Mesh? _quad;

    public Sprite? Sprite
    {
        get;
        set
        {
            if (ReferenceEquals(field, value)) return;

            field = value;
            _quad = value == null ? null : Quad.Of(value);
            if (value != null) Material = Quad.MaterialOf(value.Texture);
            Refresh();
        }
    }

    /// <summary>Metres, from the picture's pixels unless it is set.</summary>
    public Vector2 Size
    {
        get => _quad == null ? Vector2.Zero : new Vector2(_quad.Bounds.Size.X, _quad.Bounds.Size.Y);
        set
        {
            if (Sprite == null) return;

            _quad = Quad.Make(Sprite, value);
            Refresh();
        }
    }

    public override Bounds Bounds => _quad == null ? new Bounds(Position, Position) : _quad.Bounds.Transformed(Transform.WorldMatrix);

    private protected override Mesh? Shape => _quad;
}
