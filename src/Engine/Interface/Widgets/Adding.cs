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

    public static Button AddButton(this Widget parent, string text, Action? clicked = null, ButtonKind kind = ButtonKind.Quiet, Icon? icon = null)
    {
        var button = parent.AddWidget<Button>();
        button.Text = text;
        button.Kind = kind;
        button.Icon = icon;
        if (clicked != null) button.Clicked.Add(clicked);
        return button;
    }
}
