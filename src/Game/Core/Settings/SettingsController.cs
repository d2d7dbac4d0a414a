using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Lets every scene look as good as the player has chosen and the machine can bear.</summary>
public class SettingsController : Script
{
    public const string QUALITY_LEVEL_PARAMETTER = "QualityLevel";

    private const string FirstLevel = "Low";

    private static SettingsController? _instance;

    private Camera? mainCamera;
    private PostProcessing? volume;
    private string qualityLevel = "";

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

    private void Apply()
    {
        mainCamera = Cameras.Main;
        volume = Find.First<PostProcessing>(inactiveToo: true);
        qualityLevel = Settings.GetText(QUALITY_LEVEL_PARAMETTER);
        if (qualityLevel == "")
        {
            qualityLevel = FirstLevel;
            Settings.Set(QUALITY_LEVEL_PARAMETTER, qualityLevel);
        }

        if (Quality.Named(qualityLevel) is not { } quality) return;

        Cameras.Quality = quality;
        if (mainCamera != null) mainCamera.HasShadows = qualityLevel == "Ultra";
        if (volume == null) return;

        volume.Object.SetActive(qualityLevel != "Low");
        if (qualityLevel == "Low") return;

        if (volume.Occlusion != null) volume.Occlusion.IsOn = qualityLevel != "Medium";
        if (volume.Bloom != null) volume.Bloom.IsOn = qualityLevel != "Medium";
    }
}

/// <summary>The player has chosen other settings, and they are stored.</summary>
public readonly record struct SettingsChangedEvent
{
    public static void Trigger() => EventBus.Raise(new SettingsChangedEvent());
}
