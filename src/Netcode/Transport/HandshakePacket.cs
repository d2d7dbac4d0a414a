using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>
/// What both sides say to connect: a key, and a challenge or its signature, each behind its length.
/// The client's message stands behind them.
/// </summary>
internal readonly ref struct HandshakePacket(ReadOnlySpan<byte> key, ReadOnlySpan<byte> proof, ReadOnlySpan<byte> message)
{
    private const int LengthFields = 4;

    public ReadOnlySpan<byte> Key { get; } = key;

    /// <summary>The challenge in a request, its signature in the answer.</summary>
    public ReadOnlySpan<byte> Proof { get; } = proof;

    public ReadOnlySpan<byte> Message { get; } = message;

    public byte[] ToDatagram(PacketType type, bool hasChecksum)
    {
        var start = hasChecksum ? 5 : 1;
        var packet = new byte[start + LengthFields + Key.Length + Proof.Length + Message.Length];
        packet[0] = (byte)type;
        Serializer.Write16(packet, start, (ushort)Key.Length);
        Serializer.Write16(packet, start + 2, (ushort)Proof.Length);
        Key.CopyTo(packet.AsSpan(start + LengthFields));
        Proof.CopyTo(packet.AsSpan(start + LengthFields + Key.Length));
        Message.CopyTo(packet.AsSpan(start + LengthFields + Key.Length + Proof.Length));
        if (!hasChecksum) return packet;

        packet[0] |= (byte)PacketFlags.Verified;
        Serializer.Write32(packet, 1, CRC32.Compute(packet.AsSpan(start)));
        return packet;
    }

    /// <param name="what">Names the packet and its sender in errors.</param>
    /// <param name="proofName">What the second field holds.</param>
    public static HandshakePacket Read(ArraySegment<byte> body, string what, string proofName)
    {
        if (body.Count < LengthFields) throw new FormatException($"{what} with length {body.Count} is too short for header");

        var keyLength = Serializer.ReadUInt16(body.Array!, body.Offset);
        var proofLength = Serializer.ReadUInt16(body.Array!, body.Offset + 2);
        if (body.Count < LengthFields + keyLength + proofLength)
            throw new FormatException(
                $"{what} with length {body.Count} is less than header (4) + key {keyLength} + {proofName} {proofLength}");

        ReadOnlySpan<byte> rest = body[LengthFields..];
        return new HandshakePacket(rest[..keyLength], rest.Slice(keyLength, proofLength), rest[(keyLength + proofLength)..]);
    }
}
