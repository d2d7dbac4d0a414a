using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Writes a message that leaves: its header, then what it says.</summary>
internal sealed class MessageWriter(Allocator allocator)
{
    private const int LongestHeader = 7;

    // A long message shall not cost its memory for ever.
    private const int LongestKept = 32768;

    private Writer _writer = new(allocator, LongestHeader);
    private int _start;

    /// <summary>The pool that it goes back to.</summary>
    public ObjectPool<MessageWriter>? Home { get; init; }

    public ReadOnlySpan<byte> Bytes => _writer.Buffer.AsSpan(_start, _writer.Position - _start);

    public void Write(in MessageSent message, IWritable? payload)
    {
        _writer.Reset(LongestHeader);
        payload?.Write(_writer);

        // Backwards from the payload, each field only when its flag is set.
        var buffer = _writer.Buffer;
        var at = LongestHeader;
        var flags = message.Flags;
        if ((flags & MessageFlags.Channeled) != 0) buffer[--at] = message.Channel;
        if ((flags & MessageFlags.Reliable) != 0) buffer[--at] = message.Attempt;
        if ((flags & MessageFlags.Sequenced) != 0) Serializer.Write16(buffer, at -= 2, message.Sequence);
        if ((flags & MessageFlags.Timed) != 0) Serializer.Write16(buffer, at -= 2, (ushort)message.Timestamp.GetTicks(1000));
        buffer[--at] = (byte)((byte)message.Type | (byte)flags);
        _start = at;
    }

    public void Clear()
    {
        if (_writer.Buffer.Length <= LongestKept) return;

        _writer.Dispose();
        _writer = new Writer(allocator, LongestHeader);
    }
}
