namespace Quorrin.Engine.Drawing;

internal enum GpuKind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Sampler, Program }

/// <summary>
/// A number that stands for memory on the GPU. When nothing refers to it any more, the device frees that memory on the main
/// thread.
/// </summary>
internal sealed class GpuObject : IDisposable
{
    private readonly GraphicsDevice _device;
    private readonly GpuKind _kind;

    public uint Id { get; private set; }

    public GpuObject(GraphicsDevice device, GpuKind kind)
    {
        _device = device;
        _kind = kind;
        Id = device.Create(kind);
    }

    ~GpuObject() => Free();

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        if (Id != 0) _device.FreeLater(_kind, Id);
        Id = 0;
    }
}
