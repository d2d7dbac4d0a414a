using System.Numerics;
using System.Runtime.Intrinsics;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>
/// Blends sprites into a picture in memory as the canvas camera blends them on the GPU, so that painting never has to read pixels back.
/// </summary>
public static class Stamp
{
    /// <summary>Replaces all of the canvas with a picture of any size.</summary>
    public static void Stretch(Picture source, Picture canvas)
    {
        var step = new Vector2(source.Width, source.Height) / new Vector2(canvas.Width, canvas.Height);
        Parallel.For(0, canvas.Height, y =>
        {
            var row = canvas.Pixels.Slice(y * canvas.Width, canvas.Width);
            for (var x = 0; x < row.Length; x++) row[x] = Pack(Sample(source, new Vector2(x + 0.5f, y + 0.5f) * step));
        });
    }

    /// <summary>Colours mix as usual, and alpha adds up. Channels run from 0 to 255.</summary>
    public static void Blend(ref uint pixel, Vector4 paint)
    {
        if (paint.W > 0) pixel = Pack(Vector4.Lerp(Unpack(pixel), paint with { W = 255 }, paint.W / 255));
    }

    /// <summary>Bilinear, at a place in pixels.</summary>
    public static Vector4 Sample(Picture picture, Vector2 at)
    {
        at = Vector2.Max(at - new Vector2(0.5f), Vector2.Zero);
        var left = (int)at.X;
        var bottom = (int)at.Y;
        var right = Math.Min(left + 1, picture.Width - 1);
        var top = Math.Min(bottom + 1, picture.Height - 1);
        var below = picture.Pixels[(bottom * picture.Width)..];
        var above = picture.Pixels[(top * picture.Width)..];

        // Most of a decal is flat: clear around it, solid within.
        if (below[left] == below[right] && above[left] == above[right] && below[left] == above[left]) return Unpack(below[left]);

        return Vector4.Lerp(
            Vector4.Lerp(Unpack(below[left]), Unpack(below[right]), at.X - left),
            Vector4.Lerp(Unpack(above[left]), Unpack(above[right]), at.X - left),
            at.Y - bottom);
    }

    private static Vector4 Unpack(uint pixel) =>
        Vector128.ConvertToSingle(Vector128.WidenLower(Vector128.WidenLower(Vector128.CreateScalar(pixel).AsByte())).AsInt32()).AsVector4();

    public static uint Pack(Vector4 channels)
    {
        var whole = Vector128.ConvertToInt32Native((channels + new Vector4(0.5f)).AsVector128()).AsUInt32();
        var shorts = Vector128.Narrow(whole, whole);
        return Vector128.Narrow(shorts, shorts).AsUInt32().ToScalar();
    }
}
