using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;
using Silk.NET.OpenGL;

namespace Quorrin.Bench;

/// <summary>
/// Tells what a camera's picture shows at each pixel: everything is drawn once more, each thing in a flat colour of its own, without light,
/// haze or smooth edges. Beside its colour, every pixel keeps the place in the world that it shows.
/// </summary>
internal sealed unsafe class FlatPicture : IDisposable
{
    private const string VertexCode = """
        #version 330 core
        layout(location = 0) in vec3 point;
        uniform mat4 toWorld;
        uniform mat4 toPicture;
        out vec3 place;

        void main()
        {
            vec4 world = toWorld * vec4(point, 1.0);
            place = world.xyz;
            gl_Position = toPicture * world;
        }
        """;

    private const string FragmentCode = """
        #version 330 core
        in vec3 place;
        uniform float color;
        out vec4 result;

        void main()
        {
            result = vec4(place, color);
        }
        """;

    private readonly GL _gl;
    private readonly uint _program, _framebuffer;
    private readonly int _toWorld, _toPicture, _color;
    private readonly Dictionary<Vector3[], Buffers> _buffers = [];
    private readonly List<Shown> _shown = [];
    private readonly Vector4[] _pixels;
    private Matrix4x4 _lens;

    public int Width { get; }
    public int Height { get; }

    /// <summary>The context of a window has to be current.</summary>
    public FlatPicture(int width, int height)
    {
        Width = width;
        Height = height;
        _pixels = new Vector4[width * height];
        _gl = GL.GetApi(Window.GetGLFunction);
        _program = Link();
        _toWorld = _gl.GetUniformLocation(_program, "toWorld");
        _toPicture = _gl.GetUniformLocation(_program, "toPicture");
        _color = _gl.GetUniformLocation(_program, "color");
        _framebuffer = _gl.GenFramebuffer();
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        Attach(FramebufferAttachment.ColorAttachment0, InternalFormat.Rgba32f);
        Attach(FramebufferAttachment.DepthAttachment, InternalFormat.DepthComponent32f);
    }

    /// <summary>What is seen at a pixel, counted from the bottom left; null for the sky.</summary>
    public Shown? this[int x, int y] => x < 0 || y < 0 || x >= Width || y >= Height ? null : At(_pixels[y * Width + x]);

    /// <summary>The point in the world that a pixel shows.</summary>
    public Vector3 PlaceAt(int x, int y) => _pixels[y * Width + x].AsVector3();

    /// <param name="camera">Its picture has to fill this size.</param>
    /// <param name="isWanted">What is drawn of all that stands in the scene.</param>
    public void Draw(Camera camera, Func<Shown, bool> isWanted)
    {
        _shown.Clear();
        _lens = new Viewpoint { Eye = camera.Position, Turn = camera.Rotation }.View * camera.Projection;
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        _gl.Viewport(0, 0, (uint)Width, (uint)Height);
        _gl.ClearColor(0, 0, 0, 0);
        _gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        _gl.UseProgram(_program);
        Set(_toPicture, _lens);

        // Where things look smaller, their far models are taken earlier.
        var distanceScale = Cameras.Quality.FarModelBias / (camera.Projection.M22 * MathF.Tan(19 * Angles.ToRadians));
        foreach (var renderer in Find.All<Renderer>().Concat(FindSleeping()))
        {
            if (!renderer.Enabled || renderer.Opacity <= 0 || !IsInView(renderer.Bounds)) continue;

            Draw(renderer, camera.Position, distanceScale, isWanted);
        }
        foreach (var water in Find.All<WaterRenderer>())
            if (water.Water is { } surface) Draw(new Shown(water), surface.Mesh, surface.Mesh.Points, Matrix4x4.Identity, isWanted);

        fixed (Vector4* pixels = _pixels)
            _gl.ReadPixels(0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.Float, pixels);
        GraphicsDevice.Current!.ResetState();
    }

    /// <summary>For people: everything in a colour of its own, with the ground in greys.</summary>
    public Picture ToPicture()
    {
        var picture = new Picture(Width, Height);
        for (var i = 0; i < _pixels.Length; i++)
        {
            var shown = At(_pixels[i]);
            var color = shown == null ? 0x402010u : 0x909090u;
            if (shown?.Thing is { } thing) color = (uint)thing.GetHashCode() * 2654435761u | 0x404040u;
            picture.Pixels[i] = color | 0xff000000u;
        }
        return picture;
    }

    public void Dispose()
    {
        foreach (var buffers in _buffers.Values) buffers.Free(_gl);
        _gl.DeleteFramebuffer(_framebuffer);
        _gl.DeleteProgram(_program);
    }

    private Shown? At(Vector4 pixel) => pixel.W < 1 ? null : _shown[(int)pixel.W - 1];

    // Far away, chunks are switched off, and only their looks stand in the picture.
    private static IEnumerable<Renderer> FindSleeping() => MakeGrid.current.IsAlive(out var grid)
        ? grid.Placed.Standing.Where(placed => !placed.Object.IsActiveInHierarchy).SelectMany(placed => placed.look.GetAllBelow<Renderer>())
        : [];

    private void Draw(Renderer renderer, Vector3 eye, float distanceScale, Func<Shown, bool> isWanted)
    {
        var mesh = renderer switch
        {
            MeshRenderer stiff => stiff.Mesh,
            SkinnedRenderer skinned => skinned.Mesh,
            _ => null,
        };
        if (mesh == null) return;

        var distance = Vector3.Distance(eye, renderer.Bounds.Center) * distanceScale;
        if (distance > mesh.GoneFrom) return;
        if (distance > mesh.FarFrom && mesh.FarMesh != null) mesh = mesh.FarMesh;

        var shown = new Shown(renderer);
        if (renderer is SkinnedRenderer posed && mesh.Skin != null) Draw(shown, mesh, Pose(posed, mesh), Matrix4x4.Identity, isWanted);
        else Draw(shown, mesh, mesh.Points, renderer.Transform.WorldMatrix, isWanted);
    }

    private void Draw(Shown shown, Mesh mesh, Vector3[] points, in Matrix4x4 toWorld, Func<Shown, bool> isWanted)
    {
        if (mesh.Indices.Length == 0 || !isWanted(shown)) return;

        _shown.Add(shown);
        Set(_toWorld, toWorld);
        _gl.Uniform1(_color, (float)_shown.Count);
        var isPosed = points != mesh.Points;
        if (isPosed || !_buffers.TryGetValue(points, out var buffers)) buffers = new Buffers(_gl, points, mesh.Indices);
        buffers.Draw(_gl);
        if (isPosed) buffers.Free(_gl);
        else _buffers[points] = buffers;
    }

    private static Vector3[] Pose(SkinnedRenderer renderer, Mesh mesh)
    {
        var skin = mesh.Skin!;
        var bones = new Matrix4x4[skin.BindPoses.Length];
        for (var i = 0; i < bones.Length; i++)
            bones[i] = skin.BindPoses[i] * ((i < renderer.Bones.Count ? renderer.Bones[i] : null) ?? renderer.Transform).WorldMatrix;

        var points = new Vector3[mesh.Points.Length];
        for (var i = 0; i < points.Length; i++)
            for (var pull = 0; pull < 4; pull++)
                if (skin.Weights[i][pull] > 0)
                    points[i] += Vector3.Transform(mesh.Points[i], bones[skin.Bones[i] >> 8 * pull & 255]) * skin.Weights[i][pull];
        return points;
    }

    // False when all corners of a box lie beyond the same edge of the picture.
    private bool IsInView(Bounds box)
    {
        Span<int> outside = stackalloc int[5];
        for (var corner = 0; corner < 8; corner++)
        {
            var side = new Vector3(corner & 1, corner >> 1 & 1, corner >> 2 & 1);
            var point = box.Min + side * box.Size;
            var seen = Vector4.Transform(new Vector4(point, 1), _lens);
            if (seen.X < -seen.W) outside[0]++;
            if (seen.X > seen.W) outside[1]++;
            if (seen.Y < -seen.W) outside[2]++;
            if (seen.Y > seen.W) outside[3]++;
            if (seen.W < 0) outside[4]++;
        }
        return !outside.Contains(8);
    }

    private void Set(int uniform, Matrix4x4 matrix) => _gl.UniformMatrix4(uniform, 1, false, (float*)&matrix);

    private void Attach(FramebufferAttachment place, InternalFormat format)
    {
        var buffer = _gl.GenRenderbuffer();
        _gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        _gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, format, (uint)Width, (uint)Height);
        _gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
    }

    private uint Link()
    {
        var program = _gl.CreateProgram();
        foreach (var (type, code) in new[] { (ShaderType.VertexShader, VertexCode), (ShaderType.FragmentShader, FragmentCode) })
        {
            var shader = _gl.CreateShader(type);
            _gl.ShaderSource(shader, code);
            _gl.CompileShader(shader);
            _gl.AttachShader(program, shader);
        }

        _gl.LinkProgram(program);
        var isLinked = _gl.GetProgram(program, ProgramPropertyARB.LinkStatus) != 0;
        return isLinked ? program : throw new InvalidOperationException(_gl.GetProgramInfoLog(program));
    }

    private readonly record struct Buffers(uint VertexArray, uint Points, uint Indices, uint Count)
    {
        public Buffers(GL gl, Vector3[] points, int[] indices)
            : this(gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer(), (uint)indices.Length)
        {
            gl.BindVertexArray(VertexArray);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, Points);
            gl.BufferData<Vector3>(BufferTargetARB.ArrayBuffer, points, BufferUsageARB.StaticDraw);
            gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, Indices);
            gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, indices, BufferUsageARB.StaticDraw);
            gl.EnableVertexAttribArray(0);
            gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, 0, null);
        }

        public void Draw(GL gl)
        {
            gl.BindVertexArray(VertexArray);
            gl.DrawElements(PrimitiveType.Triangles, Count, DrawElementsType.UnsignedInt, null);
        }

        public void Free(GL gl)
        {
            gl.DeleteVertexArray(VertexArray);
            gl.DeleteBuffer(Points);
            gl.DeleteBuffer(Indices);
        }
    }
}

/// <summary>One part of the picture: a renderer, and the thing that it belongs to.</summary>
internal sealed class Shown(Component renderer)
{
    /// <summary>Null for ground, water, houses and all else that is only looked at.</summary>
    public Selectable? Thing { get; } = renderer.Object.GetAbove<Selectable>();

    /// <summary>The placed object of the island that it is a part of.</summary>
    public MapObjectControl? Placed { get; } = renderer.Object.GetAbove<MapObjectControl>();

    public SceneObject Root => renderer.Object.Root;
    public bool IsWater => renderer is WaterRenderer;
    public bool IsGround => !IsWater && renderer.Object.GetAbove<GroundView>() != null;

    /// <summary>See-through for a while, since it stands before the avatar or something of use.</summary>
    public bool IsFaded => renderer is Renderer { Opacity: < 1 } && (Thing == null || Thing.Object.Layer == Layers.Structure);

    /// <summary>Birds and butterflies that circle from a place that dice decide. Nobody clicks them.</summary>
    public bool IsCircling => renderer.Object.GetAbove<Circling>() != null;

    public string Name =>
        Thing != null ? Thing.Name
        : Placed != null ? Placed.Name : IsWater ? "water" : IsGround ? "ground" : renderer.Object.Root.Name;
}
