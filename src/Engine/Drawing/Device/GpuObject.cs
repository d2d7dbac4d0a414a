namespace Quorrin.Engine.Drawing;

internal enum GpuKind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Sampler, Program }

/// <summary>
/// A number that stands for memory on the GPU. When nothing refers to it any more, the device frees that memory on the main
/// thread.
/// </summary>
internal sealed class GpuObject : IDisposable
{
    private static int s_count;

    private readonly GraphicsDevice _device;
    private readonly GpuKind _kind;

    /// <summary>Of all that were made and not yet freed.</summary>
    public static int Count => s_count;

    public uint Id { get; private set; }

    public GpuObject(GraphicsDevice device, GpuKind kind)
    {
        _device = device;
        _kind = kind;
        Id = device.Create(kind);
        Interlocked.Increment(ref s_count);
    }

    ~GpuObject() => Free();

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        if (Id == 0) return;

        _device.FreeLater(_kind, Id);
        Interlocked.Decrement(ref s_count);
        Id = 0;
    }
}
