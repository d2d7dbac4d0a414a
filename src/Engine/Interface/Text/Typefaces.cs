using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>Our own typeface in its four weights, and those of the system for letters that it lacks.</summary>
internal static class Typefaces
{
    private static readonly Typeface?[] s_own = new Typeface?[4];

    public static Typeface Get(Weight weight) => s_own[(int)weight] ??= Load(weight);

    /// <summary>The typeface for a letter that follows one in <paramref name="before"/>.</summary>
    public static Typeface For(Rune letter, Weight weight, Typeface? before)
    {
        if (before != null && BelongsToLetterBefore(letter)) return before;

        var own = Get(weight);
        if (letter.IsAscii || own.Has(letter.Value)) return own;
        return SystemTypefaces.Find(letter.Value) ?? own;
    }

    public static bool IsOwn(Typeface typeface) => Array.IndexOf(s_own, typeface) >= 0;

    private static Typeface Load(Weight weight)
    {
        var name = $"Inter-{weight}.ttf";
        using var file = typeof(Typefaces).Assembly.GetManifestResourceStream(name);
        return new Typeface(SKTypeface.FromStream(file ?? throw new InvalidOperationException($"The engine was built without {name}.")));
    }

    // Accents, joiners, skin colours and the like change the letter before them and must be drawn with it.
    private static bool BelongsToLetterBefore(Rune letter) =>
        letter.Value is 0x200D or >= 0xFE00 and <= 0xFE0F or >= 0x1F3FB and <= 0x1F3FF
        || Rune.GetUnicodeCategory(
            letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.SpacingCombiningMark;
}
