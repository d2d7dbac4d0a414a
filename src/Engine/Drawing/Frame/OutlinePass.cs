/*
 * Fills a mask with flat shapes, tested against the scene's depth, and leaves it on the LightMask
 * unit in place of what was there. Silhouettes are drawn twice: first without the depth test, so
 * that hidden parts count too, then with it, after the outlined pieces. The drawer must hold the
 * instances of frame.Seen when Draw is called.
 */
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Draws the shapes of what is outlined; grading then paints the line around them. Red is the whole shape, green what is seen of it.
/// </summary>
internal sealed class OutlinePass : FramePass
{
    private readonly Framebuffer _shapes;

    public OutlinePass(Frame frame)
    {
        var masks = new GpuTexture(frame.Device, frame.Width, frame.Height, Texels.TwoMasks);
        _shapes = new Framebuffer(frame.Device, masks, frame.Light.Depth);
    }

    public override void Draw(Frame frame)
    {
        var gl = frame.Device.GL;
        if (frame.Canvas != frame.Light) frame.Canvas.CopyTo(frame.Light, ClearBufferMask.DepthBufferBit);
        _shapes.Bind();
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        // The depth is shared with the frame's light, so the shapes may be tested against it but
        // must not change it.
        gl.DepthMask(false);
        if (frame.Seen.Silhouettes.Count > 0) DrawThroughEverything(frame);

        gl.Enable(EnableCap.PolygonOffsetFill);
        // Pulls the shapes towards the eye, or they would fight with their own surfaces in the
        // depth.
        gl.PolygonOffset(-2f, -40f);
        frame.Drawer.DrawFlat(frame.Seen.Outlined);
        frame.Drawer.DrawFlat(frame.Seen.Silhouettes);
        gl.DepthMask(true);
        gl.Disable(EnableCap.PolygonOffsetFill);
        _shapes.Color!.Bind(TextureUnits.LightMask);
        frame.Canvas.Bind();
    }

    public override void Dispose() => _shapes.Dispose();

    private static void DrawThroughEverything(Frame frame)
    {
        var gl = frame.Device.GL;
        gl.Disable(EnableCap.DepthTest);
        gl.ColorMask(true, false, false, false);
        frame.Drawer.DrawFlat(frame.Seen.Silhouettes);
        gl.ColorMask(true, true, true, true);
        gl.Enable(EnableCap.DepthTest);
    }
}
