using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Draws solid things in one go, with sun and shade in two pictures. The light mask can then be made from the depth that came along, and
/// nothing has to be drawn a second time: most of the work of a software renderer is moving points.
/// </summary>
internal sealed class SplitPass(Frame frame) : FramePass
{
    private readonly Framebuffer _halves = new(frame.Device,
        new GpuTexture(frame.Device, frame.Width, frame.Height, Texels.Light), frame.Light.Depth,
        new GpuTexture(frame.Device, frame.Width, frame.Height, Texels.Light));

    public override void Draw(Frame frame)
    {
        _halves.Bind();
        frame.Device.GL.ClearColor(0, 0, 0, 0);
        frame.Device.GL.Clear(Framebuffer.Everything);
        frame.Drawer.DrawColor(frame.Seen.Solid, frame.Features | ShaderFeatures.Split | ShaderFeatures.Masked);
    }

    /// <summary>Lays the sun over the shade where the mask lets it through.</summary>
    public void Join(Frame frame)
    {
        var gl = frame.Device.GL;
        gl.Disable(EnableCap.DepthTest);
        gl.DepthMask(false);
        frame.Light.Bind();
        _halves.Color!.Bind(TextureUnits.Source);
        _halves.Second!.Bind(TextureUnits.Second);
        frame.Light.Depth!.Bind(TextureUnits.Depths);

        frame.Device.Shaders.Effect("join-light.frag", frame.LensFeatures).Use();
        frame.Device.FullScreen.Draw();
        gl.DepthMask(true);
        gl.Enable(EnableCap.DepthTest);
    }

    public override void Dispose() => _halves.Dispose();
}
