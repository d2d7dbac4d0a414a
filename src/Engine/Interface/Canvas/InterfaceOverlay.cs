using Quorrin.Engine.Drawing;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>
/// Lays the interface over the world. Skia paints it into a texture when something has changed; every other frame only copies the places
/// that are covered, or leaves that to <see cref="Presenter"/>.
/// </summary>
internal static class InterfaceOverlay
{
    private const uint Texture2D = 0x0DE1;
    private const uint Rgba8 = 0x8058;
    private const int StencilBits = 8;

    // Skia keeps the textures of closed windows for the next time: without these limits for ever, and up to 256 MB.
    private const long MostCachedBytes = 64 << 20;
    private const double UnusedSeconds = 20;

    private static readonly DirtyRegions s_covered = new(16);
    private static GraphicsDevice? s_device;
    private static GRContext? s_gpuContext;
    private static GpuTexture? s_texture;
    private static SKSurface? s_surface;
    private static double s_nextPurge;

    static InterfaceOverlay()
    {
        Cameras.OverThePicture.Add(Show);
        Statics.OnReset(End);
    }

    /// <summary>Called once so that the class paints from then on.</summary>
    public static void Begin() { }

    /// <summary>For textures of the world that widgets show; null without a window.</summary>
    public static GRContext? GpuContext => s_gpuContext;

    public static GRGlTextureInfo InfoOf(GpuTexture texture) => new(Texture2D, texture.Id, Rgba8);

    private static void Show()
    {
        if (GraphicsDevice.Current is not { } device || (Canvas.All.Count == 0 && !ScreenLabels.Any)) return;

        if (s_device != device || s_texture!.Width != Window.Width || s_texture.Height != Window.Height) Begin(device);
        var isAlone = WorldCanvases.FindSeen().Count == 0;
        if (!isAlone) PaintWorld(device);
        ScreenSurface.LayOut();
        if (ScreenSurface.IsStale(s_surface!)) Paint(device);
        if (!isAlone || device.Presenter?.TryCover(s_texture!) != true) Copy(device);
    }

    private static void PaintWorld(GraphicsDevice device)
    {
        device.Bind(null);
        s_gpuContext!.ResetContext();
        using var window = new GRBackendRenderTarget(
            Window.Width, Window.Height, 0, StencilBits, new GRGlFramebufferInfo(0, Rgba8));
        using var surface = SKSurface.Create(s_gpuContext, window, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        WorldCanvases.Paint(surface.Canvas);
        surface.Flush();
        s_gpuContext.Flush();
        device.ResetState();
    }

    private static void Paint(GraphicsDevice device)
    {
        s_gpuContext!.ResetContext();
        ScreenSurface.Update(s_surface!);
        s_surface!.Flush();
        s_gpuContext.Flush();
        PurgeCache();
        device.ResetState();
        ScreenSurface.FindCovered(s_covered);
    }

    private static void PurgeCache()
    {
        if (Time.UnscaledNow < s_nextPurge) return;

        s_nextPurge = Time.UnscaledNow + UnusedSeconds;
        s_gpuContext!.PurgeUnusedResources((long)(UnusedSeconds * 1000));
    }

    private static void Copy(GraphicsDevice device)
    {
        var gl = device.GL;
        device.Bind(null);
        gl.Disable(EnableCap.DepthTest);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        gl.Enable(EnableCap.ScissorTest);
        device.Shaders.Effect("copy.frag").Use();
        s_texture!.Bind(TextureUnits.Source);
        foreach (var place in s_covered.Damages)
        {
            gl.Scissor((int)place.X, (int)(s_texture.Height - place.Bottom), (uint)place.Width, (uint)place.Height);
            device.FullScreen.Draw();
        }
    }

    // Its textures belong to the OpenGL context, which ends after everything else.
    private static void End()
    {
        s_surface?.Dispose();
        s_texture?.Dispose();
        s_gpuContext?.Dispose();
        s_surface = null;
        s_texture = null;
        s_gpuContext = null;
        s_device = null;
        s_nextPurge = 0;
    }

    private static void Begin(GraphicsDevice device)
    {
        if (s_device != device) End();
        s_surface?.Dispose();
        s_texture?.Dispose();
        s_device = device;

        // Skia itself does not find OpenGL on Wayland. On X11 the look-up also finds functions that do not exist, and Skia would call them.
        s_gpuContext ??= GRContext.CreateGl(GRGlInterface.Create() ?? GRGlInterface.Create(Window.GetGLFunction));
        s_gpuContext!.SetResourceCacheLimit(MostCachedBytes);

        s_texture = new GpuTexture(device, Window.Width, Window.Height, Texels.Color, smooth: false);
        s_gpuContext!.ResetContext();
        using var backend = new GRBackendTexture(Window.Width, Window.Height, false, InfoOf(s_texture));
        s_surface = SKSurface.Create(s_gpuContext, backend, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }
}
