using System.Runtime.CompilerServices;

namespace Quorrin.Art.Kit;

/// <summary>One bone of a skeleton, by its place in the list, and its share of a vertex.</summary>
public readonly record struct BoneWeight(byte Bone, float Weight);

/// <summary>
/// Up to four bones that carry a vertex, the strongest first. Their weights sum to one, or all are 0 where there is no skeleton.
/// </summary>
[InlineArray(Count)]
public struct BoneWeights
{
    public const int Count = 4;
    private BoneWeight _first;

    public static BoneWeights Only(int bone)
    {
        var weights = new BoneWeights();
        weights[0] = new BoneWeight((byte)bone, 1);
        return weights;
    }

    public static BoneWeights Between(in BoneWeights a, in BoneWeights b, float t)
    {
        if (t <= 0) return a;
        if (t >= 1) return b;

        Span<BoneWeight> parts = stackalloc BoneWeight[Count * 2];
        var count = 0;
        foreach (var part in a) count = Collect(parts, count, part.Bone, part.Weight * (1 - t));
        foreach (var part in b) count = Collect(parts, count, part.Bone, part.Weight * t);
        return Strongest(parts[..count]);
    }

    private static int Collect(Span<BoneWeight> parts, int count, byte bone, float weight)
    {
        if (weight <= 0.004f) return count;

        for (var i = 0; i < count; i++)
        {
            if (parts[i].Bone != bone) continue;

            parts[i] = parts[i] with { Weight = parts[i].Weight + weight };
            return count;
        }

        parts[count] = new BoneWeight(bone, weight);
        return count + 1;
    }

    private static BoneWeights Strongest(Span<BoneWeight> parts)
    {
        parts.Sort((x, y) => y.Weight.CompareTo(x.Weight));
        if (parts.Length > Count) parts = parts[..Count];

        var total = 0f;
        foreach (var part in parts) total += part.Weight;

        var weights = new BoneWeights();
        for (var i = 0; i < parts.Length; i++) weights[i] = parts[i] with { Weight = parts[i].Weight / total };
        return weights;
    }
}
