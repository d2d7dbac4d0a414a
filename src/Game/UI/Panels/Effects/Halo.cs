/*
 * Paints a turning sprite of rays and a burst of confetti from one clock, _age. OnEnable sets the
 * clock to zero, OnFrame advances it and asks for a repaint, and OnPaint works out every position
 * from it, so no piece of confetti has a state of its own. After the burst the repaints stop and
 * the rays stay as last painted.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Rays that turn behind a prize, and a burst of confetti whenever it appears.</summary>
public class Halo : Widget
{
    private const int Pieces = 44;
    private const float BurstSeconds = 1.6f;
    private const float Reach = 300;

    private static readonly Color[] s_confetti = [Palette.Sun, Palette.Health, Palette.Thirst, Palette.Happiness, Palette.Experience];

    /// <summary>Off, there is nothing to celebrate and nothing is painted.</summary>
    public bool IsLit { get; set { field = value; Repaint(); } } = true;

    /// <summary>Off, there is only the confetti.</summary>
    public bool HasRays { get; set; } = true;

    private Sprite? _rays;
    private float _age;

    protected override float Overhang => Reach;

    protected override void OnEnable()
    {
        base.OnEnable();
        _rays ??= ItemIcons.Get("prize_rays");
        // Enabling the widget replays the burst. Switching IsLit does not: the clock only pauses
        // while it is off.
        _age = 0;
    }

    protected override void OnFrame()
    {
        // The age is tested before it grows, so the last repaint has an age past BurstSeconds:
        // full rays and no confetti left over.
        if (!IsLit || _age > BurstSeconds) return;

        _age += Time.UnscaledDelta;
        Repaint();
    }

    protected override void OnPaint(Painter painter)
    {
        if (!IsLit) return;

        var middle = Size / 2;
        var time = MathF.Min(1, _age / BurstSeconds);
        // Fast at first, then slowing: at half the time, 1 - 0.5^4 gives 0.94 of the spread.
        var spread = 1 - MathF.Pow(1 - time, 4);
        if (HasRays) PaintRays(painter, middle, spread);
        for (var i = 0; i < Pieces && time < 1; i++)
        {
            // Successive pieces lie 2.4 radians apart, about 137 degrees, which scatters them
            // around the circle without random numbers, the same in each repaint.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The factor runs from 0.45 to 0.95 in seven steps, so pieces end 115 to 242 units
            // out, plus a drift along Y that reaches 110.
            var place = middle + new Vector2(cos, sin) * (0.45f + i % 7 / 12f) * Reach * 0.85f * spread + Vector2.UnitY * 110 * time * time;
            var (across, along) = MathF.SinCos(i + time * 14);
            var half = new Vector2(across, along) * 6;
            // Full width until three quarters of the time have passed, then thinning to nothing.
            painter.Line(place - half, place + half, 9 * MathF.Min(1, (1 - time) * 4), s_confetti[i % s_confetti.Length]);
        }
    }

    private void PaintRays(Painter painter, Vector2 middle, float spread)
    {
        painter.Canvas.Save();
        painter.Canvas.RotateDegrees(spread * 90, middle.X, middle.Y);
        painter.Sprite(_rays!, new Rect(middle.X, middle.Y, 0, 0).Grown(Size.Y * 0.72f * spread + 1), Color.White);
        painter.Canvas.Restore();
    }
}
