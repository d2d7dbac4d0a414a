/*
 * Builds the pause menu and carries out its choices: resuming, saving, loading, sound, settings,
 * help and leaving. AddButtons creates the entries, the settings panel and the leave question, and
 * the other methods count on these being there. Resuming goes through TheGame's Unpause instead of
 * hiding the panel directly, so that game and menu stay in step. The sound button keeps no state
 * of its own; OnFrame reads it from the saved volume.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The menu while the game is paused. <see cref="TheUI"/> shows and hides it with the pause.</summary>
public class PausePanel : SavedGameMenu, IKeyListener
{
    /// <summary>
    /// A volume of exactly 0.1 still counts as off.
    /// </summary>
    private const float Audible = 0.1f;
    private const float TidyAfterSeconds = 0.5f;

    public Button speaker_btn = null!;
    public Icon speaker_on = Icons.Sound, speaker_off = Icons.Mute;
    public SettingsPanel settings = null!;

    private static PausePanel? s_instance;

    private PausePanelController _leaveQuestion = null!;

    private static bool IsSoundOn => PlayerData.LoadLast().master_volume > Audible;

    public static PausePanel? Get() => s_instance == null ? null : s_instance;

    public static PausePanel AddTo(Widget canvas) =>
        canvas.AddWidget<Widget>("Pause menu").Fill().Object.Add<PausePanel>(panel => panel.AddButtons());

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        speaker_btn.Icon = IsSoundOn ? speaker_on : speaker_off;
        speaker_btn.Text = Languages.Translate(IsSoundOn ? "Sound is on" : "Sound is off");
    }

    public bool OnKey(Key key)
    {
        if (key is not (Key.Escape or Key.Backspace)) return false;

        // One key closes one layer: with the settings open, the first Escape closes them and the
        // second resumes the game.
        if (settings.IsOpen) settings.Close();
        else OnClickNo();
        return true;
    }

    public override void Show(bool instant = false)
    {
        base.Show(instant);
        StartRoutine(TidyUp);
    }

    public override void Hide(bool instant = false)
    {
        // Closed along with the menu, so the next pause does not begin with the settings open.
        settings.Close();
        base.Hide(instant);
    }

    public void OnClickYes() => _leaveQuestion.OnYesClick();

    public void OnClickNo() => TheGame.Get()!.Unpause();

    public void OnClickSave()
    {
        // The good news is shown just for a save that succeeded.
        if (!TheGame.Get()!.Save()) return;

        Toasts.ShowGood("Saved");
        TheAudio.SFX("UI", GameSounds.Get("success"));
    }

    public void OnClickMusicToggle()
    {
        // Switches between silent and full: 0.6 goes to 0, and the next click gives 1.
        SettingsPanel.SetVolume(IsSoundOn ? 0 : 1);
        // The settings may be open beside the menu and have to show the new volume.
        settings.ShowChoices();
    }

    // Behind the open menu nothing moves, so nobody feels it.
    private async Task TidyUp()
    {
        // Counted in unscaled time, as the fade is. At the default speed of 4 the fade takes a
        // quarter of a second, so after half a second the menu is fully open unless it was closed
        // meanwhile; the check then skips the work.
        await Wait.UnscaledSeconds(TidyAfterSeconds);
        if (IsFullyVisible()) Heap.Compact();
    }

    private void AddButtons()
    {
        var menu = AddMenu("Paused");
        _leaveQuestion = Object.Add<PausePanelController>();
        // Answering "No" to leaving also ends the pause, instead of returning to this menu.
        _leaveQuestion.Declined.Add(this, OnClickNo);
        AddEntry(menu, "Back to the island", Icons.Play, OnClickNo, ButtonKind.Primary);
        AddEntry(menu, "Save", Icons.Save, OnClickSave);
        AddEntry(menu, "Load last save", Icons.Load, ConfirmLoad);
        AddEntry(menu, "New game", Icons.Sprout, ConfirmNewGame);
        speaker_btn = AddEntry(menu, "", speaker_on, OnClickMusicToggle).Named("Sound button");
        // A lambda, because settings is assigned further down; it reads the field at the click,
        // when it is no longer null.
        var opener = AddEntry(menu, "Settings", Icons.Gear, () => settings.OnSettingsButtonClick());
        AddEntry(menu, "How to play", Icons.Help, Object.Add<Tutorial>().OnTutorialButtonClick);
        AddEntry(menu, "Leave", Icons.Leave, _leaveQuestion.OnPauseButtonClick, ButtonKind.Glass).After(28);

        settings = SettingsPanel.AddTo(menu.Parent!);
        settings.settingsPanel.At(640, 112);
        // The entry stays marked for as long as the settings are open, however they get closed.
        settings.Toggled.Add(this, isOpen => opener.Kind = isOpen ? ButtonKind.Chosen : ButtonKind.Quiet);
    }

    // Without a save, loading would start a new game; the question has to say so.
    private void ConfirmLoad()
    {
        if (!PlayerData.HasSave(PlayerData.LoadLast().filename)) ConfirmNewGame();
        else Dialog.Ask(
            canvas_group!, "Load the last save?", "What happened since then is lost.", "Load", OnClickLoad, sign: Icons.Load,
            isDanger: true);
    }
}
