namespace Quorrin.Engine.Interface;

/// <summary>
/// Lets the texts that a screen was composed with follow the chosen language. What code writes into its widgets later stays as it is
/// written, so nobody's name or chat line is ever translated.
/// </summary>
public sealed class Translation : Script
{
    private readonly List<Phrase> _phrases = [];

    protected internal override void OnCreate()
    {
        foreach (var widget in Object.GetAllBelow<Widget>(inactiveToo: true)) Collect(widget);
        Languages.Changed.Add(this, Show);
        Show();
    }

    private void Collect(Widget widget)
    {
        if (widget.Object.Has<Untranslated>()) return;

        switch (widget)
        {
            case Label label:
                Note(label, () => label.Text, text => label.Text = text);
                break;
            case Button button:
                Note(button, () => button.Text, text => button.Text = text);
                break;
            case Tab tab:
                Note(tab, () => tab.Text, text => tab.Text = text);
                break;
            case TextField field:
                Note(field, () => field.Caption, text => field.Caption = text);
                Note(field, () => field.Hint, text => field.Hint = text);
                break;
            case DropDown list:
                foreach (var i in Enumerable.Range(0, list.Options.Count))
                    Note(list, () => list.Options.ElementAtOrDefault(i) ?? "", text => list.SetOption(i, text));
                break;
        }
    }

    private void Note(Widget widget, Func<string> read, Action<string> write)
    {
        if (read() is { Length: > 0 } english) _phrases.Add(new Phrase(widget, english, read, write));
    }

    private void Show()
    {
        foreach (var phrase in _phrases) phrase.Show();
    }

    private sealed class Phrase(Widget widget, string english, Func<string> read, Action<string> write)
    {
        private string? _shown;

        public void Show()
        {
            if (widget == null || read() != (_shown ?? english)) return;

            _shown = Languages.Translate(english);
            write(_shown);
        }
    }
}

/// <summary>Keeps the text of its widget as it is: a company's name that is also a word.</summary>
public sealed class Untranslated : Script;
