/*
 * Holds the fixed colours of the ground and mixes those that vary with the place. Grass, Earth and
 * Sand blend fixed colours by the smooth waves of Patches, so the same place gets the same colour
 * in every chunk and no seams show. Colours are vectors in which 1 is full strength, until Pack
 * turns them into the number that a mesh stores.
 */
using System.Numerics;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>The colours of the ground. Lawns change softly over 10 to 20 metres and get lighter with height.</summary>
internal static class GroundPaint
{
    public static readonly Vector3 Rim = Of("#9ACB6A"), RimBelow = Of("#69A356");
    public static readonly Vector3 CliffTop = Of("#D9AE7E"), CliffMiddle = Of("#E6C394"), CliffFoot = Of("#C79468"), Joint = Of("#9E7355");
    public static readonly Vector3 PondBed = Of("#9CC5A2"), RiverBed = Of("#A3C6A4");
    public static readonly Vector3 Path = Of("#E8C996"), PathEdge = Of("#CDA873");
    public static readonly Vector3 Soil = Of("#8A5F48"), Ridge = Of("#A8775D"), Furrow = Of("#7A5140");
    public static readonly Vector3 StoneLight = Of("#E9DDC9"), StoneDark = Of("#B5AA9F");
    public static readonly Vector3 StoneWarm = Of("#DCCBB5"), StonePale = Of("#F1E6D4"), Grout = Of("#D3BE9C");
    public static readonly Vector3 WoodLight = Of("#D1A77B"), Wood = Of("#B4875F"), WoodDark = Of("#86614B");

    private static readonly Vector3 s_grass = Of("#8ABF63"), s_lightGrass = Of("#A8D077"), s_darkGrass = Of("#6CA85A");
    private static readonly Vector3 s_sunnyGrass = Of("#BBD884"), s_hilltop = Of("#C9DF92");
    private static readonly Vector3 s_drySand = Of("#F3DFB0"), s_wetSand = Of("#D9BC8A"), s_seaBed = Of("#BFD0A0"),
        s_lightPath = Of("#F0D6A6");

    public static Vector3 Grass(float x, float z, int level)
    {
        var patch = Patches(x, z);
        // Light grass comes in as the patch value rises from 0.35, up to 55 %. The range for dark
        // grass below is given from high to low, so that it grows as the value falls from 0.45, up
        // to 35 %.
        var color = Vector3.Lerp(s_grass, s_lightGrass, Vectors.SmoothStep(0.35f, 0.95f, patch) * 0.55f);
        color = Vector3.Lerp(color, s_darkGrass, Vectors.SmoothStep(0.45f, 0f, patch) * 0.35f);
        return level switch
        {
            0 => color,
            1 => Vector3.Lerp(color, s_sunnyGrass, 0.25f),
            _ => Vector3.Lerp(color, s_hilltop, 0.38f),
        };
    }

    public static Vector3 Earth(float x, float z) => Vector3.Lerp(Path, s_lightPath, Patches(x * 2f, z * 2f));

    /// <param name="inland">Metres from the waterline, negative in the water.</param>
    public static Vector3 Sand(float x, float z, float inland)
    {
        // Sand is dry from 0.7 inland and wet at 0; from -0.2 to -3 it turns into sea bed.
        var sand = Vector3.Lerp(s_wetSand, s_drySand, Vectors.SmoothStep(0f, 0.7f, inland));
        sand = Vector3.Lerp(s_seaBed, sand, Vectors.SmoothStep(-3f, -0.2f, inland));
        return sand * (1f - 0.04f * Patches(x * 2.1f, z * 2.1f));
    }

    /// <summary>A soft landscape between 0 and 1.</summary>
    public static float Patches(float x, float z) =>
        0.5f + 0.25f * MathF.Sin(x * 0.31f + 1.3f * MathF.Sin(z * 0.23f)) + 0.25f * MathF.Sin(z * 0.37f + 1.1f * MathF.Sin(x * 0.27f + 2f));

    /// <summary>As meshes store it, with the light that reaches the point.</summary>
    public static uint Pack(Vector3 color, float openness)
    {
        // Clamped because a channel above 1 would spill into the bits of the next: 1.2 would give
        // 306. Adding 0.5 makes the cast round, so 0.5 becomes 128. Openness is not clamped and
        // has to come between 0 and 1.
        var bytes = Vector3.Clamp(color, Vector3.Zero, Vector3.One) * 255f + new Vector3(0.5f);
        return (uint)bytes.X | (uint)bytes.Y << 8 | (uint)bytes.Z << 16 | (uint)(openness * 255f + 0.5f) << 24;
    }

    public static Vector3 Of(string hex)
    {
        var color = Color.Parse(hex);
        return new Vector3(color.R, color.G, color.B);
    }
}
