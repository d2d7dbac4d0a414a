using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Draws lists of visible pieces and changes shaders and materials only where it must.</summary>
internal sealed unsafe class PieceDrawer(GraphicsDevice device)
{
    // Without a GPU the other cores begin to colour only what they have been handed, while this one prepares the rest.
    private const int TrianglesToHandOver = 30_000;

    private readonly GpuObject _instances = new(device, GpuKind.Buffer);
    private ShaderProgram? _program;
    private MaterialState? _material;
    private bool _isTwoSided;
    private List<MeshPart> _runs = [];

    public int Triangles { get; private set; }

    /// <summary>Hands over the instances that the following calls draw.</summary>
    public void Upload(VisibleSet set)
    {
        Triangles = 0;
        _runs = set.Runs;
        var bytes = (nuint)(set.Count * Instance.Size);
        device.GL.BindBuffer(BufferTargetARB.ArrayBuffer, _instances.Id);
        device.GL.BufferData(BufferTargetARB.ArrayBuffer, MeshBuffers.FirstPlace + bytes, null, BufferUsageARB.StreamDraw);
        fixed (Instance* data = set.Instances)
            device.GL.BufferSubData(BufferTargetARB.ArrayBuffer, MeshBuffers.FirstPlace, bytes, data);
    }

    public void DrawDepth(List<DrawCall> calls)
    {
        Begin();
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(calls))
        {
            var material = call.Batch.Kind.Material.State;
            Use(call, "surface.vert", "depth.frag", material.Features & (ShaderFeatures.Cutout | ShaderFeatures.Textured));
            Draw(call);
        }
        End();
    }

    /// <summary>Marks the pixels of people and animals in the stencil buffer.</summary>
    public void DrawColor(List<DrawCall> calls, ShaderFeatures features)
    {
        Begin();
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(calls))
            if (call.Mesh.Skinning == null) DrawColor(call, features);

        // Last, so that nothing else covers their marks.
        device.GL.Enable(EnableCap.StencilTest);
        device.GL.StencilFunc(StencilFunction.Always, 1, 1);
        device.GL.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(calls))
            if (call.Mesh.Skinning != null) DrawColor(call, features);

        device.GL.Disable(EnableCap.StencilTest);
        End();
    }

    public void DrawFlat(List<DrawCall> calls)
    {
        Begin();
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(calls))
        {
            Use(call, "surface.vert", "flat.frag", ShaderFeatures.None);
            Draw(call);
        }
        End();
    }

    /// <summary>Another mesh in the places of a call, with the shader that is in use.</summary>
    public void DrawInstead(Mesh mesh, in DrawCall call) => Draw(call with { Mesh = mesh, Runs = null });

    /// <summary>Blended pieces bring their own way of mixing, so they are drawn one by one.</summary>
    public void DrawBlended(List<DrawCall> calls, ShaderFeatures features)
    {
        var gl = device.GL;
        gl.Enable(EnableCap.Blend);
        Begin();
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(calls))
        {
            var material = call.Batch.Kind.Material.State;
            if ((material.Features & ShaderFeatures.Preview) != 0 || call.Batch.Kind.Material.IsVeil) DrawDepthOf(call);

            gl.BlendFuncSeparate(material.Source, material.Target, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
            gl.DepthMask(material.WritesDepth);
            DrawColor(call, features);
        }
        End();
        gl.DepthMask(true);
        gl.Disable(EnableCap.Blend);
    }

    /// <summary>Colours mix as usual; alpha adds up, so that paint on a clear ground stays visible.</summary>
    public void DrawPlain(List<DrawCall> calls)
    {
        Begin();
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(calls))
        {
            var material = call.Batch.Kind.Material.State;
            if (material.IsBlended) device.GL.Enable(EnableCap.Blend);
            else device.GL.Disable(EnableCap.Blend);

            device.GL.BlendFuncSeparate(material.Source, material.Target, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
            Use(call, "surface.vert", "plain.frag", material.Features & ShaderFeatures.Textured);
            Draw(call);
        }
        End();
        device.GL.Disable(EnableCap.Blend);
    }

    // Without its own depth first, a house seen through would show all its inner walls.
    private void DrawDepthOf(in DrawCall call)
    {
        device.GL.DepthMask(true);
        device.GL.ColorMask(false, false, false, false);
        Use(call, "surface.vert", "depth.frag", ShaderFeatures.None);
        Draw(call);
        device.GL.ColorMask(true, true, true, true);
    }

    private void DrawColor(in DrawCall call, ShaderFeatures features)
    {
        var material = call.Batch.Kind.Material.State;
        // The mask belongs to what is solid; what is seen through would take the shadows behind it.
        if (!call.Batch.Kind.ReceivesShadows || material.IsBlended) features &= ~(ShaderFeatures.Masked | ShaderFeatures.Samples);

        if (IsQuick(material, features)) Use(call, "quick.vert", "quick.frag", features);
        else Use(call, "surface.vert", "surface.frag", features | material.Features);
        Draw(call);
    }

    // Rich light and everything that a material can add need to be worked out for each pixel.
    private static bool IsQuick(MaterialState material, ShaderFeatures features) =>
        material.Features == ShaderFeatures.None
        && (features & ~(ShaderFeatures.Masked | ShaderFeatures.Lamps | ShaderFeatures.Wet))
            is ShaderFeatures.Split or ShaderFeatures.Joined;

    private void Begin()
    {
        _program = null;
        _material = null;
    }

    private void End()
    {
        if (_isTwoSided) device.GL.Enable(EnableCap.CullFace);
        _isTwoSided = false;
    }

    private void Use(in DrawCall call, string vertex, string fragment, ShaderFeatures features)
    {
        var material = call.Batch.Kind.Material.State;
        if (call.Mesh.Sways) features |= ShaderFeatures.Windy;
        if (GpuSkinningOf(call) != null) features |= ShaderFeatures.Skinned;
        var program = device.Shaders.Get(vertex, fragment, call.IsFading ? features | ShaderFeatures.Fading : features);
        if (program == _program && material == _material) return;

        // Compiled along with the usual one, or the first tree that fades would hold up a frame.
        if (call.Mesh.FarMesh != null && !call.IsFading) device.Shaders.Get(vertex, fragment, features | ShaderFeatures.Fading);
        if (program != _program) program.Use();
        _program = program;
        _material = material;
        SetSides(material.Kind == MaterialKind.Picture);
        material.Apply(device, program);
    }

    private Skinning? GpuSkinningOf(in DrawCall call) =>
        call.Mesh.Skinning is { } skinning && skinning.IsForShaders(device) ? skinning : null;

    private void SetSides(bool two)
    {
        if (two == _isTwoSided) return;

        _isTwoSided = two;
        if (two) device.GL.Disable(EnableCap.CullFace);
        else device.GL.Enable(EnableCap.CullFace);
    }

    private void Draw(in DrawCall call)
    {
        var skinning = GpuSkinningOf(call);
        if (skinning != null) _program!.Set("bones", skinning.Matrices);

        var buffers = MeshBuffers.Of(device, skinning?.Rest ?? call.Mesh);
        buffers.BeginInstances(_instances.Id, call.First);
        if (call.Runs is { } seen)
            foreach (var run in CollectionsMarshal.AsSpan(_runs).Slice(seen.Start, seen.Count)) Draw(buffers, run, call.Count);
        else if (call.Mesh.Runs is { } runs)
            foreach (var run in runs) Draw(buffers, run.Triangles, call.Count);
        else
            Draw(buffers, call.Mesh.GetPart(Math.Min(call.Batch.Kind.Part, call.Mesh.PartCount - 1)), call.Count);
    }

    private void Draw(MeshBuffers buffers, MeshPart part, int count)
    {
        buffers.Draw(part, count);
        var handedOver = Triangles / TrianglesToHandOver;
        Triangles += part.Count / 3 * count;
        if (device.IsSoftware && Triangles / TrianglesToHandOver > handedOver) device.GL.Flush();
    }
}
