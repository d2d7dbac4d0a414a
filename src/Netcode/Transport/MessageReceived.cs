namespace Corvane.Netcode.Transport;

/// <summary>How a received message travelled.</summary>
/// <param name="Attempt">The transmission that arrived: 0 for the first.</param>
/// <param name="Sequence">Its number on its channel; null when it carried none.</param>
/// <param name="TicksTimestamp">The sender's milliseconds at its creation, as far as 16 bits reach; null without a time.</param>
/// <param name="TicksSent">The sender's milliseconds when its packet left; null without a time.</param>
/// <param name="Timestamp">When the sender made it, on our clock. Without a time it is when it was probably sent.</param>
public readonly record struct MessageReceived(
    MessageType Type, MessageFlags Flags, byte Channel, byte Attempt, ushort? Sequence,
    ushort? TicksTimestamp, ushort? TicksSent, HostTimestamp Timestamp)
{
    public bool Timed => (Flags & MessageFlags.Timed) != 0;
    public bool Reliable => (Flags & MessageFlags.Reliable) != 0;
    public bool Ordered => (Flags & MessageFlags.Ordered) != 0;
    public bool Unique => (Flags & MessageFlags.Unique) != 0;
}
