using System.Numerics;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Grades a picture and hides the steps of its edges.</summary>
internal sealed class EdgeSmoother(GraphicsDevice device) : IDisposable
{
    private Framebuffer? _graded;

    public void Draw(in Grading grading, uint target)
    {
        if (_graded?.Width != grading.Width || _graded.Height != grading.Height)
        {
            _graded?.Dispose();
            _graded = new Framebuffer(device, new GpuTexture(device, grading.Width, grading.Height, Texels.Color));
        }
        grading.Draw(device, _graded.Id);

        Smooth(device, _graded.Color!, target);
    }

    /// <param name="cover">Laid over it.</param>
    public static void Smooth(GraphicsDevice device, GpuTexture graded, uint target, GpuTexture? cover = null)
    {
        device.GL.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        device.GL.Viewport(0, 0, (uint)graded.Width, (uint)graded.Height);
        var program = device.Shaders.Effect("smooth-edges.frag", cover == null ? ShaderFeatures.None : ShaderFeatures.Covered);
        program.Use();
        program.Set("texel", new Vector2(1f / graded.Width, 1f / graded.Height));
        graded.Bind(TextureUnits.Source);
        cover?.Bind(TextureUnits.Second);
        device.FullScreen.Draw();
    }

    public void Dispose() => _graded?.Dispose();
}
