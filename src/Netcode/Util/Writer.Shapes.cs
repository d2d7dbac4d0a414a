/*
 * Adds vectors, colours and other shapes to Writer as their bare parts, with neither type mark nor
 * count. Whoever reads them has to take the same parts in the same order. Each shape reserves its
 * whole size in one step and then fills it, either through WriteFloats or WriteBytes or directly
 * as whole numbers.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Corvane.Netcode.Util;

public partial class Writer
{
    public void Write(Vector2 value) => WriteFloats(value.X, value.Y);
    public void Write(Vector3 value) => WriteFloats(value.X, value.Y, value.Z);
    public void Write(Vector4 value) => WriteFloats(value.X, value.Y, value.Z, value.W);
    public void Write(Quaternion value) => WriteFloats(value.X, value.Y, value.Z, value.W);
    public void Write(Color value) => WriteFloats(value.R, value.G, value.B, value.A);
    public void Write(Rect value) => WriteFloats(value.X, value.Y, value.Width, value.Height);
    /// <summary>
    /// 16 bytes: the normal first, then the distance term.
    /// </summary>
    public void Write(Plane value) => WriteFloats(value.Normal.X, value.Normal.Y, value.Normal.Z, value.D);

    public void Write(Ray value) => WriteFloats(
        value.Origin.X, value.Origin.Y, value.Origin.Z, value.Direction.X, value.Direction.Y, value.Direction.Z);

    /// <summary>Row by row.</summary>
    public void Write(in Matrix4x4 value) => WriteFloats(
        value.M11, value.M12, value.M13, value.M14, value.M21, value.M22, value.M23, value.M24,
        value.M31, value.M32, value.M33, value.M34, value.M41, value.M42, value.M43, value.M44);

    public void Write(Vector2Int value)
    {
        // Has to come before _buffer is used, since Advance may replace the array with a larger
        // one.
        var at = Advance(8);
        Serializer.Write32(_buffer!, at, value.X);
        Serializer.Write32(_buffer!, at + 4, value.Y);
    }

    public void Write(Vector3Int value)
    {
        var at = Advance(12);
        Serializer.Write32(_buffer!, at, value.X);
        Serializer.Write32(_buffer!, at + 4, value.Y);
        Serializer.Write32(_buffer!, at + 8, value.Z);
    }

    public void Write(Color32 value) => WriteBytes([value.R, value.G, value.B, value.A]);

    /// <summary>
    /// With three values at Position 20, Advance(12) returns 20, the floats go to 20, 24 and 28,
    /// and Position becomes 32.
    /// </summary>
    private void WriteFloats(params ReadOnlySpan<float> values)
    {
        var at = Advance(4 * values.Length);
        for (var i = 0; i < values.Length; i++) Serializer.WriteSingle(_buffer!, at + 4 * i, values[i]);
    }
}
