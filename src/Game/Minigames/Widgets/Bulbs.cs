using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A chain of lamps, along which the light runs while a machine is at work.</summary>
public class Bulbs : Widget
{
    private const float StepsASecond = 12;

    private static readonly Color s_lit = Color.Parse("#FFFBEA");
    private static readonly Color s_dim = Color.Parse("#FFDC78");

    /// <summary>From the top left corner.</summary>
    public Vector2[] Places = [];
    public bool IsRunning;

    private int _step;

    protected override float Overhang => 18;

    /// <summary>Evenly spaced from the left end to the right one, with the middle of the line at a point.</summary>
    public static Bulbs AddLine(Widget parent, float x, float y, float width, int count)
    {
        var bulbs = parent.AddWidget<Bulbs>().Sized(width, 2).Around(x, y);
        bulbs.Places = [.. Enumerable.Range(0, count).Select(i => new Vector2(i * width / (count - 1), 1))];
        return bulbs;
    }

    protected override void OnFrame()
    {
        var step = IsRunning ? 1 + (int)(Time.Now * StepsASecond) % 3 : 0;
        if (step == _step) return;

        _step = step;
        Repaint();
    }

    protected override void OnPaint(Painter painter)
    {
        for (var i = 0; i < Places.Length; i++)
        {
            var isLit = _step == 0 ? i % 2 == 0 : i % 3 == _step - 1;
            if (isLit && _step > 0) painter.Disc(Places[i], 17, s_lit.WithAlpha(0.4f));
            painter.Disc(Places[i], 9, isLit ? s_lit : s_dim);
        }
    }
}
