/*
 * Applies the stored graphics level to the cameras and camera effects of a scene. The first
 * instance outlives scene changes and runs Apply after a scene is loaded and when
 * SettingsChangedEvent is raised. Apply reads the level from Settings, so a new one must be stored
 * before Trigger is called.
 */
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Lets every scene look as good as the player has chosen and the machine can bear.</summary>
public class SettingsController : Script
{
    public const string QUALITY_LEVEL_PARAMETTER = "QualityLevel";

    private const string FirstLevel = "Low";

    private static SettingsController? s_instance;

    private string _qualityLevel = "";

    protected override void OnCreate()
    {
        if (s_instance != null)
        {
            Object.Destroy();
            return;
        }

        s_instance = this;
        Scenes.Keep(Object);
        Scenes.Loaded.Add(this, _ => Apply());
        EventBus.Listen<SettingsChangedEvent>(this, _ => Apply());
    }

    private void Apply()
    {
        // Low deactivates this object further down, so a search among active ones alone could not
        // find it to turn it on again.
        var volume = Find.First<PostProcessing>(inactiveToo: true);
        _qualityLevel = Settings.GetText(QUALITY_LEVEL_PARAMETTER);
        if (_qualityLevel == "")
        {
            _qualityLevel = FirstLevel;
            // While QualityFinder still wants to measure, Low is used but not stored; a stored
            // level would make IsWanted false and its result would be dropped.
            if (!QualityFinder.IsWanted) Settings.Set(QUALITY_LEVEL_PARAMETTER, _qualityLevel);
        }

        if (Quality.Named(_qualityLevel) is not { } quality) return;

        Cameras.Quality = quality;
        foreach (var camera in Find.All<Camera>(inactiveToo: true))
            if (camera.Target == null) camera.HasShadows = _qualityLevel == "Ultra";
        if (volume == null) return;

        volume.Object.SetActive(_qualityLevel != "Low");
        if (_qualityLevel == "Low") return;

        if (volume.Occlusion != null) volume.Occlusion.IsOn = _qualityLevel != "Medium";
        if (volume.Bloom != null) volume.Bloom.IsOn = _qualityLevel != "Medium";
        // Last, so that the player's own switches win: at High with Bloom stored as off, bloom
        // ends up off.
        PictureSettings.ApplyChosenEffects();
    }
}

/// <summary>The player has chosen other settings, and they are stored.</summary>
public readonly record struct SettingsChangedEvent
{
    public static void Trigger() => EventBus.Raise(new SettingsChangedEvent());
}
