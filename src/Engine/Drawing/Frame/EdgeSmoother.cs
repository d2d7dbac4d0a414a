using System.Numerics;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Grades a picture and hides the steps of its edges.</summary>
internal sealed class EdgeSmoother(GraphicsDevice device) : IDisposable
{
    private Framebuffer? _graded;

    /// <param name="cover">Laid over it.</param>
    public void Draw(in Grading grading, uint target, GpuTexture? cover = null)
    {
        if (_graded?.Width != grading.Width || _graded.Height != grading.Height)
        {
            _graded?.Dispose();
            _graded = new Framebuffer(device, new GpuTexture(device, grading.Width, grading.Height, Texels.Color));
        }
        grading.Draw(device, _graded.Id);

        device.GL.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        var program = device.Shaders.Effect("smooth-edges.frag", cover == null ? ShaderFeatures.None : ShaderFeatures.Covered);
        program.Use();
        program.Set("texel", new Vector2(1f / grading.Width, 1f / grading.Height));
        _graded.Color!.Bind(TextureUnits.Source);
        cover?.Bind(TextureUnits.Second);
        device.FullScreen.Draw();
    }

    public void Dispose() => _graded?.Dispose();
}
