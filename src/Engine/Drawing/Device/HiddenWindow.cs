using System.Diagnostics.CodeAnalysis;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine.Drawing;

/// <summary>A window that nobody sees, for drawing where there is no game window: tests, measurements and the art workshop.</summary>
public sealed unsafe class HiddenWindow : IDisposable
{
    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _context;

    public GraphicsDevice Device { get; }

    private HiddenWindow(SDL_Window* window, SDL_GLContextState* context, int width, int height)
    {
        _window = window;
        _context = context;
        Device = new GraphicsDevice(name => SDL_GL_GetProcAddress(name), width, height);
    }

    /// <summary>False on a machine without any display; the reason is for people.</summary>
    public static bool TryOpen(int width, int height, [NotNullWhen(true)] out HiddenWindow? window, out string reason)
    {
        window = null;
        reason = "";
        Heap.KeepSmallBlocks();
        if (SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);

            var handle = SDL_CreateWindow("Quorrin", width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
            var context = handle == null ? null : SDL_GL_CreateContext(handle);
            if (context != null) window = new HiddenWindow(handle, context, width, height);
        }
        if (window == null) reason = $"There is no display to draw on: {SDL_GetError()}";
        return window != null;
    }

    /// <summary>Nothing is drawn until <see cref="MakeCurrent"/>, which another thread may call.</summary>
    public void ReleaseContext()
    {
        GraphicsDevice.Current = null;
        SDL_GL_MakeCurrent(_window, null);
    }

    public void MakeCurrent()
    {
        SDL_GL_MakeCurrent(_window, _context);
        GraphicsDevice.Current = Device;
    }

    public void Dispose()
    {
        Device.Dispose();
        SDL_GL_DestroyContext(_context);
        SDL_DestroyWindow(_window);
    }
}
