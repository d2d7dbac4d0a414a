/*
 * Fills the mask in two full-screen runs: the first works it out into _raw, the second smooths
 * that into _smooth, which stays bound to the LightMask unit for what is drawn next. The frame's
 * depth must be finished before Draw, which only reads it. Both targets are made on the first
 * Draw, and again when the quality switches between full and half size.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Works out for every pixel how much sun and sky it gets, from the depth picture and the shadow map.</summary>
internal sealed class LightMaskPass(GraphicsDevice device, int width, int height) : FramePass
{
    private Framebuffer? _raw, _smooth;

    public override void Draw(Frame frame)
    {
        Resize(frame.Quality.HasCoarseMask ? 2 : 1);
        // The step of the mask, not of the picture: 1/960 for a picture 1920 wide with a coarse
        // mask.
        var texel = new Vector2(1f / _raw!.Width, 1f / _raw.Height);
        device.GL.Disable(EnableCap.DepthTest);
        frame.Light.Depth!.Bind(TextureUnits.Depths);

        _raw.Bind();
        Run("lightmask.frag", frame.LensFeatures | FeaturesOf(frame.Quality), texel);

        // Needs a target of its own, because a texture cannot be read while it is being drawn
        // into.
        _smooth!.Bind();
        _raw.Color!.Bind(TextureUnits.Source);
        Run("lightmask-smooth.frag", frame.LensFeatures, texel);

        _smooth.Color!.Bind(TextureUnits.LightMask);
        device.GL.Enable(EnableCap.DepthTest);
    }

    private static ShaderFeatures FeaturesOf(Quality quality)
    {
        var features = ShaderFeatures.None;
        if (quality.HasShadows) features |= ShaderFeatures.Shadows;
        if (quality.HasOcclusion) features |= ShaderFeatures.Masked;
        if (quality.HasCoarseMask) features |= ShaderFeatures.Coarse;
        return features;
    }

    private void Run(string effect, ShaderFeatures features, Vector2 texel)
    {
        var program = device.Shaders.Effect(effect, features);
        program.Use();
        program.Set("texel", texel);
        device.FullScreen.Draw();
    }

    private void Resize(int divisor)
    {
        // The width is enough to tell the divisor, as the size of the picture is fixed for the
        // life of the pass.
        if (_raw != null && _raw.Width == width / divisor) return;

        _raw?.Dispose();
        _smooth?.Dispose();
        _raw = new Framebuffer(device, new GpuTexture(device, width / divisor, height / divisor, Texels.TwoMasks));
        _smooth = new Framebuffer(device, new GpuTexture(device, width / divisor, height / divisor, Texels.TwoMasks));
    }

    public override void Dispose()
    {
        _raw?.Dispose();
        _smooth?.Dispose();
    }
}
