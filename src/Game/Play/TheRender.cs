/*
 * Switches the scene's selectable things on and off by their distance from the point the camera
 * looks at, since only near ones need to work. OnFrame gathers time until it exceeds
 * optim_refresh_rate, then SwitchThings goes through them all at once. Apart from that, the class
 * finds the sun once, in its first frame, and passes on the weather's light.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Lets things work only near the player's view.</summary>
public class TheRender : Script
{
    /// <summary>The scene's sun, or null.</summary>
    public Light? dir_light;

    private float _updateTimer;

    public static Light? GetDirectionalLight() => Find.All<Light>().Find(light => light.Kind == LightKind.Directional);

    /// <summary>How bright the weather leaves the day.</summary>
    public static float GetLightMult()
    {
        var weather = WeatherSystem.Get();
        return weather == null ? 1f : weather.GetLightMult();
    }

    protected override void OnFirstFrame() => dir_light = GetDirectionalLight();

    protected override void OnFrame()
    {
        _updateTimer += Time.Delta;
        if (_updateTimer <= GameData.Get().optim_refresh_rate) return;

        _updateTimer = 0f;
        SwitchThings();
    }

    private static void SwitchThings()
    {
        var tuning = GameData.Get();
        var camera = TheCamera.Get();
        // Without a camera the distances are measured from the origin.
        var centre = camera == null ? Vector3.Zero : camera.GetTargetPosOffsetFace(tuning.optim_facing_offset);
        foreach (var thing in Selectable.GetAll())
        {
            // Each thing has its own range, scaled by one common factor: a range of 20 and a
            // factor of 1.5 keep it active up to 30 away.
            var isNear = Vector3.Distance(thing.GetPosition(), centre) < tuning.optim_distance_multiplier * thing.active_range;
            thing.SetActive(isNear, tuning.optim_turn_off_gameobjects);
        }
    }
}
