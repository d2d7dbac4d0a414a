/*
 * Builds the tab for picture, language and sound and ties its controls to PictureSettings,
 * PlayerData and the window. Each control calls its Set method when the player changes it, and the
 * new value is applied at once. ShowChoices goes the other way: it reads what holds now and sets
 * the controls silently, so that refreshing them does not trigger the Set methods. The controls
 * must be built before ShowChoices runs, because it touches nearly all of them.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

// The tab "Game".
public partial class SettingsPanel
{
    /// <summary>
    /// Index of "Low" in s_qualityLevels; the two must move together.
    /// </summary>
    private const int Low = 0;

    public DropDown qualityDropdown = null!, resolutionDropdown = null!, screenModeDropdown = null!;
    public Toggle vSyncToggle = null!, aoToggle = null!, autoExposureToggle = null!, bloomToggle = null!, colorGradingToggle = null!;
    public Slider volumeSlider = null!;
    public List<(int Width, int Height)> resolutions = [];

    private static readonly string[] s_qualityLevels = ["Low", "Medium", "High", "Ultra"];

    /// <summary>
    /// Filled by AddEffect and read by ShowChoices, which looks up each effect's setting by its
    /// key.
    /// </summary>
    private readonly List<(string Key, Toggle Toggle)> _effects = [];
    private Label _effectsHint = null!;

    public void SetQuality(int qualityIndex)
    {
        // The index comes from the dropdown, which is filled from this same array, so it runs from
        // 0 to 3.
        PictureSettings.SetLevel(s_qualityLevels[qualityIndex]);
        // The camera effects depend on the quality, so their toggles must be shown afresh.
        ShowChoices();
    }

    public void SetResolution(int resolutionIndex) => PictureSettings.SetResolution(resolutions[resolutionIndex]);

    public void SetFullScreen(int screenIndex)
    {
        // The number of the option is the number of the mode. The names given to the dropdown in
        // AddPicture must therefore keep the order of WindowMode, and ShowChoices relies on the
        // same match.
        PictureSettings.SetMode((WindowMode)screenIndex);
        ShowChoices();
    }

    public void SetVSync(bool isEnabled) => PictureSettings.SetVSync(isEnabled);
    public void SetAmbientOcclusion(bool isEnabled) => PictureSettings.SetEffect(PictureSettings.Occlusion, isEnabled);
    public void SetAutoExposure(bool isEnabled) => PictureSettings.SetEffect(PictureSettings.AutoExposure, isEnabled);
    public void SetBloom(bool isEnabled) => PictureSettings.SetEffect(PictureSettings.Bloom, isEnabled);
    public void SetColorGrading(bool isEnabled) => PictureSettings.SetEffect(PictureSettings.Grading, isEnabled);

    public static void SetVolume(float volume)
    {
        // Stored before the audio is told to refresh. Without player data nothing is stored, but
        // the refresh still runs.
        if (PlayerData.Get() is { } game) game.master_volume = volume;
        var audio = TheAudio.Get();
        if (audio != null) audio.RefreshVolume();
    }

    /// <summary>Lets the controls show what holds now; somebody may have dragged the window or pressed the sound button.</summary>
    public void ShowChoices()
    {
        // An unknown or missing level gives -1 from IndexOf, which Max turns into 0, so the panel
        // then shows "Low".
        var quality = Math.Max(Low, Array.IndexOf(s_qualityLevels, Settings.GetText(SettingsController.QUALITY_LEVEL_PARAMETTER)));
        qualityDropdown.SetSilently(quality);
        // SetResolution picks from this list by the dropdown's index, so the list and the options
        // are renewed together.
        resolutions = PictureSettings.ListResolutions();
        // A window dragged to a size that is not in the list gives the index -1.
        resolutionDropdown.WithOptions([.. resolutions.Select(PictureSettings.NameOf)])
            .SetSilently(resolutions.IndexOf((Window.Width, Window.Height)));
        resolutionDropdown.IsInteractable = Window.Mode is WindowMode.Windowed or WindowMode.ExclusiveFullScreen;
        screenModeDropdown.SetSilently((int)Window.Mode);
        vSyncToggle.SetSilently(Window.HasVSync);
        // Full volume is shown while there is no player data.
        volumeSlider.SetSilently(PlayerData.Get()?.master_volume ?? 1f);

        _effectsHint.Enabled = quality == Low;
        foreach (var (key, toggle) in _effects)
        {
            toggle.IsInteractable = quality != Low;
            // On "Low" a toggle shows off whatever is stored for it. Being set silently, it leaves
            // the stored choice alone, and that choice shows again from "Medium" on.
            toggle.SetSilently(quality != Low && PictureSettings.IsOn(key));
        }
    }

    private Row AddGameSettings() => AddPage(AddPicture, AddEffectsAndSound);

    private void AddPicture(Column column)
    {
        AddHeading(column, "Picture");
        qualityDropdown = AddChoice(column, "Quality", SetQuality, s_qualityLevels);
        resolutionDropdown = AddChoice(column, "Resolution", SetResolution);
        resolutionDropdown.Confirmed.Add(SetResolution);
        screenModeDropdown = AddChoice(column, "Screen", SetFullScreen, "Full screen", "Full-screen window", "Maximised", "Window");
        vSyncToggle = AddLine(column, "Vertical sync").AddWidget<Toggle>("Vertical sync switch");
        vSyncToggle.Changed.Add(SetVSync);

        AddHeading(column, "Language").After(16);
        // Looks after itself: LocalizationDropdown follows Languages, so ShowChoices has nothing
        // to do for it.
        LocalizationDropdown.AddTo(AddLine(column, "Texts")).Sized(284, 56);
    }

    private void AddEffectsAndSound(Column column)
    {
        _effectsHint = AddHeading(column, "Camera effects").AddNote("From quality Medium on").At(Spot.Right);
        aoToggle = AddEffect(column, PictureSettings.Occlusion, SetAmbientOcclusion, "Ambient occlusion", "Soft shade in corners");
        autoExposureToggle = AddEffect(column, PictureSettings.AutoExposure, SetAutoExposure, "Auto exposure", "Eyes get used to the dark");
        bloomToggle = AddEffect(column, PictureSettings.Bloom, SetBloom, "Bloom", "Lamps and water glow");
        colorGradingToggle = AddEffect(column, PictureSettings.Grading, SetColorGrading, "Colour grading", "Warm afternoon tint");

        AddHeading(column, "Sound").After(16);
        volumeSlider = AddLine(column, "Volume").AddWidget<Slider>("Volume slider").Wide(360);
        volumeSlider.Changed.Add(SetVolume);
    }

    private static DropDown AddChoice(Column column, string name, Action<int> chosen, params string[] options)
    {
        var list = AddLine(column, name).AddWidget<DropDown>($"{name} list").WithOptions(options).Sized(284, 56);
        list.Changed.Add(chosen);
        return list;
    }

    /// <summary>
    /// An effect's toggle has to be made here, since only toggles in _effects are locked and
    /// refreshed with the quality.
    /// </summary>
    private Toggle AddEffect(Column column, string key, Action<bool> switched, string name, string note)
    {
        var toggle = AddLine(column, name, note).AddWidget<Toggle>($"{name} switch");
        toggle.Changed.Add(switched);
        _effects.Add((key, toggle));
        return toggle;
    }
}
