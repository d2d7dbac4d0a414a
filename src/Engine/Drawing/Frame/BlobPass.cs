using System.Numerics;
using Quorrin.Maths;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Without the sun's shadows everything would seem to float, so things get a soft dark spot below them. It is laid on whatever the depth
/// picture holds there: on stairs, on a beach, on the ground below somebody who jumps.
/// </summary>
internal sealed class BlobPass : FramePass
{
    private readonly Mesh _box = new()
    {
        Points = [new(-1, 0, -1), new(1, 0, -1), new(1, 0, 1), new(-1, 0, 1), new(-1, 1, -1), new(1, 1, -1), new(1, 1, 1), new(-1, 1, 1)],

        // Facing inwards, so that it is still drawn when the camera is in it.
        Indices = [0, 2, 1, 0, 3, 2, 4, 5, 6, 4, 6, 7, 0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5, 2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7],
    };

    public override void Draw(Frame frame)
    {
        var gl = frame.Device.GL;
        frame.Light.Bind();
        frame.Light.Depth!.Bind(TextureUnits.Depths);
        gl.DepthMask(false);
        gl.Enable(EnableCap.Blend);
        gl.BlendFuncSeparate(BlendingFactor.Zero, BlendingFactor.SrcColor, BlendingFactor.Zero, BlendingFactor.One);

        // People and animals take none, or their toecaps and paws would count as ground.
        gl.Enable(EnableCap.StencilTest);
        gl.StencilFunc(StencilFunction.Equal, 0, 1);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Keep);

        var program = frame.Device.Shaders.Get("blob.vert", "blob.frag", frame.LensFeatures);
        program.Use();
        program.Set("isVeil", 0f);
        foreach (var call in frame.Seen.Solid) Draw(frame, program, call);

        // What is see-through for a while keeps a share of its spot, or that would vanish all at once.
        program.Set("isVeil", 1f);
        foreach (var call in frame.Seen.Blended)
            if (call.Batch.Kind.Material.IsVeil) Draw(frame, program, call);

        gl.Disable(EnableCap.StencilTest);
        gl.Disable(EnableCap.Blend);
        gl.DepthMask(true);
    }

    private void Draw(Frame frame, ShaderProgram program, in DrawCall call)
    {
        var kind = call.Batch.Kind;
        if (kind.Mesh.Footprint is not { } footprint || !kind.CastsShadows || kind.Part > 0) return;
        if (call.IsFading && call.Mesh != kind.Mesh) return;   // its near model has one already

        program.Set("foot", new Vector4(footprint.Center.X, footprint.Center.Z, footprint.Extents.X, footprint.Extents.Z));
        var hasFeet = kind.Mesh.Skinning != null;
        program.Set("hasFeet", hasFeet ? 1f : 0f);
        var isBall = IsBall(footprint);
        program.Set("isBall", isBall ? 1f : 0f);
        program.Set("heights", new Vector2(footprint.Max.Y, isBall || hasFeet ? 2f : 0.5f));
        frame.Drawer.DrawInstead(_box, call);
    }

    // Everything else has its origin at its foot.
    private static bool IsBall(in Bounds footprint) => footprint.Min.Y < -0.8f * footprint.Max.Y;
}
