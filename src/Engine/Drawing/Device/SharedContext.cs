using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine.Drawing;

/// <summary>A second OpenGL context, for another thread. It knows the shaders, textures and buffers of the first one.</summary>
internal sealed unsafe class SharedContext : IDisposable
{
    // Some systems let a window be drawn on by one thread only, so it has one of its own, which nobody sees.
    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _context;

    private SharedContext(SDL_Window* window, SDL_GLContextState* context)
    {
        _window = window;
        _context = context;
    }

    /// <summary>Shares with the context of this thread, which stays current. Null where the driver refuses.</summary>
    public static SharedContext? TryMake()
    {
        var firstWindow = SDL_GL_GetCurrentWindow();
        var first = SDL_GL_GetCurrentContext();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
        var window = SDL_CreateWindow("", 16, 16, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        var context = window == null ? null : SDL_GL_CreateContext(window);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
        SDL_GL_MakeCurrent(firstWindow, first);

        if (context != null) return new SharedContext(window, context);
        if (window != null) SDL_DestroyWindow(window);
        return null;
    }

    /// <summary>On the thread that calls it.</summary>
    public bool TryUse() => SDL_GL_MakeCurrent(_window, _context);

    /// <summary>Another thread may use it afterwards.</summary>
    public void Release() => SDL_GL_MakeCurrent(_window, null);

    public void Dispose()
    {
        SDL_GL_DestroyContext(_context);
        SDL_DestroyWindow(_window);
    }
}
