namespace Quorrin.Engine.Drawing;

/// <summary>Which effects are drawn. Every switch may change between two frames.</summary>
public record struct Quality()
{
    /// <summary>Four samples a pixel, for calm edges; with rich light only.</summary>
    public bool HasSamples { get; set; } = true;

    /// <summary>The scene mirrored in the water.</summary>
    public bool HasMirror { get; set; } = true;

    public bool HasShadows { get; set; } = true;

    /// <summary>Darker corners and folds.</summary>
    public bool HasOcclusion { get; set; } = true;

    /// <summary>Shadows and occlusion at half the size with fewer samples.</summary>
    public bool HasCoarseMask { get; set; }

    /// <summary>
    /// Light rims, gloss, light through leaves, and haze in the colour of the sky behind. Off, light is worked out for points instead of
    /// pixels, and there are no samples.
    /// </summary>
    public bool HasRichLight { get; set; } = true;

    /// <summary>
    /// Lightens dark pictures and darkens bright ones. The hours have their exposure already, so a scene has to ask for it.
    /// </summary>
    public bool HasAutoExposure { get; set; }

    public bool HasBloom { get; set; } = true;
    public bool HasFarBlur { get; set; } = true;
    public bool HasGrading { get; set; } = true;
    public bool HasSmoothEdges { get; set; } = true;

    /// <summary>What only makes near things richer, such as more grass on a lawn: <see cref="Mesh.Extra"/>.</summary>
    public bool HasExtras { get; set; } = true;

    /// <summary>2 takes far models at half the distance.</summary>
    public float FarModelBias { get; set; } = 1f;

    public int ShadowMapSize { get; set; } = 2048;

    /// <summary>Shadows and occlusion are both kept in the light mask.</summary>
    internal readonly bool HasMask => HasShadows || HasOcclusion;

    /// <summary>The four levels that players choose from, by name; null for any other name.</summary>
    public static Quality? Named(string level) => level switch
    {
        "Low" => Low(),
        "Medium" => Medium(),
        "High" => High(),
        "Ultra" => Ultra(),
        _ => null,
    };

    /// <summary>What drawing without a GPU can do: soft shadows and grading stay, since they carry the look.</summary>
    public static Quality Low() => new()
    {
        HasSamples = false,
        HasMirror = false,
        HasCoarseMask = true,
        HasRichLight = false,
        HasBloom = false,
        HasFarBlur = false,
        HasExtras = false,
        FarModelBias = 1.5f,
    };

    public static Quality Medium() =>
        new() { HasSamples = false, HasMirror = false, HasCoarseMask = true, HasFarBlur = false, HasExtras = false, FarModelBias = 1.25f };

    public static Quality High() => new() { HasSamples = false };
    public static Quality Ultra() => new();
}
