using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>Makes the blurred copy that distant things take a part of, which lets the island look like a small model.</summary>
internal sealed class FarBlurPass(GraphicsDevice device, int width, int height) : FramePass
{
    private readonly Framebuffer _half = new(device, new GpuTexture(device, width / 2, height / 2, Texels.PackedLight));
    private readonly Framebuffer _quarter = new(device, new GpuTexture(device, width / 4, height / 4, Texels.PackedLight));

    public override void Draw(Frame frame)
    {
        var program = device.Shaders.Effect("downsample.frag");
        program.Use();
        Blur(program, frame.Light.Color!, _half, 1.5f);
        Blur(program, _half.Color!, _quarter, 2f);
        Blur(program, _quarter.Color!, _half, 3f);
        _half.Color!.Bind(TextureUnits.Third);
    }

    private void Blur(ShaderProgram program, GpuTexture source, Framebuffer target, float pixels)
    {
        program.Set("texel", new Vector2(pixels / width, pixels / height));
        source.Bind(TextureUnits.Source);
        target.Bind();
        device.FullScreen.Draw();
    }

    public override void Dispose()
    {
        _half.Dispose();
        _quarter.Dispose();
    }
}
