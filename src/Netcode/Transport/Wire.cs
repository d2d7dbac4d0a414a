/*
 * Packs a batch of messages for one peer and sends it as one datagram or, when it is too long, as
 * numbered parts. Send compresses if the flags ask for it and hands on to SendPacked, which
 * encrypts if the peer has an encryptor and compares the result with the MTU. What fits goes
 * straight to SendDatagram; a longer body is copied and cut up by SendPartsAsync, which can
 * outlive the call. Buffers keep free bytes in front of the body, because the header is written
 * backwards into them.
 */
using System.Buffers.Binary;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>
/// Turns the messages that leave together into datagrams: compressed, encrypted, cut to length, with header and checksum.
/// </summary>
internal sealed class Wire(Peer peer)
{
    private const int TypeField = 1;
    private const int ChecksumField = 4;
    private const int TimeField = 2;
    private const int PartFields = 6;
    private const int StoredBlock = 5;

    // A long message would flood the other side's socket, so it pauses after so many parts.
    private const int PartsWithoutPause = 16;

    /// <summary>
    /// Overlapping long sends share this, hence the interlocked increment. Only the low 16 bits
    /// travel, so ids repeat after 65536 long messages.
    /// </summary>
    private int _lastLongId;

    private Host Host => peer.Host;

    /// <summary>How many bytes of messages surely fit into one datagram.</summary>
    public int Room => RoomOf(peer.Config.MTU, peer.Handshake.Encryptor != null, Host.Config.Compression);

    /// <inheritdoc cref="Room"/>
    public static int RoomOf(int mtu, bool isEncrypted, bool isCompressed)
    {
        // Checksum and time are subtracted even when switched off, so the result holds whichever
        // flags are set.
        var room = mtu - TypeField - ChecksumField - TimeField;
        // With an MTU of 1200, 1193 bytes are left, 1184 of them in whole blocks of 16. The vector
        // takes 16 and the padding at least 1, which leaves 1167.
        if (isEncrypted) room = (room & ~15) - 17;   // a vector in front, and 1 to 16 bytes of padding
        return isCompressed ? room - StoredBlock : room;
    }

    public static PacketFlags FlagsOf(Host host, int messages, bool isTimed)
    {
        var flags = messages > 1 ? PacketFlags.Combined : PacketFlags.None;
        if (isTimed) flags |= PacketFlags.Timed;
        if (host.Config.CRC32) flags |= PacketFlags.Verified;
        return host.Config.Compression ? flags | PacketFlags.Compressed : flags;
    }

    /// <param name="body">Has room for the header in front.</param>
    public void Send(ArraySegment<byte> body, int messages, bool isTimed)
    {
        var flags = FlagsOf(Host, messages, isTimed);
        byte[]? packed = null;
        try
        {
            if ((flags & PacketFlags.Compressed) != 0)
            {
                packed = Host.Allocator.CreateMessage(Batch.HeaderRoom + Host.Compressor.MaxCompressedLength(body.Count));
                // From here body points into packed, which goes back to the pool when this method
                // ends, so nothing called below may hold on to it.
                body = new ArraySegment<byte>(packed, Batch.HeaderRoom, Host.Compressor.Compress(body, packed, Batch.HeaderRoom));
            }

            SendPacked(body, flags);
        }
        finally
        {
            Host.Allocator.ReturnMessage(ref packed);
        }
    }

    /// <param name="body">Compressed if the flags say so. Without encryption it needs room for the header in front.</param>
    public void SendPacked(ArraySegment<byte> body, PacketFlags flags)
    {
        byte[]? encrypted = null;
        try
        {
            if (peer.Handshake.Encryptor is { } encryptor)
            {
                encrypted = Host.Allocator.CreateMessage(Batch.HeaderRoom + encryptor.MaxEncryptedLength(body.Count));
                body = new ArraySegment<byte>(encrypted, Batch.HeaderRoom, encryptor.Encrypt(body, encrypted, Batch.HeaderRoom));
            }

            // With an MTU of 1200, checksum and time, 1193 bytes fit; a part then carries 1187,
            // since its own fields take 6.
            var room = peer.Config.MTU - HeaderLength(flags);
            // The parts may still be leaving after the buffers of this method and its caller are
            // returned, so they get a copy. The task can be dropped because SendPartsAsync passes
            // its errors to the peer.
            if (body.Count <= room) SendDatagram(body.Array!, body.Offset, body.Count, flags);
            else _ = SendPartsAsync(Copy(body), body.Count, room - PartFields, flags | PacketFlags.Fragmented);
        }
        finally
        {
            Host.Allocator.ReturnMessage(ref encrypted);
        }
    }

    private static int HeaderLength(PacketFlags flags) =>
        TypeField + ((flags & PacketFlags.Verified) != 0 ? ChecksumField : 0) + ((flags & PacketFlags.Timed) != 0 ? TimeField : 0);

    private byte[] Copy(ArraySegment<byte> body)
    {
        var copy = Host.Allocator.CreateMessage(Batch.HeaderRoom + body.Count);
        body.CopyTo(copy, Batch.HeaderRoom);
        return copy;
    }

    private async Task SendPartsAsync(byte[]? body, int length, int partLength, PacketFlags flags)
    {
        try
        {
            if (partLength < 1) throw new InvalidOperationException($"MTU {peer.Config.MTU} is too short for a part of a message");

            var id = (ushort)Interlocked.Increment(ref _lastLongId);
            // This is an index, not a count: 3000 bytes in parts of 1187 give 2, for parts of
            // 1187, 1187 and 626 bytes.
            var last = (length - 1) / partLength;
            if (last > ushort.MaxValue)
                throw new InvalidOperationException($"Message length {length} needs more parts than {ushort.MaxValue + 1}");

            for (var part = 0; part <= last; part++)
            {
                if (part > 0 && part % PartsWithoutPause == 0) await Task.Delay(1).ConfigureAwait(false);

                // The fields overwrite the end of the part before, which is gone already.
                var at = Batch.HeaderRoom + part * partLength;
                var count = Math.Min(partLength, length - part * partLength);
                Serializer.Write16(body!, at - 6, id);
                Serializer.Write16(body!, at - 4, (ushort)part);
                Serializer.Write16(body!, at - 2, (ushort)last);
                SendDatagram(body!, at - PartFields, count + PartFields, flags);
            }
        }
        catch (Exception error)
        {
            peer.Fail(error);
        }
        finally
        {
            Host.Allocator.ReturnMessage(ref body);
        }
    }

    /// <summary>Writes time, checksum and type in front of the bytes and sends them.</summary>
    private void SendDatagram(byte[] buffer, int start, int count, PacketFlags flags)
    {
        // The end stays put while start moves down, so the fields are written in reverse of their
        // order in the datagram: type, checksum, time, body.
        var end = start + count;
        if ((flags & PacketFlags.Timed) != 0)
        {
            start -= TimeField;
            BinaryPrimitives.WriteUInt16LittleEndian(buffer.AsSpan(start), (ushort)Host.Ticks);
        }

        if ((flags & PacketFlags.Verified) != 0)
        {
            // Covers the time, any part fields and the body, but not the type byte, which is
            // written afterwards.
            var checksum = CRC32.Compute(buffer.AsSpan(start, end - start));
            start -= ChecksumField;
            BinaryPrimitives.WriteUInt32LittleEndian(buffer.AsSpan(start), checksum);
        }

        buffer[--start] = (byte)((byte)PacketType.Connected | (byte)flags);
        Host.SendDatagram(peer.Address, buffer.AsSpan(start, end - start));
        peer.Statistics.CountSentPacket(end - start);
    }
}
