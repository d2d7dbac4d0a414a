using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Lets every scene look as good as the player has chosen and the machine can bear.</summary>
public class SettingsController : Script
{
    public const string QUALITY_LEVEL_PARAMETTER = "QualityLevel";

    private const string FirstLevel = "Low";

    private static SettingsController? _instance;

    protected override void OnCreate()
    {
        if (_instance != null)
        {
            Object.Destroy();
            return;
        }

        _instance = this;
        Scenes.Keep(Object);
        Scenes.Loaded.Add(this, _ => Apply());
        EventBus.Listen<SettingsChangedEvent>(this, _ => Apply());
    }

    private static void Apply()
    {
        var level = Settings.GetText(QUALITY_LEVEL_PARAMETTER);
        if (level == "") Settings.Set(QUALITY_LEVEL_PARAMETTER, level = FirstLevel);
        if (Quality.Named(level) is not { } quality) return;

        Cameras.Quality = quality;
        var camera = Cameras.Main;
        if (camera != null) camera.HasShadows = level == "Ultra";

        var effects = Find.First<PostProcessing>(inactiveToo: true);
        if (effects == null) return;

        effects.Object.SetActive(level != "Low");
        if (level == "Low") return;

        if (effects.Occlusion != null) effects.Occlusion.IsOn = level != "Medium";
        if (effects.Bloom != null) effects.Bloom.IsOn = level != "Medium";
    }
}

/// <summary>The player has chosen other settings, and they are stored.</summary>
public readonly record struct SettingsChangedEvent
{
    public static void Trigger() => EventBus.Raise(new SettingsChangedEvent());
}
