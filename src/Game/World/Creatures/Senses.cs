using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What an animal notices.</summary>
internal static class Senses
{
    /// <summary>Within its cone of view, or so near that the direction does not matter.</summary>
    public static bool Sees(Transform animal, Vector3 place, float viewAngle, float allAroundRange)
    {
        var way = place - animal.Position;
        return way.Length() < allAroundRange || Angles.Between(animal.Forward, way) < viewAngle / 2;
    }

    /// <summary>An animal that can attack, and is of another team.</summary>
    public static bool IsDangerous(Character other, Character to) => other != to && other.attack_enabled && !other.IsDead()
        && other.GetSelectable().IsActive() && other.GetDestructible().team_group != to.GetDestructible().team_group;

    /// <summary>On the flat.</summary>
    public static Vector3 AnyDirection()
    {
        var (sin, cos) = MathF.SinCos(Chance.Shared.Range(0f, MathF.Tau));
        return new Vector3(cos, 0, sin);
    }
}
