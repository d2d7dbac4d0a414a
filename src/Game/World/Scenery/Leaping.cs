/*
 * Works out the fish's pose from the clock alone: each cycle of 2.4 seconds holds one leap of 0.9,
 * and zero scale hides the fish for the rest.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A fish that jumps out of the water now and then, each time another way.</summary>
public class Leaping : Script
{
    private const float LeapSeconds = 0.9f;
    private const float EverySeconds = 2.4f;
    private const float Length = 1f;
    private const float Height = 0.75f;
    private const float Depth = 0.25f;

    private readonly float _lead = Chance.Shared.Range(0f, 100f);

    protected override void OnFrame()
    {
        var leaps = (Time.Now + _lead) / EverySeconds;
        var share = (float)(leaps % 1) * EverySeconds / LeapSeconds;
        Transform.LocalScale = share < 1 ? Vector3.One : Vector3.Zero;
        if (share >= 1) return;

        var (sin, cos) = MathF.SinCos((int)leaps * 2.4f);
        var way = new Vector3(sin, 0, cos) * Length;
        // A parabola from -0.25 at both ends to 0.5 halfway; the look direction below is its
        // slope, so the nose follows the path.
        var place = way * (share - 0.5f) + Vector3.UnitY * (4 * Height * share * (1 - share) - Depth);
        Transform.SetLocalPose(place, Angles.Look(way + Vector3.UnitY * 4 * Height * (1 - 2 * share)));
    }
}
