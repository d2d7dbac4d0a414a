/*
 * Checks NameLook.AreAlike against drawn letters: each letter and each pair of letters is compared
 * with each single letter, and the rule must say they are alike exactly where the pictures look
 * the same. Draw makes the picture of a text once and keeps it, LookSame moves one picture across
 * the other, and IsDifferenceSeen looks for a small square in which they differ enough to notice.
 */
using Quorrin.Servers.Master;
using SkiaSharp;

namespace Quorrin.Servers.Tests;

/// <summary>Players know each other by their name tags. Here the letters are measured as they look there.</summary>
public sealed class NameTagTests : IDisposable
{
    private const int Width = 40;
    private const int Height = 28;
    private const int StepsInPixel = 4;

    // A dot, a bar or a gap changes more of a square of 3 by 3 pixels, of which 9 are all.
    private const int Square = 3;
    private const float LeastSeen = 1.5f;

    /// <summary>
    /// Subpixel placing without hinting keeps the quarter-pixel shifts from being rounded to whole
    /// pixels.
    /// </summary>
    private readonly SKFont _font = new(SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "Inter-SemiBold.ttf")), size: 17)
    {
        Subpixel = true,
        LinearMetrics = true,
        Hinting = SKFontHinting.None,
    };

    private readonly Dictionary<(string Text, int Shift), float[]> _pictures = [];

    public void Dispose() => _font.Dispose();

    [Fact]
    public void Only_names_that_look_the_same_on_a_tag_keep_each_other_out()
    {
        List<string> letters = [.. "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz".Select(letter => $"{letter}")];
        var pairs = from one in letters from other in letters select one + other;
        var wrong = from text in letters.Concat(pairs)
                    from letter in letters
                    where !text.Equals(letter, StringComparison.OrdinalIgnoreCase)
                    where LookSame(text, letter) != NameLook.AreAlike(text, letter)
                    select $"{text} {letter}";

        Assert.Empty(wrong);
        Assert.True(LookSame("I", "l"));
    }

    private bool LookSame(string one, string other)
    {
        // Widths more than 3 pixels apart settle it without drawing, which saves much with 2756
        // texts against 52 letters.
        if (Math.Abs(_font.MeasureText(one) - _font.MeasureText(other)) > Square) return false;

        var still = Draw(one, shift: 0);
        // Tries 17 places, from 2 pixels left to 2 pixels right in quarter steps; one place
        // without a visible difference is enough.
        return Enumerable.Range(-2 * StepsInPixel, 4 * StepsInPixel + 1).Any(shift => !IsDifferenceSeen(still, Draw(other, shift)));
    }

    private static bool IsDifferenceSeen(float[] one, float[] other)
    {
        for (var top = 0; top <= Height - Square; top++)
            for (var left = 0; left <= Width - Square; left++)
            {
                var difference = 0f;
                for (var y = top; y < top + Square; y++)
                    for (var x = left; x < left + Square; x++) difference += Math.Abs(one[y * Width + x] - other[y * Width + x]);
                if (difference > LeastSeen) return true;
            }
        return false;
    }

    private float[] Draw(string text, int shift)
    {
        if (_pictures.TryGetValue((text, shift), out var known)) return known;

        using var bitmap = new SKBitmap(Width, Height, SKColorType.Gray8, SKAlphaType.Opaque);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.Clear(SKColors.Black);
        canvas.DrawText(text, 5 + (float)shift / StepsInPixel, 20, SKTextAlign.Left, _font, paint);
        // One byte a pixel and rows of Width bytes make y * Width + x the right index. The kept
        // array itself is handed out, so callers must not write to it.
        return _pictures[(text, shift)] = [.. bitmap.GetPixelSpan().ToArray().Select(light => light / 255f)];
    }
}
