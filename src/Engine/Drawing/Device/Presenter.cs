using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Grades pictures and shows them on the window when the processor draws. Whoever reads what was drawn in the same context has to wait
/// until it is finished. So each of these steps has a context of its own, and a picture is shown when the next one has been drawn.
/// </summary>
/// <remarks>
/// All on the main thread: the driver looks through what other contexts draw without any lock, and crashed when another thread changed it
/// meanwhile.
/// </remarks>
internal sealed unsafe class Presenter : IDisposable
{
    private readonly GraphicsDevice _device, _grader, _finisher;
    private readonly SharedContext _forGrading, _forWindow;
    private readonly SDL_Window* _window = SDL_GL_GetCurrentWindow();
    private readonly SDL_GLContextState* _context = SDL_GL_GetCurrentContext();
    private Framebuffer _cover;
    private Framebuffer? _graded;
    private Grading? _world;
    private GpuTexture? _over;
    private bool? _hasVSync;
    private bool _hasPicture;

    private Presenter(GraphicsDevice device, SharedContext forGrading, SharedContext forWindow)
    {
        _device = device;
        _forGrading = forGrading;
        _forWindow = forWindow;
        _cover = MakeCover();
        _grader = DeviceOn(forGrading);
        _finisher = DeviceOn(forWindow);
        Return();
    }

    /// <summary>What to draw on in place of the window: the interface over the world of <see cref="Take"/>, or else everything.</summary>
    public uint Cover
    {
        get
        {
            if (_cover.Width == _device.ScreenWidth && _cover.Height == _device.ScreenHeight) return _cover.Id;

            _cover.Dispose();
            _cover = MakeCover();
            return _cover.Id;
        }
    }

    /// <summary>Null where the driver gives no further contexts.</summary>
    public static Presenter? TryBegin(GraphicsDevice device)
    {
        if (!OperatingSystem.IsLinux() || SharedContext.TryMake() is not { } forGrading) return null;
        if (SharedContext.TryMake() is { } forWindow) return new Presenter(device, forGrading, forWindow);

        forGrading.Dispose();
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
    /// Lays a picture over the world of <see cref="Take"/> in place of the cover. To copy it there, one would have to wait until it is
    /// painted.
    /// </summary>
    /// <returns>Whether there is such a world.</returns>
    public bool TryCover(GpuTexture picture)
    {
        if (_world == null) return false;

        _over = picture;
        return true;
    }

    /// <summary>Has what was drawn finished, and shows the picture before it.</summary>
    /// <param name="showsAtOnce">This one, too, though it has to be waited for.</param>
    public void Finish(bool showsAtOnce)
    {
        _device.GL.Flush();
        if (_world is { } world) Grade(world);
        ShowLast();
        if (_world == null) Copy();
        else EdgeSmoother.Smooth(_finisher, _graded!.Color!, 0, _over ?? _cover.Color);
        _finisher.GL.Flush();
        _finisher.FreeQueued();
        _hasPicture = true;
        _world = null;
        _over = null;
        if (showsAtOnce) ShowLast();
        Return();
    }

    public void Dispose()
    {
        SDL_GL_MakeCurrent(_window, _context);
        _forGrading.Dispose();
        _forWindow.Dispose();
        _cover.Dispose();
    }

    private void Grade(in Grading world)
    {
        _forGrading.TryUse();
        if (_graded?.Width != world.Width || _graded.Height != world.Height)
        {
            _graded?.Dispose();
            _graded = new Framebuffer(_grader, new GpuTexture(_grader, world.Width, world.Height, Texels.Color));
        }
        world.Draw(_grader, _graded.Id);
        _grader.GL.Flush();
        _grader.FreeQueued();
    }

    private void ShowLast()
    {
        _forWindow.TryUse(_window);
        if (_hasVSync != Window.HasVSync)
        {
            _hasVSync = Window.HasVSync;
            SDL_GL_SetSwapInterval(Window.HasVSync ? 1 : 0);
        }
        if (_hasPicture) SDL_GL_SwapWindow(_window);
        _hasPicture = false;
    }

    private void Copy()
    {
        _finisher.GL.Viewport(0, 0, (uint)_cover.Width, (uint)_cover.Height);
        _finisher.Shaders.Effect("copy.frag").Use();
        _cover.Color!.Bind(TextureUnits.Source);
        _finisher.FullScreen.Draw();
    }

    // The window belongs to the context that shows pictures there.
    private void Return() => _forWindow.TryLend(_context);

    private GraphicsDevice DeviceOn(SharedContext context)
    {
        context.TryUse();
        var device = new GraphicsDevice(_device);
        device.GL.Disable(EnableCap.DepthTest);
        return device;
    }

    private Framebuffer MakeCover() => Framebuffer.LikeWindow(_device, _device.ScreenWidth, _device.ScreenHeight);
}
