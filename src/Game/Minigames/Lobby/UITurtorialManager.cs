/*
 * Shows a help window about one machine, with three tabs and one open page. Compose makes the
 * canvas and the veil, and in the script's callback AddWindow builds the content and fills the
 * fields. OnCreate depends on those fields: it wires the clicks and opens the first page. A tab
 * click ends in Open, which resets the tabs and pages before it marks the chosen pair. Closing
 * triggers an event and leaves the removal to its listeners.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>Three pages about a machine: how it is played, what turns cost, and what it pays.</summary>
public class UITurtorialManager : Script
{
    /// <summary>
    /// Kept untranslated; Init translates it when it writes the title.
    /// </summary>
    public string minigameName = "";
    public Button IntroductionTab = null!, PlayTab = null!, PrizeTab = null!, CLoseButton = null!;
    public Label minigameNameText = null!;
    public Widget PLayContent = null!, BuyTurnContent = null!, PrizeContent = null!;

    public static void Compose(SceneObject root, MachineKind kind)
    {
        var veil = Modal.AddTo<Modal>(Modal.AddCanvas(root, "Tutorial", order: 30), "Veil");
        root.Add<UITurtorialManager>(tutorial =>
        {
            tutorial.minigameName = kind.Title;
            veil.Content = tutorial.AddWindow(veil, kind);
            // Must follow AddWindow, which creates this tab; before that the field is null.
            veil.FirstFocus = tutorial.IntroductionTab;
            veil.Cancelled = tutorial.OnCloseTurtorial;
        });
        // Shown last, when content, first focus and the cancel action are set.
        veil.Show();
    }

    protected override void OnCreate()
    {
        Init();
        // The pages are built without being hidden, so this first Open also puts the other two
        // away.
        OnPLayTab();
    }

    public void Init()
    {
        // Names and contents are shifted: IntroductionTab opens PLayContent, and PlayTab opens
        // BuyTurnContent.
        IntroductionTab.Clicked.Add(OnPLayTab);
        PlayTab.Clicked.Add(OnBuyTurnTab);
        PrizeTab.Clicked.Add(OnPrizeTab);
        CLoseButton.Clicked.Add(OnCloseTurtorial);
        minigameNameText.Text = Languages.Translate(minigameName);
    }

    public void OnPLayTab() => Open(IntroductionTab, PLayContent);

    public void OnBuyTurnTab() => Open(PlayTab, BuyTurnContent);

    public void OnPrizeTab() => Open(PrizeTab, PrizeContent);

    public void OnCloseTurtorial() => OnCLoseTurtorialEvent.Trigger();

    public void UpdateHightLightButton()
    {
        IntroductionTab.Kind = ButtonKind.Quiet;
        PlayTab.Kind = ButtonKind.Quiet;
        PrizeTab.Kind = ButtonKind.Quiet;
    }

    public void UpdateTurtorialContent()
    {
        foreach (var page in (Widget[])[PLayContent, BuyTurnContent, PrizeContent])
            page.Object.SetActive(false);
    }

    /// <summary>
    /// Clears first and sets afterwards, so a click on the tab that is already open ends in the
    /// same state.
    /// </summary>
    private void Open(Button tab, Widget page)
    {
        UpdateHightLightButton();
        UpdateTurtorialContent();
        tab.Kind = ButtonKind.Chosen;
        page.Object.SetActive(true);
    }

    private WindowPanel AddWindow(Widget veil, MachineKind kind)
    {
        var window = veil.AddWindow("", Icons.Help, 920, 600).Named("Tutorial window").At(Spot.Center);
        // Looked up before the tabs and pages bring labels of their own, so that the search finds
        // the window's title.
        minigameNameText = window.GetBelow<Label>(inactiveToo: true)!;
        CLoseButton = window.AddTool(Icons.Close);
        window.AddRow(12, tabs =>
        {
            IntroductionTab = tabs.AddButton("How to play", icon: Icons.Play).Growing();
            PlayTab = tabs.AddButton("Turns", icon: Icons.Ticket).Growing();
            PrizeTab = tabs.AddButton("Prizes", icon: Icons.Gift).Growing();
        }).After(8);

        // Translated with {0} still in it, so one text serves any price. A translation has to keep
        // the placeholder, which string.Format fills below.
        var turns = Languages.Translate("Each play takes one turn, and a turn costs {0} points. Press Get more to buy some. "
            + "Points come from the daily check-in, the diamond hunt and the machines.");
        PLayContent = AddPage(window, kind.Picture, 1.6f, Languages.Translate(kind.HowToPlay));
        BuyTurnContent = AddPage(window, ItemIcons.Get("arcade_ticket"), 0.7f, string.Format(turns, kind.Table.turn_price));
        PrizeContent = PrizeList.AddTo(window, kind.Table, cellWidth: 417, showsChances: true).After(32);
        return window;
    }

    /// <summary>
    /// The value named shrink goes to the picture's scaleSize and may be above 1: callers pass 1.6
    /// for the machine and 0.7 for the ticket.
    /// </summary>
    private static Row AddPage(Widget window, Sprite picture, float shrink, string text)
    {
        var page = window.AddRow(36).Tall(360).After(32);
        var plate = page.AddWidget<Panel>("Plate").Sized(360, 360);
        plate.Look = new Look(Accent.Play.Tint, default, 0);
        plate.Corner = 28;

        var image = plate.AddWidget<Image>().At(Spot.Center);
        image.Sprite = picture;
        image.Object.Add<ImageHandler>().scaleSize = shrink;

        var words = page.AddLabel(text, TextStyle.Body.WithSize(24)).Growing();
        words.MaxLines = 10;
        words.Object.Add<TextHandler>(lines =>
        {
            // TextHandler turns these into a height: 100 characters give 100 / 28 + 1 = 4 lines.
            // Up to 279 characters stay within the 10 of MaxLines.
            lines.CharacterNumberOnALine = 28;
            lines.height = (int)words.Style.Line;
        });
        return page;
    }
}
