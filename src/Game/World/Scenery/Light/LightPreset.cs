using System.Numerics;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Colours over a day: 0 is midnight, 0.5 noon. They include their strength, and so may be brighter than white.</summary>
public class LightPreset
{
    // Dawn and dusk bend every half hour, and are straight in linear light; these keys follow them closely enough.
    private const int KeysADay = 24 * 12;

    public Gradient AmbientColor = new([]), DirectionalColour = new([]), FogColor = new([]);

    /// <summary>The hours that sky and water are tuned to.</summary>
    public static LightPreset Island { get; } = new()
    {
        AmbientColor = Sample(light => light.Sky),
        DirectionalColour = Sample(light => light.Sun),
        FogColor = Sample(light => light.Horizon),
    };

    /// <summary>Warm at every hour.</summary>
    public static LightPreset Lanterns { get; } = new() { DirectionalColour = new([(0, Color.FromLinear(new Vector3(1f, 0.64f, 0.30f)))]) };

    private static Gradient Sample(Func<Daylight, Vector3> pick) => new([.. Enumerable.Range(0, KeysADay + 1)
        .Select(key => ((float)key / KeysADay, Color.FromLinear(pick(DayCycle.At(24f * key / KeysADay)))))]);
}
