using System.Runtime.InteropServices;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>The places of a painted surface that no longer show what they should.</summary>
/// <param name="mostRounds">Nearby places are joined until there are no more rectangles than that: each costs a round through the
/// widgets.</param>
internal sealed class DirtyRegions(int mostRounds = 6)
{
    private readonly List<Rect> _damages = [];

    public ReadOnlySpan<Rect> Damages => CollectionsMarshal.AsSpan(_damages);

    public void Damage(Rect area)
    {
        if (area.Width <= 0 || area.Height <= 0) return;

        // Whole pixels, and one more for smooth edges.
        var (x, y) = (MathF.Floor(area.X) - 1, MathF.Floor(area.Y) - 1);
        area = new Rect(x, y, MathF.Ceiling(area.Right) + 1 - x, MathF.Ceiling(area.Bottom) + 1 - y);
        for (var i = _damages.Count - 1; i >= 0; i--)
        {
            if (!_damages[i].Overlaps(area)) continue;
            area = Around(area, _damages[i]);
            _damages.RemoveAt(i);
            // The larger one may touch those that were passed already.
            i = _damages.Count;
        }

        _damages.Add(area);
        if (_damages.Count > mostRounds) JoinNearest();
    }

    public void Clear() => _damages.Clear();

    private void JoinNearest()
    {
        var best = float.MaxValue;
        var first = 0;
        var second = 1;
        for (var i = 0; i < _damages.Count; i++)
        {
            for (var j = i + 1; j < _damages.Count; j++)
            {
                var around = Around(_damages[i], _damages[j]);
                var waste = around.Width * around.Height - _damages[i].Width * _damages[i].Height - _damages[j].Width * _damages[j].Height;
                if (waste < best)
                {
                    best = waste;
                    first = i;
                    second = j;
                }
            }
        }

        var joined = Around(_damages[first], _damages[second]);
        _damages.RemoveAt(second);
        _damages.RemoveAt(first);
        Damage(joined);
    }

    private static Rect Around(Rect a, Rect b)
    {
        var (x, y) = (MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y));
        return new Rect(x, y, MathF.Max(a.Right, b.Right) - x, MathF.Max(a.Bottom, b.Bottom) - y);
    }
}
