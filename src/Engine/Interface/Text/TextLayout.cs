/*
 * Cuts a text at its line feeds into paragraphs, shapes each into glyphs in one long row, then
 * slices that row into lines that fit the width. Set hands the work to one instance per thread,
 * whose lists are scratch space that the next call overwrites. Make runs SetParagraph for each
 * paragraph: Shape fills the glyphs, FindBreak finds where a line ends, and AddLine or AddCutLine
 * turns the slice into coloured pieces and caret stops. Clusters, colour turns and stops count
 * characters in the text after its tags are taken out.
 */
using System.Text;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>Turns a text into lines of glyphs: picks typefaces, shapes letters, breaks lines and cuts what has no room.</summary>
internal sealed class TextLayout
{
    /// <summary>
    /// One per thread, so that two threads never share the lists below.
    /// </summary>
    [ThreadStatic] private static TextLayout? s_own;

    private readonly List<Glyph> _glyphs = [];
    private readonly List<TextLine> _lines = [];
    private readonly List<TextTags.Turn> _turns = [];
    private readonly List<ushort> _ids = [];
    private readonly List<SKPoint> _places = [];
    private string _text = "";
    private TextStyle _style = TextStyle.Body;
    private bool _isCut;
    private float _indent;

    /// <summary>
    /// Falls to 0 once the first line is in _lines, so a line must be measured before it is added.
    /// </summary>
    private float Indent => _lines.Count == 0 ? _indent : 0;

    /// <param name="maxWidth">Longer lines wrap, and where no more lines are allowed the last one ends in "…".</param>
    /// <param name="indent">Room left free before the first line.</param>
    public static TextBlock Set(
        string text, TextStyle style, float maxWidth = float.PositiveInfinity, int maxLines = int.MaxValue, bool readsTags = false,
        float indent = 0)
    {
        if (text.Length == 0) return TextBlock.Empty;

        s_own ??= new TextLayout();
        s_own._indent = indent;
        return s_own.Make(text, style, maxWidth, maxLines, readsTags);
    }

    /// <summary>The same, but letters that lack room grow smaller by up to a quarter before the text is cut.</summary>
    public static TextBlock Fit(string text, TextStyle style, float maxWidth, int maxLines = 1, bool readsTags = false, float indent = 0)
    {
        // At size 20 a quarter less would be 15, so 16.5 is the floor and the tries are 19, 18, 17
        // and 16.5. A style of 15 is below the floor already and is set just once. The line height
        // stays as it was.
        var smallest = MathF.Max(style.Size * 0.75f, TextStyle.SmallestSize);
        var block = Set(text, style, maxWidth, maxLines, readsTags, indent);
        while (block.IsCut && block.Style.Size > smallest)
            block = Set(text, style with { Size = MathF.Max(smallest, block.Style.Size - 1) }, maxWidth, maxLines, readsTags, indent);
        return block;
    }

    private TextBlock Make(string text, TextStyle style, float maxWidth, int maxLines, bool readsTags)
    {
        _turns.Clear();
        _lines.Clear();
        _isCut = false;
        _style = style;
        _text = readsTags ? TextTags.Read(text, _turns) : text;

        // Start may equal the length: "a\n" has an empty second paragraph, and a text of nothing
        // but colour tags still gets one line.
        for (var start = 0; start <= _text.Length;)
        {
            var end = _text.IndexOf('\n', start);
            if (end < 0) end = _text.Length;
            if (_lines.Count == maxLines)
            {
                // Paragraphs left over count as cut, though the line before them gets no dots when
                // it fitted.
                _isCut = true;
                break;
            }

            SetParagraph(start, end, maxWidth, maxLines);
            start = end + 1;
        }

        return new TextBlock(_text, style, [.. _lines]) { IsCut = _isCut };
    }

    private void SetParagraph(int start, int end, float maxWidth, int maxLines)
    {
        Shape(start, end);
        // An empty paragraph still needs a line with one stop for the caret. Before a first word
        // that is too wide, the same empty line uses up the indent.
        if (_glyphs.Count == 0 || IsFirstWordTooWide(maxWidth)) _lines.Add(new TextLine([], 0, [(start, 0)]));

        for (var first = 0; first < _glyphs.Count;)
        {
            var next = FindBreak(first, maxWidth - Indent);
            var isLast = _lines.Count == maxLines - 1;
            if (isLast && next < _glyphs.Count)
            {
                AddCutLine(first, end, maxWidth);
                return;
            }

            // The line ends where the next one begins in the text, so blanks at the break belong
            // to this line.
            AddLine(first, next, next < _glyphs.Count ? _glyphs[next].Cluster : end);
            first = next;
        }
    }

    // Behind an indent, a word moves to the next line as a whole.
    private bool IsFirstWordTooWide(float maxWidth)
    {
        if (Indent == 0) return false;

        var next = FindBreak(0, maxWidth - Indent);
        // A blank before the break means that at least one whole word fitted behind the indent.
        return next < _glyphs.Count && _text[_glyphs[next - 1].Cluster] != ' ';
    }

    private void Shape(int start, int end)
    {
        _glyphs.Clear();
        var x = 0f;
        for (var at = start; at < end;)
        {
            var typeface = (Typeface?)null;
            var from = at;
            while (at < end)
            {
                Rune.DecodeFromUtf16(_text.AsSpan(at, end - at), out var letter, out var length);
                var next = Typefaces.For(letter, _style.Weight, typeface);
                // The letter isn't consumed here; the next round begins with it and picks its
                // typeface afresh.
                if (typeface != null && next != typeface) break;

                typeface = next;
                at += length;
            }

            // The whole text goes along so that clusters count from its beginning, and x runs on
            // from one typeface to the next.
            typeface!.Shape(_text, from, at - from, _style, _glyphs, ref x);
        }
    }

    /// <summary>The first glyph of the next line.</summary>
    private int FindBreak(int first, float maxWidth)
    {
        // Glyphs are placed from the start of the paragraph, so the limit is too. The small extra
        // absorbs rounding.
        var limit = _glyphs[first].X + maxWidth + 0.01f;
        var good = -1;
        for (var i = first; i < _glyphs.Count; i++)
        {
            var glyph = _glyphs[i];
            var letter = _text[glyph.Cluster];
            // Blanks may hang over the edge, where nobody sees them.
            if (letter != ' ' && glyph.X + glyph.Advance > limit && i > first) return good > first ? good : i;
            // A line may break behind a blank, a hyphen or any letter from 0x2E80 on, such as
            // Chinese. If the d of "ab cd" has no room, the next line begins with c. Without such
            // a place the word itself is split, but a line keeps at least one glyph, or the loop
            // in SetParagraph would never end.
            if (letter is ' ' or '-' || letter >= 0x2E80 && !char.IsSurrogate(letter)) good = i + 1;
        }

        return _glyphs.Count;
    }

    private void AddCutLine(int first, int end, float maxWidth)
    {
        var dots = new List<Glyph>();
        var dotsWidth = 0f;
        Typefaces.Get(_style.Weight).Shape("…", 0, 1, _style, dots, ref dotsWidth);

        var next = first;
        var limit = _glyphs[first].X + maxWidth - dotsWidth;
        while (next < _glyphs.Count && _glyphs[next].X + _glyphs[next].Advance <= limit) next++;
        while (next > first && _text[_glyphs[next - 1].Cluster] == ' ') next--;

        _isCut = true;
        // This drops the rest of the paragraph, so nothing more can be set from these glyphs
        // afterwards.
        _glyphs.RemoveRange(next, _glyphs.Count - next);
        var x = next > first ? _glyphs[next - 1].X + _glyphs[next - 1].Advance : 0;
        // Sharing the cluster of the last kept letter gives the dots its colour and no caret stop
        // of their own.
        _glyphs.Add(dots[0] with { X = x, Cluster = next > first ? _glyphs[next - 1].Cluster : end - 1 });
        AddLine(first, _glyphs.Count, end);
    }

    private void AddLine(int first, int next, int end)
    {
        // With an indent of 30 the first line has left at -30, so its first glyph lands at 30.
        var left = _glyphs[first].X - Indent;
        var width = 0f;
        var pieces = new List<TextPiece>();
        for (var from = first; from < next;)
        {
            var color = ColorAt(_glyphs[from].Cluster);
            var to = from + 1;
            while (to < next && _glyphs[to].Typeface == _glyphs[from].Typeface && ColorAt(_glyphs[to].Cluster) == color) to++;
            pieces.Add(new TextPiece(MakeGlyphs(from, to, left), color));
            from = to;
        }

        // Blanks at a wrapped end add no width, but one that ends the paragraph does.
        for (var i = first; i < next; i++)
            if (_text[_glyphs[i].Cluster] != ' ' || i == next - 1 && next == _glyphs.Count)
                width = _glyphs[i].X + _glyphs[i].Advance - left;
        _lines.Add(new TextLine([.. pieces], width, StopsOf(first, next, left, end)));
    }

    private SKTextBlob MakeGlyphs(int from, int to, float left)
    {
        _ids.Clear();
        _places.Clear();
        for (var i = from; i < to; i++)
        {
            var glyph = _glyphs[i];
            _ids.Add(glyph.Id);
            _places.Add(new SKPoint(glyph.X + glyph.OffsetX - left, glyph.OffsetY));
        }

        var typeface = _glyphs[from].Typeface;
        // Typefaces of the system are not loaded by weight, so heavy styles embolden them.
        var isFaked = _style.Weight >= Weight.SemiBold && !Typefaces.IsOwn(typeface);
        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun(
            System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_ids),
            typeface.FontOf(_style.Size, isFaked),
            System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_places));
        return builder.Build()!;
    }

    // A caret never stands inside a letter that is made of several characters.
    private (int Index, float X)[] StopsOf(int first, int next, float left, int end)
    {
        var stops = new List<(int Index, float X)>();
        for (var i = first; i < next; i++)
            if (stops.Count == 0 || stops[^1].Index != _glyphs[i].Cluster) stops.Add((_glyphs[i].Cluster, _glyphs[i].X - left));
        stops.Add((end, _glyphs[next - 1].X + _glyphs[next - 1].Advance - left));
        // Script from right to left comes with falling clusters: stops at 1, 0 and 2 are put in
        // the order 0, 1, 2.
        if (stops[0].Index > stops[^2].Index) stops.Sort();
        return [.. stops];
    }

    private Color? ColorAt(int index)
    {
        var color = (Color?)null;
        // Turns lie in rising order, so the last one at or before the index wins, even when two
        // share a place.
        foreach (var turn in _turns)
            if (turn.Start <= index) color = turn.Color;
        return color;
    }
}
