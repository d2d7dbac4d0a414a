/*
 * Builds the widgets of the item maker's screens. A screen starts with Add, whose result is the
 * area that the title, arrows, notices and dialogs are then attached to; panels and tool bars take
 * the grids and choices. AddTool, AddKind and AddModelChoice all build on AddChoice, and Dress
 * gives side panels and tool bars the same look. Notices and dialogs come back as inactive
 * objects, which the caller activates when they are needed.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>The parts that the item maker's four screens share.</summary>
public static class StudioScreen
{
    /// <summary>
    /// Less the side panel's padding of 22 on both sides, 300 remain, and the grids are measured to
    /// fill them: 2 * 140 + 20, or 3 * 90 + 2 * 15. Another width needs new cells and gaps.
    /// </summary>
    public const float PanelWidth = 344;

    /// <summary>
    /// Indexed by the number of the ModelType, so the order has to follow that enum: 3 gives
    /// "Shoes". A value above 8 throws.
    /// </summary>
    private static readonly (string Name, Icon Icon)[] s_kinds =
    [
        ("Hats", Icons.Hat), ("Tops", Icons.Shirt), ("Trousers", Icons.Pants), ("Shoes", Icons.Shoe), ("Outfits", Icons.Hanger),
        ("Glasses", Icons.Glasses), ("Vehicles", Icons.Scooter), ("Backpacks", Icons.Backpack), ("Pets", Icons.Paw),
    ];

    /// <summary>A new canvas; gives the area that holds on to the sides of the window.</summary>
    /// <param name="isMenu">There is neither brush nor camera, and the keyboard walks over it too.</param>
    public static Widget Add(bool isMenu = false)
    {
        var canvas = new SceneObject("Canvas") { Layer = Layers.UI }.Add<Canvas>();
        canvas.Accent = Accent.Goods;
        canvas.Object.Add<Translation>();
        SaveModelSystem.WriteFailed.Add(canvas, () => Toasts.ShowBad("Your work could not be stored. Is the disk full?"));
        FileDialogs.Saved.Add(canvas, ShowExportResult);

        // The gamepad walks over the whole screen; the keyboard's keys belong to brush and camera.
        var edges = canvas.AddEdges();
        edges.TakesKeys = isMenu || Gamepad.IsInUse;
        // The event tells of changes only, so the line above reads the present state first. A menu
        // takes the keys all the time and needs no update.
        if (!isMenu) Gamepad.UseChanged.Add(edges, () => edges.TakesKeys = Gamepad.IsInUse);
        edges.Object.Add<GamepadBack>();
        return edges;
    }

    public static string NameOf(ModelType kind) => s_kinds[(int)kind].Name;

    /// <param name="hearsEscape">Escape goes back too; a screen that uses the key otherwise says no.</param>
    public static void AddTitle(this Widget edges, string title, Action back, bool hearsEscape = true) => edges.AddRow(12, row =>
    {
        // GamepadBack looks for this BackKey below edges. Without it, the gamepad's B does not go
        // back either, unless the screen puts a BackKey elsewhere below edges.
        if (hearsEscape) row.Object.Add<BackKey>(key => key.back = back);
        row.AddButton("", back, icon: Icons.ArrowLeft).Named("Back");
        var plate = row.AddRow().Tall(60);
        plate.Look = Look.Glass;
        plate.Corner = 22;
        plate.Padding = new Sides(24, 0);
        plate.AddLabel(title, TextStyle.Heading3);
    }).At(32, 28);

    public static Row AddTopButtons(this Widget edges, Action<Row> buttons) => edges.AddRow(12, buttons).At(Spot.TopRight, 32, 28);

    /// <summary>At both sides of what is on show.</summary>
    public static void AddArrows(this Widget edges, Action left, Action right)
    {
        edges.AddButton("", left, icon: Icons.ChevronLeft).Sized(72, 72).At(Spot.Center, -500, -40).Named("Previous model");
        edges.AddButton("", right, icon: Icons.ChevronRight).Sized(72, 72).At(Spot.Center, 500, -40).Named("Next model");
    }

    public static Column AddSidePanel(this Widget parent)
    {
        var panel = parent.AddColumn(14).Wide(PanelWidth);
        Dress(panel, new Sides(22, 20, 22, 24));
        return panel;
    }

    public static Row AddToolBar(this Widget parent)
    {
        var bar = parent.AddRow(22);
        // The tools' captions hang below their buttons, hence the larger padding of 46 at the
        // bottom.
        Dress(bar, new Sides(26, 16, 26, 46));
        return bar;
    }

    public static Choice AddChoice(this Widget parent, string name, Action? clicked = null)
    {
        var choice = parent.AddWidget<Choice>(name);
        choice.Corner = 18;
        if (clicked != null) choice.Clicked.Add(clicked);
        return choice;
    }

    public static Choice AddTool(this Widget bar, string caption, Icon? icon, Action? clicked = null, string key = "")
    {
        var tool = bar.AddChoice(caption, clicked).Sized(80, 72);
        tool.Corner = 22;
        tool.Icon = icon;
        // Has to come before Caption, whose setter reads the width just once, when it makes the
        // label. 102 is the tool's 80 plus the tool bar's gap of 22, so the captions of neighbours
        // meet without overlapping.
        tool.CaptionWidth = 102;
        tool.Caption = caption;
        if (key != "") tool.AddKeyCap(key).At(Spot.TopRight, -8, -8).ForKeys();
        return tool;
    }

    /// <summary>
    /// Comes without a click handler; the caller adds one to Clicked of the result.
    /// </summary>
    public static Choice AddKind(this Widget bar, ModelType kind) => bar.AddTool(NameOf(kind), s_kinds[(int)kind].Icon);

    public static Grid AddModelGrid(this Widget panel)
    {
        var grid = panel.AddGrid(2, 140, 20, 46);
        grid.CellSize = new Vector2(140, 116);
        grid.Padding = new Sides(0, 4, 0, 26);
        return grid;
    }

    public static Choice AddModelChoice(this Widget grid)
    {
        var choice = grid.AddChoice("Model");
        choice.Corner = 24;
        return choice;
    }

    public static Grid AddThumbnailGrid(this Widget panel) => panel.AddGrid(3, 90, 15, 18);

    /// <summary>Three thumbnails across, and as many rows as it takes.</summary>
    public static Grid AddThumbnailList(this Widget panel, float height)
    {
        var view = panel.AddWidget<ScrollView>().Tall(height);
        view.BarRoom = 12;
        // 3 * 82 + 2 * 14 is 274; with 7 of padding at each side and 12 for the bar, that makes
        // the 300 inside a side panel.
        var grid = view.Content.AddGrid(3, 82, 14, 18);
        grid.Padding = new Sides(7, 8, 7, 12);
        return grid;
    }

    public static Column AddKeyHelp(this Widget parent, params (string Deed, string[] Keys)[] lines)
    {
        var help = parent.AddColumn(10).Wide(PanelWidth);
        help.Look = Look.Glass;
        help.Corner = 24;
        help.Padding = new Sides(18, 18, 20, 18);
        foreach (var (deed, keys) in lines)
            help.AddRow(6, row =>
            {
                foreach (var key in keys) row.AddKeyCap(key);
                // Added after the key caps, so that it grows over the width they leave and its
                // text ends at the right edge.
                var words = row.AddLabel(deed, TextStyle.SmallStrong).Growing();
                words.TextAlign = TextAlign.Right;
                words.MaxLines = 2;
            });
        return help;
    }

    /// <summary>A red notice at the top, hidden at first.</summary>
    public static SceneObject AddNotice(this Widget edges, string text)
    {
        var notice = edges.AddRow(14).Tall(58).At(Spot.Top, 0, 112).Named("Notice");
        notice.Look = Look.Danger;
        // Half the height of 58, which makes the ends round.
        notice.Corner = 29;
        notice.Padding = new Sides(20, 0, 26, 0);
        notice.AddSymbol(Icons.Warning);
        notice.AddLabel(text, TextStyle.Button);
        notice.Object.SetActive(false);
        return notice.Object;
    }

    /// <summary>A dialog under a veil, hidden at first. Escape hides it again.</summary>
    public static SceneObject AddQuestion(this Widget edges, string title, string text, Icon sign, Action<Column> answers)
    {
        // Hangs on the canvas instead of edges, so that it covers the whole window; edges must
        // therefore already belong to a canvas. Apart from Escape, nothing here hides the veil, so
        // the actions given in answers have to do it.
        var veil = edges.Canvas!.AddWidget<QuestionVeil>(title).Fill();
        var card = veil.AddCard(480, padding: new Sides(32, 28, 32, 36)).At(Spot.Center);

        var disc = card.AddWidget<Panel>("Sign").Sized(72, 72).Aligned(Align.Center);
        disc.Look = new Look(Accent.Goods.Tint, default, 0);
        disc.Corner = 36;
        disc.AddSymbol(sign, 36).At(Spot.Center).Color = Accent.Goods.Base;

        card.AddLabel(title, TextStyle.Heading3).After(14).TextAlign = TextAlign.Center;
        // An empty text adds no label, so no gap is left between title and answers.
        if (text != "") card.AddQuestionText(text).After(10);
        card.AddColumn(16, answers).After(24);

        veil.Object.SetActive(false);
        return veil.Object;
    }

    public static Label AddQuestionText(this Widget card, string text)
    {
        var label = card.AddNote(text, TextStyle.Body);
        label.TextAlign = TextAlign.Center;
        label.MaxLines = 4;
        return label;
    }

    private static void Dress(Panel panel, Sides padding)
    {
        panel.Look = Look.Window;
        panel.Shade = Shade.Card;
        panel.Corner = 30;
        panel.Padding = padding;
        panel.IsTarget = true;
    }

    private static void ShowExportResult(bool isWritten, string path)
    {
        // An empty path brings neither sound nor toast.
        if (path == "") return;

        GameSounds.Play(isWritten ? "success" : "failure");
        // Translated before the name is filled in, because the lookup needs the text with its {0}.
        // Of the path just the last part is shown.
        if (isWritten) Toasts.ShowGood(string.Format(Languages.Translate("Saved as {0}"), Path.GetFileName(path)));
        else Toasts.ShowBad(string.Format(Languages.Translate("{0} could not be written"), Path.GetFileName(path)));
    }

    internal sealed class QuestionVeil : Panel
    {
        /// <summary>What Escape does instead of hiding it.</summary>
        public Action? Cancelled;

        public QuestionVeil()
        {
            Look = new Look(Palette.Veil, default, 0);
            IsTarget = true;
            TakesKeys = true;
        }

        protected override bool OnTyped(in Typed typed)
        {
            if (typed.Kind != TypedKind.Key || typed.Key != Key.Escape) return false;

            // With Cancelled set, the veil stays up unless that action hides it. Escape counts as
            // handled in both cases, while other input is answered with false.
            if (Cancelled != null) Cancelled();
            else Object.SetActive(false);
            return true;
        }
    }
}
