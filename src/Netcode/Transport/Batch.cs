using System.Buffers.Binary;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Messages that leave together.</summary>
internal sealed class Batch(Allocator allocator)
{
    /// <summary>Room in front of the messages for the longest packet header, which is written last.</summary>
    public const int HeaderRoom = 13;

    private const int LengthField = 4;

    // One long message shall not cost its memory for as long as the connection lasts.
    private const int LongestKept = 32768;

    private byte[]? _buffer = allocator.CreateMessage(HeaderRoom);
    private int _end = HeaderRoom;

    public int Count { get; private set; }
    public bool IsTimed { get; private set; }

    /// <summary>Those whose listeners or pings want to know when they leave.</summary>
    public List<Outgoing> Watched { get; } = [];

    /// <summary>Several messages stand behind their lengths, a single one stands alone.</summary>
    public ArraySegment<byte> Body => Count == 1
        ? new ArraySegment<byte>(_buffer!, HeaderRoom + LengthField, _end - HeaderRoom - LengthField)
        : new ArraySegment<byte>(_buffer!, HeaderRoom, _end - HeaderRoom);

    /// <summary>An empty batch takes a message of any length.</summary>
    public bool HasRoom(int length, int limit) => Count == 0 || _end - HeaderRoom + LengthField + length <= limit;

    public void Add(ReadOnlySpan<byte> message, bool isTimed)
    {
        var needed = LengthField + message.Length;
        _buffer = allocator.ExpandMessage(_buffer, _end, needed);
        BinaryPrimitives.WriteInt32LittleEndian(_buffer.AsSpan(_end), message.Length);
        message.CopyTo(_buffer.AsSpan(_end + LengthField));
        _end += needed;
        Count++;
        IsTimed |= isTimed;
    }

    public void Clear()
    {
        (_end, Count, IsTimed) = (HeaderRoom, 0, false);
        Watched.Clear();
        if (_buffer?.Length > LongestKept) allocator.ReturnMessage(ref _buffer);
    }

    public void Dispose() => allocator.ReturnMessage(ref _buffer);
}
