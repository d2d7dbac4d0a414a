/*
 * Copies the whole struct into one uniform buffer and attaches it to the binding point that the
 * shaders share. Later changes to the numbers reach no shader until Set is called again.
 */
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Hands the frame's numbers to all shaders at once.</summary>
internal sealed unsafe class FrameBlock(GraphicsDevice device)
{
    private readonly GpuObject _buffer = new(device, GpuKind.Buffer);

    public void Set(in FrameUniforms numbers)
    {
        device.GL.BindBuffer(BufferTargetARB.UniformBuffer, _buffer.Id);
        fixed (FrameUniforms* data = &numbers)
            device.GL.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameUniforms), data, BufferUsageARB.StreamDraw);
        device.GL.BindBufferBase(BufferTargetARB.UniformBuffer, FrameUniforms.Binding, _buffer.Id);
    }
}
