using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>
/// Has the graphics driver compile what the island needs while the player signs in and looks around in the hub. With an empty driver
/// cache it takes several seconds, which would all be spent behind the loading cover.
/// </summary>
public class IslandWarmUp : Script
{
    // Only these differ in their shaders.
    private static readonly Daylight[] s_laterHours = [Daylight.Day, Daylight.Dusk, Daylight.Night];

    private static Quality? s_quality;
    private static bool s_hasLaterHours;

    /// <summary>The first pictures there would not have to wait for shaders.</summary>
    public static bool IsReady => s_hasLaterHours || !IsBusy;

    /// <summary>Nor would any later ones.</summary>
    public static bool IsDone => s_hasLaterHours && !IsBusy;

    private static bool IsBusy => GraphicsDevice.Current is { WarmUp.IsBusy: true };

    protected override void OnFrame()
    {
        if (App.IsHeadless || IsBusy || QualityFinder.IsWanted || !Cameras.Main.IsAlive(out var camera)) return;

        if (s_quality != Cameras.Quality) CompileFirstPictures(camera);
        else if (!s_hasLaterHours) CompileLaterHours(camera);
    }

    private static void CompileFirstPictures(Camera camera)
    {
        s_quality = Cameras.Quality;
        s_hasLaterHours = false;
        Compile(camera, DayCycle.At(Find.First<Outdoors>()!.Hour));
        Portrait.WarmUp();
        Minimap.WarmUp();
    }

    private static void CompileLaterHours(Camera camera)
    {
        s_hasLaterHours = true;
        Compile(camera, Daylight.Dusk with { Wetness = 1 });
        foreach (var hour in s_laterHours) Compile(camera, hour);
    }

    private static void Compile(Camera camera, in Daylight light) => camera.WarmUp(Window.Width, Window.Height, light, Rain.Water);
}
