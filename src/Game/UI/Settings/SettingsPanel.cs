/*
 * Holds the frame of the settings window: its tabs, its opening and closing, and the layout
 * helpers for the pages. AddTo runs Compose while the script is being added, which builds the
 * window and both pages and leaves them hidden; OnCreate then connects the buttons and asks for
 * the profile. Open refreshes the controls before it shows the window, and Open and Close raise
 * Toggled only when the state really changes. AddOver does the same over a veil that follows
 * Toggled.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The settings window: who the player is on one tab, picture, language and sound on the other.</summary>
public partial class SettingsPanel : Script
{
    public WindowPanel settingsPanel = null!;
    public Widget panelProfile = null!, panelGameSetting = null!;
    public Tab buttonProfile = null!, buttonGameSetting = null!;

    /// <summary>With whether the window is open now.</summary>
    public Signal<bool> Toggled { get; } = new();

    /// <summary>
    /// These are positions in the tab bar, so AddTabs must add the tabs in this order.
    /// </summary>
    private const int ProfileTab = 0, GameTab = 1;

    private Tabs _tabs = null!;

    public bool IsOpen => settingsPanel.Object.IsActive;

    /// <summary>Closed at first. The caller gives <see cref="settingsPanel"/> its place on the stage.</summary>
    /// <param name="back">What its close button does, instead of closing it.</param>
    public static SettingsPanel AddTo(Widget stage, Action? back = null) =>
        new SceneObject("Settings panel", stage.Object).Add<SettingsPanel>(panel => panel.Compose(stage, back ?? panel.Close));

    /// <summary>In the middle of a canvas, over a veil.</summary>
    public static SettingsPanel AddOver(Widget canvas, Action? back = null)
    {
        // Added before the stage, so that the window is drawn over it.
        var veil = canvas.AddWidget<Panel>("Veil").Fill();
        veil.Look = new Look(Palette.Veil, default, 0);
        veil.IsTarget = true;
        var panel = AddTo(canvas.AddStage(), back);
        panel.settingsPanel.At(Spot.Center).Accent = Accent.Home;
        // The veil needs no calls of its own: it appears and goes with each Toggled.
        panel.Toggled.Add(veil.Object.Add<UIPanel>().SetVisible);
        return panel;
    }

    protected override void OnCreate()
    {
        // Needs the buttons and tabs that Compose has made.
        InitButtons();
        // The referral count is a translated text with a number in it, so it is put together again
        // in the new language.
        Languages.Changed.Add(this, ShowRefCode);
        Window.SizeChanged.Add(this, () =>
        {
            // A closed window can wait, because Open calls ShowChoices anyway.
            if (IsOpen) ShowChoices();
        });
        FetchProfile();
    }

    public void OnclickProfile() => ShowTab(ProfileTab);

    public void OnclickGameSetting() => ShowTab(GameTab);

    public void OnSettingsButtonClick()
    {
        if (IsOpen) Close();
        else Open();
    }

    public void Close()
    {
        // Closing twice must not raise Toggled twice.
        if (!IsOpen) return;

        settingsPanel.Object.SetActive(false);
        Toggled.Raise(false);
    }

    public void Open()
    {
        if (IsOpen) return;

        // Closes a form left open last time, which also clears its text and its error. The call
        // flips the state, hence the check.
        if (panelEnterRefCode.Object.IsActive) OnclickSubmitRefCode();
        ShowChoices();
        FetchProfile();
        settingsPanel.Object.SetActive(true);
        ScreenMoves.Pop(settingsPanel, from: default);
        // Comes after the window is active and after the form was closed, since closing the form
        // moves the focus as well.
        Focus.Set(_tabs.Value == ProfileTab ? buttonProfile : buttonGameSetting);
        Toggled.Raise(true);
    }

    private void Compose(Widget stage, Action back)
    {
        // The field must be set first: AddTabs and AddPage both add to settingsPanel.
        settingsPanel = stage.AddWindow("Settings", Icons.Gear, 1120, 736, back).Named("Settings window");
        settingsPanel.Padding = new Sides(44, 120, 44, 32);
        AddTabs();
        panelProfile = AddProfile().Growing();
        panelGameSetting = AddGameSettings().Growing();
        settingsPanel.AddRow(0, foot =>
        {
            foot.AddNote("Changes are kept at once.");
            foot.AddSpace();
            VersionDisplay.ShowOn(foot.AddNote(""));
        }).After(16);

        // Switches both pages, so it has to wait until both are built. The window thus first opens
        // on the profile; later it keeps the tab chosen last.
        OnclickProfile();
        settingsPanel.Object.SetActive(false);
    }

    private void AddTabs()
    {
        _tabs = settingsPanel.AddWidget<Tabs>().At(Spot.TopRight, 100, 16);
        buttonProfile = _tabs.AddTab("Profile", Icons.Person);
        buttonGameSetting = _tabs.AddTab("Game", Icons.Sliders);
    }

    private void InitButtons()
    {
        buttonCopyWallet.Clicked.Add(CopyWalletToClipboard);
        buttonCopyRefCode.Clicked.Add(CopyRefCodeToClipboard);
        _tabs.Changed.Add(OnTabChosen);
        buttonEnterRefcode.Clicked.Add(OnclickSubmitRefCode);
        // "Cancel" shares the handler of the button that opens the form, as that handler flips
        // between the two.
        buttonDisableEnterRefcode.Clicked.Add(OnclickSubmitRefCode);
        buttonUpdateRefcode.Clicked.Add(OnClickUpdateRefCode);
        buttonDisablePanelErr.Clicked.Add(OnClickDisablePanel);
    }

    private void OnTabChosen(int tab)
    {
        if (tab == ProfileTab) OnclickProfile();
        else OnclickGameSetting();
    }

    private void ShowTab(int tab)
    {
        _tabs.Value = tab;
        // Exactly one page is active after these two lines, for either tab.
        panelProfile.Object.SetActive(tab == ProfileTab);
        panelGameSetting.Object.SetActive(tab == GameTab);
    }

    /// <summary>Two columns with a line between them.</summary>
    private Row AddPage(Action<Column> left, Action<Column> right) => settingsPanel.AddRow(22, page =>
    {
        page.Across = Align.Stretch;
        // The widths fill the window: 493 + 2 + 493 with two gaps of 22 makes 1032, which is 1120
        // less the padding of 44 on each side.
        page.AddColumn(8, left).Wide(493);
        page.AddWidget<Panel>("Line").Wide(2).Look = new Look(Palette.Rim, default, 0);
        page.AddColumn(8, right).Wide(493);
    });

    private static Label AddHeading(Column column, string text)
    {
        var heading = column.AddLabel(text, TextStyle.SmallStrong.WithWeight(Weight.Bold));
        heading.Color = Accent.Home.Base;
        return heading;
    }

    /// <summary>A name at the left; what is added to the row stands at the right.</summary>
    private static Row AddLine(Column column, string name, string note = "")
    {
        var row = column.AddRow(12).Tall(68);
        // The growing column pushes whatever the caller adds next to the right end of the row.
        var texts = row.AddColumn().Growing();
        texts.AddLabel(name, TextStyle.Label);
        if (note != "") texts.AddNote(note);
        return row;
    }
}
