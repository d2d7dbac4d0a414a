using System.Runtime.CompilerServices;

namespace Corvane.Netcode.Util;

/// <summary>Appends values to a growing buffer, lowest byte first.</summary>
public partial class Writer : IDisposable
{
    private byte[]? _buffer;

    /// <param name="position">Where writing starts; the bytes before it are left free for a header.</param>
    public Writer(Allocator allocator, int position = 0)
    {
        Allocator = allocator ?? throw new ArgumentNullException(nameof(allocator), "No allocator");
        if (position < 0) throw new ArgumentException($"Position {position} is negative", nameof(position));

        _buffer = allocator.CreateMessage(position);
        Position = position;
    }

    public Allocator Allocator { get; }

    /// <summary>How many bytes are written, and so where the next value goes.</summary>
    public int Position { get; private set; }

    public bool Disposed { get; private set; }

    /// <summary>Holds the written bytes from 0 to <see cref="Position"/>. Writing more may replace it.</summary>
    public byte[] Buffer => _buffer!;

    public void Dispose()
    {
        Disposed = true;
        Position = 0;
        Allocator.ReturnMessage(ref _buffer);
        GC.SuppressFinalize(this);
    }

    /// <summary>Leaves the next bytes as they are, for a value that is known later.</summary>
    public void Skip(int length)
    {
        if (length < 0) throw new ArgumentException($"Skip length {length} is negative", nameof(length));
        Advance(length);
    }

    public void Write(bool value) => Write(value ? (byte)1 : (byte)0);

    /// <summary>Eight answers in one byte, the first in its lowest bit.</summary>
    public void Write(bool a, bool b, bool c, bool d, bool e, bool f, bool g, bool h)
    {
        static int Bit(bool value, int place) => value ? 1 << place : 0;
        Write((byte)(Bit(a, 0) | Bit(b, 1) | Bit(c, 2) | Bit(d, 3) | Bit(e, 4) | Bit(f, 5) | Bit(g, 6) | Bit(h, 7)));
    }

    public void Write(byte value)
    {
        var at = Advance(1);
        _buffer![at] = value;
    }

    public void Write(sbyte value) => Write((byte)value);
    public void Write(char value) => Write((ushort)value);
    public void Write(short value) => Write((ushort)value);

    public void Write(ushort value)
    {
        var at = Advance(2);
        Serializer.Write16(_buffer!, at, value);
    }

    public void Write(int value) => Write((uint)value);

    public void Write(uint value)
    {
        var at = Advance(4);
        Serializer.Write32(_buffer!, at, value);
    }

    public void Write(long value) => Write((ulong)value);

    public void Write(ulong value)
    {
        var at = Advance(8);
        Serializer.Write64(_buffer!, at, value);
    }

    public void Write(float value) => Write(BitConverter.SingleToUInt32Bits(value));
    public void Write(double value) => Write(BitConverter.DoubleToUInt64Bits(value));

    public void Write(decimal value)
    {
        Span<int> words = stackalloc int[4];
        decimal.GetBits(value, words);
        var at = Advance(16);
        for (var i = 0; i < words.Length; i++) Serializer.Write32(_buffer!, at + 4 * i, words[i]);
    }

    /// <summary>Null and the empty text stay different.</summary>
    public void Write(string? value)
    {
        if (value == null)
        {
            Write(-1);
            return;
        }

        var length = Serializer.Encoding.GetByteCount(value);
        var at = Advance(4 + length);
        Serializer.Write32(_buffer!, at, length);
        Serializer.Encoding.GetBytes(value, _buffer.AsSpan(at + 4, length));
    }

    /// <summary>The bytes alone: whoever reads them has to know how many they are.</summary>
    public void WriteBytes(ReadOnlySpan<byte> bytes)
    {
        var at = Advance(bytes.Length);
        bytes.CopyTo(_buffer.AsSpan(at));
    }

    /// <inheritdoc cref="WriteBytes(ReadOnlySpan{byte})"/>
    public void WriteBytes(ArraySegment<byte> bytes) => WriteBytes(bytes.AsSpan());

    /// <inheritdoc cref="WriteBytes(ReadOnlySpan{byte})"/>
    public void WriteBytes(byte[] array) => WriteBytes(array.AsSpan());

    /// <inheritdoc cref="WriteBytes(ReadOnlySpan{byte})"/>
    public void WriteBytes(byte[] array, int offset, int count) => WriteBytes(array.AsSpan(offset, count));

    /// <summary>As the enum's own whole number; those of 64 bits are refused.</summary>
    public void WriteEnum<T>(T value) where T : struct, Enum
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        switch (EnumWidth<T>())
        {
            case 1: Write(Unsafe.As<T, byte>(ref value)); break;
            case 2: Write(Unsafe.As<T, ushort>(ref value)); break;
            default: Write(Unsafe.As<T, uint>(ref value)); break;
        }
    }

    internal static int EnumWidth<T>() where T : struct, Enum
    {
        var width = Unsafe.SizeOf<T>();
        if (width <= 4) return width;

        var number = Enum.GetUnderlyingType(typeof(T)).Name;
        throw new ArgumentException($"Enum {typeof(T)} typecode {number} not supported", nameof(T));
    }

    /// <summary>Moves back to cut off what was written, or forward to leave bytes free.</summary>
    internal void Reset(int position)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        if (position < 0) throw new ArgumentException($"Reset position {position} is negative", nameof(position));

        if (position > Position) Advance(position - Position);
        Position = position;
    }

    /// <summary>Makes room and gives the index of its first byte.</summary>
    private int Advance(int length)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);

        var at = Position;
        if (length > Math.Min(_buffer!.Length, Allocator.MaxLength) - at) _buffer = Allocator.ExpandMessage(_buffer, at, length);
        Position = at + length;
        return at;
    }
}
