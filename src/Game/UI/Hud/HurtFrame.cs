using Quorrin.Engine.Interface;
using SkiaSharp;

namespace KorvelEngine;

/// <summary>The red that creeps in from the sides of the screen when the player is hurt.</summary>
public class HurtFrame : Widget
{
    private const float Depth = 160, Strength = 0.45f;
    private const int Steps = 24;

    // Each layer covers all that lies outside its own hole. Frames side by side would leave gaps in the corners.
    protected override void OnPaint(Painter painter)
    {
        for (var step = 1; step <= Steps; step++)
        {
            var inset = Depth * step / Steps;
            var hole = SKRect.Create(inset, inset, Size.X - 2 * inset, Size.Y - 2 * inset);
            using var outline = new SKPathBuilder();
            outline.AddRect(SKRect.Create(Size.X, Size.Y), SKPathDirection.Clockwise);
            outline.AddRoundRect(hole, inset, inset, SKPathDirection.CounterClockwise);
            using var layer = outline.Detach();
            painter.Fill(layer, Palette.Health.WithAlpha(1 - (1 - StrengthAt(step - 1)) / (1 - StrengthAt(step))));
        }
    }

    private static float StrengthAt(int step) => Strength * MathF.Pow(1 - step / (float)Steps, 2);
}
