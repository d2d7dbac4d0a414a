namespace Corvane.Netcode.Transport;

/// <summary>What a message of a connection is for: the high 2 bits of its first byte.</summary>
public enum MessageType : byte
{
    Disconnect = 0x00,
    Acknowledge = 0x40,
    /// <summary>A message of the application.</summary>
    Custom = 0x80,
    Ping = 0xC0,
    Mask = 0xC0,
}

/// <summary>How a message travels and which fields follow: the low 6 bits of its first byte.</summary>
[Flags]
public enum MessageFlags : byte
{
    None = 0x00,
    /// <summary>The time of its creation follows.</summary>
    Timed = 0x01,
    /// <summary>Its number in the channel follows.</summary>
    Sequenced = 0x02,
    /// <summary>It is sent again until the other side acknowledges it.</summary>
    Reliable = 0x04,
    /// <summary>It is delivered in the order of the numbers.</summary>
    Ordered = 0x08,
    /// <summary>Copies of it are dropped.</summary>
    Unique = 0x10,
    /// <summary>The channel follows; without it the channel is 0.</summary>
    Channeled = 0x20,
    Mask = 0x3F,
}
