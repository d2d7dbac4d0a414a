using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>The part of an outline within one crossing that keeps away from the borders of the cells. The region is on its right.</summary>
internal readonly struct SoftCurve
{
    private readonly Vector2 _from, _along;
    private readonly float _length, _firstSlope, _lastSlope;

    /// <param name="arriving">The way along which an outline on the borders would come into the square metre, and leave it.</param>
    public SoftCurve(Vector2 arriving, OutlineEnd first, Vector2 leaving, OutlineEnd last)
    {
        _from = OutOf(arriving) * first.Shift - arriving / 2;
        var chord = leaving / 2 + OutOf(leaving) * last.Shift - _from;
        _length = chord.Length();
        _along = chord / _length;
        _firstSlope = SlopeOf(arriving, first.Radians);
        _lastSlope = SlopeOf(leaving, last.Radians);
    }

    public OutlinePoint PointAt(float share, float inset)
    {
        var rest = 1 - share;
        var slope = _firstSlope * rest * (1 - 3 * share) - _lastSlope * share * (2 - 3 * share);
        var outwards = Vector2.Normalize(OutOf(_along) - _along * slope);
        var place = _from + _along * (_length * share) + OutOf(_along) * HeightAt(share);
        return new(place - outwards * inset, outwards, share);
    }

    /// <summary>Whether a point of the square metre lies in the region.</summary>
    public bool Contains(Vector2 point)
    {
        var way = point - _from;
        var share = Math.Clamp(Vector2.Dot(way, _along) / _length, 0, 1);
        return Vector2.Dot(way, OutOf(_along)) < HeightAt(share);
    }

    // A cubic Hermite curve above the straight line between its ends.
    private float HeightAt(float share) => _length * share * (1 - share) * (_firstSlope * (1 - share) - _lastSlope * share);

    private float SlopeOf(Vector2 heading, float radians)
    {
        var (sin, cos) = MathF.SinCos(radians);
        var way = heading * cos + OutOf(heading) * sin;
        return Vector2.Dot(way, OutOf(_along)) / Vector2.Dot(way, _along);
    }

    private static Vector2 OutOf(Vector2 heading) => new(-heading.Y, heading.X);
}
