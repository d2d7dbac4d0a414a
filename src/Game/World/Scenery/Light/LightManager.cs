using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Colours the ambient light, the fog, the sun and the lamps of a scene by the time of day and the weather.</summary>
[HookOrder(1)]   // After Outdoors, which sets all the rest of the hour.
public class LightManager : Script
{
    /// <summary>The multiplier with which the light keeps to the device's clock.</summary>
    public const float RealTime = 1 / 60f;

    public Light? DirectionalLight;

    /// <summary>Without it nothing happens.</summary>
    public LightPreset? DayNightPreset;

    /// <summary>Its <see cref="LightPreset.DirectionalColour"/> is that of the lamps.</summary>
    public LightPreset? LampPreset;
    public List<Light> SpotLights = [];

    /// <summary>Minutes since midnight. A float would lose a tenth of each step.</summary>
    public double TimeOfDay;

    /// <summary>Minutes in a second.</summary>
    public float TimeMultiplier = 1f;

    /// <summary>Takes all lamps that stand in the scene at its first frame, besides those that announce themselves.</summary>
    public bool ControlLights = true;

    private const double MinutesADay = 1440;
    private const float inverseDayLength = 1 / (float)MinutesADay;
    private const float WeatherSeconds = 8;

    private Color _ambient, _fog, _sun;
    private float _brightness = 1, _wetness;

    protected override void OnCreate()
    {
        TimeOfDay = Time.Local.TimeOfDay.TotalMinutes;
        EventBus.Listen<ObjectLightingCreateEvent>(this, OnGameEvent);
    }

    protected override void OnFirstFrame()
    {
        if (ControlLights) AddLamps(Find.All<Light>());
        if (DayNightPreset != null) UpdateLighting(DayNightPreset);
    }

    protected override void OnPhysicsStep()
    {
        if (DayNightPreset == null) return;

        TimeOfDay = (TimeOfDay + Time.Step * TimeMultiplier) % MinutesADay;

        // Steps are lost in every stall and while the machine sleeps.
        var clock = Time.Local.TimeOfDay.TotalMinutes;
        if (TimeMultiplier == RealTime && Math.Abs(clock - TimeOfDay) > 1) TimeOfDay = clock;
        UpdateLighting(DayNightPreset);
    }

    protected override void OnLateFrame()
    {
        if (DayNightPreset == null) return;

        var hasWeather = WeatherSystem.Get().IsAlive(out var sky);
        var weather = hasWeather ? sky!.GetLightMult() : 1;
        _brightness = Vectors.MoveToward(_brightness, weather, Time.Delta / WeatherSeconds);
        var rains = hasWeather && sky!.HasWeatherEffect(WeatherEffect.Rain);
        _wetness = Vectors.MoveToward(_wetness, rains ? 1 : 0, Time.Delta / WeatherSeconds);

        // Clouds take the sun first, and draw a grey veil over the sky.
        var cover = Math.Clamp((1 - _brightness) * 2.4f, 0, 1);
        var air = Scenery.Main.Air;
        air.AmbientColor = Color.Lerp(_ambient, Grey(_ambient, 1.05f), cover * 0.5f);
        air.FogColor = Color.Lerp(_fog, Grey(_fog, 0.74f), cover);
        if (cover > 0) Overcast(ref air.Light, cover);
        if (_wetness > 0) Rain(ref air.Light, _wetness);
        if (DirectionalLight != null && DirectionalLight.Enabled)
            DirectionalLight.Color = Color.FromLinear(_sun.ToLinear() * _brightness * (1 - 0.7f * cover));
    }

    public void OnGameEvent(ObjectLightingCreateEvent e) => AddLamps(e.Lights);

    private void AddLamps(IEnumerable<Light> lights)
    {
        SpotLights.RemoveAll(lamp => lamp == null);
        SpotLights.AddRange(lights.Where(light => !light.IsSun).Except(SpotLights).ToList());
    }

    private void UpdateLighting(LightPreset preset)
    {
        var share = (Get<Outdoors>().IsAlive(out var outdoors) ? outdoors.Hour * 60 : (float)TimeOfDay) * inverseDayLength;
        _ambient = preset.AmbientColor.At(share);
        _fog = preset.FogColor.At(share);
        _sun = preset.DirectionalColour.At(share);
        if (LampPreset == null) return;

        var color = LampPreset.DirectionalColour.At(share);
        foreach (var lamp in SpotLights)
            if (lamp != null && lamp.IsActiveAndEnabled && lamp.Color != color) lamp.Color = color;
    }

    private static void Overcast(ref Daylight light, float cover)
    {
        light.Middle = Vector3.Lerp(light.Middle, light.Horizon * 0.7f, cover);
        light.Zenith = Vector3.Lerp(light.Zenith, light.Horizon * 0.38f, cover);
        light.Glow *= 1 - cover;
        light.Disc *= 1 - cover;
        light.Sparkle *= 1 - cover;
        light.FogDensity *= 1 + cover;
    }

    // People light their lamps as they do at dusk.
    private static void Rain(ref Daylight light, float wetness)
    {
        light.Wetness = wetness;
        light.Lamps = MathF.Max(light.Lamps, Daylight.Dusk.Lamps * wetness);
        light.Emission = Vector3.Max(light.Emission, Daylight.Dusk.Emission * wetness);

        // Mist lies between the houses, the lamps shine into it, and all colours turn cooler.
        light.FogStart = float.Lerp(light.FogStart, 10, wetness);
        light.FogMost = float.Lerp(light.FogMost, 0.85f, wetness);
        light.Bloom = float.Lerp(light.Bloom, 0.14f, wetness);
        light.BloomThreshold = float.Lerp(light.BloomThreshold, 0.9f, wetness);
        light.Saturation -= 0.14f * wetness;
        light.Darks += new Vector3(-0.006f, 0.004f, 0.02f) * wetness;
        light.Lights += new Vector3(-0.02f, -0.004f, 0.014f) * wetness;
    }

    // A little blue, like rain clouds.
    private static Color Grey(Color color, float brightness)
    {
        var grey = (color.R * 0.3f + color.G * 0.6f + color.B * 0.1f) * brightness;
        return new Color(grey * 0.94f, grey, grey * 1.09f);
    }
}
