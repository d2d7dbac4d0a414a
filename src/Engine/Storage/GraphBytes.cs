using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Quorrin.Engine.Storage;

/// <summary>Reads the numbers, texts and plain values of a stored graph from memory, and throws at its end.</summary>
internal sealed class GraphBytes(byte[] bytes)
{
    private const int DateKindShift = 62;

    private static readonly UTF8Encoding s_utf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    public int Position { get; set; }
    public int Left => bytes.Length - Position;

    public byte ReadByte() => bytes[Position++];

    public T Read<T>() where T : unmanaged
    {
        var value = MemoryMarshal.Read<T>(bytes.AsSpan(Position));
        Position += Unsafe.SizeOf<T>();
        return value;
    }

    public ReadOnlySpan<byte> Take(long count)
    {
        if (count < 0 || count > Left) throw new EndOfStreamException($"{count} bytes are missing.");

        var taken = bytes.AsSpan(Position, (int)count);
        Position += (int)count;
        return taken;
    }

    public string ReadText() => s_utf8.GetString(Take(ReadTextLength()));

    public void SkipText() => Take(ReadTextLength());

    /// <summary>A text's length comes seven bits at a time, the lowest first.</summary>
    private int ReadTextLength()
    {
        var length = 0;
        for (var shift = 0; shift < 35; shift += 7)
        {
            var next = ReadByte();
            length |= (next & 0x7F) << shift;
            if (next < 0x80) return length;
        }

        throw new InvalidDataException("The length of a text does not end.");
    }

    public object ReadPlain(PrimitiveCode code) => code switch
    {
        PrimitiveCode.Int32 => (object)Read<int>(),
        PrimitiveCode.Single => Read<float>(),
        PrimitiveCode.Boolean => ReadByte() != 0,
        PrimitiveCode.Byte => ReadByte(),
        PrimitiveCode.SByte => Read<sbyte>(),
        PrimitiveCode.Char => ReadChar(),
        PrimitiveCode.Int16 => Read<short>(),
        PrimitiveCode.UInt16 => Read<ushort>(),
        PrimitiveCode.UInt32 => Read<uint>(),
        PrimitiveCode.Int64 => Read<long>(),
        PrimitiveCode.UInt64 => Read<ulong>(),
        PrimitiveCode.Double => Read<double>(),
        PrimitiveCode.Decimal => decimal.Parse(ReadText(), NumberStyles.Number, CultureInfo.InvariantCulture),
        PrimitiveCode.TimeSpan => new TimeSpan(Read<long>()),
        PrimitiveCode.DateTime => DateOf(Read<ulong>()),
        _ => throw new InvalidDataException($"There is no plain value of type {code}."),
    };

    /// <summary>How many bytes a plain value takes in the file; 0 when that differs from value to value.</summary>
    public static int SizeOf(PrimitiveCode code) => code switch
    {
        PrimitiveCode.Boolean or PrimitiveCode.Byte or PrimitiveCode.SByte => 1,
        PrimitiveCode.Int16 or PrimitiveCode.UInt16 => 2,
        PrimitiveCode.Int32 or PrimitiveCode.UInt32 or PrimitiveCode.Single => 4,
        PrimitiveCode.Int64 or PrimitiveCode.UInt64 or PrimitiveCode.Double or PrimitiveCode.TimeSpan or PrimitiveCode.DateTime => 8,
        _ => 0,
    };

    /// <summary>The highest two bits tell universal time, local time or neither.</summary>
    public static DateTime DateOf(ulong bits)
    {
        // The highest kind is a local time of the hour that comes twice in autumn.
        var kind = Math.Min((int)(bits >> DateKindShift), (int)DateTimeKind.Local);
        return new DateTime((long)(bits & ((1UL << DateKindShift) - 1)), (DateTimeKind)kind);
    }

    private char ReadChar()
    {
        if (Rune.DecodeFromUtf8(bytes.AsSpan(Position), out var rune, out var length) != default || !rune.IsBmp)
            throw new InvalidDataException("A character is damaged.");

        Position += length;
        return (char)rune.Value;
    }
}
