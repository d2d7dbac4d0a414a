/*
 * Provides two templates for disturbed water: drops thrown up once by a ParticleEffect, and rings
 * from a Ripples component.
 */
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What the water does around a swimmer.</summary>
public static class WaterTemplates
{
    private static readonly ParticleLook s_drops = new()
    {
        Burst = 34,
        Seconds = 0,
        LifeSeconds = (0.45f, 0.75f),
        Size = (0.09f, 0.2f),
        Speed = (2.2f, 3.8f),
        Spread = 0.42f,
        StartRadius = 0.25f,
        Gravity = 9.8f,
        Colors = new([(0, Color.White), (1, Color.Parse("BDEFEA"))]),
    };

    public static readonly Template Splash = new("Splash", splash => splash.Add<ParticleEffect>().Look = s_drops);

    /// <summary>
    /// As a type argument, Ripples means the component, not this field of the same name.
    /// </summary>
    public static readonly Template Ripples = new("Ripples", rings => rings.Add<Ripples>());
}
