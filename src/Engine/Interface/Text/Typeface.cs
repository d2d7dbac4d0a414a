using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Quorrin.Engine.Interface;

/// <summary>Glyphs of one font file: one half knows how to order and place them, the other how to paint them.</summary>
internal sealed class Typeface
{
    // Numbers stand in columns and count up, so their figures share one width; in a sentence that would look like gaps.
    private static readonly Feature[] s_number = [new(Tag.Parse("tnum"), 1)];

    // Headings have a round "a".
    private static readonly Feature[] s_soft = [new(Tag.Parse("cv11"), 1)];

    // Left to itself, the font makes a sign of multiplication of the x in an address like 0x23.
    private static readonly Feature[] s_asTyped = [new(Tag.Parse("calt"), 0)];

    private const float SoftSpacing = 0.012f;

    private readonly Font _shaper;
    private readonly float _unitsPerEm;
    private readonly Dictionary<(float Size, bool IsBold), SKFont> _fonts = [];

    public Typeface(SKTypeface face)
    {
        Face = face;
        using var blob = face.OpenStream(out var index).ToHarfBuzzBlob();
        using var harfBuzzFace = new Face(blob, index);
        _unitsPerEm = harfBuzzFace.UnitsPerEm;
        _shaper = new Font(harfBuzzFace);
        _shaper.SetScale(harfBuzzFace.UnitsPerEm, harfBuzzFace.UnitsPerEm);
        _shaper.SetFunctionsOpenType();
    }

    public SKTypeface Face { get; }

    public bool Has(int letter) => FontOf(16, false).GetGlyph(letter) != 0;

    /// <summary>Adds the glyphs of a part of a text; their places go on from <paramref name="x"/>, which moves along.</summary>
    public void Shape(ReadOnlySpan<char> text, int start, int length, TextStyle style, List<Glyph> into, ref float x)
    {
        using var buffer = new HarfBuzzSharp.Buffer();
        buffer.AddUtf16(text, start, length);
        buffer.GuessSegmentProperties();
        _shaper.Shape(buffer, style.IsSoft ? s_soft : IsNumber(text) ? s_number : s_asTyped);

        var scale = style.Size / _unitsPerEm;
        var spacing = style.IsSoft ? style.Size * SoftSpacing : 0;
        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            var advance = places[i].XAdvance * scale + spacing;
            into.Add(new Glyph(this, (ushort)infos[i].Codepoint, (int)infos[i].Cluster, x, advance, places[i].XOffset * scale,
                -places[i].YOffset * scale));
            x += advance;
        }
    }

    private static bool IsNumber(ReadOnlySpan<char> text)
    {
        foreach (var letter in text)
            if (char.IsLetter(letter)) return false;
        return true;
    }

    public SKFont FontOf(float size, bool isBold)
    {
        if (_fonts.TryGetValue((size, isBold), out var font)) return font;

        font = new SKFont(Face, size)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Edging = SKFontEdging.Antialias,
            Embolden = isBold,
        };
        _fonts.Add((size, isBold), font);
        return font;
    }
}

/// <summary>One drawn letter, or several that became one.</summary>
/// <param name="Cluster">Where the text has its first character.</param>
/// <param name="X">Where it begins, from the start of its paragraph.</param>
internal readonly record struct Glyph(Typeface Typeface, ushort Id, int Cluster, float X, float Advance, float OffsetX, float OffsetY);
