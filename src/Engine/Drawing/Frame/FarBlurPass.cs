using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Makes the blurred copy that distant things take a part of, which lets the island look like a small model. Near things are left out
/// of it, or they would have halos: its alpha tells how much of a spot is distant.
/// </summary>
internal sealed class FarBlurPass(GraphicsDevice device, int width, int height) : FramePass
{
    private readonly Framebuffer _half = new(device, new GpuTexture(device, width / 2, height / 2, Texels.Light));
    private readonly Framebuffer _quarter = new(device, new GpuTexture(device, width / 4, height / 4, Texels.Light));

    public override void Draw(Frame frame)
    {
        frame.Light.Depth!.Bind(TextureUnits.Depths);
        var distant = Use(ShaderFeatures.Blur | frame.LensFeatures);
        distant.Set("farBlur", frame.View.FarBlur);
        Blur(distant, frame.Light.Color!, _half, 1.5f);

        var program = Use(ShaderFeatures.None);
        Blur(program, _half.Color!, _quarter, 2f);
        Blur(program, _quarter.Color!, _half, 3f);
        _half.Color!.Bind(TextureUnits.Third);
    }

    private ShaderProgram Use(ShaderFeatures features)
    {
        var program = device.Shaders.Effect("downsample.frag", features);
        program.Use();
        return program;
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
