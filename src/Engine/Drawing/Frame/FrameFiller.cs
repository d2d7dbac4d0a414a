using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Works out the numbers of a frame from its camera, the air and the lamps.</summary>
internal static class FrameFiller
{
    // High cameras see everything from afar; the fog starts later for them by this much for each metre beyond the usual view.
    private const float FogPushPerMetre = 1.25f;
    private const float UsualFocusDistance = 11f;
    private const float LampFadeMetres = 4f;

    // Who looks towards the sun sees only shaded sides. They get this share of its light, or the view turns grey.
    private const float FillLight = 0.2f;

    public static void Fill(Frame frame, ref FrameUniforms numbers)
    {
        SetLens(frame, ref numbers);
        SetAtmosphere(frame, ref numbers);
        SetLamps(frame, ref numbers);
    }

    private static void SetLens(Frame frame, ref FrameUniforms numbers)
    {
        var view = frame.View;
        var lens = frame.View.Projection;
        numbers.WorldToClip = frame.WorldToClip;
        Matrix4x4.Invert(frame.WorldToClip, out numbers.ClipToWorld);
        Matrix4x4.Invert(view.View, out numbers.EyeToWorld);
        numbers.EyeAndTime = new Vector4(view.Eye, frame.Seconds);
        numbers.Lens = new Vector4(lens.M11, lens.M22, lens.M33, lens.M43);
        numbers.LensMore = new Vector4(lens.M31, lens.M32, lens.M34, lens.M44);
        numbers.Pixel = new Vector4(1f / frame.Width, 1f / frame.Height, 0, 0);
    }

    private static void SetAtmosphere(Frame frame, ref FrameUniforms numbers)
    {
        var air = frame.Scenery.Air;
        ref var light = ref air.Light;
        numbers.SunDirection = new Vector4(Vector3.Normalize(air.SunDirection), 0);
        numbers.SunLight = new Vector4(air.SunLight, 0);
        numbers.SkyLight = new Vector4(light.Sky, light.Wetness);
        var backlit = MathF.Max(0, Vector3.Dot(frame.View.Forward.Flat().Normalized(), air.SunDirection.Flat().Normalized()));
        numbers.SideLight = new Vector4(light.Side + air.SunLight * (backlit * FillLight), 0);
        numbers.GroundLight = new Vector4(light.Ground, 0);
        numbers.Zenith = new Vector4(light.Zenith, 0);
        numbers.Middle = new Vector4(light.Middle, 0);
        numbers.Horizon = new Vector4(light.Horizon, 0);
        numbers.Glow = new Vector4(light.Glow, 0);
        numbers.Disc = new Vector4(light.Disc, light.Stars);
        numbers.DiscDirection = new Vector4(Vector3.Normalize(light.DiscDirection), 0);
        numbers.Rim = new Vector4(light.Rim, 0);
        numbers.Emission = new Vector4(light.Emission, light.Exposure);
        numbers.Penumbra = light.Penumbra;

        var push = MathF.Max(0, frame.View.FocusDistance - UsualFocusDistance) * FogPushPerMetre;
        numbers.Fog = new Vector4(light.FogStart + push, light.FogDensity, light.FogMost, 0);
    }

    /// <summary>Takes the lamps nearest to what the picture is about, kept in order of distance.</summary>
    private static void SetLamps(Frame frame, ref FrameUniforms numbers)
    {
        var strength = frame.Scenery.Air.Light.Lamps;
        var focus = frame.View.Focus;
        Span<float> distances = stackalloc float[FrameUniforms.MostLamps];
        var count = 0;
        var nearestLeftOut = float.PositiveInfinity;

        if (strength > 0)
            foreach (var lamp in frame.Scenery.Lamps)
            {
                var distance = Vector3.Distance(lamp.Place, focus);
                if (count == FrameUniforms.MostLamps) nearestLeftOut = MathF.Min(nearestLeftOut, MathF.Max(distance, distances[count - 1]));
                if (count == FrameUniforms.MostLamps && distance >= distances[count - 1]) continue;

                var place = count < FrameUniforms.MostLamps ? count++ : count - 1;
                for (; place > 0 && distances[place - 1] > distance; place--)
                {
                    distances[place] = distances[place - 1];
                    numbers.LampPlaces[place] = numbers.LampPlaces[place - 1];
                    numbers.LampLights[place] = numbers.LampLights[place - 1];
                }
                distances[place] = distance;
                numbers.LampPlaces[place] = new Vector4(lamp.Place, 1 / (lamp.Radius * lamp.Radius));
                numbers.LampLights[place] = new Vector4(lamp.Light * strength, 0);
            }

        // The last ones fade before another takes their place, so that none is seen to go out.
        for (var i = 0; i < count; i++) numbers.LampLights[i] *= MathF.Min(1, (nearestLeftOut - distances[i]) / LampFadeMetres);
        for (var i = count; i < FrameUniforms.MostLamps; i++) numbers.LampLights[i] = default;
        numbers.LampLights[0].W = count;
    }
}
