using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>What the player has chosen for the window and the camera, as the settings file keeps it.</summary>
public static class PictureSettings
{
    public const string Occlusion = "AmbientOcclusion";
    public const string AutoExposure = "AutoExposure";
    public const string Bloom = "Bloom";
    public const string Grading = "ColorGrading";

    private const string ResolutionKey = "Resolution";
    private const string ModeKey = "ScreenMode";
    private const string VSyncKey = "VSync";
    private const int On = 1, Off = 2;

    /// <summary>All camera effects that the player can switch. Each gives a scene its switch when that is missing.</summary>
    private static readonly Dictionary<string, Func<PostProcessing, EffectSwitch>> s_effects = new()
    {
        [Occlusion] = static scene => scene.Occlusion ??= new(),
        [AutoExposure] = static scene => scene.AutoExposure ??= new() { IsOn = false },
        [Bloom] = static scene => scene.Bloom ??= new(),
        [Grading] = static scene => scene.Grading ??= new(),
    };

    // Many screens list only their own size, and a window can be smaller.
    private static readonly (int Width, int Height)[] s_windowSizes = [(1920, 1080), (1600, 900), (1280, 720)];

    public static void AddSwitches(PostProcessing scene)
    {
        foreach (var addSwitch in s_effects.Values) addSwitch(scene);
    }

    /// <summary>Each size once: the screen's own in its order, then those that only a window can have.</summary>
    public static List<(int Width, int Height)> ListResolutions()
    {
        var listed = Window.Resolutions.Select(mode => (mode.Width, mode.Height)).ToList();
        var smaller = s_windowSizes.Where(size => listed.Exists(mode => mode.Width >= size.Width && mode.Height >= size.Height));
        return [.. listed.Concat(smaller).Append((Window.Width, Window.Height)).Distinct()];
    }

    public static string NameOf((int Width, int Height) size) => $"{size.Width} x {size.Height}";

    /// <summary>At the start of the program. A size on the command line holds over the stored one.</summary>
    public static void ApplyToWindow()
    {
        Window.HasVSync = Settings.GetNumber(VSyncKey) != 0;
        if (App.HasArgument("--size")) return;

        if (TryReadResolution(out var width, out var height)) Window.SetSize(width, height);
        if (Settings.Has(ModeKey) && (WindowMode)Settings.GetNumber(ModeKey) is var mode && Enum.IsDefined(mode)) Window.Mode = mode;
    }

    public static void SetResolution((int Width, int Height) size)
    {
        Settings.Set(ResolutionKey, NameOf(size));
        Window.SetSize(size.Width, size.Height);
    }

    public static void SetMode(WindowMode mode)
    {
        Settings.Set(ModeKey, (int)mode);
        Window.Mode = mode;
    }

    /// <summary>Stores one of the four levels and lets every scene follow it.</summary>
    public static void SetLevel(string level)
    {
        Settings.Set(SettingsController.QUALITY_LEVEL_PARAMETTER, level);
        SettingsChangedEvent.Trigger();
        if (level == "Low") return;

        // The level has switched these two. Stored, they are the same after a restart.
        var isRich = level is "High" or "Ultra";
        SetEffect(Occlusion, isRich);
        SetEffect(Bloom, isRich);
    }

    public static void SetVSync(bool isOn)
    {
        Settings.Set(VSyncKey, isOn ? 1 : 0);
        Window.HasVSync = isOn;
    }

    /// <summary>What the player has never switched is as the scene has it.</summary>
    public static bool IsOn(string effect) => Settings.GetNumber(effect) switch
    {
        On => true,
        Off => false,
        _ => FindSwitch(effect) is { IsOn: true },
    };

    public static void SetEffect(string effect, bool isOn)
    {
        Settings.Set(effect, isOn ? On : Off);
        ApplyEffect(effect);
    }

    /// <summary>Lets the scene follow every switch that the player has ever moved.</summary>
    public static void ApplyChosenEffects()
    {
        foreach (var effect in s_effects.Keys)
            if (Settings.Has(effect)) ApplyEffect(effect);
    }

    private static void ApplyEffect(string effect)
    {
        if (FindSwitch(effect) is { } found) found.IsOn = IsOn(effect);
    }

    private static EffectSwitch? FindSwitch(string effect)
    {
        var scene = Find.First<PostProcessing>(inactiveToo: true);
        return scene == null ? null : s_effects[effect](scene);
    }

    private static bool TryReadResolution(out int width, out int height)
    {
        width = 0;
        height = 0;
        return Settings.GetText(ResolutionKey).Split(" x ") is [var across, var down]
            && int.TryParse(across, out width) && int.TryParse(down, out height) && width is >= 320 and <= 16384
            && height is >= 200 and <= 16384;
    }
}
