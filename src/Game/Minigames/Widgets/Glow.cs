using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A frame of light along its rectangle. Its colour can change in every frame without a new layout.</summary>
public class Glow : Widget
{
    public float Corner;
    public float Thickness = 6;

    public Color Color { get; set { field = value; Repaint(); } } = Color.White;

    protected override void OnPaint(Painter painter) => painter.Frame(new Rect(0, 0, Size.X, Size.Y), Corner, Thickness, Color);
}
