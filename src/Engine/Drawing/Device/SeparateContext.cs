using System.Runtime.InteropServices;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// An OpenGL context for another thread, without a window and on an EGL display of its own. All that it shares with the window's context is
/// the driver's cache on the disk.
/// </summary>
internal sealed unsafe partial class SeparateContext : IDisposable
{
    private const string Library = "libEGL.so.1";
    private const int SurfacelessPlatform = 0x31DD;
    private const int OpenGLApi = 0x30A2;

    // Version 3.3 with the core profile, the same as for the window.
    private static readonly int[] s_attributes = [0x3098, 3, 0x30FB, 3, 0x30FD, 1, 0x3038];

    private readonly nint _display;
    private readonly nint _context;

    private SeparateContext(nint display, nint context)
    {
        _display = display;
        _context = context;
    }

    /// <summary>Current on this thread until it is disposed there. Null where the system has none to give.</summary>
    public static SeparateContext? TryUse()
    {
        if (!NativeLibrary.TryLoad(Library, out _)) return null;

        var display = GetPlatformDisplay(SurfacelessPlatform, 0, 0);
        if (Initialize(display, 0, 0) == 0) return null;

        BindApi(OpenGLApi);
        var context = new SeparateContext(display, CreateContext(display, 0, 0, s_attributes));
        if (MakeCurrent(display, 0, 0, context._context) != 0) return context;

        context.Dispose();
        return null;
    }

    /// <summary>Frees everything that was made in it.</summary>
    public void Dispose()
    {
        MakeCurrent(_display, 0, 0, 0);
        DestroyContext(_display, _context);
        Terminate(_display);
    }

    [LibraryImport(Library, EntryPoint = "eglGetPlatformDisplay")]
    private static partial nint GetPlatformDisplay(int platform, nint native, nint attributes);

    [LibraryImport(Library, EntryPoint = "eglInitialize")]
    private static partial int Initialize(nint display, nint major, nint minor);

    [LibraryImport(Library, EntryPoint = "eglBindAPI")]
    private static partial int BindApi(int api);

    [LibraryImport(Library, EntryPoint = "eglCreateContext")]
    private static partial nint CreateContext(nint display, nint config, nint shared, int[] attributes);

    [LibraryImport(Library, EntryPoint = "eglMakeCurrent")]
    private static partial int MakeCurrent(nint display, nint draw, nint read, nint context);

    [LibraryImport(Library, EntryPoint = "eglDestroyContext")]
    private static partial int DestroyContext(nint display, nint context);

    [LibraryImport(Library, EntryPoint = "eglTerminate")]
    private static partial int Terminate(nint display);
}
