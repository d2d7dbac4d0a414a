using System.Buffers.Binary;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Messages that leave together, mostly one datagram full.</summary>
internal sealed class Batch(Allocator allocator)
{
    /// <summary>Room in front of the messages for the longest packet header, which is written last.</summary>
    public const int HeaderRoom = 13;

    private const int LengthField = 4;

    // One long message shall not cost its memory for ever.
    private const int LongestKept = 4096;

    private readonly List<(SendWatcher SendWatcher, byte Attempt)> _watchers = [];
    private byte[]? _buffer = allocator.CreateMessage(HeaderRoom);
    private int _end = HeaderRoom;

    public int Count { get; private set; }
    public bool IsTimed { get; private set; }

    /// <summary>Several messages stand behind their lengths, a single one stands alone.</summary>
    public ArraySegment<byte> Body => Count == 1
        ? new ArraySegment<byte>(_buffer!, HeaderRoom + LengthField, _end - HeaderRoom - LengthField)
        : new ArraySegment<byte>(_buffer!, HeaderRoom, _end - HeaderRoom);

    /// <summary>Without the lengths between them.</summary>
    public int MessageBytes => _end - HeaderRoom - LengthField * Count;

    /// <summary>An empty batch takes a message of any length.</summary>
    public bool HasRoom(int length, int limit) => Count == 0 || _end - HeaderRoom + LengthField + length <= limit;

    public void Add(ReadOnlySpan<byte> message)
    {
        var needed = LengthField + message.Length;
        if (needed > _buffer!.Length - _end) _buffer = allocator.ExpandMessage(_buffer, _end, needed);
        BinaryPrimitives.WriteInt32LittleEndian(_buffer.AsSpan(_end), message.Length);
        message.CopyTo(_buffer.AsSpan(_end + LengthField));
        _end += needed;
        Count++;
        IsTimed |= ((MessageFlags)message[0] & MessageFlags.Timed) != 0;
    }

    /// <summary>Drops the messages behind the first few.</summary>
    public void Keep(int count)
    {
        _end = HeaderRoom;
        for (Count = 0; Count < count; Count++) _end += LengthField + BinaryPrimitives.ReadInt32LittleEndian(_buffer.AsSpan(_end));
    }

    public void Watch(SendWatcher watcher, byte attempt) => _watchers.Add((watcher, attempt));

    public void NotifyWatchers(Peer peer)
    {
        if (_watchers.Count == 0) return;

        var now = Host.Now;
        foreach (var (watcher, attempt) in _watchers) watcher.OnRelease(peer, attempt, now);
    }

    public void Clear()
    {
        _watchers.Clear();
        _end = HeaderRoom;
        Count = 0;
        IsTimed = false;
        if (_buffer!.Length <= LongestKept) return;

        allocator.ReturnMessage(ref _buffer);
        _buffer = allocator.CreateMessage(HeaderRoom);
    }
}
