namespace Corvane.Netcode.Transport;

/// <summary>A sent message as it stood when this was handed out.</summary>
/// <param name="Sequence">Its number on its channel.</param>
/// <param name="Attempt">The latest transmission: 0 for the first.</param>
/// <param name="Timestamp">When the application made it.</param>
/// <param name="TimestampFirst">When it first went out; null before.</param>
/// <param name="TimestampLast">When it last went out; null before.</param>
public readonly record struct MessageSent(
    MessageType Type, MessageFlags Flags, byte Channel, ushort Sequence, byte Attempt,
    HostTimestamp Timestamp, HostTimestamp? TimestampFirst, HostTimestamp? TimestampLast)
{
    public bool Timed => (Flags & MessageFlags.Timed) != 0;
    public bool Reliable => (Flags & MessageFlags.Reliable) != 0;
    public bool Ordered => (Flags & MessageFlags.Ordered) != 0;
    public bool Unique => (Flags & MessageFlags.Unique) != 0;
}
