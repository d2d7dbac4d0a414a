/*
 * Turns a few descriptive numbers on a material into the state it is drawn with.
 * ChangeTransparency writes those numbers and then calls SetupMaterialBlendMode, which reads them
 * back. Code that sets them itself must make that call afterwards, or the old blending stays.
 */
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Samples;

/// <summary>Works out how a material blends from its properties "_Surface", "_Blend" and "_AlphaClip".</summary>
public static class StandardShaderUtils
{
    public enum SurfaceType { Opaque = 0, Transparent = 1 }

    public enum BlendMode { Alpha = 0, Premultiply = 1, Additive = 2, Multiply = 3 }

    /// <summary>
    /// These values are written to the material as numbers, so they must not be renumbered.
    /// </summary>
    private enum Factor { Zero = 0, One = 1, DestinationColor = 2, SourceAlpha = 5, OneMinusSourceAlpha = 10 }

    public static void ChangeTransparency(Material material, bool transparent)
    {
        material.SetNumber("_Surface", (int)(transparent ? SurfaceType.Transparent : SurfaceType.Opaque));
        // Becoming transparent resets any other mode to Alpha; becoming opaque leaves "_Blend"
        // alone.
        if (transparent) material.SetNumber("_Blend", (int)BlendMode.Alpha);
        SetupMaterialBlendMode(material);
    }

    /// <summary>An unknown "_Blend" leaves the blending as it was.</summary>
    public static void SetupMaterialBlendMode(Material material)
    {
        ArgumentNullException.ThrowIfNull(material);
        // Comes before the early return, so it takes effect even when "_Blend" is unknown.
        material.Switch("_ALPHATEST_ON", material.GetNumber("_AlphaClip") == 1);

        var isOpaque = (SurfaceType)material.GetNumber("_Surface") == SurfaceType.Opaque;
        var blend = (BlendMode)material.GetNumber("_Blend");
        // An opaque material gets One and Zero whatever "_Blend" says; only a transparent one can
        // fail here, as with 7.
        if ((isOpaque ? (Factor.One, Factor.Zero) : FactorsOf(blend)) is not var (source, destination)) return;

        material.RenderType = isOpaque ? "" : "Transparent";
        material.SetNumber("_SrcBlend", (int)source);
        material.SetNumber("_DstBlend", (int)destination);
        // A blended surface writes no depth, so it does not hide what is drawn behind it later.
        material.SetNumber("_ZWrite", isOpaque ? 1 : 0);
        material.Switch("_ALPHAPREMULTIPLY_ON", !isOpaque && blend == BlendMode.Premultiply);
        material.Queue = isOpaque ? Material.OwnQueue : Material.BlendedQueue;
        material.SwitchPass("ShadowCaster", isOpaque);
    }

    private static (Factor Source, Factor Destination)? FactorsOf(BlendMode blend) => blend switch
    {
        BlendMode.Alpha => (Factor.SourceAlpha, Factor.OneMinusSourceAlpha),
        BlendMode.Premultiply => (Factor.One, Factor.OneMinusSourceAlpha),
        BlendMode.Additive => (Factor.One, Factor.One),
        BlendMode.Multiply => (Factor.DestinationColor, Factor.Zero),
        _ => null,
    };
}
