namespace Quorrin.Art.Kit;

/// <summary>How a surface takes light and wind, each from 0 to 1.</summary>
/// <param name="Gloss">From felt to glaze.</param>
/// <param name="Glow">Shines by itself at night.</param>
/// <param name="Sway">Moves in the wind; 0 at the foot of a plant, growing upwards.</param>
/// <param name="Translucency">Lets the sun through, like leaves and ears.</param>
public readonly record struct Finish(float Gloss = 0, float Glow = 0, float Sway = 0, float Translucency = 0)
{
    public static readonly Finish Leaf = new(Translucency: 0.35f);
    public static readonly Finish Skin = new(Gloss: 0.04f, Translucency: 0.3f);
    public static readonly Finish Hair = new(Gloss: 0.1f);
    public static readonly Finish Leather = new(Gloss: 0.12f);
    public static readonly Finish Glazed = new(Gloss: 0.45f);
    public static readonly Finish Metal = new(Gloss: 0.5f);
    public static readonly Finish Eye = new(Gloss: 0.7f);
    public static readonly Finish Lit = new(Gloss: 0.45f, Glow: 1);

    public static Finish Between(in Finish a, in Finish b, float t) => new(
        Vectors.Lerp(a.Gloss, b.Gloss, t),
        Vectors.Lerp(a.Glow, b.Glow, t),
        Vectors.Lerp(a.Sway, b.Sway, t),
        Vectors.Lerp(a.Translucency, b.Translucency, t));
}
