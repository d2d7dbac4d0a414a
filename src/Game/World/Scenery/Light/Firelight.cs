/*
 * Adds a light to its own object and sets its strength anew in each frame, from the clock and a
 * random phase.
 */
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The light of a fire, which is never quite still.</summary>
public class Firelight : Script
{
    private const float Strength = 1.8f;
    private const float Flicker = 0.12f;

    private readonly float _phase = Chance.Shared.Range(0, MathF.Tau);
    private Light _light = null!;

    protected override void OnCreate() => _light = Object.Add<Light>(light =>
    {
        light.Color = Color.Parse("FFD09A");
        light.Range = 6.5f;
    });

    protected override void OnFrame()
    {
        var time = Time.Now * 7 + _phase;
        // The product of sines stays within -1 and 1, so the strength keeps between about 1.58 and
        // 2.02.
        _light.Strength = Strength * (1 + Flicker * (float)(Math.Sin(time) * Math.Sin(time * 0.37)));
    }
}
