using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>An icon in one colour, or a drawing in its own.</summary>
public class Symbol : Widget
{
    private const float NormalSize = 26;

    public Icon? Icon { get; set => SetLook(ref field, value); }
    public Artwork? Artwork { get; set => SetLook(ref field, value); }

    /// <summary>Null takes the ink that can be read on what lies behind it.</summary>
    public Color? Color { get; set => SetLook(ref field, value); }

    protected override Vector2 OnMeasure(float room) => new(NormalSize);

    protected override void OnPaint(Painter painter)
    {
        var area = new Rect(0, 0, Size.X, Size.Y);
        if (Artwork != null) painter.Artwork(Artwork, area);
        if (Icon != null) painter.Icon(Icon, area, MathF.Min(Size.X, Size.Y), Color ?? Inks.First);
    }
}
