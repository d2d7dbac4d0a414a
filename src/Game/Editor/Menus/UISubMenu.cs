using System.Diagnostics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>The catalogue of one tool. What players may not place is left out; the others keep their numbers.</summary>
public class UISubMenu : Script
{
    private const int MostRows = 4;
    private const float Gap = 8;
    private const float ShareOfFrame = 0.3f;

    public State state;

    /// <summary>Added to an entry's place in the catalogue, this gives its sub-state.</summary>
    public int offset;

    public Grid scrollable = null!;
    public readonly List<UIHover> subButtons = [];

    private readonly Queue<(Image Image, CatalogueEntry Entry)> _withoutPicture = [];
    private ScrollView _view = null!;

    /// <summary>The window, switched off.</summary>
    public static SceneObject AddTo(Widget screen, MainButton tool, float x, float y)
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
    }

    // Drawing all pictures at once would stop the game for a second.
    protected override void OnFrame()
    {
        var began = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(began).TotalSeconds <= Time.UnscaledDelta * ShareOfFrame
            && _withoutPicture.TryDequeue(out var next))
            next.Image.Sprite = ItemIcons.Get(PictureOf(next.Entry));
    }

    public void CreateButtons()
    {
        foreach (var (index, entry) in Catalogues.Get().ChoicesOf(state).Index())
        {
            if (entry is ObjectEntry { placeable: false }) continue;

            var parts = UIButtonPrefab.AddEntry(scrollable, entry.Title);
            subButtons.Add(UIHover.AddTo<UIHover>(parts, state, index + offset, isSubButton: true));
            _withoutPicture.Enqueue((parts.iconImage!, entry));
        }
        SetColumns(ExpandSubMenu.NarrowColumns);
    }

    public void SetColumns(int columns)
    {
        var rows = Math.Min((subButtons.Count + columns - 1) / columns, MostRows);
        scrollable.Columns = columns;
        _view.Sized(columns * (UIButtonPrefab.EntryWidth + Gap) + 18, rows * (UIButtonPrefab.EntryHeight + Gap));
    }

    private static string PictureOf(CatalogueEntry entry) =>
        entry is ObjectEntry thing && !GameModels.Has(entry.ModelName) ? thing.template : entry.ModelName;
}
