/*
 * Renders depth from the sun into a square map and leaves it bound for the shaders that follow.
 * Draw first settles the map, its width in the world and the matrix, and writes the matrix and
 * scale into frame.Numbers for later passes. Only then can Gather cull with that matrix and
 * DrawCasters draw with it. The uniform block and the drawer hold the sun's view afterwards, so
 * both must be filled again before the camera's view is drawn.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Draws the scene as the sun sees it: what lies behind the nearest depth is in the shadow.</summary>
internal sealed class ShadowPass : FramePass
{
    private const float Depth = 90f;
    private const float UsualWidth = 46f;
    private const float PushAlongNormal = 0.03f;
    private const float AheadOfFocus = 7f;
    private const float LongestShadow = 60f;

    private readonly GpuObject _compare, _raw;
    private readonly VisibleSet _casters = new();
    private Framebuffer? _map;

    public ShadowPass(GraphicsDevice device)
    {
        _compare = MakeSampler(device, GLEnum.Linear, GLEnum.CompareRefToTexture);
        _raw = MakeSampler(device, GLEnum.Nearest, GLEnum.None);
    }

    public override void Draw(Frame frame)
    {
        var map = MapFor(frame);
        // Stays at 46 up to a focus distance of 11, then widens by 0.63 per unit: a distance of 31
        // gives 58.6. A wider map covers more ground with coarser texels.
        var width = UsualWidth + MathF.Max(0, frame.View.FocusDistance - 11f) * 0.63f;
        frame.Numbers.WorldToShadow = SunView(frame, width / map.Width) * Viewpoint.Orthographic(width / 2, 1f, 0f, Depth);
        frame.Numbers.ShadowScale = new Vector4(1f / map.Width, PushAlongNormal, 1f / width, Depth);

        Gather(frame);
        DrawCasters(frame, map);
        BindMap(frame.Device, map);
    }

    private Framebuffer MapFor(Frame frame)
    {
        var size = frame.Quality.ShadowMapSize;
        // The map is square, so its width is enough to see whether the quality has changed.
        if (_map != null && _map.Width == size) return _map;

        _map?.Dispose();
        return _map = new Framebuffer(frame.Device, null, new GpuTexture(frame.Device, size, size, Texels.Depth));
    }

    // Moving by whole texels only keeps the edges of shadows from crawling while the camera moves.
    private static Matrix4x4 SunView(Frame frame, float texel)
    {
        var sun = new Vector3(frame.Numbers.SunDirection.X, frame.Numbers.SunDirection.Y, frame.Numbers.SunDirection.Z);
        var ahead = frame.View.Forward with { Y = 0 };
        // Looking straight down leaves no direction along the ground. Normalizing that zero vector
        // would give NaN and spoil the whole matrix, so the middle then stays at the focus.
        var middle = frame.View.Focus with { Y = 0 } + (ahead == Vector3.Zero ? ahead : Vector3.Normalize(ahead) * AheadOfFocus);

        // Half the depth back towards the sun puts the middle 45 units into the range of 90, with
        // as much room for casters in front of it as behind.
        var view = Viewpoint.LookingAt(middle + sun * (Depth / 2), middle, Matrix4x4.Identity).View;
        // With a texel of 0.02, an offset of 1.234 is 61.7 texels, which rounds to 62 and gives
        // 1.24.
        view.M41 = MathF.Round(view.M41 / texel) * texel;
        view.M42 = MathF.Round(view.M42 / texel) * texel;
        return view;
    }

    /// <summary>
    /// Culls twice: by the box that the sun's map covers, and by the camera's frustum extended 60
    /// units away from the sun.
    /// </summary>
    private void Gather(Frame frame) => _casters.Gather(frame.Scenery, new CullingOptions
    {
        Frustum = new Frustum(frame.Numbers.WorldToShadow),
        LayerMask = frame.View.LayerMask,
        Eye = frame.View.Eye,
        DistanceScale = frame.DistanceScale,
        IsRough = true,
        CastersOnly = true,
        ShadowsInView = new Frustum(frame.WorldToClip).With(frame.Scenery.Air.SunDirection * -LongestShadow),
    });

    private void DrawCasters(Frame frame, Framebuffer map)
    {
        var gl = frame.Device.GL;
        // A copy, so that the sun's matrix stands in for the camera's in the block while
        // frame.Numbers keeps the camera's.
        var numbers = frame.Numbers;
        numbers.WorldToClip = numbers.WorldToShadow;
        frame.Block.Set(numbers);

        map.Bind();
        gl.Clear(ClearBufferMask.DepthBufferBit);
        gl.Enable(EnableCap.PolygonOffsetFill);
        // Pushes the stored depth a little away from the sun, or lit surfaces would cast shadows
        // on themselves.
        gl.PolygonOffset(1.5f, 2f);
        frame.Drawer.Upload(_casters);
        frame.Drawer.DrawDepth(_casters.Solid);
        gl.Disable(EnableCap.PolygonOffsetFill);
    }

    // The same map is read twice: as yes or no at a depth, and as the depth itself.
    private void BindMap(GraphicsDevice device, Framebuffer map)
    {
        map.Depth!.Bind(TextureUnits.ShadowMap);
        map.Depth.Bind(TextureUnits.ShadowDepths);
        // A sampler bound to a unit overrides the texture's own settings, which lets one texture
        // be read in two ways at once.
        device.GL.BindSampler(TextureUnits.ShadowMap, _compare.Id);
        device.GL.BindSampler(TextureUnits.ShadowDepths, _raw.Id);
    }

    private static GpuObject MakeSampler(GraphicsDevice device, GLEnum filter, GLEnum compareMode)
    {
        var sampler = new GpuObject(device, GpuKind.Sampler);
        device.GL.SamplerParameter(sampler.Id, SamplerParameterI.MinFilter, (int)filter);
        device.GL.SamplerParameter(sampler.Id, SamplerParameterI.MagFilter, (int)filter);
        device.GL.SamplerParameter(sampler.Id, SamplerParameterI.WrapS, (int)GLEnum.ClampToEdge);
        device.GL.SamplerParameter(sampler.Id, SamplerParameterI.WrapT, (int)GLEnum.ClampToEdge);
        device.GL.SamplerParameter(sampler.Id, SamplerParameterI.CompareMode, (int)compareMode);
        // Counts only for the sampler that compares; with the mode None it has no effect.
        device.GL.SamplerParameter(sampler.Id, SamplerParameterI.CompareFunc, (int)GLEnum.Lequal);
        return sampler;
    }

    public override void Dispose()
    {
        _map?.Dispose();
        _compare.Dispose();
        _raw.Dispose();
    }
}
