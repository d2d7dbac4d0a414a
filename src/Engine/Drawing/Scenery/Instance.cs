using System.Numerics;
using System.Runtime.InteropServices;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>One thing of a batch as the shaders read it: the three rows of its matrix that matter, and its tint.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct Instance
{
    public const int Size = 64;

    public Vector4 Row0, Row1, Row2, Tint;

    public readonly Vector3 Position => new(Row0.W, Row1.W, Row2.W);

    public void Place(in Matrix4x4 m)
    {
        Row0 = new Vector4(m.M11, m.M21, m.M31, m.M41);
        Row1 = new Vector4(m.M12, m.M22, m.M32, m.M42);
        Row2 = new Vector4(m.M13, m.M23, m.M33, m.M43);
    }

    /// <summary>The box in the world around one in the mesh.</summary>
    public readonly Bounds Transform(in Bounds box)
    {
        var center = new Vector4(box.Center, 1);
        var extents = new Vector4(box.Extents, 0);
        return Bounds.Around(
            new(Vector4.Dot(Row0, center), Vector4.Dot(Row1, center), Vector4.Dot(Row2, center)),
            new(Vector4.Dot(Vector4.Abs(Row0), extents), Vector4.Dot(Vector4.Abs(Row1), extents), Vector4.Dot(Vector4.Abs(Row2), extents)));
    }
}
