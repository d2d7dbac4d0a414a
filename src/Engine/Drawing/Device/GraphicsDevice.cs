using System.Collections.Concurrent;
using System.Runtime;
using Quorrin.Maths;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// The OpenGL 3.3 context that everything is drawn with. Whoever makes the window makes the context current and hands over the look-up of
/// its functions. Without a device nothing is drawn and everything else goes on as usual.
/// The quality level begins with what the machine can do.
/// </summary>
public sealed class GraphicsDevice : IDisposable
{
    private readonly RendererCache _renderers;
    private readonly PlainRenderer _plain;
    private readonly ConcurrentQueue<(GpuKind Kind, uint Id)> _unused = new();

    /// <summary>The device of this run; null on machines without a window.</summary>
    public static GraphicsDevice? Current { get; internal set; }

    public string Name { get; }

    /// <summary>Drawing is done by the processor, which can do far less of it. Tests set it to try both sides of the shaders.</summary>
    public bool IsSoftware { get; set; }

    /// <summary>Skinning happens in the shaders. Without a GPU it is quicker to do it once than in every pass.</summary>
    public bool SkinsOnGpu { get; set; }

    /// <summary>Size of the window's picture in pixels.</summary>
    public int ScreenWidth { get; private set; }
    public int ScreenHeight { get; private set; }

    /// <summary>Compiles shaders ahead.</summary>
    public ShaderWarmUp WarmUp { get; }

    /// <summary>Null with a graphics card, which finishes pictures by itself.</summary>
    internal Presenter? Presenter { get; set; }

    internal GL GL { get; }
    internal ShaderLibrary Shaders { get; }
    internal FullScreen FullScreen { get; }

    public GraphicsDevice(Func<string, nint> findFunction, int screenWidth, int screenHeight) : this(GL.GetApi(findFunction))
    {
        if (Current != null) throw new InvalidOperationException("There is a graphics device already; dispose it before making another.");

        ScreenWidth = screenWidth;
        ScreenHeight = screenHeight;
        Cameras.Quality = IsSoftware ? Quality.Low() : Quality.Ultra();
        Current = this;
    }

    /// <summary>For another thread, on which a context of its own is current.</summary>
    internal GraphicsDevice(GraphicsDevice first) : this(first.GL) => SkinsOnGpu = first.SkinsOnGpu;

    private GraphicsDevice(GL gl)
    {
        GL = gl;
        Name = GL.GetStringS(StringName.Renderer) ?? "unknown";
        IsSoftware = IsSoftwareName(Name);
        SkinsOnGpu = !IsSoftware;
        WarmUp = new ShaderWarmUp(this);
        Shaders = new ShaderLibrary(this);
        FullScreen = new FullScreen(this);
        _renderers = new RendererCache(this);
        _plain = new PlainRenderer(this);
        ResetState();
    }

    /// <summary>
    /// Frees at once what pictures of the last size were drawn into: while somebody drags the window's border, each has another size.
    /// </summary>
    public void SetScreenSize(int width, int height)
    {
        _renderers.Forget(ScreenWidth, ScreenHeight);
        FreeQueued();
        ScreenWidth = width;
        ScreenHeight = height;
    }

    /// <summary>Draws a picture of the scenery into a target, or on the window when it is null.</summary>
    public void Draw(Scenery scenery, Quality quality, in Viewpoint view, float seconds, RenderTarget? target = null)
    {
        var (width, height) = target == null ? (ScreenWidth, ScreenHeight) : (target.Width, target.Height);
        _renderers.Get(width, height).Draw(scenery, quality, view, seconds, target);
    }

    /// <summary>Draws textures and tints as they are, on a background, for canvases that are read back or shown by materials.</summary>
    public void DrawPlain(Scenery scenery, in Viewpoint view, Color background, RenderTarget? target)
    {
        Bind(target);
        _plain.Draw(scenery, view, background);
    }

    /// <summary>Runs the shader of a <see cref="MaterialKind.Effect"/> material over a whole target.</summary>
    public void Fill(RenderTarget target, Material effect)
    {
        Bind(target);
        _plain.Fill(effect);
    }

    public void ClearWindow()
    {
        Bind(null);
        GL.ClearColor(0, 0, 0, 1);
        GL.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>Waits until everything is drawn; for measuring only.</summary>
    public void Finish() => GL.Finish();

    /// <summary>Triangles of solid things in the last picture of this size.</summary>
    public int TrianglesOf(int width, int height) => _renderers.Get(width, height).Triangles;

    /// <summary>Shows on the window what was drawn there.</summary>
    internal void ShowPicture()
    {
        if (Presenter == null) Window.Swap();
        else Presenter.Finish(showsAtOnce: Scenes.IsChanging);
    }

    /// <summary>Ends a picture: frees what nobody needs any more.</summary>
    public void EndFrame()
    {
        _renderers.ForgetUnused();
        FreeQueued();
    }

    /// <summary>Sets every switch of OpenGL that we rely on. Call it after anybody else drew on the same context.</summary>
    public void ResetState()
    {
        GL.BindVertexArray(0);
        GL.UseProgram(0);
        GL.FrontFace(FrontFaceDirection.CW);
        GL.CullFace(TriangleFace.Back);
        GL.DepthFunc(DepthFunction.Lequal);
        GL.BlendEquation(BlendEquationModeEXT.FuncAdd);
        GL.ColorMask(true, true, true, true);
        GL.DepthMask(true);
        GL.StencilMask(0xff);
        GL.Enable(EnableCap.CullFace);
        GL.Enable(EnableCap.DepthTest);
        GL.Disable(EnableCap.Blend);
        GL.Disable(EnableCap.ScissorTest);
        GL.Disable(EnableCap.StencilTest);
        GL.Disable(EnableCap.Dither);
        GL.Disable(EnableCap.FramebufferSrgb);
        GL.Disable(EnableCap.PolygonOffsetFill);
        GL.Enable(EnableCap.Multisample);
        GL.PixelStore(PixelStoreParameter.PackAlignment, 4);
        GL.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        GL.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        GL.PixelStore(PixelStoreParameter.UnpackSkipPixels, 0);
        GL.PixelStore(PixelStoreParameter.UnpackSkipRows, 0);
        for (var unit = 0u; unit < TextureUnits.Count; unit++) GL.BindSampler(unit, 0);
    }

    /// <summary>Frees at once what its pictures were drawn into.</summary>
    internal void FreeTargets()
    {
        _renderers.ForgetAll();
        FreeQueued();
    }

    /// <summary>Frees what nothing refers to any more. Scene loads call it; it takes a few milliseconds.</summary>
    public void FreeUnused()
    {
        _renderers.ForgetAll();

        // Else the gaps that the old scene leaves between large arrays would stay.
        GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
        GC.Collect();
        GC.WaitForPendingFinalizers();
        FreeQueued();
        MemoryWatch.OnSceneLoaded();
        Task.Run(Heap.TrimNative);
    }

    public void Dispose()
    {
        WarmUp.Dispose();
        FreeQueued();
        GL.Dispose();
        if (Current == this) Current = null;
    }

    internal uint Create(GpuKind kind) => kind switch
    {
        GpuKind.Texture => GL.GenTexture(),
        GpuKind.Buffer => GL.GenBuffer(),
        GpuKind.VertexArray => GL.GenVertexArray(),
        GpuKind.Framebuffer => GL.GenFramebuffer(),
        GpuKind.Renderbuffer => GL.GenRenderbuffer(),
        GpuKind.Sampler => GL.GenSampler(),
        _ => GL.CreateProgram(),
    };

    /// <summary>May be called from any thread.</summary>
    internal void FreeLater(GpuKind kind, uint id) => _unused.Enqueue((kind, id));

    internal void FreeQueued()
    {
        while (_unused.TryDequeue(out var unused)) Free(unused.Kind, unused.Id);
    }

    /// <summary>To draw on a target, or on the window when it is null.</summary>
    internal void Bind(RenderTarget? target)
    {
        if (target != null)
        {
            target.FramebufferOn(this).Bind();
            return;
        }
        Presenter?.Open();
        GL.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        GL.Viewport(0, 0, (uint)ScreenWidth, (uint)ScreenHeight);
    }

    private void Free(GpuKind kind, uint id)
    {
        switch (kind)
        {
            case GpuKind.Texture: GL.DeleteTexture(id); break;
            case GpuKind.Buffer: GL.DeleteBuffer(id); break;
            case GpuKind.VertexArray: GL.DeleteVertexArray(id); break;
            case GpuKind.Framebuffer: GL.DeleteFramebuffer(id); break;
            case GpuKind.Renderbuffer: GL.DeleteRenderbuffer(id); break;
            case GpuKind.Sampler: GL.DeleteSampler(id); break;
            case GpuKind.Program: GL.DeleteProgram(id); break;
        }
    }

    private static bool IsSoftwareName(string name) =>
        name.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase)
        || name.Contains("softpipe", StringComparison.OrdinalIgnoreCase)
        || name.Contains("software", StringComparison.OrdinalIgnoreCase)
        || name.Contains("SwiftShader", StringComparison.OrdinalIgnoreCase)
        || name.Contains("Basic Render", StringComparison.OrdinalIgnoreCase);
}
