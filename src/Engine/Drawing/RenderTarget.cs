using Quorrin.Engine.Pictures;
using Silk.NET.OpenGL;
using Texture = Quorrin.Engine.Pictures.Texture;

namespace Quorrin.Engine.Drawing;

/// <summary>A picture that cameras draw into. Materials can show its texture, and its pixels can be read back.</summary>
public sealed class RenderTarget : IDisposable
{
    private Framebuffer? _framebuffer;

    /// <summary>How often pixels were read back in this run; each time waits for the GPU.</summary>
    public static int ReadCount { get; private set; }

    public int Width { get; }
    public int Height { get; }
    public Texture Texture { get; }

    public RenderTarget(int width, int height, string name = "")
    {
        Width = width;
        Height = height;
        Texture = new Texture(width, height) { Name = name };
    }

    /// <summary>The pixels as they were last drawn. Without a graphics device they are all clear.</summary>
    public unsafe Picture ReadPixels()
    {
        var picture = new Picture(Width, Height);
        if (GraphicsDevice.Current is not { } device) return picture;

        ReadCount++;
        FramebufferOn(device).Bind();
        fixed (byte* pixels = picture.Bytes)
            device.GL.ReadPixels(0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        return picture;
    }

    public void Dispose()
    {
        Texture.Dispose();
        _framebuffer?.Dispose();
        _framebuffer = null;
    }

    internal Framebuffer FramebufferOn(GraphicsDevice device)
    {
        if (Texture.IsDestroyed) throw new ObjectDisposedException($"Render target '{Texture.Name}'");
        if (_framebuffer != null) return _framebuffer;

        Texture.OnGpu = new GpuTexture(device, Width, Height, Texels.Color);
        return _framebuffer = new Framebuffer(device, Texture.OnGpu);
    }
}
