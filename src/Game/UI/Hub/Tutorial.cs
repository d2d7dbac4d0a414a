/*
 * Shows a popup with the controls for the device in use and buttons to those web pages that have
 * an address in the settings. OnTutorialButtonClick opens or closes it. Open picks one of three
 * tables, works out the window's height from the number of lines and pages, and fills the grid
 * through AddKeys. The popup is built anew at each opening, so changes of device or settings show
 * the next time.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The help behind the question mark: how to get about, and the ways to three pages on the web.</summary>
public class Tutorial : Script
{
    // Settings with the addresses of the pages. A page without an address gets no button.
    public const string METAVERSE_TUTORIAL_URL = nameof(METAVERSE_TUTORIAL_URL);
    /// <summary>
    /// The constant's own name is the key of the setting, so renaming the constant also changes
    /// which setting is read.
    /// </summary>
    public const string MAPEDITOR_TUTORIAL_URL = nameof(MAPEDITOR_TUTORIAL_URL);
    public const string ITEMMAKER_TUTORIAL_URL = nameof(ITEMMAKER_TUTORIAL_URL);

    public Popup? tutorialPopup;

    /// <summary>
    /// A line fills one cell of the grid, and each of its keys becomes a cap of its own. Lines are
    /// shown in this order, from left to right if the grid fills row by row.
    /// </summary>
    private static readonly (string Deed, string[] Keys)[] s_keys =
    [
        ("Walk", ["W", "A", "S", "D"]),
        ("Walk there, or use it", ["Click"]),
        ("Follow the pointer", ["Hold click"]),
        ("Use what is nearest", ["Ctrl"]),
        ("Jump, or get off", ["Space"]),
        ("Turn the camera", ["Q", "E"]),
        ("Zoom, and tilt the camera", ["Wheel", "Tab"]),
        ("Use the first ten items", ["1 – 0"]),
        ("Backpack", ["I"]),
        ("In windows: move and choose", ["←", "↑", "↓", "→", "Enter"]),
        ("Lift and drop an item", ["Space"]),
        ("Close, or go back", ["Backspace"]),
        ("Craft, and turn what you build", ["C", "R"]),
        ("Chop, mine, till or shoot", ["Shift"]),
        ("Talk", ["Enter"]),
        ("Emote wheel (hold)", ["Right click", "G"]),
        ("Photo mode", ["P"]),
        ("Pause; at home, quit", ["Esc"]),
    ];

    private static readonly (string Deed, string[] Keys)[] s_gamepadButtons =
    [
        ("Walk", ["LS"]),
        ("Look around", ["RS"]),
        ("Use what is nearest", ["A"]),
        ("Jump, or get off", ["B"]),
        ("Turn the camera", ["←", "↑", "→"]),
        ("Use the first ten items", ["↓"]),
        ("Backpack", ["Back"]),
        ("In windows: choose, go back", ["A", "B"]),
        ("Lift and drop an item", ["X"]),
        ("Open an item's menu", ["Y"]),
        ("Craft, and turn what you build", ["Y", "X"]),
        ("Chop, mine, till or shoot", ["RB"]),
        ("Emote wheel (hold)", ["LB"]),
        ("Photo mode", ["Press RS"]),
        ("Pause; at home, quit", ["Start"]),
    ];

    /// <summary>
    /// On a mobile device AddKeys shows just the first text of a line, so a gesture has to fit into
    /// one.
    /// </summary>
    private static readonly (string Deed, string[] Keys)[] s_gestures =
    [
        ("Walk", ["Drag"]),
        ("Walk there, or use it", ["Tap"]),
        ("Turn the camera", ["Twist two fingers"]),
        ("Zoom", ["Pinch"]),
        ("See what an item can do", ["Tap its slot"]),
        ("Use an item on something", ["Drag it there"]),
        ("Jump, or get off", ["Arrow button"]),
        ("Shoot an arrow", ["Target button"]),
        ("Play an emote", ["Face button"]),
        ("Talk", ["Tap the chat"]),
    ];

    public void OnTutorialButtonClick()
    {
        // The field keeps the last popup after it has closed, so a null check alone would not tell
        // whether help is open.
        if (tutorialPopup != null && tutorialPopup.IsOpen) OnBackButtonClick();
        else Open();
    }

    public void OnBackButtonClick()
    {
        // Null until help has first been opened. The window's own close button comes through here
        // too.
        if (tutorialPopup != null) tutorialPopup.Close();
    }

    /// <summary>
    /// The popup offers this only if the setting is not empty, as Open drops the other pages
    /// beforehand. The same holds for the two below.
    /// </summary>
    public void OnMetaverseButtonClick() => Browser.Open(Settings.GetText(METAVERSE_TUTORIAL_URL));
    public void OnMapEditorButtonClick() => Browser.Open(Settings.GetText(MAPEDITOR_TUTORIAL_URL));
    public void OnItemMakerButtonClick() => Browser.Open(Settings.GetText(ITEMMAKER_TUTORIAL_URL));

    private void Open()
    {
        tutorialPopup = Popup.Open(Get<Widget>()!, "Help popup");
        tutorialPopup.Look = new Look(Palette.Veil, default, 0);
        var pages = ListPages().FindAll(page => Settings.GetText(page.Setting) != "");
        // Mobile goes before a gamepad, and a gamepad before the keyboard. The choice is made
        // once, so picking up a gamepad does not change an open popup.
        var lines = App.IsMobile ? s_gestures : Gamepad.IsInUse ? s_gamepadButtons : s_keys;
        // Two lines share a row, and an odd last one gets its own: 15 lines give (15 + 1) / 2 = 8
        // rows. A row takes 62, the cell of 54 and the gap of 8, so the height is 132 + 496 = 628,
        // or 712 with the buttons for pages.
        var height = 132 + (lines.Length + 1) / 2 * 62 + (pages.Count > 0 ? 84 : 0);
        var window = tutorialPopup.AddWindow("How to play", Icons.Help, 1200, height, OnBackButtonClick).At(Spot.Center);
        var grid = window.AddWidget<Grid>("Keys").After(8);
        grid.Columns = 2;
        // Two cells and the gap between them take 2 * 556 + 16 = 1128 of the window's width of
        // 1200.
        grid.CellSize = new Vector2(556, 54);
        grid.Gap = new Vector2(16, 8);
        foreach (var (deed, keys) in lines) AddKeys(grid, deed, keys);
        if (pages.Count > 0) AddPages(window, pages);
        window.Object.Add<Translation>();
    }

    /// <summary>
    /// Pairs each setting with the handler that reads the same one. A new page needs a constant, a
    /// handler and a line here.
    /// </summary>
    private List<(string Setting, string Name, Action Open)> ListPages() =>
    [
        (METAVERSE_TUTORIAL_URL, "The island", OnMetaverseButtonClick),
        (MAPEDITOR_TUTORIAL_URL, "Map editor", OnMapEditorButtonClick),
        (ITEMMAKER_TUTORIAL_URL, "Item maker", OnItemMakerButtonClick),
    ];

    private static void AddKeys(Widget list, string deed, string[] keys)
    {
        var row = list.AddListRow();
        row.Gap = 6;
        row.Padding = new Sides(20, 0);
        // The label takes the room that is left, which pushes the keys to the end of the row.
        row.AddLabel(deed, TextStyle.Label).Growing();
        if (App.IsMobile) row.AddNote(keys[0], TextStyle.Body);
        else foreach (var key in keys) row.AddKeyCap(key);
    }

    private static void AddPages(Widget window, List<(string Setting, string Name, Action Open)> pages) => window.AddRow(12, row =>
    {
        // The setting is not needed any more, since pages without an address are already gone. The
        // buttons all grow, so one or two also fill the row.
        foreach (var (_, name, open) in pages) row.AddButton(name, open, icon: Icons.Book).Growing();
    }).After(24);
}
