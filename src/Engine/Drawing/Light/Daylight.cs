/*
 * Gathers the numbers for light, sky, fog, lamps, picture tones and water in one plain struct,
 * with ready presets and a way to mix two of them. Presets are built through Light, which turns a
 * hex colour into linear light, and Towards, which turns two angles into a direction. Dawn and
 * Studio are copies of Dusk and Day with some numbers replaced. Blend treats the struct as a row
 * of floats, so it needs no list of fields, but the struct may hold nothing except floats and
 * vectors of floats.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>All numbers that make one hour of the day look as it does. Colours are linear and include their strength.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Daylight
{
    /// <summary>
    /// A new field must be a float or a vector of floats, because Blend reads the whole struct as
    /// floats. An int or bool here would have its bits mixed as if they were a float. A new float
    /// field is blended without any change to Blend.
    /// </summary>
    public Vector3 Sun, SunDirection;
    public Vector3 Sky, Side, Ground;
    public Vector3 Zenith, Middle, Horizon;
    /// <summary>
    /// The disc has a direction apart from the light's, as Night places the two differently.
    /// DayCycle gives both the same direction while the sun is up.
    /// </summary>
    public Vector3 Glow, Disc, DiscDirection;
    /// <summary>
    /// DayCycle replaces the blended value while night comes or goes, so that stars show only in
    /// the half of the change nearer to night.
    /// </summary>
    public float Stars;
    /// <summary>
    /// Atmosphere derives the end of the fog from start and density as start + 2.25 / density. For
    /// Day that is 22 + 2.25 / 0.006 = 397. A density of zero would leave no finite end.
    /// </summary>
    public float FogStart, FogDensity, FogMost;
    public Vector3 Rim;
    public float Lamps;
    public Vector3 Emission;
    public float Exposure, Bloom, BloomThreshold;
    public float Contrast, Saturation, Vignette;
    /// <summary>
    /// Parts may be negative: Lights takes a little blue away in the presets.
    /// </summary>
    public Vector3 Darks, Lights;
    public Vector3 Shallow, Mid, Deep, Foam;
    public float Sparkle;

    /// <summary>From 0 to 1: rain lies on the ground and falls on the water.</summary>
    public float Wetness;
    public Vector4 Penumbra;

    /// <summary>
    /// Fields left out stay zero, here Stars, Lamps, Emission and Wetness, so lamps give nothing by
    /// day. Studio copies this preset and has to stay below it, since static fields are initialised
    /// from top to bottom.
    /// </summary>
    public static readonly Daylight Day = new()
    {
        Sun = Light("FFDEAA", 2.55f),
        SunDirection = Towards(-124, 30),
        Sky = Light("A6BEFF", 0.60f),
        Side = Light("F3DDE6", 0.10f),
        Ground = Light("E2C48C", 0.40f),
        Zenith = Light("3B90EA", 1.15f),
        Middle = Light("72C1F5", 1.40f),
        Horizon = Light("C4EBF8", 1.70f),
        Glow = Light("FFE6B8", 0.30f),
        Disc = Light("FFF6DC", 3f),
        DiscDirection = Towards(-124, 30),
        FogStart = 22f,
        FogDensity = 0.0060f,
        FogMost = 0.72f,
        Rim = Light("E8F0FF", 0.26f),
        Exposure = 0.90f,
        Bloom = 0.07f,
        BloomThreshold = 1.2f,
        Contrast = 0.30f,
        Saturation = 1.06f,
        Vignette = 0.12f,
        Darks = new(0.008f, 0.004f, 0.024f),
        Lights = new(0.012f, 0.007f, -0.010f),
        Shallow = Light("8FE3D2"),
        Mid = Light("43BFC4"),
        Deep = Light("2C93B4"),
        Foam = Light("FFFFFF"),
        Sparkle = 1.2f,
        Penumbra = new(0.04f, 0.025f, 0.38f, 0.30f),
    };

    /// <summary>
    /// Dawn copies this preset, so it has to stand above Dawn; otherwise Dawn would copy a struct
    /// of zeros. DayCycle replaces both directions by those of its sun way, so the angles here
    /// count only where the preset is used directly.
    /// </summary>
    public static readonly Daylight Dusk = new()
    {
        Sun = Light("FFA45E", 2.3f),
        SunDirection = Towards(-82, 9.5f),
        Sky = Light("A3A0EC", 0.70f),
        Side = Light("F2A38C", 0.16f),
        Ground = Light("C98870", 0.26f),
        Zenith = Light("4E5FC0", 0.80f),
        Middle = Light("E893B0", 1.00f),
        Horizon = Light("FFB488", 1.45f),
        Glow = Light("FF9A52", 0.95f),
        Disc = Light("FFE3A8", 7f),
        DiscDirection = Towards(-82, 9.5f),
        FogStart = 16f,
        FogDensity = 0.0085f,
        FogMost = 0.78f,
        Rim = Light("FFC8A0", 0.45f),
        Lamps = 0.55f,
        Emission = Light("FFC06A", 2.25f),
        Exposure = 0.95f,
        Bloom = 0.08f,
        BloomThreshold = 1.0f,
        Contrast = 0.28f,
        Saturation = 1.08f,
        Vignette = 0.20f,
        Darks = new(0.018f, 0.002f, 0.040f),
        Lights = new(0.014f, 0.004f, -0.012f),
        Shallow = Light("86CFCB"),
        Mid = Light("4AA3B8"),
        Deep = Light("3C6FA0"),
        Foam = Light("FFF3EA"),
        Sparkle = 1.6f,
        Penumbra = new(0.03f, 0.03f, 0.40f, 0.34f),
    };

    /// <summary>
    /// DayCycle returns this unchanged from 21 to 5 o'clock, so its directions are used as they
    /// stand, unlike those of Dawn, Day and Dusk.
    /// </summary>
    public static readonly Daylight Night = new()
    {
        Sun = Light("9DB8FF", 0.62f),
        SunDirection = Towards(-62, 34),
        Sky = Light("5E74D0", 0.34f),
        Side = Light("5A5FA8", 0.08f),
        Ground = Light("5A5690", 0.12f),
        Zenith = Light("152354", 0.90f),
        Middle = Light("2C4A8E", 0.95f),
        Horizon = Light("5F83C4", 0.95f),
        Glow = Light("7C9BE0", 0.20f),
        Disc = Light("FFF7E0", 2.2f),
        DiscDirection = Towards(-41, 10.2f),
        Stars = 1f,
        FogStart = 16f,
        FogDensity = 0.0085f,
        FogMost = 0.74f,
        Rim = Light("A9C0FF", 0.22f),
        Lamps = 1.15f,
        Emission = Light("FFBC62", 3.2f),
        Exposure = 1.12f,
        Bloom = 0.16f,
        BloomThreshold = 0.9f,
        Contrast = 0.12f,
        Saturation = 1.08f,
        Vignette = 0.22f,
        Darks = new(0.006f, 0.008f, 0.040f),
        Lights = new(0.016f, 0.006f, -0.014f),
        Shallow = Light("6FC3CC"),
        Mid = Light("3A93AE"),
        Deep = Light("2C6E96"),
        Foam = Light("EAF2FF"),
        Sparkle = 0.8f,
        Penumbra = new(0.035f, 0.03f, 0.40f, 0.30f),
    };

    /// <summary>As dusk, with the sun on the other side.</summary>
    public static readonly Daylight Dawn = Dusk with { SunDirection = Towards(82, 9.5f), DiscDirection = Towards(82, 9.5f) };

    /// <summary>Even light from the front, for portraits of models.</summary>
    public static readonly Daylight Studio = Day with
    {
        Sun = Light("FFF1DC", 1.75f),
        SunDirection = Towards(48, 44),
        Sky = Light("D3DDFF", 0.62f),
        Ground = Light("E9CDA8", 0.45f),
        Zenith = Light("F3E6D2", 1.35f),
        Middle = Light("F3E6D2", 1.35f),
        Horizon = Light("F3E6D2", 1.35f),
        Glow = default,
        FogMost = 0,
        Vignette = 0,
    };

    /// <summary>Every number between two hours.</summary>
    public static Daylight Blend(in Daylight a, in Daylight b, float share)
    {
        // The share is not clamped: 0 gives a, 1 gives b, and values outside that range overshoot.
        // Directions are mixed number by number too, so they come out shorter than one between
        // different angles; DayCycle sets them anew after blending.
        Daylight result = default;
        var from = MemoryMarshal.Cast<Daylight, float>(MemoryMarshal.CreateReadOnlySpan(in a, 1));
        var to = MemoryMarshal.Cast<Daylight, float>(MemoryMarshal.CreateReadOnlySpan(in b, 1));
        // The spans are views of the structs and not copies, so writing into this one fills the
        // result, while a and b are only read.
        var into = MemoryMarshal.Cast<Daylight, float>(MemoryMarshal.CreateSpan(ref result, 1));
        // From Day to Dusk with a share of 0.25, FogStart becomes 22 + (16 - 22) * 0.25 = 20.5.
        for (var i = 0; i < into.Length; i++) into[i] = from[i] + (to[i] - from[i]) * share;
        return result;
    }

    /// <summary>A colour with a strength as light.</summary>
    public static Vector3 Light(string hex, float strength = 1f) => Color.Parse(hex).ToLinear() * strength;

    /// <summary>The direction to a light in the sky. Azimuth 0 is +z and grows towards +x; both in degrees.</summary>
    public static Vector3 Towards(float azimuth, float height)
    {
        var (sin, cos) = MathF.SinCos(azimuth * Angles.ToRadians);
        // The height's cosine shortens the flat part so that the direction keeps a length of one.
        // For azimuth -124 and height 30, up is 0.5 and along 0.87, which gives about (-0.72, 0.5,
        // -0.48).
        var (up, along) = MathF.SinCos(height * Angles.ToRadians);
        return new Vector3(sin * along, up, cos * along);
    }
}
