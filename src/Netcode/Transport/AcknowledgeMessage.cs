using System.Buffers.Binary;

namespace Corvane.Netcode.Transport;

/// <summary>The answer to a reliable message: a header byte, the time, and the number and channel of the message.</summary>
internal static class AcknowledgeMessage
{
    public const int Length = 6;

    private const byte Header = (byte)MessageType.Acknowledge
        | (byte)(MessageFlags.Timed | MessageFlags.Sequenced | MessageFlags.Channeled);

    /// <summary>What all answers to one packet have in common.</summary>
    public static void Begin(Span<byte> answer, HostTimestamp now)
    {
        answer[0] = Header;
        BinaryPrimitives.WriteUInt16LittleEndian(answer[1..], (ushort)now.GetTicks(1000));
    }

    /// <summary>False for a message that needs no answer, or has none because it is cut short.</summary>
    public static bool TryComplete(Span<byte> answer, ReadOnlySpan<byte> message, out byte attempt)
    {
        attempt = 0;
        if (message.IsEmpty) return false;

        var flags = (MessageFlags)message[0];
        if ((flags & MessageFlags.Reliable) == 0 || (flags & MessageFlags.Sequenced) == 0) return false;

        var sequenceAt = (flags & MessageFlags.Timed) != 0 ? 3 : 1;
        var hasChannel = (flags & MessageFlags.Channeled) != 0;
        if (message.Length < sequenceAt + (hasChannel ? 4 : 3)) return false;

        attempt = message[sequenceAt + 2];
        message.Slice(sequenceAt, 2).CopyTo(answer[3..]);
        answer[5] = hasChannel ? message[sequenceAt + 3] : (byte)0;
        return true;
    }
}
