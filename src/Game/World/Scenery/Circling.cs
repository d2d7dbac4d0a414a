using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Flies in loose loops around the place where it was put: a butterfly over flowers, a gull over the harbour.</summary>
public class Circling : Script
{
    /// <summary>Who flies wider circles also flies higher and faster.</summary>
    public float radius = 1f;

    private readonly float _lead = Chance.Shared.Range(0f, 100f);
    private Vector3 _middle;

    protected override void OnFirstFrame() => _middle = Transform.LocalPosition + Vector3.UnitY * radius * 0.7f;

    protected override void OnFrame()
    {
        var angle = Time.Now * 0.9 / Math.Sqrt(radius) + _lead;
        var place = PlaceAt(angle);
        Transform.SetLocalPose(_middle + place, Angles.Look((PlaceAt(angle + 0.05) - place).Flat()));
    }

    private Vector3 PlaceAt(double angle) => radius * new Vector3(
        (float)(Math.Sin(angle) + 0.25 * Math.Sin(angle * 2.3)), 0.12f * (float)Math.Sin(angle * 3.1), (float)(Math.Cos(angle) * 0.8));
}
