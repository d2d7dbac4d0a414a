/*
 * Converts numbers to and from bytes at a given index, with the same byte order on every machine.
 * It keeps no cursor and no state that changes: Reader and Writer first reserve a range with their
 * own Advance and then pass its index here. The write and read methods form pairs of equal width,
 * so a change to one side has to be made to the other as well.
 */
using System.Buffers.Binary;
using System.Text;

namespace Corvane.Netcode.Util;

/// <summary>Numbers in packet buffers, lowest byte first, and the one text encoding of the wire.</summary>
public static class Serializer
{
    /// <summary>UTF-8 that refuses what it cannot represent, so that no text arrives changed.</summary>
    public static readonly Encoding Encoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    /// <summary>
    /// An offset outside the array, or too few bytes after it, throws ArgumentOutOfRangeException.
    /// That guards the array only; where a message ends within it is for the caller to check.
    /// </summary>
    public static void Write16(byte[] buffer, int offset, short value) =>
        BinaryPrimitives.WriteInt16LittleEndian(buffer.AsSpan(offset), value);
    public static void Write16(byte[] buffer, int offset, ushort value) =>
        BinaryPrimitives.WriteUInt16LittleEndian(buffer.AsSpan(offset), value);
    /// <summary>
    /// Lowest byte first: 0x01020304 becomes 04 03 02 01. Signed and unsigned share their bytes, so
    /// -1 and uint.MaxValue both become FF FF FF FF.
    /// </summary>
    public static void Write32(byte[] buffer, int offset, int value) =>
        BinaryPrimitives.WriteInt32LittleEndian(buffer.AsSpan(offset), value);
    public static void Write32(byte[] buffer, int offset, uint value) =>
        BinaryPrimitives.WriteUInt32LittleEndian(buffer.AsSpan(offset), value);
    public static void Write64(byte[] buffer, int offset, long value) =>
        BinaryPrimitives.WriteInt64LittleEndian(buffer.AsSpan(offset), value);
    public static void Write64(byte[] buffer, int offset, ulong value) =>
        BinaryPrimitives.WriteUInt64LittleEndian(buffer.AsSpan(offset), value);
    /// <summary>
    /// Stores the bit pattern, the same bytes that Writer gets by way of SingleToUInt32Bits.
    /// </summary>
    public static void WriteSingle(byte[] buffer, int offset, float value) =>
        BinaryPrimitives.WriteSingleLittleEndian(buffer.AsSpan(offset), value);
    public static void WriteDouble(byte[] buffer, int offset, double value) =>
        BinaryPrimitives.WriteDoubleLittleEndian(buffer.AsSpan(offset), value);

    public static short ReadInt16(byte[] buffer, int offset) => BinaryPrimitives.ReadInt16LittleEndian(buffer.AsSpan(offset));
    public static ushort ReadUInt16(byte[] buffer, int offset) => BinaryPrimitives.ReadUInt16LittleEndian(buffer.AsSpan(offset));
    /// <summary>
    /// Reader uses this for the count before a text and for the four words of a decimal too.
    /// </summary>
    public static int ReadInt32(byte[] buffer, int offset) => BinaryPrimitives.ReadInt32LittleEndian(buffer.AsSpan(offset));
    public static uint ReadUInt32(byte[] buffer, int offset) => BinaryPrimitives.ReadUInt32LittleEndian(buffer.AsSpan(offset));
    public static long ReadInt64(byte[] buffer, int offset) => BinaryPrimitives.ReadInt64LittleEndian(buffer.AsSpan(offset));
    public static ulong ReadUInt64(byte[] buffer, int offset) => BinaryPrimitives.ReadUInt64LittleEndian(buffer.AsSpan(offset));
    public static float ReadSingle(byte[] buffer, int offset) => BinaryPrimitives.ReadSingleLittleEndian(buffer.AsSpan(offset));
    public static double ReadDouble(byte[] buffer, int offset) => BinaryPrimitives.ReadDoubleLittleEndian(buffer.AsSpan(offset));
}
