using System.Globalization;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>
/// Sky, sun, clouds and haze over a scene, from morning to night. Starting the game with "--hour 18.5" stops their clock.
/// </summary>
public class Outdoors : Script
{
    private const string HourOption = "--hour";

    private LightManager? _colors;

    /// <summary>The hour at which the light stands still; null follows the clock.</summary>
    public float? FixedHour { get; set; }

    /// <summary>The game's day is the day outside, here to the second, so that shadows never jump.</summary>
    public float Hour => FixedHour ?? (float)(_colors != null ? _colors.TimeOfDay / 60 : Time.Local.TimeOfDay.TotalHours);

    /// <summary>For a scene that is lit like a stage, whatever the hour.</summary>
    public Daylight? OwnLight { get; set; }

    public Clouds Clouds { get; private set; } = null!;

    /// <param name="hour">For scenes in which it is always the same time of day.</param>
    public static Outdoors Add(float? hour = null)
    {
        var outdoors = new SceneObject("Outdoors");
        new SceneObject("Sun", outdoors).Add<Light>(sun => sun.Kind = LightKind.Directional);
        var clouds = new SceneObject("Clouds", outdoors).Add<Clouds>();
        new SceneObject("Night glow", outdoors).Add<NightGlow>();
        new SceneObject("Effects", outdoors).Add<PostProcessing>(PictureSettings.AddSwitches);
        return outdoors.Add<Outdoors>(added =>
        {
            added.FixedHour = ReadHourOption() ?? hour;
            added.Clouds = clouds;
        });
    }

    /// <summary>Hands ambient light, fog, sun and lamps to a <see cref="LightManager"/>, which lets the weather dim them.</summary>
    public void AddLightManager() => _colors = Object.Add<LightManager>(colors =>
    {
        colors.DirectionalLight = Object.FindChild("Sun")!.Get<Light>()!;
        colors.DirectionalLight.Strength = 1;
        colors.DayNightPreset = LightPreset.Island;
        colors.LampPreset = LightPreset.Lanterns;
        colors.TimeMultiplier = LightManager.RealTime;

        // The lights that follow the player have colours of their own; lanterns announce themselves.
        colors.ControlLights = false;
    });

    protected override void OnEnable() => ShowHour();

    protected override void OnLateFrame() => ShowHour();

    protected override void OnDisable() => Scenery.Main.Air.Set(Daylight.Day);

    private void ShowHour()
    {
        var air = Scenery.Main.Air;
        air.Set(OwnLight ?? DayCycle.At(Hour));

        // Without shadows and occlusion all of the picture lies in the full light, and its colours would pale.
        var camera = Cameras.Main;
        if (camera != null && !camera.HasShadows) air.Light.Exposure *= 0.91f;
    }

    private static float? ReadHourOption()
    {
        if (App.GetArgument(HourOption) is not { } text) return null;
        if (float.TryParse(text, CultureInfo.InvariantCulture, out var hour) && hour is >= 0 and <= 24) return hour;

        Log.Warning($"{HourOption} wants a number from 0 to 24, like 18.5, not '{text}'.");
        return null;
    }
}
