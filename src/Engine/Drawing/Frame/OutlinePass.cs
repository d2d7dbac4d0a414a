using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Draws the shapes of what is outlined; grading then paints the line around them.</summary>
internal sealed class OutlinePass : FramePass
{
    private readonly Framebuffer _shapes;

    public OutlinePass(Frame frame) =>
        _shapes = new Framebuffer(frame.Device, new GpuTexture(frame.Device, frame.Width, frame.Height, Texels.Mask), frame.Light.Depth);

    public override void Draw(Frame frame)
    {
        var gl = frame.Device.GL;
        _shapes.Bind();
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.Enable(EnableCap.PolygonOffsetFill);
        gl.PolygonOffset(-2f, -40f);
        gl.DepthMask(false);
        frame.Drawer.DrawFlat(frame.Seen.Outlined);
        gl.DepthMask(true);
        gl.Disable(EnableCap.PolygonOffsetFill);
        _shapes.Color!.Bind(TextureUnits.LightMask);
    }

    public override void Dispose() => _shapes.Dispose();
}
