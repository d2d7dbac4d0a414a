using System.Diagnostics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Editor.Menus;

/// <summary>An entry of a catalogue, as its button shows it.</summary>
/// <param name="icon">The name of the model that is its picture.</param>
public sealed record UIButton(string name, string icon, Color? color, string note, int subState);

/// <summary>The catalogue of one tool. What players may not place is left out; the others keep their numbers.</summary>
public class UISubMenu : Script
{
    // Of a catalogue that is laid out as one row.
    public const int PADDING = 55, BUTTON_WIDTH = 130, BUTTON_HEIGHT = 180;

    private const int MaxRows = 4, AboveFoot = 45;
    private const float Gap = 8;
    private const float ShareOfFrame = 0.3f;

    public State state;

    /// <summary>Added to an entry's place in the catalogue, this gives its sub-state.</summary>
    public int offset;

    /// <summary>In a row: the gap between two buttons, and how many are seen at once.</summary>
    public int distanceBetweenButtons = 8, maxButtonNum = 6;

    /// <summary>The sub-state of the marked button; -1 for none.</summary>
    public int lastHover = -1;

    public Grid scrollable = null!;
    public SceneObject hoverButton = null!;
    public TextBox textBox = null!;
    public UIButton[] entries = [];
    public readonly List<UIHover> subButtons = [];

    private readonly Queue<(Image Image, string Model)> _withoutPicture = [];
    private ScrollView _view = null!;

    /// <summary>The window, switched off.</summary>
    public static SceneObject AddTo(Widget screen, MainButton tool, TextBox textBox, float x, float y)
    {
        var window = screen.AddColumn(10).At(x, y).Named($"Catalogue {tool.state}");
        window.Object.SetActive(false);
        window.Look = Look.Window;
        window.Shade = Shade.Card;
        window.Corner = 32;
        window.Padding = new Sides(18, 20, 8, 12);
        window.IsTarget = true;

        var title = window.AddRow();
        title.Padding = new Sides(6, 0, 12, 0);
        title.AddLabel(tool.name, TextStyle.Heading3);
        title.AddSpace();
        var expander = window.Object.Add<ExpandSubMenu>();
        title.AddButton("", expander.ChangeSize, icon: Icons.Expand).Sized(48, 48).Named("Widen");

        var menu = tool.state == State.Wall ? window.Object.Add<WallSubMenu>() : window.Object.Add<UISubMenu>();
        menu.state = tool.state;
        menu.offset = tool.state == State.NaturalFeature ? TreePlacer.FirstSubState : 0;
        menu.textBox = textBox;
        menu.hoverButton = UIButtonPrefab.AddRing(window);
        menu._view = window.AddWidget<ScrollView>("Entries");
        menu._view.BarRoom = 14;
        menu._view.Step = UIButtonPrefab.EntryHeight + Gap;
        menu.scrollable = menu._view.Content.AddGrid(ExpandSubMenu.NarrowColumns, UIButtonPrefab.EntryWidth, Gap, Gap);
        menu.scrollable.CellSize = new(UIButtonPrefab.EntryWidth, UIButtonPrefab.EntryHeight);
        menu.scrollable.Padding = new Sides(4, 8, 4, 0);
        return window.Object;
    }

    protected override void OnEnable()
    {
        if (subButtons.Count == 0) CreateButtons();
        SetHoverAndText();
    }

    // Drawing all pictures at once would stop the game for a second.
    protected override void OnFrame()
    {
        var began = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(began).TotalSeconds <= Time.UnscaledDelta * ShareOfFrame
            && _withoutPicture.TryDequeue(out var next))
            next.Image.Sprite = ItemIcons.Get(next.Model);
    }

    /// <summary>Replaces those that it has.</summary>
    public void CreateButtons()
    {
        RemoveButtons();
        entries = [.. Catalogues.Get().ChoicesOf(state).Index().Where(listed => listed.Item is not ObjectEntry { placeable: false })
            .Select(listed => Describe(listed.Item, listed.Index + offset))];
        foreach (var entry in entries) AddButton(entry);
        SetColumns(ExpandSubMenu.NarrowColumns);
    }

    /// <summary>Brings the marker and the text box to the chosen entry, while its tool is the editor's.</summary>
    public void SetHoverAndText()
    {
        if (state != InfoHolder.GetState() || !FindButton(InfoHolder.GetSubState()).IsAlive(out var chosen)) return;

        chosen.TurnOnHover();
        chosen.ShowName();
        _view.Show(chosen.Get<Widget>()!);
    }

    public void TurnOffLastHover()
    {
        if (FindButton(lastHover).IsAlive(out var marked)) marked.TurnOffHover();
        lastHover = -1;
    }

    /// <summary>Lays the catalogue out as one row that scrolls sideways, for screens too low for its columns.</summary>
    public void SetButtonLocation()
    {
        var places = subButtons.Count + offset;
        var seen = Math.Min(maxButtonNum, places);
        var window = Get<Widget>()!;
        window.Transform.LocalPosition = window.Transform.LocalPosition with { X = -LengthOf(seen) / 4 };
        _view.IsSideways = true;
        _view.Height = BUTTON_HEIGHT;
        scrollable.Sized(LengthOf(places), BUTTON_HEIGHT);
        foreach (var (i, button) in subButtons.Index())
        {
            var middle = (i + offset) * (distanceBetweenButtons + BUTTON_WIDTH) + PADDING + BUTTON_WIDTH / 2;
            button.Get<Widget>()!.At(Spot.Left, middle).Pivot = new(0.5f);
        }

        int LengthOf(int count) => BUTTON_WIDTH * count + distanceBetweenButtons * (count - 1) + 2 * PADDING;
    }

    /// <summary>Moves the window down to the foot of the screen.</summary>
    public void UpdateScreenInGame()
    {
        var window = Get<Widget>()!;
        window.Pivot = window.Pivot with { Y = 0 };
        window.Transform.LocalPosition = window.Transform.LocalPosition with { Y = AboveFoot - (int)window.Parent!.Height / 2 };
    }

    public void SetColumns(int columns)
    {
        var rows = Math.Min((subButtons.Count + columns - 1) / columns, MaxRows);
        scrollable.Columns = columns;
        _view.Sized(columns * (UIButtonPrefab.EntryWidth + Gap) + 18, rows * (UIButtonPrefab.EntryHeight + Gap));
    }

    private UIHover? FindButton(int subState) => subButtons.Find(button => button.subState == subState);

    private void AddButton(UIButton entry)
    {
        var parts = UIButtonPrefab.AddEntry(scrollable, entry.name, entry.color);
        _withoutPicture.Enqueue((parts.iconImage!, entry.icon));
        subButtons.Add(UIHover.AddTo<UIHover>(parts, entry.name, textBox, button =>
        {
            button.SetState(state);
            button.SetSubState(entry.subState);
            button.SetSubbuton(true);
            button.SetHoverButton(hoverButton);
            button.note = entry.note;
        }));
    }

    private void RemoveButtons()
    {
        TurnOffLastHover();
        hoverButton.SetParent(Object, keepWorldPose: false);
        foreach (var button in subButtons) button.Object.DestroyNow();
        subButtons.Clear();
        _withoutPicture.Clear();
    }

    private static UIButton Describe(CatalogueEntry entry, int subState) =>
        new(entry.Title, PictureOf(entry), entry.color == "" ? null : Color.Parse(entry.color), DescribeEntry(entry), subState);

    private static string DescribeEntry(CatalogueEntry entry) => entry switch
    {
        PathMaterial { canPlaceObject: false } => "Nothing can stand on it.",
        ObjectEntry { size: [var x, var z] } when x * z > 1 => FormattableString.Invariant($"{x} x {z} cells"),
        _ => "",
    };

    private static string PictureOf(CatalogueEntry entry) =>
        entry is ObjectEntry thing && !GameModels.Has(entry.ModelName) ? thing.template : entry.ModelName;
}
