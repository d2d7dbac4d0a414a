using System.Numerics;
using Quorrin.Engine.Pictures;

namespace Quorrin.Engine.Drawing;

/// <summary>The properties that each kind of material has, and what they are before anybody sets them.</summary>
internal static class MaterialProperties
{
    private static readonly Dictionary<string, Vector4> s_picture = new()
    {
        ["_Color"] = Vector4.One,
        ["_SrcBlend"] = new(1, 0, 0, 0),
        ["_DstBlend"] = default,
        ["_ZWrite"] = new(1, 0, 0, 0),
        ["_Cutoff"] = new(0.5f, 0, 0, 0),

        // Metres before the lens in which it fades away.
        ["_LensFade"] = default,

        // Place in x and z, inner and outer radius. With an outer one, a picture is drawn only between both.
        ["_Ring"] = default,
    };

    private static readonly Dictionary<string, Vector4> s_surface = new(s_picture)
    {
        ["_Metallic"] = default,
        ["_Glossiness"] = default,
        ["_FirstTexUVSet"] = default,
        ["_Surface"] = default,
        ["_Blend"] = default,
        ["_AlphaClip"] = default,
        ["_SnowAmount"] = default,
        ["_GridColor"] = new(1, 1, 1, 0),
        ["_GrassColor2"] = new(1, 1, 1, 0),
        ["_ZoomValue"] = default,
        ["_PreviewColor"] = new(1, 1, 1, 0),
    };

    public static Dictionary<string, Vector4> NumbersOf(MaterialKind kind) => kind switch
    {
        MaterialKind.Surface => new(s_surface),
        MaterialKind.Picture => new(s_picture),
        MaterialKind.Outline => new() { ["_Color"] = Vector4.One },
        _ => [],
    };

    public static Dictionary<string, Texture?> TexturesOf(MaterialKind kind) => kind switch
    {
        MaterialKind.Surface => new() { ["_MainTex"] = null, ["_DetailAlbedoMap"] = null },
        MaterialKind.Picture => new() { ["_MainTex"] = null },
        _ => [],
    };
}
