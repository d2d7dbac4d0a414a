using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>
/// Datagrams that belong to no connection: a header byte, a checksum, and the body, compressed when that makes it shorter.
/// </summary>
internal static class OutsidePacket
{
    private const int ChecksumAt = 1;
    private const int LongestHeader = 5;

    public static byte[] Build(Host host, PacketType type, IWritable? message)
    {
        using var writer = new Writer(host.Allocator, LongestHeader);
        message?.Write(writer);

        var flags = host.Config.CRC32 ? PacketFlags.Verified : PacketFlags.None;
        var body = new ArraySegment<byte>(writer.Buffer, LongestHeader, writer.Position - LongestHeader);
        if (host.Config.Compression && body.Count > 0)
        {
            var packed = new byte[host.Compressor.MaxCompressedLength(body.Count)];
            var length = host.Compressor.Compress(body, packed, 0);
            if (length < body.Count)
            {
                body = new ArraySegment<byte>(packed, 0, length);
                flags = flags | PacketFlags.Compressed;
            }
        }

        var start = host.Config.CRC32 ? LongestHeader : 1;
        var datagram = new byte[start + body.Count];
        datagram[0] = (byte)((byte)type | (byte)flags);
        if (host.Config.CRC32) Serializer.Write32(datagram, ChecksumAt, CRC32.Compute(body));
        body.CopyTo(datagram, start);
        return datagram;
    }

    /// <param name="expanded">Holds a compressed body. The caller gives it to <see cref="Host.ReturnExpanded"/>.</param>
    public static (PacketType Type, ArraySegment<byte> Body) Read(
        Host host, IPEndPoint remote, ArraySegment<byte> datagram, ref byte[]? expanded)
    {
        var type = (PacketType)datagram[0] & PacketType.Mask;
        var flags = (PacketFlags)datagram[0] & PacketFlags.Mask;
        if (type is PacketType.Unused1 or PacketType.Unused2)
            throw new FormatException($"Unused packet {type} ({flags}) received from {remote}");

        FormatException Refuse(string why) => new($"Packet {flags} ({type}) from {remote} length {datagram.Count} {why}");
        if ((flags & PacketFlags.Fragmented) != 0) throw Refuse("is fragmented");
        if ((flags & PacketFlags.Combined) != 0) throw Refuse("has multiple messages");
        if ((flags & PacketFlags.Timed) != 0) throw Refuse("is timed");

        var body = PacketReader.Read(datagram, remote, host.Config.CRC32).Body;
        if ((flags & PacketFlags.Compressed) == 0) return (type, body);

        expanded = host.RentExpanded();
        var length = host.Compressor.Decompress(body, ref expanded, 0);
        return (type, new ArraySegment<byte>(expanded, 0, length));
    }
}
