using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The settings window of the hub and the world: who the player is on one tab, picture, language and sound on the other.</summary>
public partial class SettingsPanel : Script
{
    public WindowPanel settingsPanel = null!;
    public Widget panelProfile = null!, panelGameSetting = null!;

    /// <summary>With whether the window is open now.</summary>
    public Signal<bool> Toggled { get; } = new();

    private Tabs _tabs = null!;
    private Widget? _opener;

    public bool IsOpen => settingsPanel.Object.IsActive;

    /// <summary>Closed at first. The caller gives <see cref="settingsPanel"/> its place on the stage.</summary>
    public static SettingsPanel AddTo(Widget stage) =>
        new SceneObject("Settings panel", stage.Object).Add<SettingsPanel>(panel => panel.Compose(stage));

    protected override void OnCreate() => AskForProfile();

    protected override void OnFirstFrame() => ApplyEffects();

    public void OnSettingsButtonClick()
    {
        if (IsOpen) Close();
        else Open();
    }

    public void Close()
    {
        if (!IsOpen) return;

        settingsPanel.Object.SetActive(false);
        if (_opener != null) Focus.Set(_opener);
        Toggled.Raise(false);
    }

    private void Open()
    {
        _opener = Focus.Current;
        ShowChoices();
        settingsPanel.Object.SetActive(true);
        ScreenMoves.Pop(settingsPanel, from: default);
        Focus.Set(_tabs.Object.GetAllBelow<Tab>()[_tabs.Value]);
        Toggled.Raise(true);
    }

    private void Compose(Widget stage)
    {
        settingsPanel = stage.AddWindow("Settings", Icons.Gear, 1120, 736, Close).Named("Settings window");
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

        ShowTab(0);
        settingsPanel.Object.SetActive(false);
    }

    private void AddTabs()
    {
        _tabs = settingsPanel.AddWidget<Tabs>().At(Spot.TopRight, 100, 16);
        _tabs.AddTab("Profile", Icons.Person);
        _tabs.AddTab("Game", Icons.Sliders);
        _tabs.Changed.Add(ShowTab);
    }

    private void ShowTab(int tab)
    {
        panelProfile.Object.SetActive(tab == 0);
        panelGameSetting.Object.SetActive(tab == 1);
    }

    /// <summary>Two columns with a line between them.</summary>
    private Row AddPage(Action<Column> left, Action<Column> right) => settingsPanel.AddRow(22, page =>
    {
        page.Across = Align.Stretch;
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
        var texts = row.AddColumn();
        texts.AddLabel(name, TextStyle.Label);
        if (note != "") texts.AddNote(note);
        row.AddSpace();
        return row;
    }
}
