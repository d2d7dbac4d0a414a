/*
 * Reads a message out of a borrowed byte array by moving one cursor, Position, through it. Open
 * sets the bounds, and First <= Position <= Last holds from then on until Dispose. Reads of a
 * fixed width get their index from Advance, which checks and moves the cursor, and then let
 * Serializer decode the bytes. ReadString does its own checking, because its length is known only
 * after its prefix has been looked at. Values carry no type mark, so they must be read in the
 * order and widths in which Writer wrote them.
 */
using System.Runtime.CompilerServices;
using System.Text;

namespace Corvane.Netcode.Util;

/// <summary>
/// Reads back what a <see cref="Writer"/> wrote, and never past the end of its part of the array. What cannot be read throws a
/// <see cref="DamagedMessageException"/>.
/// </summary>
public partial class Reader : IDisposable
{
    public Reader(byte[] array, int offset, int count)
    {
        // Runs before the segment is built, so a null array is reported by this class's own
        // exception.
        CheckRange(array, offset, count);
        Open(new ArraySegment<byte>(array, offset, count));
    }

    /// <summary>
    /// Needs no range check, since ArraySegment tests its range when it is built. A default segment
    /// gives an empty reader.
    /// </summary>
    public Reader(ArraySegment<byte> segment) => Open(segment);

    /// <summary>
    /// Begins as disposed, so reads throw ObjectDisposedException until Open supplies bytes.
    /// </summary>
    internal Reader() => Disposed = true;

    /// <summary>Index in <see cref="Buffer"/> of the next byte.</summary>
    public int Position { get; private set; }

    /// <summary>
    /// Index of the first byte, which need not be 0: offset 10 and count 5 give First 10 and Last
    /// 15.
    /// </summary>
    public int First { get; private set; }

    /// <summary>One past the last byte.</summary>
    public int Last { get; private set; }

    public int Available => Last - Position;

    public bool Disposed { get; private set; }

    /// <summary>The array that is read from; it belongs to whoever made the reader.</summary>
    public byte[] Buffer { get; private set; } = null!;

    public void Dispose()
    {
        // Only the reference is dropped; the array is not handed back here, because the reader
        // does not own it.
        Buffer = null!;
        Disposed = true;
        Position = 0;
        GC.SuppressFinalize(this);
    }

    /// <summary>Starts anew with other bytes.</summary>
    internal void Open(ArraySegment<byte> segment)
    {
        Buffer = segment.Array!;
        First = segment.Offset;
        Position = segment.Offset;
        Last = segment.Offset + segment.Count;
        // Makes a disposed reader usable again, so one instance can serve many messages.
        Disposed = false;
    }

    /// <summary>Goes to an index between <see cref="First"/> and <see cref="Last"/>.</summary>
    public void Reset(int position)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        if (position < First)
            throw new ArgumentException($"Reset position {position} is before the first byte at {First}", nameof(position));
        // Last itself is allowed: it means that all is read and Available is 0.
        if (position > Last)
            throw new ArgumentException($"Reset position {position} is after the last byte at {Last}", nameof(position));

        Position = position;
    }

    public void Skip(int length)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        // A negative length would move the cursor backwards, perhaps before First.
        if (length < 0) throw new DamagedMessageException($"Skip length {length} is negative");
        // Compared with what is left rather than by adding to Position, as that sum could overflow
        // for a huge length.
        if (length > Available) throw new DamagedMessageException($"Skip length {length} from position {Position} extends beyond {Last}");

        Position += length;
    }

    /// <summary>Throws when fewer bytes than that are left.</summary>
    public void CheckAvailableSpace(int length)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        if (length < 0) throw new DamagedMessageException($"Read length {length} is negative");
        if (length > Available) throw new DamagedMessageException($"Read length {length} from position {Position} extends beyond {Last}");
    }

    /// <summary>
    /// Looks at the lowest bit alone: 1 and 3 are true, 0 and 2 are false.
    /// </summary>
    public bool ReadBoolean() => (ReadByte() & 1) != 0;

    /// <summary>The eight answers of one byte.</summary>
    public void ReadBoolean(out bool a, out bool b, out bool c, out bool d, out bool e, out bool f, out bool g, out bool h)
    {
        // The masks mirror the bit places in Writer: a byte of 5 (1 + 4) makes a and c true and
        // the rest false.
        var bits = ReadByte();
        a = (bits & 1) != 0;
        b = (bits & 2) != 0;
        c = (bits & 4) != 0;
        d = (bits & 8) != 0;
        e = (bits & 16) != 0;
        f = (bits & 32) != 0;
        g = (bits & 64) != 0;
        h = (bits & 128) != 0;
    }

    /// <summary>
    /// On a disposed reader Buffer is null, but Advance throws ObjectDisposedException before the
    /// indexing takes place.
    /// </summary>
    public byte ReadByte() => Buffer[Advance(1)];
    public sbyte ReadSByte() => (sbyte)ReadByte();
    public char ReadChar() => (char)ReadUInt16();

    public short ReadInt16() => Serializer.ReadInt16(Buffer, Advance(2));
    public ushort ReadUInt16() => Serializer.ReadUInt16(Buffer, Advance(2));
    public int ReadInt32() => Serializer.ReadInt32(Buffer, Advance(4));
    public uint ReadUInt32() => Serializer.ReadUInt32(Buffer, Advance(4));
    public long ReadInt64() => Serializer.ReadInt64(Buffer, Advance(8));
    public ulong ReadUInt64() => Serializer.ReadUInt64(Buffer, Advance(8));
    public float ReadSingle() => Serializer.ReadSingle(Buffer, Advance(4));
    public double ReadDouble() => Serializer.ReadDouble(Buffer, Advance(8));

    public decimal ReadDecimal()
    {
        // Takes all 16 bytes at once, so Position is already past them if the number turns out to
        // be invalid.
        var at = Advance(16);
        Span<int> words = stackalloc int[4];
        for (var i = 0; i < words.Length; i++) words[i] = Serializer.ReadInt32(Buffer, at + 4 * i);
        try
        {
            // The words are the low, middle and high part and then the flags with sign and scale.
            // The constructor refuses flags that no decimal can have, such as a scale above 28.
            return new decimal(words);
        }
        catch (ArgumentException error)
        {
            throw new DamagedMessageException($"The 16 bytes at {at} are no decimal number", error);
        }
    }

    /// <summary>
    /// Reads a four-byte count of bytes, not characters, and then the text: "hé" has the count 3
    /// and takes 7 bytes in all. A count of 0 is the empty text.
    /// </summary>
    public string? ReadString()
    {
        CheckAvailableSpace(4);
        var length = Serializer.ReadInt32(Buffer, Position);
        // Writer marks null with -1, but any negative count is taken as null.
        if (length < 0)
        {
            Position += 4;
            return null;
        }

        // The check above ensures that Available - 4 is not negative. Adding 4 to length instead
        // could overflow, which is also why the message uses 4L.
        if (length > Available - 4)
            throw new DamagedMessageException($"Read length {4L + length} from position {Position} extends beyond {Last}");

        try
        {
            var text = Serializer.Encoding.GetString(Buffer, Position + 4, length);
            // Moves only after decoding has succeeded, so damaged text leaves Position at the
            // count.
            Position += 4 + length;
            return text;
        }
        catch (DecoderFallbackException error)
        {
            throw new DamagedMessageException($"The {length} bytes of text at {Position + 4} are no UTF-8", error);
        }
    }

    public void ReadBytes(byte[] array, int offset, int count)
    {
        // Tests the target before Advance, so a wrong argument costs no bytes of the message.
        CheckRange(array, offset, count);
        var at = Advance(count);
        System.Buffer.BlockCopy(Buffer, at, array, offset, count);
    }

    public T ReadEnum<T>() where T : struct, Enum
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        // The arms share the type uint, so narrower numbers are widened with zeros.
        var number = Writer.EnumWidth<T>() switch { 1 => ReadByte(), 2 => ReadUInt16(), _ => ReadUInt32() };
        // Reinterprets the first bytes of number as T. On a little-endian machine these are the
        // lowest: an sbyte enum of -1 arrives as 255, and its byte FF is -1 again.
        return Unsafe.As<uint, T>(ref number);
    }

    private static void CheckRange(byte[] array, int offset, int count)
    {
        if (array == null) throw new ArgumentNullException(nameof(array), "Array is null");
        ArrayChecks.CheckRange(array, offset, count);
    }

    /// <summary>Tests that the bytes are there, passes them, and gives the index of the first.</summary>
    private int Advance(int length)
    {
        // Must come before the move, so that a failed read leaves Position where it was.
        CheckAvailableSpace(length);
        var at = Position;
        Position += length;
        return at;
    }
}
