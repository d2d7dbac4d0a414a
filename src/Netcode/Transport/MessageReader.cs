/*
 * Splits the first byte into type and flags, then reads the optional fields in the order in which
 * MessageWriter and Outgoing write them: time, sequence, attempt, channel. IsWhole checks the
 * length and the needed number before any field is read, so the reads need no checks of their own.
 * What follows the header is returned as a slice of the same array, not a copy. A bad message ends
 * in a FormatException, whose text DescribeFault works out.
 */
using System.Net;
using System.Numerics;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Reads the header of a received message.</summary>
internal static class MessageReader
{
    private const MessageFlags NeedsNumber = MessageFlags.Reliable | MessageFlags.Ordered | MessageFlags.Unique;
    private const MessageFlags TwoByteFields = MessageFlags.Timed | MessageFlags.Sequenced;
    private const MessageFlags OneByteFields = MessageFlags.Reliable | MessageFlags.Channeled;

    /// <summary>
    /// Must keep the order of the fields in the message, since DescribeFault looks for the first
    /// that does not fit. The sizes must agree with the two masks above.
    /// </summary>
    private static readonly (MessageFlags Flag, int Bytes, string Name)[] s_fields =
    [
        (MessageFlags.Timed, 2, "ticks"),
        (MessageFlags.Sequenced, 2, "sequence"),
        (MessageFlags.Reliable, 1, "send count"),
        (MessageFlags.Channeled, 1, "channel"),
    ];

    /// <summary>Gives the payload.</summary>
    public static ArraySegment<byte> Read(
        ArraySegment<byte> message, IPEndPoint remote, RemoteClock clock, in Arrival arrival, out MessageReceived info)
    {
        if (message.Count == 0) throw new FormatException($"Message from {remote} is empty");

        var type = (MessageType)message[0] & MessageType.Mask;
        var flags = (MessageFlags)message[0] & MessageFlags.Mask;
        if (!IsWhole(type, flags, message.Count)) throw DescribeFault(type, flags, message.Count, remote);

        var bytes = message.Array!;
        var at = message.Offset + 1;
        // Stay null when the flag is missing, which keeps "no number" apart from number 0.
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

        // An acknowledgement reaches no listener, and there is one for every reliable message.
        var timestamp = type == MessageType.Acknowledge ? default : clock.WhenCreated(created, arrival.Now);
        info = new MessageReceived(type, flags, channel, attempt, sequence, created, arrival.Sent, timestamp);
        // With offset 100, count 10 and a 7-byte header, at is 107 and 3 bytes are left. A message
        // that is all header gives an empty payload.
        return new ArraySegment<byte>(bytes, at, message.Offset + message.Count - at);
    }

    private static bool IsWhole(MessageType type, MessageFlags flags, int length)
    {
        // A first byte of 0xA7 is Custom with time, sequence, attempt and channel: 1 + 2 * 2 + 2 =
        // 7 bytes.
        var needed = 1 + 2 * BitOperations.PopCount((uint)(flags & TwoByteFields)) + BitOperations.PopCount((uint)(flags & OneByteFields));
        var needsNumber = (flags & NeedsNumber) != 0 || type == MessageType.Acknowledge;
        return length >= needed && (!needsNumber || (flags & MessageFlags.Sequenced) != 0);
    }

    /// <summary>
    /// Called only after IsWhole said no. If every flagged field fits, the missing number is the
    /// only fault left. With length 4, time and sequence, left is 3, then 1 after the ticks, so the
    /// text names the sequence. The length it reports leaves out the first byte and the fields
    /// already passed.
    /// </summary>
    private static FormatException DescribeFault(MessageType type, MessageFlags flags, int length, IPEndPoint remote)
    {
        var left = length - 1;
        foreach (var (field, bytes, name) in s_fields)
        {
            if ((flags & field) == 0) continue;
            if (left < bytes) return new($"Message {type} ({flags}) from {remote} with length {left} is too short for {name}");
            left -= bytes;
        }

        return new($"{NameOf(type, flags)} from {remote} with length {left} without sequence");
    }

    /// <summary>Names a message by what it needs a number for.</summary>
    private static string NameOf(MessageType type, MessageFlags flags) =>
        type != MessageType.Acknowledge && flags.HasFlag(MessageFlags.Unique) ? $"Unique message {type} ({flags})"
        : flags.HasFlag(MessageFlags.Reliable) ? $"Reliable message {type} ({flags})"
        : type == MessageType.Acknowledge ? $"Acknowledge {type} ({flags})"
        : $"Ordered message {type}/{flags}";
}
