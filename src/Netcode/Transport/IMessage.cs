using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>A message of the application and how it wants to travel.</summary>
public interface IMessage : IWritable
{
    /// <summary>
    /// When it was made, mostly <see cref="Host.Now"/>; the other side learns it when the message is <see cref="Timed"/>.
    /// </summary>
    HostTimestamp Timestamp { get; }

    /// <summary>Order and numbers are kept for each channel alone.</summary>
    byte Channel { get; }

    bool Timed { get; }

    /// <summary>Sent again until it is acknowledged.</summary>
    bool Reliable { get; }

    /// <summary>Delivered in the order of sending. An unreliable one that comes late is dropped.</summary>
    bool Ordered { get; }

    /// <summary>Delivered once, however many copies arrive.</summary>
    bool Unique { get; }
}
