using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Reads the header of a received message.</summary>
internal static class MessageReader
{
    private const MessageFlags NeedsNumber = MessageFlags.Reliable | MessageFlags.Ordered | MessageFlags.Unique;

    /// <summary>Gives the payload.</summary>
    public static ArraySegment<byte> Read(
        ArraySegment<byte> message, IPEndPoint remote, RemoteClock clock, in Arrival arrival, out MessageReceived info)
    {
        if (message.Count == 0) throw new FormatException($"Message from {remote} is empty");

        var type = (MessageType)message[0] & MessageType.Mask;
        var flags = (MessageFlags)message[0] & MessageFlags.Mask;
        CheckLength(type, flags, message.Count, remote);

        var bytes = message.Array!;
        var at = message.Offset + 1;
        ushort? created = null, sequence = null;
        if ((flags & MessageFlags.Timed) != 0)
        {
            created = Serializer.ReadUInt16(bytes, at);
            at += 2;
        }

        if ((flags & MessageFlags.Sequenced) != 0)
        {
            sequence = Serializer.ReadUInt16(bytes, at);
            at += 2;
        }

        var attempt = (flags & MessageFlags.Reliable) != 0 ? bytes[at++] : (byte)0;
        var channel = (flags & MessageFlags.Channeled) != 0 ? bytes[at++] : (byte)0;
        info = new MessageReceived(type, flags, channel, attempt, sequence, created, arrival.Sent, clock.WhenCreated(created, arrival.Now));
        return new ArraySegment<byte>(bytes, at, message.Offset + message.Count - at);
    }

    private static void CheckLength(MessageType type, MessageFlags flags, int length, IPEndPoint remote)
    {
        var needed = 1;
        void Need(MessageFlags flag, int bytes, string field)
        {
            if ((flags & flag) == 0) return;
            if (length - needed < bytes)
                throw new FormatException($"Message {type} ({flags}) from {remote} with length {length - needed} is too short for {field}");
            needed += bytes;
        }

        Need(MessageFlags.Timed, 2, "ticks");
        Need(MessageFlags.Sequenced, 2, "sequence");
        Need(MessageFlags.Reliable, 1, "send count");
        Need(MessageFlags.Channeled, 1, "channel");
        if ((flags & MessageFlags.Sequenced) == 0 && ((flags & NeedsNumber) != 0 || type == MessageType.Acknowledge))
            throw new FormatException($"{NameOf(type, flags)} from {remote} with length {length - needed} without sequence");
    }

    /// <summary>Names a message by what it needs a number for.</summary>
    private static string NameOf(MessageType type, MessageFlags flags) =>
        type != MessageType.Acknowledge && flags.HasFlag(MessageFlags.Unique) ? $"Unique message {type} ({flags})"
        : flags.HasFlag(MessageFlags.Reliable) ? $"Reliable message {type} ({flags})"
        : type == MessageType.Acknowledge ? $"Acknowledge {type} ({flags})"
        : $"Ordered message {type}/{flags}";
}
