using System.Numerics;
using System.Runtime.CompilerServices;

namespace Quorrin.Engine.Drawing;

/// <summary>What every shader may read about the whole picture. The order is that of the block in Shaders/frame.glsl.</summary>
internal struct FrameUniforms
{
    public const uint Binding = 0;
    public const int MostLamps = 16;

    public Matrix4x4 WorldToClip, ClipToWorld, EyeToWorld, WorldToShadow;
    public Vector4 EyeAndTime, Lens, LensMore, Pixel, ShadowScale, Penumbra;
    public Vector4 SunDirection, SunLight, SkyLight, SideLight, GroundLight;
    public Vector4 Zenith, Middle, Horizon, Glow, Disc, DiscDirection;
    public Vector4 Fog, Rim, Emission;
    public LampNumbers LampPlaces, LampLights;

    [InlineArray(MostLamps)]
    public struct LampNumbers
    {
        private Vector4 _first;
    }
}
