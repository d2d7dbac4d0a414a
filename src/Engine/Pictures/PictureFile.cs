using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using SkiaSharp;

namespace Quorrin.Engine.Pictures;

/// <summary>
/// Reads PNG and JPEG by their content, whatever the file is called, and writes them.
/// Files begin with the top row and pictures with the bottom one, so rows are turned over both ways.
/// </summary>
public static class PictureFile
{
    public const int MaxBytes = 64 << 20;
    public const int MaxSide = 8192;

    private const int DefaultJpegQuality = 75;

    /// <summary>False for data that is no picture, is damaged, or is larger than we want to hold.</summary>
    public static bool TryDecode(ReadOnlySpan<byte> file, [NotNullWhen(true)] out Picture? picture, int maxSide = MaxSide)
    {
        picture = null;
        if (!IsPngOrJpeg(file) || file.Length > MaxBytes) return false;

        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec == null || codec.Info.Width > maxSide || codec.Info.Height > maxSide) return false;

        picture = Decode(codec);
        return picture != null;
    }

    /// <summary>From the header alone. False for what is no PNG file or larger than we want to hold.</summary>
    public static bool TryReadPngSize(ReadOnlySpan<byte> file, out int width, out int height)
    {
        var isPng = file.Length is >= 24 and <= MaxBytes && file[1..4].SequenceEqual("PNG"u8) && file[12..16].SequenceEqual("IHDR"u8);
        width = isPng ? BinaryPrimitives.ReadInt32BigEndian(file[16..]) : 0;
        height = isPng ? BinaryPrimitives.ReadInt32BigEndian(file[20..]) : 0;
        return width is > 0 and <= MaxSide && height is > 0 and <= MaxSide;
    }

    /// <summary>Keeps every pixel as it is, also the colour of those that cannot be seen.</summary>
    public static byte[] ToPng(Picture picture) => Encode(picture, SKEncodedImageFormat.Png, 100);

    public static byte[] ToJpeg(Picture picture) => Encode(picture, SKEncodedImageFormat.Jpeg, DefaultJpegQuality);

    private static bool IsPngOrJpeg(ReadOnlySpan<byte> file) =>
        file.StartsWith<byte>([0x89, 0x50, 0x4E, 0x47]) || file.StartsWith<byte>([0xFF, 0xD8, 0xFF]);

    private static unsafe Picture? Decode(SKCodec codec)
    {
        var picture = new Picture(codec.Info.Width, codec.Info.Height);
        fixed (byte* pixels = picture.Bytes)
            if (codec.GetPixels(InfoOf(picture), (nint)pixels) != SKCodecResult.Success)
                return null;

        TurnOver(picture);
        return picture;
    }

    private static unsafe byte[] Encode(Picture picture, SKEncodedImageFormat format, int quality)
    {
        var topFirst = picture.Copy();
        TurnOver(topFirst);
        fixed (byte* pixels = topFirst.Bytes)
        {
            using var pixmap = new SKPixmap(InfoOf(picture), (nint)pixels);
            using var file = pixmap.Encode(format, quality);
            return file!.ToArray();
        }
    }

    private static SKImageInfo InfoOf(Picture picture) =>
        new(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    private static void TurnOver(Picture picture)
    {
        var pixels = picture.Pixels;
        var row = new uint[picture.Width];
        for (var y = 0; y < picture.Height / 2; y++)
        {
            var below = pixels.Slice(y * picture.Width, picture.Width);
            var above = pixels.Slice((picture.Height - 1 - y) * picture.Width, picture.Width);
            below.CopyTo(row);
            above.CopyTo(below);
            row.CopyTo(above);
        }
    }
}
