using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Reads the header of a received message.</summary>
internal static class MessageReader
{
    private const MessageFlags NeedsNumber = MessageFlags.Reliable | MessageFlags.Ordered | MessageFlags.Unique;

    /// <summary>Gives the payload.</summary>
    /// <param name="sent">When the packet left, as it says.</param>
    public static ArraySegment<byte> Read(ArraySegment<byte> message, IPEndPoint remote, ushort? sent, RemoteClock clock, out MessageReceived info)
    {
        if (message.Count == 0) throw new FormatException($"Message from {remote} is empty");

        var type = (MessageType)message[0] & MessageType.Mask;
        var flags = (MessageFlags)message[0] & MessageFlags.Mask;
        var (bytes, at, end) = (message.Array!, message.Offset + 1, message.Offset + message.Count);

        int Take(int length, string field)
        {
            if (end - at < length) throw new FormatException($"Message {type} ({flags}) from {remote} with length {end - at} is too short for {field}");
            at += length;
            return at - length;
        }

        ushort? created = (flags & MessageFlags.Timed) != 0 ? Serializer.ReadUInt16(bytes, Take(2, "ticks")) : null;
        ushort? sequence = (flags & MessageFlags.Sequenced) != 0 ? Serializer.ReadUInt16(bytes, Take(2, "sequence")) : null;
        var attempt = (flags & MessageFlags.Reliable) != 0 ? bytes[Take(1, "send count")] : (byte)0;
        var channel = (flags & MessageFlags.Channeled) != 0 ? bytes[Take(1, "channel")] : (byte)0;

        if (sequence == null && ((flags & NeedsNumber) != 0 || type == MessageType.Acknowledge))
            throw new FormatException($"Message {type} ({flags}) from {remote} with length {end - at} without sequence");

        info = new MessageReceived(type, flags, channel, attempt, sequence, created, sent, clock.WhenCreated(created));
        return new ArraySegment<byte>(bytes, at, end - at);
    }
}
