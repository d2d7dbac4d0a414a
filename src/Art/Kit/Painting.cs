namespace Quorrin.Art.Kit;

/// <summary>Colours on meshes. A colour border is cut into the triangles, so it stays sharp without a texture.</summary>
public static class Painting
{
    public static Mesh Paint(this Mesh mesh, Color color) => mesh.Paint(_ => color);

    public static Mesh Paint(this Mesh mesh, Func<Vertex, Color> color) => mesh.Each(v =>
    {
        v.Color = color(v);
        return v;
    });

    /// <summary>A soft run from one colour to another between two heights.</summary>
    public static Mesh PaintUp(this Mesh mesh, Color low, Color high, float from, float to) =>
        mesh.Paint(v => Color.Lerp(low, high, Vectors.SmoothStep(from, to, v.Position.Y)));

    /// <summary>A soft run from a little darker and cooler at the foot to the full colour at the top.</summary>
    public static Mesh PaintSoftly(this Mesh mesh, Color color)
    {
        var bounds = mesh.GetBounds();
        return mesh.PaintUp(color.Shaded(), color.Lit(), bounds.Min.Y, bounds.Max.Y);
    }

    /// <summary>Multiplies what is painted already.</summary>
    public static Mesh Tint(this Mesh mesh, Func<Vertex, float> tone) => mesh.Paint(v => v.Color.Toned(tone(v)));

    public static Mesh Coat(this Mesh mesh, Finish finish) => mesh.Each(v =>
    {
        v.Finish = finish;
        return v;
    });

    /// <summary>Lets a plant bend in the wind: 0 at the foot, 1 at a height.</summary>
    public static Mesh Sway(this Mesh mesh, float foot, float top, float most = 1) => mesh.Each(v =>
    {
        v.Finish = v.Finish with { Sway = most * Vectors.InverseLerp(foot, top, v.Position.Y) };
        return v;
    });

    /// <summary>Paints where a region is below 0.</summary>
    public static Mesh PaintWhere(this Mesh mesh, Func<Vector3, float> region, Color color) =>
        mesh.Add(mesh.Cut(region).Paint(color));

    /// <summary>Paints a stripe where a measure lies between two values.</summary>
    public static Mesh PaintBand(this Mesh mesh, Func<Vector3, float> measure, float from, float to, Color color)
    {
        var below = mesh.Cut(p => measure(p) - to);
        var lower = below.Cut(p => measure(p) - from);
        return mesh.Add(below.Paint(color)).Add(lower);
    }

    /// <summary>Mixed with white.</summary>
    public static Color Lighter(this Color color, float share) => Color.Lerp(color, Color.White, share);

    /// <summary>Multiplied, but never brighter than white.</summary>
    public static Color Toned(this Color color, float by) =>
        new(MathF.Min(1, color.R * by), MathF.Min(1, color.G * by), MathF.Min(1, color.B * by), color.A);

    /// <summary>As below on a thing: darker, and cooler because red fades first.</summary>
    public static Color Shaded(this Color color) => new(color.R * 0.84f, color.G * 0.86f, color.B * 0.92f, color.A);

    /// <summary>As on top of a thing: lighter and warmer.</summary>
    public static Color Lit(this Color color) =>
        new(MathF.Min(1, color.R * 1.06f + 0.02f), MathF.Min(1, color.G * 1.05f + 0.01f), MathF.Min(1, color.B * 1.02f), color.A);

    /// <summary>As painted on a bevel, which catches the light.</summary>
    public static Color Edged(this Color color) => new(
        MathF.Min(1, color.R * 1.12f + 0.10f), MathF.Min(1, color.G * 1.12f + 0.09f), MathF.Min(1, color.B * 1.12f + 0.07f), color.A);
}
