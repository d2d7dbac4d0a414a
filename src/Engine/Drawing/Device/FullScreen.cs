using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Draws one triangle that covers the whole target; its corners come from the vertex number alone.</summary>
internal sealed class FullScreen(GraphicsDevice device)
{
    private readonly GpuObject _noVertices = new(device, GpuKind.VertexArray);

    /// <summary>Runs the program in use for every pixel of the bound target. Depth test and blending stay as the caller set them.</summary>
    public void Draw()
    {
        device.GL.BindVertexArray(_noVertices.Id);
        device.GL.Disable(EnableCap.CullFace);
        device.GL.DrawArrays(PrimitiveType.Triangles, 0, 3);
        device.GL.Enable(EnableCap.CullFace);
    }
}
