using System.Numerics;
using Quorrin.Maths;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Draws textures and tints exactly as they are, without light, depth or effects.
/// What is copied this way again and again stays the same to the last bit.
/// </summary>
internal sealed class PlainRenderer(GraphicsDevice device)
{
    private readonly VisibleSet _seen = new();
    private readonly PieceDrawer _drawer = new(device);
    private readonly FrameBlock _block = new(device);

    /// <summary>Draws into the framebuffer that is bound.</summary>
    public void Draw(Scenery scenery, in Viewpoint view, Color background)
    {
        var worldToClip = view.View * view.Projection;
        _seen.Gather(
            scenery,
            new CullingOptions { Frustum = new Frustum(worldToClip), LayerMask = view.LayerMask, Eye = view.Eye, DistanceScale = 1 });
        _block.Set(new FrameUniforms { WorldToClip = worldToClip, EyeAndTime = new Vector4(view.Eye, 0) });
        _drawer.Upload(_seen);

        device.GL.ClearColor(background.R, background.G, background.B, background.A);
        device.GL.Clear(ClearBufferMask.ColorBufferBit);
        device.GL.Disable(EnableCap.DepthTest);
        _drawer.DrawPlain(_seen.Solid);
        _drawer.DrawPlain(_seen.Blended);
        device.GL.Enable(EnableCap.DepthTest);
    }

    /// <summary>Runs a material's own shader for every pixel of the framebuffer that is bound.</summary>
    public void Fill(Material effect)
    {
        var program = device.Shaders.Custom(effect);
        program.Use();
        foreach (var (name, value) in effect.Numbers) program.SetAny(name, value);

        var unit = TextureUnits.MainTexture;
        foreach (var (name, texture) in effect.Textures)
        {
            if (texture == null || GpuTexture.Of(device, texture) is not { } onGpu) continue;

            program.Set(name, unit);
            onGpu.Bind(unit++);
        }
        device.GL.Disable(EnableCap.DepthTest);
        device.FullScreen.Draw();
        device.GL.Enable(EnableCap.DepthTest);
    }
}
