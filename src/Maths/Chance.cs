using System.Numerics;

namespace Quorrin.Maths;

/// <summary>Random numbers. Generators made at the same moment differ; one made with a seed repeats itself.</summary>
public sealed class Chance
{
    /// <summary>For whoever needs no sequence of their own. May be used from any thread.</summary>
    public static readonly Chance Shared = new(Random.Shared);

    private readonly Random _random;

    public Chance() : this(new Random()) { }
    public Chance(int seed) : this(new Random(seed)) { }
    private Chance(Random random) => _random = random;

    /// <summary>A whole number from the first up to, but without, the second.</summary>
    public int Range(int from, int below) => below <= from ? from : _random.Next(from, below);

    /// <summary>A number between two, both included.</summary>
    public float Range(float from, float to) => from + (to - from) * Value;

    /// <summary>From 0 to 1, both included.</summary>
    public float Value => _random.Next(0x1000001) / (float)0x1000000;

    public bool Hits(float probability) => _random.NextSingle() < probability;

    public T Pick<T>(IReadOnlyList<T> list) => list[_random.Next(list.Count)];

    public Vector2 InCircle()
    {
        var angle = Value * MathF.Tau;
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MathF.Sqrt(Value);
    }

    public Vector3 OnSphere()
    {
        var y = Range(-1f, 1f);
        var angle = Value * MathF.Tau;
        var radius = MathF.Sqrt(MathF.Max(0, 1 - y * y));
        return new Vector3(MathF.Cos(angle) * radius, y, MathF.Sin(angle) * radius);
    }

    public Vector3 InSphere() => OnSphere() * MathF.Cbrt(Value);
}
