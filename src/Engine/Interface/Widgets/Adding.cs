using System.Numerics;
using Quorrin.Engine.Pictures;

namespace Quorrin.Engine.Interface;

/// <summary>
/// How screens are written: every method puts one widget into another and returns it. What takes <c>content</c> calls it with the new
/// widget, so that the code is nested like the screen.
/// </summary>
public static class Adding
{
    /// <summary>A widget on a new child object.</summary>
    public static T AddWidget<T>(this SceneObject parent, string? name = null) where T : Widget, new() =>
        new SceneObject(name ?? typeof(T).Name, parent) { Layer = Layers.UI }.Add<T>();

    /// <inheritdoc cref="AddWidget{T}(SceneObject, string?)"/>
    public static T AddWidget<T>(this Widget parent, string? name = null) where T : Widget, new() => parent.Object.AddWidget<T>(name);

    public static Row AddRow(this Widget parent, float gap = 0, Action<Row>? content = null)
    {
        var row = parent.AddWidget<Row>();
        row.Gap = gap;
        content?.Invoke(row);
        return row;
    }

    public static Column AddColumn(this Widget parent, float gap = 0, Action<Column>? content = null)
    {
        var column = parent.AddWidget<Column>();
        column.Gap = gap;
        content?.Invoke(column);
        return column;
    }

    public static Grid AddGrid(this Widget parent, int columns, float cellSize, float gapAcross, float gapDown)
    {
        var grid = parent.AddWidget<Grid>();
        grid.Columns = columns;
        grid.CellSize = new Vector2(cellSize);
        grid.Gap = new Vector2(gapAcross, gapDown);
        return grid;
    }

    /// <summary>Free room in a row or column; without a length it takes all that is left.</summary>
    public static Widget AddSpace(this Stack parent, float length = 0)
    {
        var space = parent.AddWidget<Widget>("Space");
        if (length > 0) space.Size = new(length);
        else space.Grow = 1;
        return space;
    }

    public static Label AddLabel(this Widget parent, string text, TextStyle? style = null)
    {
        var label = parent.AddWidget<Label>();
        label.Text = text;
        label.Style = style ?? TextStyle.Body;
        return label;
    }

    /// <summary>A paler text for second lines.</summary>
    public static Label AddNote(this Widget parent, string text, TextStyle? style = null)
    {
        var label = parent.AddLabel(text, style ?? TextStyle.Small);
        label.IsSecond = true;
        return label;
    }

    public static Button AddButton(
        this Widget parent, string text, Action? clicked = null, ButtonKind kind = ButtonKind.Quiet, Icon? icon = null)
    {
        var button = parent.AddWidget<Button>();
        button.Text = text;
        button.Kind = kind;
        button.Icon = icon;
        if (clicked != null) button.Clicked.Add(clicked);
        return button;
    }

    /// <summary>A small floating card for a few rows. Put it into a <see cref="Popup"/> to have it closed by a press beside it.</summary>
    public static Column AddMenu(this Widget parent)
    {
        var menu = parent.AddWidget<Column>("Menu");
        menu.Look = Look.Card;
        menu.Shade = Shade.Menu;
        menu.Corner = 24;
        menu.Padding = 10;
        return menu;
    }

    /// <summary>A large raised card that is pressed as a whole; what lies on it sinks with it.</summary>
    public static Button AddTile(this Widget parent, float corner, float lip, Action? clicked = null)
    {
        var tile = parent.AddButton("", clicked);
        tile.Look = Look.Card with { Lip = lip };
        tile.Corner = corner;
        tile.Shade = Shade.Card;
        return tile;
    }

    public static TextField AddField(this Widget parent, string caption, Icon? icon = null, string hint = "")
    {
        var field = parent.AddWidget<TextField>();
        field.Caption = caption;
        field.Icon = icon;
        field.Hint = hint;
        return field;
    }

    /// <summary>A text in the accent that can be pressed.</summary>
    public static Button AddLink(this Widget parent, string text, Action? clicked = null) =>
        parent.AddButton(text, clicked, ButtonKind.Link);

    /// <summary>A flat pill on the world that tells something.</summary>
    public static Row AddPill(this Widget parent, string text, Icon? icon = null)
    {
        var pill = parent.AddRow(8);
        pill.Look = Look.Glass;
        pill.Corner = 24;
        pill.Padding = new Sides(18, 0);
        pill.Height = 48;
        if (icon != null) pill.AddSymbol(icon, 22);
        pill.AddLabel(text, TextStyle.SmallStrong);
        return pill;
    }

    public static Symbol AddSymbol(this Widget parent, Icon icon, float size = 26)
    {
        var symbol = parent.AddWidget<Symbol>();
        symbol.Icon = icon;
        return symbol.Sized(size, size);
    }

    /// <summary>A line from side to side with a word in its middle.</summary>
    public static Row AddDivider(this Widget parent, string text = "")
    {
        var divider = parent.AddRow(16);
        AddLine(divider);
        if (text.Length == 0) return divider;

        divider.AddNote(text);
        AddLine(divider);
        return divider;
    }

    /// <summary>The body of a window without title row: sign-in, dialogs, results.</summary>
    public static Column AddCard(this Widget parent, float width, float height = 0, Sides? padding = null)
    {
        var card = parent.AddWidget<Column>("Card");
        card.Look = Look.Window;
        card.Shade = Shade.Window;
        card.Corner = 32;
        card.Padding = padding ?? 44;
        card.IsTarget = true;
        card.TakesKeys = true;
        card.Width = width;
        if (height > 0) card.Height = height;
        return card;
    }

    private static void AddLine(Row row)
    {
        var line = row.AddWidget<Panel>("Line").Tall(2).Growing();
        line.Look = new Look(Palette.Rim, default, 0);
        line.Corner = 1;
    }

    /// <summary>A window with a badge and a close button; without <paramref name="close"/> there is none.</summary>
    public static WindowPanel AddWindow(this Widget parent, string title, Icon? badge, float width, float height, Action? close = null)
    {
        var window = parent.AddWidget<WindowPanel>(title).Sized(width, height);
        window.Dress(title, badge);
        if (close == null) return window;

        window.CloseWanted.Add(close);
        window.AddTool(Icons.Close, window.CloseWanted.Raise);
        return window;
    }

    /// <summary>A milk pill with an amount of money.</summary>
    public static Label AddMoney(this Widget parent, Artwork coin, string amount, bool isOnGlass = false)
    {
        var pill = parent.AddRow(12);
        pill.Look = isOnGlass ? Look.Glass : Look.Card;
        pill.Corner = 26;
        pill.Padding = new Sides(12, 0, 20, 0);
        pill.Height = 52;
        pill.AddWidget<Symbol>("Coin").Sized(34, 34).Artwork = coin;
        return pill.AddLabel(amount, TextStyle.Label.WithWeight(Weight.Bold)).Named("Amount");
    }

    /// <summary>A row of a list; the player's own lies on the tint.</summary>
    public static Row AddListRow(this Widget parent, bool isOwn = false, float height = 54)
    {
        var row = parent.AddRow(12);
        row.Look = isOwn ? new Look(parent.Accent.Tint, default, 0) : new Look(Palette.Milk, default, 0);
        row.Corner = 18;
        row.Padding = new Sides(12, 0, 16, 0);
        row.Height = height;
        return row;
    }

    /// <summary>A place in a list of the best: the first three have a yellow disc.</summary>
    public static Panel AddRank(this Widget parent, int rank)
    {
        var disc = parent.AddWidget<Panel>("Rank").Sized(30, 30);
        disc.Look = new Look(rank <= 3 ? Palette.Sun : Palette.Oat, default, 0);
        disc.Corner = 15;
        disc.AddLabel($"{rank}", TextStyle.SmallButton.WithSize(17)).At(Spot.Center);
        return disc;
    }

    public static KeyCap AddKeyCap(this Widget parent, string key)
    {
        var cap = parent.AddWidget<KeyCap>();
        cap.Text = key;
        return cap;
    }

    public static MenuRow AddMenuRow(this Widget menu, string text, Icon? icon, Action clicked, string key = "")
    {
        var row = menu.AddWidget<MenuRow>(text);
        row.Text = text;
        row.Icon = icon;
        row.KeyName = key;
        row.Clicked.Add(clicked);
        return row;
    }

    /// <summary>The name of a thing and one line about it, above the rows of its menu.</summary>
    public static void AddMenuTitle(this Widget menu, string name, string about)
    {
        var title = menu.AddColumn();
        title.Padding = new Sides(14, 12, 14, 10);
        title.AddLabel(name, TextStyle.Label.WithWeight(Weight.Bold));
        title.AddNote(about);
        menu.AddDivider().Tall(2);
        menu.AddWidget<Widget>("Space").Tall(8);
    }

    /// <summary>Dark glass with a name and a note, beside what they are about.</summary>
    public static Row AddTooltip(this Widget parent, string name, string note, Sprite? picture = null)
    {
        var tooltip = parent.AddRow(12);
        tooltip.Look = Look.Glass;
        tooltip.Corner = 18;
        tooltip.Padding = new Sides(16, 12);
        if (picture != null) tooltip.AddWidget<Image>().Sized(54, 54).Sprite = picture;
        tooltip.AddColumn(0, texts =>
        {
            texts.AddLabel(name, TextStyle.Body.WithWeight(Weight.Bold)).Named("Name");
            texts.AddNote(note, TextStyle.Note).Named("Note");
        });
        return tooltip;
    }

    /// <summary>What somebody says, with a tail towards them.</summary>
    public static Column AddBubble(this Widget parent, string text, float width = 290)
    {
        var bubble = parent.AddColumn();
        bubble.Look = Look.Card;
        bubble.Shade = Shade.Card;
        bubble.Corner = 24;
        bubble.Padding = new Sides(22, 20);
        bubble.Width = width;
        bubble.Tail = new Tail(Spot.Bottom, width * 0.28f);
        var words = bubble.AddLabel(text, new TextStyle(20, 27, Weight.SemiBold)).Named("Text");
        words.MaxLines = int.MaxValue;
        return bubble;
    }
}
