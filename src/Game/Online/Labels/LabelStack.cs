using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Keeps the labels of people who stand together apart: they take their places one after the other, and each rises above the earlier ones
/// that are in its way. Lengths are canvas units, and a place is the middle of a label's lower edge.
/// </summary>
/// <param name="gap">Left free between a label and the one above it.</param>
/// <param name="fillsGaps">A label may also hang under an earlier one, if all of it fits there.</param>
internal sealed class LabelStack(float gap, bool fillsGaps)
{
    private const float GlideRate = 14;
    private const float SideGap = 3;

    // In a dense crowd it is enough to look at so many of the others.
    private const int MaxNeighbours = 24;

    private readonly List<(Vector2 Place, Vector2 Size)> _taken = [];

    /// <summary>
    /// The lowest label takes its place first. One that has risen already counts as higher than its owner, or two people at almost the
    /// same height would swap again and again.
    /// </summary>
    public static float Rank(float height, float rise) => height + rise / 4;

    /// <summary>The next step on the way to a value, which is reached once it is near.</summary>
    public static float Glide(float from, float to, float near = 1) =>
        MathF.Abs(from - to) < near ? to : float.Lerp(from, to, MathF.Min(1, GlideRate * Time.Delta));

    public void Clear() => _taken.Clear();

    public void Take(Vector2 place, Vector2 size) => _taken.Add((place, size));

    /// <summary>How far a label has to rise to be clear of those that have taken their places.</summary>
    public float FindRise(Vector2 place, Vector2 size)
    {
        var free = place;
        while (FindClearHeight(free, size) is { } height) free.Y = height;
        return free.Y - place.Y;
    }

    /// <summary>Where a label is clear of the first that is in its way; null when none is.</summary>
    private float? FindClearHeight(Vector2 place, Vector2 size)
    {
        for (var i = Math.Max(0, _taken.Count - MaxNeighbours); i < _taken.Count; i++)
        {
            var (other, otherSize) = _taken[i];
            var isBeside = MathF.Abs(other.X - place.X) >= (otherSize.X + size.X) / 2 + SideGap;
            var isUnder = fillsGaps && place.Y + size.Y + gap <= other.Y;
            var above = other.Y + otherSize.Y + gap;
            if (!isBeside && !isUnder && place.Y < above) return above;
        }

        return null;
    }
}
