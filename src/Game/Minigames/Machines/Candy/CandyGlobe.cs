/*
 * Paints the capsules in the globe. OnCreate works out a resting heap from the widget's size,
 * OnFrame moves _whirl between 0 and 1 as IsMixing demands, and OnPaint blends each capsule
 * between its heap place and an orbit. Looks must be filled before a paint, since its count is a
 * divisor.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The capsules in the glass globe, which whirl while the machine mixes them.</summary>
public class CandyGlobe : Widget
{
    private const float CapsuleRadius = 31;

    public IReadOnlyList<Sprite> Looks = [];
    public bool IsMixing;

    private Vector2[] _heap = [];
    private float _whirl, _time;

    protected override void OnCreate()
    {
        var reach = Size.X / 2 - CapsuleRadius;
        var chance = new Chance(7);
        // Six rows, the odd ones shifted by half a column. At a width of 420 reach is 179: a place
        // 190 out is pulled back to 179, and one 195 or more out is dropped.
        _heap = [.. from row in Enumerable.Range(-2, 6)
            from column in Enumerable.Range(-4, 9)
            let place = new Vector2((column + (row & 1) * 0.5f) * 54, row * 46 + 22) + chance.InCircle() * 6
            where place.Length() < reach + 16
            select place.Length() > reach ? Vector2.Normalize(place) * reach : place];
    }

    protected override void OnFrame()
    {
        if (!IsMixing && _whirl == 0) return;

        // Takes a third of a second to rise and 0.4 seconds to settle. The clamp lands on exactly
        // 0, which lets the test above stop the repainting.
        _whirl = Math.Clamp(_whirl + (IsMixing ? 3 : -2.5f) * Time.Delta, 0, 1);
        _time += Time.Delta;
        Repaint();
    }

    protected override void OnPaint(Painter painter)
    {
        var reach = Size.X / 2 - CapsuleRadius;
        for (var i = 0; i < _heap.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f + _time * (3.2f + i % 5 * 0.5f));
            // The factor swings from 0.36 to 1, so an orbit stays within reach.
            var flying = new Vector2(cos, sin) * reach * (0.68f + 0.32f * MathF.Sin(i * 1.7f + _time * 4));
            var place = Size / 2 + Vector2.Lerp(_heap[i], flying, _whirl * _whirl * (3 - 2 * _whirl));

            painter.Canvas.Save();
            // Spin fades with _whirl, so a settled capsule returns to its own fixed angle.
            painter.Canvas.RotateDegrees(i * 47 + _whirl * _time * 300, place.X, place.Y);
            painter.Sprite(Looks[(i * 3 + i / 5) % Looks.Count], new Rect(place.X, place.Y, 0, 0).Grown(CapsuleRadius), Color.White);
            painter.Canvas.Restore();
        }
    }
}
