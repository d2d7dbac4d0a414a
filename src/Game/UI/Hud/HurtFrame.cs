using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The red that creeps in from the sides of the screen when the player is hurt.</summary>
public class HurtFrame : Widget
{
    private const float Depth = 160, Strength = 0.45f;
    private const int Bands = 40;

    protected override void OnPaint(Painter painter)
    {
        const float width = Depth / Bands;
        for (var band = 0; band < Bands; band++)
        {
            var left = 1 - band / (float)Bands;
            painter.Frame(
                new Rect(0, 0, Size.X, Size.Y).Grown(-band * width), band * width, width, Palette.Health.WithAlpha(Strength * left * left));
        }
    }
}
