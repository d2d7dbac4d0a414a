/*
 * Computes colours in linear light and turns them into screen colours. Photo calls Shade for each
 * sample that hits a triangle, with the share of sun from its shadow map, mixes in Background as
 * haze, and passes the result to Develop. Light may exceed 1 until Develop bends it back into
 * range.
 */
namespace Quorrin.Art.Preview;

/// <summary>The light of the island in a photographer's studio: warm sun over the left shoulder, cool sky, cream floor.</summary>
internal static class StudioLight
{
    /// <summary>
    /// Points from the scene towards the sun at length 1; Photo sets up its shadow camera along it,
    /// so shading and shadows agree.
    /// </summary>
    public static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.48f, 0.70f, -0.53f));
    public static readonly Vector3 Background = Light("F3E6D2", 1.35f);

    private static readonly Vector3 s_sunColor = Light("FFF1DC", 1.75f);
    private static readonly Vector3 s_sky = Light("D3DDFF", 0.62f);
    private static readonly Vector3 s_side = Light("F3DDE6", 0.10f);
    private static readonly Vector3 s_ground = Light("E9CDA8", 0.45f);
    private static readonly Vector3 s_rim = Light("E8F0FF", 0.26f);

    private static Vector3 Light(string color, float strength) => Color.Parse(color).ToLinear() * strength;

    /// <summary>The light that a point sends to the eye. Lit tells how much of the sun reaches it, from 0 to 1.</summary>
    public static Vector3 Shade(in Vertex point, Vector3 toEye, float lit)
    {
        var albedo = point.Color.ToLinear();
        var normal = point.Normal;
        var finish = point.Finish;
        var open = point.Openness;
        // up runs from 0 facing down to 1 facing up; edge from 0 facing the eye to 1 at the
        // outline.
        var up = normal.Y / 2 + 0.5f;
        var edge = 1 - Math.Clamp(Vector3.Dot(normal, toEye), 0, 1);

        // Lets sunlight creep past the point where a surface turns away: plain matter goes dark at
        // a cosine of -0.12, fully translucent matter at -0.57.
        var wrap = 0.12f + 0.45f * finish.Translucency;
        var diffuse = Math.Clamp((Vector3.Dot(normal, Sun) + wrap) / (1 + wrap), 0, 1);
        // The powers tint only half-shadow: lit = 0.5 becomes about 0.54, 0.50 and 0.46, so soft
        // rims turn warm, while 0 and 1 stay as they are.
        var direct = s_sunColor * Power(lit, 0.88f, 1, 1.12f) * diffuse * (0.65f + 0.35f * open);
        var ambient = Vector3.Lerp(s_ground, s_sky, up) + s_side * (1 - MathF.Abs(normal.Y));
        var color = albedo * (direct + ambient * Power(open, 0.86f, 1, 1.06f));

        var rim = MathF.Pow(edge, 3) * (0.25f + 0.75f * up) * open * (0.45f + 0.55f * lit);
        color += Vector3.Lerp(albedo, Vector3.One, 0.25f) * s_rim * rim;

        // Above zero only when the eye looks towards the sun; translucent matter then glows.
        var against = MathF.Max(-Vector3.Dot(toEye, Sun), 0);
        color += albedo * albedo * s_sunColor * against * against * 0.9f * finish.Translucency * (0.3f + 0.7f * lit);
        if (finish.Gloss <= 0) return color;

        // Gloss 0.5 gives an exponent of 64 and gloss 1 gives 1024, so highlights get smaller as
        // they get brighter.
        var exponent = MathF.Pow(2, 2 + 8 * finish.Gloss);
        var half = MathF.Max(0, Vector3.Dot(normal, (toEye + Sun).Normalized()));
        var shine = 0.002f * (exponent + 8) * (0.4f + finish.Gloss) * MathF.Pow(half, exponent);
        color += s_sunColor * shine * lit * MathF.Max(0, Vector3.Dot(normal, Sun));
        return color + Background * open * finish.Gloss * (0.03f + 0.5f * MathF.Pow(edge, 4));
    }

    private static Vector3 Power(float value, float r, float g, float b) =>
        new(MathF.Pow(value, r), MathF.Pow(value, g), MathF.Pow(value, b));

    /// <summary>From light to the screen: exposure, a soft shoulder, some contrast.</summary>
    public static Color Develop(Vector3 light)
    {
        light *= 0.9f;
        // The lower limit keeps black from dividing zero by zero.
        var brightest = MathF.Max(1e-5f, MathF.Max(light.X, MathF.Max(light.Y, light.Z)));
        // Scaling all channels alike keeps the hue, while bending each alone bleaches bright
        // colours; the result lies between the two.
        var even = light * (Shoulder(brightest) / brightest);
        var each = new Vector3(Shoulder(light.X), Shoulder(light.Y), Shoulder(light.Z));
        var color = Color.FromLinear(Vector3.Lerp(each, even, 0.45f));
        return new Color(Contrast(color.R), Contrast(color.G), Contrast(color.B));

        static float Shoulder(float x) => 1 - MathF.Exp(-1.25f * x);
        // Leaves 0, 0.5 and 1 in place and pushes the rest apart: 0.25 becomes about 0.22.
        static float Contrast(float x) => x + ((3 - 2 * x) * x * x - x) * 0.3f;
    }
}
