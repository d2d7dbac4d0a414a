namespace Quorrin.Engine.Drawing;

/// <summary>Draws the pictures of all active cameras, once a frame.</summary>
public static class Cameras
{
    // Waves and wind repeat after this many seconds; larger numbers would make them jerk.
    private const double ClockSeconds = 7200;

    private static readonly List<Camera> s_active = Statics.List<Camera>();
    private static Quality s_quality = new();

    static Cameras()
    {
        Loop.Drawing.Add(DrawAll);
        Statics.OnReset(static () => IsCovered = false);
    }

    /// <summary>The interface hides the whole window, so the world is not drawn there.</summary>
    public static bool IsCovered { get; set; }

    /// <summary>The active camera that is marked as the main one, or null.</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in s_active)
                if (camera.IsMain) return camera;
            return null;
        }
    }

    /// <summary>What is drawn and what is left out; may be changed at any time.</summary>
    public static ref Quality Quality => ref s_quality;

    /// <summary>Before the first camera: canvases that stand in the world paint their textures here.</summary>
    public static Stage BeforeDrawing { get; } = new();

    /// <summary>When the window shows the finished picture of the world: the interface paints over it here, on the same context.</summary>
    public static Stage OverThePicture { get; } = new();

    private const float FadeSeconds = 0.3f;

    internal static void Add(Camera camera) => s_active.Add(camera);

    internal static void Remove(Camera camera) => s_active.Remove(camera);

    internal static void Draw(GraphicsDevice device, Camera camera, in Viewpoint view, RenderTarget? target)
    {
        if (camera.IsPlain)
        {
            device.DrawPlain(Scenery.Main, view, camera.Background, target);
            return;
        }

        device.Draw(Scenery.Main, QualityOf(camera), view, (float)(Time.Now % ClockSeconds), target);
    }

    internal static Quality QualityOf(Camera camera)
    {
        var quality = camera.OwnQuality ?? PostProcessing.Applied(s_quality);
        quality.HasShadows &= camera.HasShadows;
        quality.FarModelBias /= camera.Detail;
        return quality;
    }

    private static void DrawAll()
    {
        if (GraphicsDevice.Current is not { } device) return;

        if (!App.IsPaused) DrawAll(device);
        device.EndFrame();
    }

    private static void DrawAll(GraphicsDevice device)
    {
        Renderer.PlaceMoved();
        RunAndResetState(BeforeDrawing, device);
        s_active.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        var onWindow = IsCovered ? null : s_active.FindLast(static camera => camera.Target == null);
        foreach (var camera in s_active)
            if (camera.Target != null || camera == onWindow) Draw(device, camera);

        if (onWindow == null) device.ClearWindow();
        RunAndResetState(OverThePicture, device);
    }

    private static void Draw(GraphicsDevice device, Camera camera)
    {
        var aspect = camera.PixelWidth / (float)camera.PixelHeight;
        var view = camera.ViewFor(aspect, camera.LayerMask, camera.Target == null);
        if (camera.Target == null) view.FadeStep = Time.UnscaledDelta / FadeSeconds;
        Draw(device, camera, view, camera.Target);
    }

    // Whoever paints there leaves the context in a state of its own.
    private static void RunAndResetState(Stage stage, GraphicsDevice device)
    {
        stage.Run();
        device.ResetState();
    }
}
