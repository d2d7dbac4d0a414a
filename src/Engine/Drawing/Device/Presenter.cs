using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Finishes pictures and shows them on the window, on a thread of its own. When the processor draws, each pass that reads the one before
/// has to wait for it; meanwhile the main thread can begin the next picture.
/// </summary>
internal sealed unsafe class Presenter : IDisposable
{
    private readonly GraphicsDevice _device;
    private readonly SharedContext _context;
    private readonly SDL_Window* _window = SDL_GL_GetCurrentWindow();
    private readonly Thread _thread;
    private readonly SemaphoreSlim _handed = new(0);
    private readonly ManualResetEventSlim _idle = new();
    private Framebuffer _cover;
    private Grading? _world;
    private GpuTexture? _over;
    private bool? _hasVSync;
    private bool _isUsable;
    private bool _isStopped;

    private Presenter(GraphicsDevice device, SharedContext context)
    {
        _device = device;
        _context = context;
        _cover = MakeCover();
        _thread = new Thread(ShowAll) { IsBackground = true, Name = "Window" };
    }

    /// <summary>
    /// What the main thread draws on in place of the window: the interface over the world of <see cref="Take"/>, or else everything. It
    /// waits until the last picture has been read.
    /// </summary>
    public uint Cover
    {
        get
        {
            Wait();
            if (_cover.Width == _device.ScreenWidth && _cover.Height == _device.ScreenHeight) return _cover.Id;

            _cover.Dispose();
            _cover = MakeCover();
            return _cover.Id;
        }
    }

    /// <summary>Null where the system lets only one thread draw on the window.</summary>
    public static Presenter? TryBegin(GraphicsDevice device)
    {
        if (!OperatingSystem.IsLinux() || SharedContext.TryMake() is not { } context) return null;

        var presenter = new Presenter(device, context);
        context.LendWindow();
        presenter._thread.Start();
        presenter.Wait();
        if (presenter._isUsable) return presenter;

        presenter.Dispose();
        return null;
    }

    /// <summary>The world of this picture, to be graded later. What is drawn from now on covers it.</summary>
    public void Take(in Grading world)
    {
        _device.GL.BindFramebuffer(FramebufferTarget.Framebuffer, Cover);
        _device.GL.ClearColor(0, 0, 0, 0);
        _device.GL.Clear(ClearBufferMask.ColorBufferBit);
        _world = world;
    }

    /// <summary>
    /// Lays a picture over the world of <see cref="Take"/> in place of the cover. To copy it there, the main thread would have to wait
    /// until it is painted.
    /// </summary>
    /// <returns>Whether there is such a world.</returns>
    public bool TryCover(GpuTexture picture)
    {
        if (_world == null) return false;

        _over = picture;
        return true;
    }

    /// <summary>Shows what was drawn as soon as it is finished.</summary>
    public void Show()
    {
        _device.GL.Flush();
        Wait();
        _idle.Reset();
        _handed.Release();
    }

    /// <summary>Until nothing reads the last picture any more.</summary>
    public void Wait() => _idle.Wait();

    public void Dispose()
    {
        Wait();
        _isStopped = true;
        _handed.Release();
        _thread.Join();
        SharedContext.TakeBack(_window);
        _context.Dispose();
        _cover.Dispose();
    }

    private Framebuffer MakeCover() => Framebuffer.LikeWindow(_device, _device.ScreenWidth, _device.ScreenHeight);

    private void ShowAll()
    {
        _isUsable = _context.TryUse(_window);
        _idle.Set();
        if (!_isUsable) return;

        var device = new GraphicsDevice(_device);
        var smoother = new EdgeSmoother(device);
        device.GL.Disable(EnableCap.DepthTest);
        for (_handed.Wait(); !_isStopped; _handed.Wait())
        {
            try
            {
                Show(device, smoother);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
            _world = null;
            _over = null;
            _idle.Set();
        }
        _context.Release();
    }

    private void Show(GraphicsDevice device, EdgeSmoother smoother)
    {
        if (_world is { } world) smoother.Draw(world, 0, _over ?? _cover.Color);
        else
        {
            device.GL.Viewport(0, 0, (uint)_cover.Width, (uint)_cover.Height);
            device.Shaders.Effect("copy.frag").Use();
            _cover.Color!.Bind(TextureUnits.Source);
            device.FullScreen.Draw();
        }
        if (_hasVSync != Window.HasVSync)
        {
            _hasVSync = Window.HasVSync;
            SDL_GL_SetSwapInterval(Window.HasVSync ? 1 : 0);
        }
        SDL_GL_SwapWindow(_window);
        device.FreeQueued();
    }
}
