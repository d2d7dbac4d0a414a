/*
 * Turns a material's named properties into typed values, blend factors and shader features.
 * Material creates a state when one is first asked for and drops it on a change, so the values
 * never change within one state; only the texture is checked at each read, as it can be destroyed
 * meanwhile. The constructor works in order: blend factors decide IsBlended, which then decides
 * shadows, queue and features. Apply hands the results to a shader program.
 */
using System.Numerics;
using Silk.NET.OpenGL;
using Texture = Quorrin.Engine.Pictures.Texture;

namespace Quorrin.Engine.Drawing;

/// <summary>A material's properties worked out once after a change, so that drawing looks up no names.</summary>
internal sealed class MaterialState
{
    /// <summary>
    /// Features that need the numbers in the second half of Apply. A new feature that reads one of
    /// those has to be added here too, or Apply returns before setting it.
    /// </summary>
    private const ShaderFeatures OwnNumbers =
        ShaderFeatures.Cutout | ShaderFeatures.Polished | ShaderFeatures.Grid | ShaderFeatures.Snow | ShaderFeatures.Preview
        | ShaderFeatures.LensFade | ShaderFeatures.Ring;

    private readonly Texture? _texture;
    private readonly ShaderFeatures _features;

    public MaterialKind Kind { get; }
    public int Queue { get; }
    public bool IsBlended { get; }
    public bool WritesDepth { get; }
    public bool CastsShadows { get; }
    public BlendingFactor Source { get; }
    public BlendingFactor Target { get; }

    /// <summary>Linear, with alpha.</summary>
    public Vector4 Tint { get; }
    /// <summary>
    /// The same colour as Tint, but without the conversion to linear.
    /// </summary>
    public Vector4 PlainTint { get; }
    public float Cutoff { get; }
    public Vector2 Polish { get; }
    public Vector4 GridColor { get; }
    public Vector4 GrassColor { get; }
    public float GridWidth { get; }
    public float Snow { get; }
    public Vector4 PreviewColor { get; }
    public Vector4 Ring { get; }

    /// <summary>Of something blended: it begins to fade so many metres before the lens. 0 for never.</summary>
    public float LensFade { get; }

    /// <summary>Null without a texture and after it was destroyed; then only the tint shows.</summary>
    public Texture? Texture => _texture is { IsDestroyed: false } ? _texture : null;
    /// <summary>
    /// Destroying a texture does not make a new state, so the flag is taken away at the read.
    /// </summary>
    public ShaderFeatures Features => Texture == null ? _features & ~ShaderFeatures.Textured : _features;

    public MaterialState(Material material)
    {
        // A property that the kind lacks reads as zero, so a Picture gets no polish, grid or snow,
        // and their features stay off.
        Kind = material.Kind;
        _texture = material.MainTexture;
        var color = material.Color;
        Tint = new Vector4(color.ToLinear(), color.A);
        PlainTint = color.ToVector4();
        Cutoff = material.GetNumber("_Cutoff");
        Polish = new Vector2(material.GetNumber("_Metallic"), material.GetNumber("_Glossiness"));
        GridColor = Linear(material, "_GridColor");
        GrassColor = Linear(material, "_GrassColor2");
        GridWidth = material.GetNumber("_ZoomValue");
        Snow = material.GetNumber("_SnowAmount");
        PreviewColor = Linear(material, "_PreviewColor");
        LensFade = material.GetNumber("_LensFade");
        Ring = material.GetVector("_Ring");

        // A preview colour with any alpha overrules the material's own factors. An opaque material
        // (1, 0) then counts as blended, moves to queue 3000 unless it has its own, and casts no
        // shadow unless it is a veil.
        var isPreview = PreviewColor.W > 0;
        Source = isPreview ? BlendingFactor.SrcAlpha : FactorOf(material.GetNumber("_SrcBlend"));
        Target = isPreview ? BlendingFactor.OneMinusSrcAlpha : FactorOf(material.GetNumber("_DstBlend"));
        // One and Zero simply replace what lies behind. Cutout uses them as well, so it counts as
        // solid and can cast shadows.
        IsBlended = Source != BlendingFactor.One || Target != BlendingFactor.Zero;
        WritesDepth = material.GetNumber("_ZWrite") > 0;
        // A veil is blended, yet stands in for something solid, so it is let through here.
        CastsShadows = Kind == MaterialKind.Surface && (!IsBlended || material.IsVeil) && material.IsPassOn("ShadowCaster");
        // A queue set on the material wins, such as 2450 for Cutout. Left at -1, it becomes 3000
        // when blended and 2000 otherwise.
        Queue = material.Queue != Material.OwnQueue ? material.Queue : IsBlended ? Material.BlendedQueue : 2000;
        // Has to come last, because it reads IsBlended and the numbers set above.
        _features = FeaturesOf(material);
    }

    /// <summary>Hands the properties to a shader; it takes those that its variant needs.</summary>
    public void Apply(GraphicsDevice device, ShaderProgram program)
    {
        program.Set("tintColor", Tint);
        program.Set("plainTint", PlainTint);
        if (Texture != null) GpuTexture.Of(device, Texture)?.Bind(TextureUnits.MainTexture);
        // Materials with none of these features skip the uploads, so the program may still hold
        // the numbers of one drawn earlier.
        if ((_features & OwnNumbers) == 0) return;

        program.Set("cutoff", Cutoff);
        program.Set("polish", Polish);
        program.Set("gridColor", GridColor);
        program.Set("grassColor", GrassColor);
        program.Set("gridWidth", GridWidth);
        program.Set("snow", Snow);
        program.Set("previewColor", PreviewColor);
        program.Set("lensFade", LensFade);
        program.Set("ring", Ring);
    }

    private ShaderFeatures FeaturesOf(Material material)
    {
        var features = ShaderFeatures.None;
        if (_texture != null) features |= ShaderFeatures.Textured;
        if (material.IsOn("_ALPHATEST_ON")) features |= ShaderFeatures.Cutout;
        if (material.IsOn("_ALPHAPREMULTIPLY_ON")) features |= ShaderFeatures.Premultiplied;
        if (IsBlended) features |= ShaderFeatures.Blended;
        if (Kind == MaterialKind.Picture) features |= ShaderFeatures.Unlit;
        // Alpha is the switch: both colours start as (1, 1, 1, 0), so the grid stays off until one
        // of them gets some alpha.
        if (GridColor.W > 0 || GrassColor.W > 0) features |= ShaderFeatures.Grid;
        if (Snow > 0) features |= ShaderFeatures.Snow;
        if (PreviewColor.W > 0) features |= ShaderFeatures.Preview;
        // W is the outer radius; at zero the picture is not cut to a ring.
        if (Ring.W > 0) features |= ShaderFeatures.Ring;
        if (Polish != Vector2.Zero) features |= ShaderFeatures.Polished;
        if (LensFade > 0) features |= ShaderFeatures.LensFade;
        return features;
    }

    private static Vector4 Linear(Material material, string property)
    {
        // Only red, green and blue become linear; alpha is a share and stays as it is.
        var color = material.GetColor(property);
        return new Vector4(color.ToLinear(), color.A);
    }

    // The numbers are those of saved materials.
    private static BlendingFactor FactorOf(float number) => (int)number switch
    {
        1 => BlendingFactor.One,
        2 => BlendingFactor.DstColor,
        5 => BlendingFactor.SrcAlpha,
        10 => BlendingFactor.OneMinusSrcAlpha,
        _ => BlendingFactor.Zero,
    };
}
