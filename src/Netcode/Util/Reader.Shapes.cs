/*
 * Reads geometric and colour values of fixed size from the reader's buffer, component by component
 * in the order of the constructor arguments. Advance gives the index where a value starts and
 * moves the position past it, and Float picks single components from there. Quaternion, Color and
 * Rect share the 16-byte layout of ReadVector4, so a change to that one changes them all.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Corvane.Netcode.Util;

public partial class Reader
{
    public Vector2 ReadVector2()
    {
        var at = Advance(8);
        return new Vector2(Float(at, 0), Float(at, 1));
    }

    public Vector3 ReadVector3()
    {
        var at = Advance(12);
        return new Vector3(Float(at, 0), Float(at, 1), Float(at, 2));
    }

    public Vector4 ReadVector4()
    {
        var at = Advance(16);
        return new Vector4(Float(at, 0), Float(at, 1), Float(at, 2), Float(at, 3));
    }

    public Quaternion ReadQuaternion()
    {
        var parts = ReadVector4();
        return new Quaternion(parts.X, parts.Y, parts.Z, parts.W);
    }

    public Color ReadColor()
    {
        var parts = ReadVector4();
        return new Color(parts.X, parts.Y, parts.Z, parts.W);
    }

    public Rect ReadRect()
    {
        var parts = ReadVector4();
        return new Rect(parts.X, parts.Y, parts.Z, parts.W);
    }

    /// <summary>The direction comes back with length 1, or as zero when it had none.</summary>
    public Ray ReadRay()
    {
        // Asks for both vectors at once, so that a shortage shows before the first is consumed.
        // Arguments are evaluated from left to right, which makes the origin the first 12 bytes.
        CheckAvailableSpace(24);
        return new Ray(ReadVector3(), ReadVector3().Normalized());
    }

    public Matrix4x4 ReadMatrix4x4()
    {
        var at = Advance(64);
        var matrix = default(Matrix4x4);
        // The elements lie row by row: [1, 2] is float 6, at byte 24 of the 64.
        for (var row = 0; row < 4; row++)
            for (var column = 0; column < 4; column++)
                matrix[row, column] = Float(at, 4 * row + column);
        return matrix;
    }

    public Vector2Int ReadVector2Int()
    {
        CheckAvailableSpace(8);
        return new Vector2Int(ReadInt32(), ReadInt32());
    }

    public Vector3Int ReadVector3Int()
    {
        CheckAvailableSpace(12);
        return new Vector3Int(ReadInt32(), ReadInt32(), ReadInt32());
    }

    public Color32 ReadColor32()
    {
        // One byte per channel here, against four in ReadColor.
        var at = Advance(4);
        return new Color32(Buffer[at], Buffer[at + 1], Buffer[at + 2], Buffer[at + 3]);
    }

    /// <summary>
    /// The index counts floats, not bytes: index 3 reads from at + 12.
    /// </summary>
    private float Float(int at, int index) => Serializer.ReadSingle(Buffer, at + 4 * index);
}
