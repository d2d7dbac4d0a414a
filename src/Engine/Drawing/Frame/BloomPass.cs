/*
 * Shrinks the frame's light through a chain of ever smaller targets, then widens it again, adding
 * the halved picture of each size on the way. Each step in Draw hands its result to the next as
 * the source. The last result, half the frame's size, stays bound to the Second unit when Draw
 * ends.
 */
using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>Lets bright light spread: halved five times, then added up again on the way back.</summary>
internal sealed class BloomPass : FramePass
{
    private const int Steps = 5;

    private readonly GraphicsDevice _device;
    private readonly Framebuffer[] _down = new Framebuffer[Steps];
    /// <summary>
    /// One fewer than the halved ones, since the way back starts from the smallest of those; equal
    /// indices have equal sizes.
    /// </summary>
    private readonly Framebuffer[] _up = new Framebuffer[Steps - 1];

    public BloomPass(GraphicsDevice device, int width, int height)
    {
        _device = device;
        for (var i = 0; i < Steps; i++)
        {
            // From 1280 by 720 come 640 by 360, 320 by 180, 160 by 90, 80 by 45 and 40 by 22.
            width = Math.Max(2, width / 2);
            height = Math.Max(2, height / 2);
            _down[i] = new Framebuffer(device, new GpuTexture(device, width, height, Texels.PackedLight));
            if (i < Steps - 1) _up[i] = new Framebuffer(device, new GpuTexture(device, width, height, Texels.PackedLight));
        }
    }

    public override void Draw(Frame frame)
    {
        var source = frame.Light.Color!;
        // The threshold applies to the first step alone; 0 picks the shader without that feature.
        for (var i = 0; i < Steps; i++) source = Downsample(source, _down[i], i == 0 ? frame.Scenery.Air.Light.BloomThreshold : 0);
        for (var i = Steps - 2; i >= 0; i--) source = Upsample(source, _down[i].Color!, _up[i]);
        // Upsample binds its added picture to this same unit, so the result has to follow the
        // loop.
        source.Bind(TextureUnits.Second);
    }

    private GpuTexture Downsample(GpuTexture source, Framebuffer target, float threshold)
    {
        var program = _device.Shaders.Effect("downsample.frag", threshold > 0 ? ShaderFeatures.Threshold : ShaderFeatures.None);
        program.Use();
        program.Set("texel", new Vector2(1f / source.Width, 1f / source.Height));
        program.Set("threshold", threshold);
        return Run(source, target);
    }

    private GpuTexture Upsample(GpuTexture source, GpuTexture added, Framebuffer target)
    {
        var program = _device.Shaders.Effect("upsample.frag");
        program.Use();
        program.Set("texel", new Vector2(1f / source.Width, 1f / source.Height));
        added.Bind(TextureUnits.Second);
        return Run(source, target);
    }

    private GpuTexture Run(GpuTexture source, Framebuffer target)
    {
        source.Bind(TextureUnits.Source);
        target.Bind();
        _device.FullScreen.Draw();
        return target.Color!;
    }

    public override void Dispose()
    {
        foreach (var target in _down) target.Dispose();
        foreach (var target in _up) target.Dispose();
    }
}
