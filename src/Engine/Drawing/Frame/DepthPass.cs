using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Draws depth alone: the light mask is made from it, and afterwards every pixel is coloured only once.</summary>
internal sealed class DepthPass : FramePass
{
    public override void Draw(Frame frame)
    {
        var gl = frame.Device.GL;
        gl.ColorMask(false, false, false, false);
        frame.Drawer.DrawDepth(frame.Seen.Solid);
        gl.ColorMask(true, true, true, true);

        if (frame.Canvas != frame.Light) frame.Canvas.CopyTo(frame.Light, ClearBufferMask.DepthBufferBit);
    }
}
