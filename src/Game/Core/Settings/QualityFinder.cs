using System.Diagnostics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>
/// At the very first start, stores the best graphics level that the graphics card draws quickly enough, measured on the sign-in scene.
/// </summary>
public class QualityFinder : Script
{
    private const double LongestMilliseconds = 8;
    private const int MeasuredPictures = 5;

    // Shaders are compiled for the first picture, and a graphics card at rest takes some more to speed up.
    private const int FirstPictures = 10;

    private static readonly string[] s_levels = ["Ultra", "High", "Medium"];

    /// <summary>The player has never had a level, and there is a graphics card to measure.</summary>
    public static bool IsWanted =>
        GraphicsDevice.Current is { IsSoftware: false } && Settings.GetText(SettingsController.QUALITY_LEVEL_PARAMETTER) == "";

    protected override void OnFirstFrame() => StartRoutine(FindLevel);

    /// <summary>The first level whose pictures take no longer than they may, or the lowest one.</summary>
    internal static async Task<string> Find(Func<string, Task<double>> measure)
    {
        foreach (var level in s_levels)
            if (await measure(level) <= LongestMilliseconds) return level;
        return "Low";
    }

    private static async Task FindLevel()
    {
        using var target = new RenderTarget(Window.Width, Window.Height, "Quality finder");
        var level = await Find(level => Measure(level, target));

        // The player may have chosen one meanwhile.
        if (IsWanted) PictureSettings.SetLevel(level);
    }

    /// <summary>The middle of the times in milliseconds, one picture a frame so that the form stays usable.</summary>
    private static async Task<double> Measure(string level, RenderTarget target)
    {
        var times = new List<double>();
        for (var i = 0; i < FirstPictures + MeasuredPictures; i++)
        {
            await Wait.NextFrame();
            var camera = Cameras.Main;
            if (camera == null) return double.PositiveInfinity;

            var time = TimeToDraw(camera, level, target, GraphicsDevice.Current!);
            if (i >= FirstPictures) times.Add(time);
        }

        times.Sort();
        return times[MeasuredPictures / 2];
    }

    private static double TimeToDraw(Camera camera, string level, RenderTarget target, GraphicsDevice device)
    {
        var (quality, hasShadows) = (camera.OwnQuality, camera.HasShadows);
        camera.OwnQuality = Quality.Named(level);
        camera.HasShadows = level == "Ultra";
        device.Finish();
        var start = Stopwatch.GetTimestamp();
        camera.Render(target);
        device.Finish();
        camera.OwnQuality = quality;
        camera.HasShadows = hasShadows;
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
