using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>The light of any hour, blended from dawn, day, dusk and night.</summary>
public static class DayCycle
{
    /// <summary>
    /// Way of the sun in degrees. From low behind the usual view its light is flat and shadows hide, so at noon it crosses high over that.
    /// </summary>
    private static readonly (float Hour, float Azimuth, float Height)[] s_sunWay =
    [
        (5f, 82f, 8f), (7f, 88f, 15f), (10.75f, 130f, 32f), (12f, 180f, 50f),
        (13.25f, 230f, 32f), (16f, 236f, 30f), (18f, 272f, 15f), (20f, 280f, 7f),
    ];

    public static Daylight At(float hour)
    {
        hour = (hour % 24f + 24f) % 24f;
        if (hour < 5f || hour >= 21f) return Daylight.Night;
        if (hour < 6f) return Change(Daylight.Night, WithSun(Daylight.Dawn, hour), hour - 5f);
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
