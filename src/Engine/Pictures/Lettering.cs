using Quorrin.Engine.Interface;
using SkiaSharp;

namespace Quorrin.Engine.Pictures;

/// <summary>Draws letters into pictures, white on clear.</summary>
public static class Lettering
{
    /// <summary>Pixels from one line to the next.</summary>
    public const int LineHeight = 72;

    private const float LetterSize = 54f;
    private const int Margin = 4;

    public static Picture Draw(string text)
    {
        var lines = text.Split('\n');
        using var font = new SKFont(Typefaces.Get(Weight.Bold).Face, LetterSize);
        var width = (int)MathF.Ceiling(lines.Max(line => font.MeasureText(line))) + 2 * Margin;
        var height = lines.Length * LineHeight + 2 * Margin;

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        for (var i = 0; i < lines.Length; i++)
            canvas.DrawText(lines[i], width / 2f, Margin + i * LineHeight + LetterSize, SKTextAlign.Center, font, paint);

        return ToPicture(bitmap);
    }

    // Every pixel is white: only how much of it shows differs, so that rims do not turn grey.
    private static Picture ToPicture(SKBitmap bitmap)
    {
        var picture = new Picture(bitmap.Width, bitmap.Height);
        var letters = bitmap.GetPixelSpan();
        for (var y = 0; y < picture.Height; y++)
            for (var x = 0; x < picture.Width; x++)
                picture.Pixels[(picture.Height - 1 - y) * picture.Width + x] = 0x00FFFFFFu
                    | (uint)letters[y * bitmap.RowBytes + x * 4 + 3] << 24;

        return picture;
    }
}
