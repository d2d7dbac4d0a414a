using System.Numerics;

namespace Quorrin.Maths;

/// <summary>What System.Numerics lacks for vectors and plain numbers.</summary>
public static class Vectors
{
    /// <summary>The same direction with length 1; zero for a length of 0.00001 or less.</summary>
    public static Vector3 Normalized(this Vector3 v)
    {
        var length = v.Length();
        return length > 0.00001f ? v / length : Vector3.Zero;
    }

    /// <inheritdoc cref="Normalized(Vector3)"/>
    public static Vector2 Normalized(this Vector2 v)
    {
        var length = v.Length();
        return length > 0.00001f ? v / length : Vector2.Zero;
    }

    /// <summary>The same vector without its height.</summary>
    public static Vector3 Flat(this Vector3 v) => new(v.X, 0f, v.Z);

    public static float FlatDistance(Vector3 a, Vector3 b) => (a - b).Flat().Length();

    public static bool IsFinite(this Vector3 v) => float.IsFinite(v.X) && float.IsFinite(v.Y) && float.IsFinite(v.Z);

    public static bool IsFinite(this Quaternion q) =>
        float.IsFinite(q.X) && float.IsFinite(q.Y) && float.IsFinite(q.Z) && float.IsFinite(q.W);

    /// <summary>
    /// Between two points, with the factor held within 0 and 1. <see cref="Vector3.Lerp(Vector3, Vector3, float)"/> does not hold it.
    /// </summary>
    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => Vector3.Lerp(a, b, Math.Clamp(t, 0f, 1f));

    /// <inheritdoc cref="Lerp(Vector3, Vector3, float)"/>
    public static float Lerp(float a, float b, float t) => a + (b - a) * Math.Clamp(t, 0f, 1f);

    public static float LerpUnclamped(float a, float b, float t) => a + (b - a) * t;

    /// <summary>Where a value lies between two others, held within 0 and 1; 0 when they are equal.</summary>
    public static float InverseLerp(float a, float b, float value) => a == b ? 0f : Math.Clamp((value - a) / (b - a), 0f, 1f);

    /// <summary>Slow at both ends.</summary>
    public static float SmoothStep(float from, float to, float value)
    {
        var t = InverseLerp(from, to, value);
        return t * t * (3f - 2f * t);
    }

    public static float MoveToward(float from, float to, float maxStep) =>
        MathF.Abs(to - from) <= maxStep ? to : from + MathF.Sign(to - from) * maxStep;

    /// <summary>Moves towards a point by at most so much, and reaches it exactly.</summary>
    public static Vector3 MoveToward(Vector3 from, Vector3 to, float maxStep)
    {
        var way = to - from;
        var length = way.Length();
        return length <= maxStep || length == 0f ? to : from + way / length * maxStep;
    }

    /// <summary>Follows a target like a damped spring that never overshoots. The velocity is kept by the caller.</summary>
    public static Vector3 SmoothFollow(Vector3 from, Vector3 to, ref Vector3 velocity, float smoothSeconds, float deltaSeconds)
    {
        if (deltaSeconds <= 0f) return from;

        var omega = 2f / MathF.Max(0.0001f, smoothSeconds);
        var x = omega * deltaSeconds;
        var decay = 1f / (1f + x + 0.48f * x * x + 0.235f * x * x * x);
        var offset = from - to;
        var push = (velocity + omega * offset) * deltaSeconds;
        velocity = (velocity - omega * push) * decay;
        var result = to + (offset + push) * decay;
        if (Vector3.Dot(to - from, result - to) <= 0f) return result;

        velocity = Vector3.Zero;
        return to;
    }

    /// <inheritdoc cref="SmoothFollow(Vector3, Vector3, ref Vector3, float, float)"/>
    public static float SmoothFollow(float from, float to, ref float velocity, float smoothSeconds, float deltaSeconds)
    {
        var velocity3 = new Vector3(velocity, 0, 0);
        var result = SmoothFollow(new Vector3(from, 0, 0), new Vector3(to, 0, 0), ref velocity3, smoothSeconds, deltaSeconds);
        velocity = velocity3.X;
        return result.X;
    }

    /// <summary>To the nearest whole number; halves go to the even one.</summary>
    public static int Round(float value) => (int)MathF.Round(value, MidpointRounding.ToEven);
}
