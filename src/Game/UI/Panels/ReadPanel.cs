/*
 * Shows a heading with either a text that scrolls or a picture, on a card over a veil that fills
 * the canvas. AddTo builds a panel for an id, and OnCreate files it under that id, where Get finds
 * it. Both public ShowPanel methods end in the private one, which fills the widgets, sizes the
 * page and then shows the panel. The OK button and the closing keys all go through ClickOK.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>The window in which a sign, a letter or a picture is looked at.</summary>
public class ReadPanel : UIPanel, IKeyListener
{
    public const int TextId = 0;
    public const int PictureId = 1;

    public int panel_id;
    public Label title = null!;
    public Label desc = null!;
    public Image image = null!;

    private const float Width = 720;
    private const float Padding = 44;
    private const float HighestText = 544;

    private static readonly Dictionary<int, ReadPanel> s_panelList = Statics.Map<int, ReadPanel>();

    private ScrollView _page = null!;

    public static ReadPanel? Get(int id = TextId) => s_panelList.GetValueOrDefault(id);

    /// <summary>
    /// InventoryPanel asks this before it handles number keys, so they do nothing while something
    /// is being read.
    /// </summary>
    public static bool IsAnyVisible()
    {
        foreach (var panel in s_panelList.Values)
            if (panel.visible) return true;
        return false;
    }

    public static ReadPanel AddTo(Widget canvas, int id) => Compose(() =>
    {
        var veil = canvas.AddWidget<Panel>("Reading").Fill();
        veil.Look = new Look(Palette.Veil, default, 0);
        veil.IsTarget = true;
        veil.Accent = Accent.Home;
        var panel = veil.Object.Add<ReadPanel>();
        // OnCreate uses the id as its key and AddPage picks the icon by it, so it must be set
        // before either runs.
        panel.panel_id = id;
        panel.AddPage(veil.AddCard(Width, padding: Padding).At(Spot.Center));
        return panel;
    });

    protected override void OnCreate()
    {
        base.OnCreate();
        s_panelList[panel_id] = this;
    }

    protected override void OnDestroy()
    {
        // A later panel with the same id takes over the entry; the older one must not remove it
        // when it goes.
        if (ReferenceEquals(Get(panel_id), this)) s_panelList.Remove(panel_id);
    }

    public bool OnKey(Key key)
    {
        if (key is Key.UpArrow or Key.DownArrow) _page.Offset += key == Key.UpArrow ? -_page.Step : _page.Step;
        else if (key is Key.Return or Key.KeypadEnter or Key.Space or Key.Backspace or Key.Escape) ClickOK();
        else return false;
        return true;
    }

    public void ShowPanel(string heading, string text) => ShowPanel(heading, text, null);
    public void ShowPanel(string heading, Sprite picture) => ShowPanel(heading, "", picture);
    public void ClickOK() => Hide();

    private void ShowPanel(string heading, string text, Sprite? picture)
    {
        title.Text = Languages.Translate(heading);
        // Each paragraph is translated on its own, so "A\n\nB" needs entries for A and for B, not
        // for the whole text.
        desc.Text = string.Join("\n\n", text.Split("\n\n").Select(Languages.Translate));
        image.Sprite = picture;
        image.Object.SetActive(picture != null);
        _page.Object.SetActive(picture == null);
        // The text is measured at the width it really gets, 720 - 2 * 44 = 632 less the room for
        // the scroll bar. A short text shrinks the page; one above 544 scrolls.
        _page.Height = MathF.Min(HighestText, desc.HeightAt(Width - 2 * Padding - _page.BarRoom));
        // The panel is used again for the next text, which would otherwise open where the last one
        // was left.
        _page.Offset = 0;
        Show();
        ScreenMoves.Pop(_page.Parent!, new Vector2(Width / 2, 0));
    }

    private void AddPage(Column card)
    {
        card.AddRow(16, head =>
        {
            var sign = head.AddWidget<Panel>("Sign").Sized(64, 64);
            sign.Look = new Look(Accent.Home.Tint, default, 0);
            sign.Corner = 32;
            sign.AddSymbol(panel_id == TextId ? Icons.Book : Icons.Image, 34).At(Spot.Center).Color = Accent.Home.Base;
            title = head.AddLabel("", TextStyle.Heading2).Growing();
        });
        _page = card.AddWidget<ScrollView>("Page").After(24);
        desc = _page.Content.AddLabel("", new TextStyle(22, 34, Weight.Medium));
        // No line is cut off here, since the page limits the height and scrolls the rest.
        desc.MaxLines = int.MaxValue;
        image = card.AddWidget<Image>("Picture").Tall(HighestText).After(24);
        card.AddButton("OK", ClickOK, ButtonKind.Primary).After(32);
    }
}
