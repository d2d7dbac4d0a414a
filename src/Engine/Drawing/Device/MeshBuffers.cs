using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// A mesh in the memory of the GPU. Points and normals lie apart from the colours, because those of people and animals change
/// every frame.
/// </summary>
internal sealed unsafe class MeshBuffers
{
    private const uint BytesPerPoint = 12;

    /// <summary>
    /// Where an array may begin in a buffer, if not at 0. Mesa makes any smaller place a part of the vertex shader and compiles that anew
    /// for each: for every small mesh, and for each of the first instances.
    /// </summary>
    public const int FirstPlace = 2048;

    private const int FirstInstanceSlot = 5, BonesSlot = 9, WeightsSlot = 10;

    private readonly GL _gl;
    private readonly GpuObject _layout, _shape, _colors, _spots, _indices;
    private GpuObject? _skin;
    private int _version = -1, _shapeVersion = -1, _indexCount;
    private bool _takesInstances;

    private MeshBuffers(GraphicsDevice device)
    {
        _gl = device.GL;
        _layout = new GpuObject(device, GpuKind.VertexArray);
        _shape = new GpuObject(device, GpuKind.Buffer);
        _colors = new GpuObject(device, GpuKind.Buffer);
        _spots = new GpuObject(device, GpuKind.Buffer);
        _indices = new GpuObject(device, GpuKind.Buffer);
    }

    /// <summary>The buffers of a mesh in its latest applied state.</summary>
    public static MeshBuffers Of(GraphicsDevice device, Mesh mesh)
    {
        var buffers = mesh.Buffers ??= new MeshBuffers(device);
        mesh.Skinning?.ApplySkinning(mesh);
        if (buffers._version != mesh.Version) buffers.UploadAll(device, mesh);
        else if (buffers._shapeVersion != mesh.ShapeVersion) buffers.UploadShape(mesh);
        return buffers;
    }

    /// <summary>The following parts are drawn for some of the instances in a buffer, which begin at <see cref="FirstPlace"/>.</summary>
    public void BeginInstances(uint instanceBuffer, int firstInstance)
    {
        _gl.BindVertexArray(_layout.Id);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, instanceBuffer);
        if (!_takesInstances) TakeInstances();
        for (var i = 0; i < 4; i++)
        {
            var place = FirstPlace + firstInstance * Instance.Size + i * 16;
            _gl.VertexAttribPointer((uint)(FirstInstanceSlot + i), 4, VertexAttribPointerType.Float, false, Instance.Size, (void*)place);
        }
    }

    /// <summary>Draws a part of the mesh once for each instance.</summary>
    public void Draw(MeshPart part, int count) =>
        _gl.DrawElementsInstanced(
            PrimitiveType.Triangles, (uint)part.Count, DrawElementsType.UnsignedInt, (void*)(part.Start * sizeof(int)), (uint)count);

    private void TakeInstances()
    {
        _takesInstances = true;
        for (var i = 0u; i < 4; i++)
        {
            _gl.EnableVertexAttribArray(FirstInstanceSlot + i);
            _gl.VertexAttribDivisor(FirstInstanceSlot + i, 1);
        }
    }

    /// <summary>Draws the whole mesh where its points are.</summary>
    public void DrawOnce()
    {
        _gl.BindVertexArray(_layout.Id);
        _gl.DrawElements(PrimitiveType.Triangles, (uint)_indexCount, DrawElementsType.UnsignedInt, null);
    }

    private void UploadAll(GraphicsDevice device, Mesh mesh)
    {
        _version = mesh.Version;
        _indexCount = mesh.Indices.Length;
        if (mesh.Normals.Length != mesh.Points.Length) mesh.ComputeNormals();

        _gl.BindVertexArray(_layout.Id);
        UploadShape(mesh);
        UploadColors(mesh);
        UploadTextureSpots(mesh);
        if (mesh.Skin != null) UploadSkin(_skin ??= new GpuObject(device, GpuKind.Buffer), mesh.Skin);
        _gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices.Id);
        Fill(BufferTargetARB.ElementArrayBuffer, mesh.Indices);
    }

    private void UploadShape(Mesh mesh)
    {
        _shapeVersion = mesh.ShapeVersion;
        var bytes = (nuint)(mesh.Points.Length * BytesPerPoint);
        var normalsAt = Math.Max(bytes, FirstPlace);

        _gl.BindVertexArray(_layout.Id);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _shape.Id);
        // Giving the buffer new memory spares us from waiting until the last frame has been drawn from the old one.
        _gl.BufferData(BufferTargetARB.ArrayBuffer, normalsAt + bytes, null, BufferUsageARB.StreamDraw);
        fixed (Vector3* points = mesh.Points) _gl.BufferSubData(BufferTargetARB.ArrayBuffer, 0, bytes, points);
        fixed (Vector3* normals = mesh.Normals) _gl.BufferSubData(BufferTargetARB.ArrayBuffer, (nint)normalsAt, bytes, normals);
        SetSlot(0, 3, VertexAttribPointerType.Float, BytesPerPoint, 0);
        SetSlot(1, 3, VertexAttribPointerType.Float, BytesPerPoint, (int)normalsAt);
    }

    private void UploadColors(Mesh mesh)
    {
        var pairs = new uint[mesh.Points.Length * 2];
        for (var i = 0; i < mesh.Points.Length; i++)
        {
            pairs[i * 2] = mesh.Colors.Length > 0 ? mesh.Colors[i] : uint.MaxValue;
            pairs[i * 2 + 1] = mesh.Surfaces.Length > 0 ? mesh.Surfaces[i] : 0;
        }
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _colors.Id);
        Fill(BufferTargetARB.ArrayBuffer, pairs);
        SetSlot(2, 4, VertexAttribPointerType.UnsignedByte, 8, 0);
        SetSlot(3, 4, VertexAttribPointerType.UnsignedByte, 8, 4);
    }

    private void UploadTextureSpots(Mesh mesh)
    {
        if (mesh.TextureSpots.Length == 0)
        {
            _gl.DisableVertexAttribArray(4);
            return;
        }
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _spots.Id);
        Fill(BufferTargetARB.ArrayBuffer, mesh.TextureSpots);
        SetSlot(4, 2, VertexAttribPointerType.Float, 8, 0);
    }

    private void UploadSkin(GpuObject buffer, Skin skin)
    {
        var weights = skin.Weights.Length * 16;
        var bones = skin.Bones.Length * 4;
        var bonesAt = Math.Max(weights, FirstPlace);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer.Id);
        _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(bonesAt + bones), null, BufferUsageARB.StaticDraw);
        fixed (Vector4* data = skin.Weights) _gl.BufferSubData(BufferTargetARB.ArrayBuffer, 0, (nuint)weights, data);
        fixed (uint* data = skin.Bones) _gl.BufferSubData(BufferTargetARB.ArrayBuffer, bonesAt, (nuint)bones, data);
        SetSlot(WeightsSlot, 4, VertexAttribPointerType.Float, 16, 0);
        SetSlot(BonesSlot, 4, VertexAttribPointerType.UnsignedByte, 4, bonesAt);
    }

    private void SetSlot(uint slot, int count, VertexAttribPointerType type, uint stride, int start)
    {
        _gl.EnableVertexAttribArray(slot);
        _gl.VertexAttribPointer(slot, count, type, type == VertexAttribPointerType.UnsignedByte, stride, (void*)start);
    }

    private void Fill<T>(BufferTargetARB target, T[] data) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(data.AsSpan());
        fixed (byte* start = bytes) _gl.BufferData(target, (nuint)bytes.Length, start, BufferUsageARB.StaticDraw);
    }
}
