using System.Numerics;
using System.Runtime.InteropServices;
using Quorrin.Maths;

namespace Quorrin.Engine.Pictures;

/// <summary>Pixels in memory: 8 bits each for red, green, blue and alpha, not multiplied by it. Pixel (0, 0) is bottom left.</summary>
public sealed class Picture
{
    private readonly uint[] _pixels;

    public int Width { get; }
    public int Height { get; }

    /// <summary>All pixels row by row from the bottom, red in the lowest byte.</summary>
    public Span<uint> Pixels => _pixels;

    /// <summary>The same memory as bytes, four a pixel.</summary>
    public Span<byte> Bytes => MemoryMarshal.AsBytes(_pixels.AsSpan());

    public Picture(int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(width, 1);
        ArgumentOutOfRangeException.ThrowIfLessThan(height, 1);
        Width = width;
        Height = height;
        _pixels = new uint[width * height];
    }

    public Picture(int width, int height, Color color) : this(width, height) => Fill(color);

    public Color this[int x, int y]
    {
        get => Unpack(_pixels[IndexOf(x, y)]);
        set => _pixels[IndexOf(x, y)] = Pack(value);
    }

    public Picture Copy()
    {
        var copy = new Picture(Width, Height);
        _pixels.CopyTo(copy._pixels, 0);
        return copy;
    }

    /// <summary>A smaller copy, each of whose pixels is the mean of a square of this side. Clear pixels give no colour to it.</summary>
    public Picture Shrunk(int by)
    {
        var small = new Picture(Math.Max(1, Width / by), Math.Max(1, Height / by));
        for (var y = 0; y < small.Height; y++)
            for (var x = 0; x < small.Width; x++)
                small._pixels[y * small.Width + x] = MeanOf(x * by, y * by, Math.Min(by, Width), Math.Min(by, Height));
        return small;
    }

    public void Fill(Color color) => Array.Fill(_pixels, Pack(color));

    /// <summary>Gives every pixel of exactly one colour another one, alpha included.</summary>
    public void Replace(Color from, Color to) => Pixels.Replace(Pack(from), Pack(to));

    /// <summary>The colour at a texture coordinate, blended from the four nearest pixels. Beyond the rim it stays the rim's.</summary>
    public Color Sample(float u, float v)
    {
        var x = Math.Clamp(u * Width - 0.5f, 0, Width - 1);
        var y = Math.Clamp(v * Height - 0.5f, 0, Height - 1);
        var left = (int)x;
        var bottom = (int)y;
        var right = Math.Min(left + 1, Width - 1);
        var top = Math.Min(bottom + 1, Height - 1);

        var below = Vector4.Lerp(this[left, bottom].ToVector4(), this[right, bottom].ToVector4(), x - left);
        var above = Vector4.Lerp(this[left, top].ToVector4(), this[right, top].ToVector4(), x - left);
        var color = Vector4.Lerp(below, above, y - bottom);
        return new Color(color.X, color.Y, color.Z, color.W);
    }

    /// <summary>A colour as four bytes; halves go to the even neighbour.</summary>
    public static uint Pack(Color color)
    {
        static uint Byte(float part) => (uint)MathF.Round(Math.Clamp(part, 0f, 1f) * 255f);
        return Byte(color.R) | Byte(color.G) << 8 | Byte(color.B) << 16 | Byte(color.A) << 24;
    }

    public static Color Unpack(uint pixel) =>
        Color.FromBytes((byte)pixel, (byte)(pixel >> 8), (byte)(pixel >> 16), (byte)(pixel >> 24));

    private uint MeanOf(int left, int bottom, int width, int height)
    {
        ulong red = 0, green = 0, blue = 0, alpha = 0;
        for (var y = bottom; y < bottom + height; y++)
            foreach (var pixel in _pixels.AsSpan(y * Width + left, width))
            {
                var weight = pixel >> 24;
                red += (pixel & 255) * weight;
                green += (pixel >> 8 & 255) * weight;
                blue += (pixel >> 16 & 255) * weight;
                alpha += weight;
            }

        return alpha == 0 ? 0 : (uint)(red / alpha | green / alpha << 8 | blue / alpha << 16 | alpha / (ulong)(width * height) << 24);
    }

    private int IndexOf(int x, int y)
    {
        if ((uint)x >= (uint)Width || (uint)y >= (uint)Height)
            throw new ArgumentOutOfRangeException(nameof(x), $"Pixel ({x}, {y}) lies outside a picture of {Width} x {Height}.");

        return y * Width + x;
    }
}
