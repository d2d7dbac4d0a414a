using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>The light of any hour, blended from dawn, day, dusk and night.</summary>
public static class DayCycle
{
    private const float Noon = 12f;

    // Of the ten minutes in which the sun changes sides. Scenes sample its light every five minutes, so they catch the darkest moment.
    private const float MiddleOfNoon = Noon + 1 / 12f, HalfOfNoon = 1 / 12f;

    /// <summary>
    /// Way of the sun in degrees. It never stands behind the usual view, where light is flat and shadows hide: at noon it fades as behind
    /// a cloud and comes out on the other side.
    /// </summary>
    private static readonly (float Hour, float Azimuth, float Height)[] s_sunWay =
    [
        (5f, 82f, 8f), (7f, 88f, 15f), (11f, 132f, 32f), (MiddleOfNoon, 132f, 34f),
        (MiddleOfNoon, 228f, 34f), (16f, 236f, 30f), (18f, 272f, 15f), (20f, 280f, 7f),
    ];

    public static Daylight At(float hour)
    {
        hour = (hour % 24f + 24f) % 24f;
        if (hour < 5f || hour >= 21f) return Daylight.Night;
        if (hour < 6f) return Change(Daylight.Night, WithSun(Daylight.Dawn, hour), hour - 5f);
        if (MathF.Abs(hour - MiddleOfNoon) < HalfOfNoon) return BehindCloud(WithSun(Daylight.Day, hour), hour);
        if (hour < 20f) return WithSun(Sunlit(hour), hour);
        return Change(WithSun(Daylight.Dusk, hour), Daylight.Night, hour - 20f);
    }

    private static Daylight Sunlit(float hour) => hour switch
    {
        < 7f => Daylight.Dawn,
        < 8f => Daylight.Blend(Daylight.Dawn, Daylight.Day, hour - 7f),
        < 17f => Daylight.Day,
        < 18f => Daylight.Blend(Daylight.Day, Daylight.Dusk, hour - 17f),
        _ => Daylight.Dusk,
    };

    private static Daylight WithSun(Daylight light, float hour)
    {
        var next = 1;
        while (next < s_sunWay.Length - 1 && s_sunWay[next].Hour < hour) next++;

        var (a, b) = (s_sunWay[next - 1], s_sunWay[next]);
        var share = Vectors.InverseLerp(a.Hour, b.Hour, hour);
        light.SunDirection = Daylight.Towards(Vectors.Lerp(a.Azimuth, b.Azimuth, share), Vectors.Lerp(a.Height, b.Height, share));
        light.DiscDirection = light.SunDirection;
        return light;
    }

    private static Daylight BehindCloud(Daylight light, float hour)
    {
        // Even steps of colour rather than of light, as gradients between samples have them.
        const float Gamma = 2.2f;
        var cover = 1 - MathF.Abs(hour - MiddleOfNoon) / HalfOfNoon;
        var strength = MathF.Pow(1 - cover, Gamma);
        light.Sun *= strength;
        light.Disc *= strength;
        light.Sparkle *= strength;

        // Clouds scatter what they take, or the island would lie in the dark.
        light.Sky *= MathF.Pow(1 + 0.3f * cover, Gamma);
        light.Side *= 1 + 5 * cover;
        light.Ground *= 1 + 1.5f * cover;
        return light;
    }

    // Sun and moon stand in different places: the shadows of one fade out before those of the other appear.
    private static Daylight Change(in Daylight from, in Daylight to, float share)
    {
        var result = Daylight.Blend(from, to, share);
        var near = share < 0.5f ? from : to;
        result.SunDirection = near.SunDirection;
        result.DiscDirection = near.DiscDirection;

        var strength = MathF.Abs(2f * share - 1f);
        result.Sun *= strength;
        result.Disc *= strength;
        result.Stars = to.Stars > from.Stars ? Vectors.SmoothStep(0.5f, 1f, share) : Vectors.SmoothStep(0.5f, 0f, share);
        return result;
    }
}
