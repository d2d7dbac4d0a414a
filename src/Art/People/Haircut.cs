namespace Quorrin.Art.People;

/// <summary>A strand of hair at the hem: from and to which angle around the head (0 is in front, 90 at the right ear),
/// where its tip hangs and how high, and how far the hem rises beside the tip.</summary>
internal readonly record struct Lock(float From, float To, float Tip, float Height, float Rise);

/// <summary>Hair as one soft body: the head a little larger, cut by a hem of locks, with grooves between them.</summary>
internal sealed class Haircut
{
    private const float GrooveDepth = 0.015f;
    private const float Overlap = 0.008f;   // of neighbouring locks, or skin would shine through between them

    private readonly Lock[] _locks;
    private readonly float _thickness;

    public Haircut(float thickness, params IEnumerable<Lock> locks)
    {
        _thickness = thickness;
        _locks = [.. locks];
    }

    /// <summary>A row of equal locks, for the back of a head.</summary>
    public static IEnumerable<Lock> Row(int count, float from, float to, float height, float rise)
    {
        var width = (to - from) / count;
        for (var i = 0; i < count; i++)
        {
            var start = from + i * width;
            yield return new Lock(start, start + width, start + width * Scatter.Between(0.4f, 0.6f, i, count),
                height + Scatter.Between(-0.006f, 0.006f, i), rise);
        }
    }

    /// <summary>Knots, tails and spikes that grow out of the hair.</summary>
    public Field[] Extras { get; init; } = [];

    public Field ToField()
    {
        var bounds = Body.Skull.Bounds.Grown(_thickness + 0.03f);
        foreach (var extra in Extras) bounds = bounds.With(extra.Bounds);
        return new Field(bounds.Grown(0.01f), DistanceTo);
    }

    private float DistanceTo(Vector3 point)
    {
        var (hem, groove) = HemAt(point);
        groove *= Vectors.SmoothStep(1.34f, 1.16f, point.Y);   // none at the crown
        var flare = 0.012f * Vectors.SmoothStep(1.10f, 0.93f, point.Y);
        var cap = Body.Skull.At(point) - (_thickness + flare - GrooveDepth * groove);

        var distance = -Field.Min(-cap, -hem, 0.026f);
        foreach (var extra in Extras) distance = Field.Min(distance, extra.At(point), 0.018f);
        return distance;
    }

    /// <summary>How far a point lies below the hem, and how deep it is in the groove between two locks (0 to 1).</summary>
    private (float Below, float Groove) HemAt(Vector3 point)
    {
        var angle = MathF.Atan2(point.X, point.Z + 0.02f) * Angles.ToDegrees;
        var crown = Math.Clamp((point.Y - 1.02f) / 0.36f, 0, 1);
        angle += crown * crown * 16;   // locks wind a little around the crown

        var perDegree = new Vector2(point.X, point.Z + 0.02f).Length() * Angles.ToRadians;
        float below = 1, groove = 0;
        foreach (var strand in _locks)
            for (var turn = -360; turn <= 360; turn += 360)
            {
                var at = angle + turn;
                if (at < strand.From - 25 || at > strand.To + 25) continue;

                var fromTip = at < strand.Tip ? (strand.Tip - at) / (strand.Tip - strand.From)
                    : (at - strand.Tip) / (strand.To - strand.Tip);
                var hem = strand.Height + strand.Rise * MathF.Pow(MathF.Min(fromTip, 1.25f), 1.7f);
                var outside = MathF.Max(strand.From - at, at - strand.To);
                below = Field.Min(below, MathF.Max((hem - point.Y) * 0.85f, outside * perDegree - Overlap), 0.008f);
                if (outside <= 0) groove = MathF.Max(groove, MathF.Exp(-outside * outside / 22));
            }

        return (below, groove);
    }
}
