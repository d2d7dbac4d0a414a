/*
 * Changes the blend mode only of a material that has all the properties in s_standard; null, other
 * materials and undefined modes are passed over without an error.
 */
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Makes a material solid or see-through, if it is one that can be.</summary>
public static class MaterialTool
{
    private static readonly string[] s_standard = ["_Color", "_MainTex", "_SrcBlend", "_DstBlend", "_ZWrite"];

    public static bool IsStandard(Material? material) => material != null && Array.TrueForAll(s_standard, material.Has);

    public static bool HasColor(Material? material) => material != null && material.Has("_Color");

    public static void ChangeRenderMode(Material? standardShaderMaterial, BlendMode blendMode)
    {
        // IsStandard has ruled out null here, which the compiler cannot see.
        if (IsStandard(standardShaderMaterial) && Enum.IsDefined(blendMode)) standardShaderMaterial!.SetBlendMode(blendMode);
    }
}
