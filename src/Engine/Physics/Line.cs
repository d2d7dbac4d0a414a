using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>A line that boxes are tested against, with the divisions done once. It may be as thick as a box.</summary>
internal readonly struct Line(Vector3 origin, Vector3 direction, Vector3 reach = default)
{
    public readonly Vector3 Origin = origin, Direction = direction;
    private readonly Vector3 _reach = reach;
    private readonly Vector3 _inverse = Vector3.One / NeverZero(direction);

    public float Enter(Bounds box) => Enter(box.Min, box.Max);

    /// <summary>Where the line enters a box, in lengths of its direction; 0 from inside, infinite for a miss.</summary>
    public float Enter(Vector3 min, Vector3 max)
    {
        Cross(min - _reach, max + _reach, out var near, out var far);
        var enter = MathF.Max(0f, MathF.Max(near.X, MathF.Max(near.Y, near.Z)));
        return enter <= MathF.Min(far.X, MathF.Min(far.Y, far.Z)) ? enter : float.PositiveInfinity;
    }

    /// <summary>For each axis, where the line crosses the nearer and the farther side of a box.</summary>
    public void Cross(Vector3 min, Vector3 max, out Vector3 near, out Vector3 far)
    {
        var (a, b) = ((min - Origin) * _inverse, (max - Origin) * _inverse);
        near = Vector3.Min(a, b);
        far = Vector3.Max(a, b);
    }

    // Dividing by 0 would lose the lines that run exactly along a side.
    private static Vector3 NeverZero(Vector3 direction)
    {
        static float Part(float length) => MathF.Abs(length) < 1e-18f ? 1e-18f : length;
        return new Vector3(Part(direction.X), Part(direction.Y), Part(direction.Z));
    }
}
