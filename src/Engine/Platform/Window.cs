using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>The numbers are stored and shown as list places.</summary>
public enum WindowMode { ExclusiveFullScreen = 0, FullScreenWindow = 1, Maximised = 2, Windowed = 3 }

public readonly record struct Resolution(int Width, int Height, float RefreshRate);

/// <summary>
/// The window of the game with its OpenGL 3.3 context, which is current on the main thread. Without a window everything here still answers,
/// so that servers and tests need no special cases.
/// </summary>
public static unsafe class Window
{
    // Below this the interface cannot be read. Only "--size", or a smaller screen, may ask for less.
    private const int SmallestWidth = 1280;
    private const int SmallestHeight = 720;

    private static SDL_GLContextState* s_context;
    private static WindowMode s_mode = WindowMode.Windowed;
    private static Vector2 s_size = new(1920, 1080);
    private static string s_title = "";
    private static bool s_hasVSync;

    static Window() => Statics.OnReset(() =>
    {
        SizeChanged.Clear();
        if (!IsOpen) s_size = new(1920, 1080);
    });

    internal static SDL_Window* Handle { get; private set; }

    /// <summary>False on servers and in tests.</summary>
    public static bool IsOpen => Handle != null;

    /// <summary>In pixels. Without a window it is 1920 x 1080, and tests may set another size.</summary>
    public static Vector2 Size
    {
        get => s_size;
        set
        {
            if (IsOpen) throw new InvalidOperationException("An open window changes its size with SetSize.");
            Note(value);
        }
    }

    /// <summary>In its frame and in the list of open windows.</summary>
    public static string Title
    {
        get => s_title;
        set
        {
            s_title = value;
            if (IsOpen) SDL_SetWindowTitle(Handle, value);
        }
    }

    public static int Width => (int)s_size.X;
    public static int Height => (int)s_size.Y;

    /// <summary>Pixels for each unit in which the system places mouse and text.</summary>
    internal static float PixelDensity => IsOpen ? SDL_GetWindowPixelDensity(Handle) : 1;

    public static Signal SizeChanged { get; } = new();

    /// <summary>What the screen can show, as the system lists it; sizes repeat with other refresh rates.</summary>
    public static IReadOnlyList<Resolution> Resolutions
    {
        get
        {
            if (!IsOpen) return [new Resolution(Width, Height, 60)];

            using var modes = SDL_GetFullscreenDisplayModes(SDL_GetDisplayForWindow(Handle));
            var found = new List<Resolution>();
            for (var i = 0; modes != null && i < modes.Count; i++) found.Add(new(modes[i].w, modes[i].h, modes[i].refresh_rate));
            return found.Count > 0 ? found : [new Resolution(Width, Height, 60)];
        }
    }

    public static WindowMode Mode
    {
        get => s_mode;
        set
        {
            s_mode = value;
            if (IsOpen) ApplyMode();
        }
    }

    /// <summary>Waits for the screen before it shows a frame. The game draws at most 60 frames a second in any case.</summary>
    public static bool HasVSync
    {
        get => s_hasVSync;
        set
        {
            s_hasVSync = value;
            if (IsOpen) SDL_GL_SetSwapInterval(value ? 1 : 0);
        }
    }

    /// <summary>Changes the size and keeps the mode.</summary>
    public static void SetSize(int width, int height)
    {
        if (!IsOpen)
        {
            Note(new(width, height));
            return;
        }

        if (s_mode == WindowMode.ExclusiveFullScreen) ChooseFullScreenMode(width, height);
        else if (s_mode == WindowMode.Windowed) SDL_SetWindowSize(Handle, width, height);
        SDL_SyncWindow(Handle);
        ReadSize();
    }

    /// <summary>The address of an OpenGL function, for whoever draws.</summary>
    public static nint GetGLFunction(string name) => SDL_GL_GetProcAddress(name);

    /// <summary>False when there is no screen or no OpenGL 3.3; <paramref name="problem"/> tells the player which.</summary>
    internal static bool TryOpen(string title, int width, int height, out string problem)
    {
        problem = "";
        SDL_SetHint(SDL_HINT_APP_NAME, title);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) return Fail("There is no screen to open a window on", out problem);

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);

        const SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        Handle = SDL_CreateWindow(title, width, height, flags);
        if (Handle == null) return Fail("The window does not open", out problem);

        s_title = title;
        SetSmallestSize(Math.Min(width, SmallestWidth), Math.Min(height, SmallestHeight));
        s_context = SDL_GL_CreateContext(Handle);
        if (s_context == null) return Fail("The graphics driver has no OpenGL 3.3", out problem);

        HasVSync = s_hasVSync;
        ApplyMode();
        ReadSize();
        Loop.Input.Add(WindowEvents.Pump);
        return true;
    }

    /// <summary>Some desktops leave it to the program to grow when they are set to 200 %. It grows as far as the screen has room.</summary>
    internal static void FollowDisplayScale()
    {
        const float mostOfScreen = 0.9f;
        var density = PixelDensity;
        SDL_Rect room;
        if (density <= 0 || !SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(Handle), &room)) return;

        var size = s_size / density;
        var scale = MathF.Min(SDL_GetWindowDisplayScale(Handle) / density, mostOfScreen * MathF.Min(room.w / size.X, room.h / size.Y));
        if (scale <= 1) return;

        SetSize((int)(size.X * scale), (int)(size.Y * scale));
        SDL_SetWindowPosition(Handle, room.x + (int)(room.w - size.X * scale) / 2, room.y + (int)(room.h - size.Y * scale) / 2);
    }

    /// <summary>Shows the picture that is finished.</summary>
    internal static void Swap()
    {
        if (IsOpen) SDL_GL_SwapWindow(Handle);
    }

    internal static void Close()
    {
        if (s_context != null) SDL_GL_DestroyContext(s_context);
        if (Handle != null) SDL_DestroyWindow(Handle);
        s_context = null;
        Handle = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    internal static void ReadSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(Handle, &width, &height);
        // A minimised window may say that it has no size; nobody wants to divide by it.
        if (width > 0 && height > 0) Note(new(width, height));
    }

    private static void SetSmallestSize(int width, int height)
    {
        const int titleBar = 40;
        SDL_Rect room;
        if (SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(Handle), &room))
            SDL_SetWindowMinimumSize(Handle, Math.Min(width, room.w), Math.Min(height, room.h - titleBar));
        else SDL_SetWindowMinimumSize(Handle, width, height);
    }

    private static void Note(Vector2 size)
    {
        if (size == s_size) return;

        s_size = size;
        SizeChanged.Raise();
    }

    private static void ApplyMode()
    {
        SDL_SetWindowFullscreenMode(Handle, null);
        if (s_mode == WindowMode.ExclusiveFullScreen) ChooseFullScreenMode(Width, Height);
        SDL_SetWindowFullscreen(Handle, s_mode <= WindowMode.FullScreenWindow);
        if (s_mode == WindowMode.Maximised) SDL_MaximizeWindow(Handle);
        else if (s_mode == WindowMode.Windowed) SDL_RestoreWindow(Handle);
        SDL_SyncWindow(Handle);
        ReadSize();
    }

    private static void ChooseFullScreenMode(int width, int height)
    {
        SDL_DisplayMode closest;
        if (SDL_GetClosestFullscreenDisplayMode(SDL_GetDisplayForWindow(Handle), width, height, 0, true, &closest))
            SDL_SetWindowFullscreenMode(Handle, &closest);
    }

    private static bool Fail(string what, out string problem)
    {
        problem = $"{what}: {SDL_GetError()}.";
        Close();
        return false;
    }
}
