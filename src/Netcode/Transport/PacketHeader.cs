namespace Corvane.Netcode.Transport;

/// <summary>What a datagram is for: the high 3 bits of its first byte.</summary>
public enum PacketType : byte
{
    Unused1 = 0x00,
    Unused2 = 0x20,
    /// <summary>Somebody wants to connect.</summary>
    Request = 0x40,
    /// <summary>The host does not want them.</summary>
    Reject = 0x60,
    Accept = 0x80,
    /// <summary>Messages of a connection.</summary>
    Connected = 0xA0,
    /// <summary>A message of the application outside any connection.</summary>
    Unconnected = 0xC0,
    Broadcast = 0xE0,
    Mask = 0xE0,
}

/// <summary>What was done to a datagram and which fields follow: the low 5 bits of its first byte.</summary>
[Flags]
public enum PacketFlags : byte
{
    None = 0x00,
    /// <summary>The time of sending follows.</summary>
    Timed = 0x01,
    /// <summary>This is a part of a body that did not fit into one datagram.</summary>
    Fragmented = 0x02,
    Compressed = 0x04,
    /// <summary>The body holds several messages, each behind its length.</summary>
    Combined = 0x08,
    /// <summary>A checksum of everything behind it follows.</summary>
    Verified = 0x10,
    Mask = 0x1F,
}
