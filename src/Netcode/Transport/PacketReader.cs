using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>The header fields of a received datagram, and what stands behind them.</summary>
internal readonly struct PacketReader
{
    private PacketReader(byte header, ArraySegment<byte> body)
    {
        Type = (PacketType)header & PacketType.Mask;
        Flags = (PacketFlags)header & PacketFlags.Mask;
        Body = body;
    }

    public PacketType Type { get; }
    public PacketFlags Flags { get; }

    /// <summary>The sender's milliseconds when it left, as far as 16 bits reach.</summary>
    public ushort? Sent { get; private init; }

    /// <summary>Tells the long message that this is a part of, which part, and which is the last.</summary>
    public ushort Id { get; private init; }
    public ushort Part { get; private init; }
    public ushort Last { get; private init; }

    public ArraySegment<byte> Body { get; private init; }

    public bool Is(PacketFlags flag) => (Flags & flag) != 0;

    public override string ToString() => $"{Type} ({Flags})";

    /// <summary>Reads a datagram of one byte or more.</summary>
    public static PacketReader Read(ArraySegment<byte> datagram, IPEndPoint remote, bool testChecksum)
    {
        var packet = new PacketReader(datagram[0], datagram[1..]);
        var body = packet.Body;

        if (packet.Is(PacketFlags.Verified))
        {
            if (body.Count < 4) throw TooShort(packet, remote, datagram.Count, "CRC32");

            var expected = Serializer.ReadUInt32(body.Array!, body.Offset);
            body = body[4..];
            var actual = testChecksum ? CRC32.Compute(body) : expected;
            if (actual != expected)
                throw new FormatException(
                    $"CRC32 {expected} does not match {actual} in packet {packet} from {remote} with length {datagram.Count}");
        }

        ushort? sent = null;
        if (packet.Is(PacketFlags.Timed))
        {
            if (body.Count < 2) throw TooShort(packet, remote, datagram.Count, "ticks");

            sent = Serializer.ReadUInt16(body.Array!, body.Offset);
            body = body[2..];
        }

        return packet.Is(PacketFlags.Fragmented)
            ? ReadPart(packet, sent, body, remote, datagram.Count)
            : packet with { Sent = sent, Body = body };
    }

    private static PacketReader ReadPart(PacketReader packet, ushort? sent, ArraySegment<byte> body, IPEndPoint remote, int length)
    {
        if (body.Count < 6) throw new FormatException($"Fragmented packet {packet} from {remote} with length {length} is too short");

        var id = Serializer.ReadUInt16(body.Array!, body.Offset);
        var part = Serializer.ReadUInt16(body.Array!, body.Offset + 2);
        var last = Serializer.ReadUInt16(body.Array!, body.Offset + 4);
        if (last == 0 || part > last) throw new FormatException($"Bad fragment {id}/{part}/{last} in packet {packet} from {remote}");

        return packet with { Sent = sent, Id = id, Part = part, Last = last, Body = body[6..] };
    }

    private static FormatException TooShort(PacketReader packet, IPEndPoint remote, int length, string field) =>
        new($"Packet {packet} from {remote} with length {length} is too short for {field}");
}
