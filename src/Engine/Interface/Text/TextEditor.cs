using System.Globalization;
using System.Text;

namespace Quorrin.Engine.Interface;

/// <summary>A text with a caret and a selection, and everything that keys do to them. It knows no window.</summary>
internal sealed class TextEditor
{
    private const int MostUndos = 100;

    private readonly List<(string Text, int Caret)> _undos = [];
    private readonly List<(string Text, int Caret)> _redos = [];
    private bool _isTyping;

    public string Text { get; private set; } = "";

    /// <summary>Characters before it.</summary>
    public int Caret { get; private set; }

    /// <summary>The other end of the selection; the same as the caret when nothing is selected.</summary>
    public int Anchor { get; private set; }

    public int Start => Math.Min(Caret, Anchor);
    public int End => Math.Max(Caret, Anchor);
    public bool HasSelection => Caret != Anchor;
    public string Selected => Text[Start..End];

    /// <summary>May turn a character that comes in at a place into another one, or into '\0' to refuse it.</summary>
    public Func<string, int, char, char>? Filter { get; set; }

    public int MaxLength { get; set; } = int.MaxValue;
    public bool HasLines { get; set; }
    public bool KeepsTonesApart { get; set; }

    /// <summary>Another text altogether, with the caret behind it; it can't be undone.</summary>
    public void Reset(string text)
    {
        Text = text;
        Caret = text.Length;
        Anchor = text.Length;
        _undos.Clear();
        _redos.Clear();
    }

    /// <summary>Puts the caret somewhere; with <paramref name="selects"/> the other end of the selection stays.</summary>
    public void MoveTo(int place, bool selects = false)
    {
        Caret = Math.Clamp(place, 0, Text.Length);
        if (!selects) Anchor = Caret;
        _isTyping = false;
    }

    /// <summary>One letter, or one word, to the left (-1) or right (1).</summary>
    public void Move(int direction, bool byWord, bool selects)
    {
        if (HasSelection && !selects && !byWord) MoveTo(direction < 0 ? Start : End);
        else MoveTo(Next(direction, byWord), selects);
    }

    public void SelectAll()
    {
        Anchor = 0;
        Caret = Text.Length;
    }

    public void SelectWord(int place)
    {
        MoveTo(place);
        while (Anchor > 0 && IsWord(Text[Anchor - 1])) Anchor--;
        while (Caret < Text.Length && IsWord(Text[Caret])) Caret++;
    }

    /// <summary>Takes the place of the selection. What the filter refuses or has no room is left out.</summary>
    public void Insert(string typed)
    {
        Remember(isTyping: typed.Length == 1 && !HasSelection);
        var written = new StringBuilder(Text[..Start]);
        var after = Text[End..];
        foreach (var letter in HasLines ? typed : OneLine(typed))
        {
            if (!KeepsTonesApart && written.Length > 0 && VietnameseTones.Join(written[^1], letter) is { } joined)
            {
                written[^1] = joined;
                continue;
            }

            if (written.Length + after.Length >= MaxLength) break;

            var kept = Filter == null ? letter : Filter(written + after, written.Length, letter);
            if (kept != '\0' && (!char.IsControl(kept) || kept == '\n')) written.Append(kept);
        }

        if (written.Length > Start && char.IsHighSurrogate(written[^1])) written.Length--;
        Text = written + after;
        Anchor = written.Length;
        Caret = Anchor;
    }

    /// <summary>Deletes the selection, or else a letter or word beside the caret.</summary>
    public void Delete(int direction, bool byWord)
    {
        Remember(isTyping: false);
        if (!HasSelection) Caret = Next(direction, byWord);
        var start = Start;
        Text = Text.Remove(start, End - start);
        Caret = start;
        Anchor = start;
    }

    public void Undo() => Restore(_undos, _redos);
    public void Redo() => Restore(_redos, _undos);

    // A letter may take several characters: accents, flags, faces with a skin colour.
    private int Next(int direction, bool byWord)
    {
        if (byWord) return NextWord(direction);
        if (direction > 0) return Caret == Text.Length ? Caret : Caret + StringInfo.GetNextTextElementLength(Text, Caret);

        var before = 0;
        for (var at = 0; at < Caret; at += StringInfo.GetNextTextElementLength(Text, at)) before = at;
        return before;
    }

    private int NextWord(int direction)
    {
        var at = Caret;
        bool IsAhead(Func<char, bool> kind) => direction > 0 ? at < Text.Length && kind(Text[at]) : at > 0 && kind(Text[at - 1]);
        if (direction > 0)
        {
            while (IsAhead(IsWord)) at++;
            while (IsAhead(static letter => !IsWord(letter))) at++;
        }
        else
        {
            while (IsAhead(static letter => !IsWord(letter))) at--;
            while (IsAhead(IsWord)) at--;
        }

        return at;
    }

    // Letters typed one after the other are undone together.
    private void Remember(bool isTyping)
    {
        var goesOn = isTyping && _isTyping;
        _isTyping = isTyping;
        _redos.Clear();
        if (goesOn) return;

        _undos.Add((Text, Caret));
        if (_undos.Count > MostUndos) _undos.RemoveAt(0);
    }

    private void Restore(List<(string Text, int Caret)> from, List<(string Text, int Caret)> to)
    {
        if (from.Count == 0) return;

        to.Add((Text, Caret));
        (Text, Caret) = from[^1];
        Anchor = Caret;
        from.RemoveAt(from.Count - 1);
        _isTyping = false;
    }

    private static string OneLine(string text) =>
        text.Trim('\r', '\n').Replace("\r\n", " ").Replace('\n', ' ').Replace('\r', ' ').Replace('\t', ' ');

    private static bool IsWord(char letter) => char.IsLetterOrDigit(letter) || char.IsSurrogate(letter) || letter == '_';
}
