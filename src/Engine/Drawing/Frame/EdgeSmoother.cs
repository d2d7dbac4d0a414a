/*
 * Runs one full-screen shader over a finished picture and writes the result to a framebuffer given
 * by its number, where 0 is the window. Depth testing is switched on at the end, whatever it was
 * before.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Hides the steps of edges in a graded picture.</summary>
internal static class EdgeSmoother
{
    /// <param name="cover">Laid over it.</param>
    public static void Draw(GraphicsDevice device, GpuTexture graded, uint target, GpuTexture? cover = null)
    {
        device.GL.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        // The viewport follows the picture, so the target should have the same size.
        device.GL.Viewport(0, 0, (uint)graded.Width, (uint)graded.Height);
        device.GL.Disable(EnableCap.DepthTest);
        var program = device.Shaders.Effect("smooth-edges.frag", cover == null ? ShaderFeatures.None : ShaderFeatures.Covered);
        program.Use();
        program.Set("texel", new Vector2(1f / graded.Width, 1f / graded.Height));
        graded.Bind(TextureUnits.Source);
        cover?.Bind(TextureUnits.Second);
        device.FullScreen.Draw();
        device.GL.Enable(EnableCap.DepthTest);
    }
}
