/*
 * Draws the solid pieces through a matrix that flips the world at the water's surface, and leaves
 * the picture on the Mirror unit. Draw works on a copy of the frame's numbers, so the frame keeps
 * its own. The uniform block and the drawer still hold the mirrored data afterwards, so both must
 * be filled again before the normal view is drawn.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Draws what the water mirrors: the scene upside down at half the size.</summary>
internal sealed class MirrorPass(GraphicsDevice device, int width, int height) : FramePass
{
    private readonly VisibleSet _mirrored = new();
    private readonly Framebuffer _target = new(device,
        new GpuTexture(device, width / 2, height / 2, Texels.Light),
        new GpuTexture(device, width / 2, height / 2, Texels.Depth, smooth: false));

    public override void Draw(Frame frame)
    {
        // Needs at least one water; the height of the first serves for the whole picture.
        var water = frame.Scenery.Waters[0].Height;
        // Height y becomes 2 * water - y: with water at 2, a point at 5 lands at -1.
        var mirror = Matrix4x4.CreateScale(1, -1, 1) * Matrix4x4.CreateTranslation(0, 2 * water, 0);
        var numbers = frame.Numbers;
        numbers.WorldToClip = mirror * frame.WorldToClip;
        numbers.EyeAndTime.Y = 2 * water - numbers.EyeAndTime.Y;
        numbers.Fog.W = water + 0.02f;

        Gather(frame, numbers.WorldToClip);
        frame.Block.Set(numbers);
        Draw(frame, device.GL);
        _target.Color!.Bind(TextureUnits.Mirror);
    }

    private void Gather(Frame frame, in Matrix4x4 worldToClip) => _mirrored.Gather(frame.Scenery, new CullingOptions
    {
        Frustum = new Frustum(worldToClip),
        LayerMask = frame.View.LayerMask,
        Eye = frame.View.Eye,
        DistanceScale = frame.DistanceScale,
        IsRough = true,
        FarModelsOnly = true,
    });

    private void Draw(Frame frame, GL gl)
    {
        _target.Bind();
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        // Flipping one axis reverses the winding of the triangles, so front and back swap until
        // this draw is done.
        gl.FrontFace(FrontFaceDirection.Ccw);
        gl.Enable(EnableCap.ClipDistance0);
        frame.Drawer.Upload(_mirrored);
        // The & binds before the |, so Lamps is all that is kept of the frame's features.
        frame.Drawer.DrawColor(_mirrored.Solid, frame.Features & ShaderFeatures.Lamps | ShaderFeatures.Mirrored);
        gl.Disable(EnableCap.ClipDistance0);
        gl.FrontFace(FrontFaceDirection.CW);
    }

    public override void Dispose() => _target.Dispose();
}
