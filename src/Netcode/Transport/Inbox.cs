using System.Runtime.CompilerServices;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Turns the datagrams of a connection back into messages: tested, put together, decrypted and expanded.</summary>
internal sealed class Inbox(Peer peer)
{
    // Compression lets a small datagram unfold to thousands of messages. The work for one has to be bounded by its size on the wire.
    public const int MessagesAlwaysRead = 256;

    private const int MostErrorsInPacket = 8;

    private volatile bool _isVerified;

    public FragmentAssembler FragmentAssembler { get; } = new(peer);

    private Allocator Allocator => peer.Host.Allocator;

    /// <summary>A bad datagram is reported and dropped; the connection goes on.</summary>
    public void Receive(ArraySegment<byte> datagram, long now)
    {
        byte[]? whole = null, decrypted = null, expanded = null;
        try
        {
            peer.Statistics.CountReceivedPacket(datagram.Count, now);
            var packet = PacketReader.Read(datagram, peer.Remote, peer.Host.Config.CRC32);
            CheckProtection(packet);
            var body = packet.Body;
            if (packet.Is(PacketFlags.Fragmented))
            {
                whole = FragmentAssembler.Add(packet, out var length);
                if (whole == null) return;
                body = new ArraySegment<byte>(whole, 0, length);
            }

            var wireLength = body.Count;
            if (packet.Type == PacketType.Connected)
            {
                if (!peer.Handshake.IsAnswered) throw new FormatException($"Packet {packet} from {peer.Remote} came before the connection");
                if (peer.Handshake.Encryptor is { } encryptor)
                {
                    decrypted = Allocator.CreateMessage(encryptor.MaxDecryptedLength(body.Count));
                    body = new ArraySegment<byte>(decrypted, 0, encryptor.Decrypt(body, decrypted, 0));
                }
            }

            if (packet.Is(PacketFlags.Compressed))
            {
                expanded = peer.Host.RentExpanded();
                var length = peer.Host.Compressor.Decompress(body, ref expanded, 0);
                body = new ArraySegment<byte>(expanded, 0, length);
            }

            Deliver(packet, body, Math.Max(wireLength, MessagesAlwaysRead), now);
        }
        catch (Exception error)
        {
            // A second answer is no reason to ask: that would bring a third.
            var type = (PacketType)datagram[0] & PacketType.Mask;
            if (type == PacketType.Connected) peer.Handshake.RequestAgainIfUnheard();
            peer.Report(error);
        }
        finally
        {
            Allocator.ReturnMessage(ref whole);
            Allocator.ReturnMessage(ref decrypted);
            peer.Host.ReturnExpanded(expanded);
        }
    }

    /// <summary>Who sends checksums always does. Without this rule a damaged first byte would switch the test off.</summary>
    private void CheckProtection(in PacketReader packet)
    {
        if (packet.Is(PacketFlags.Verified)) _isVerified = true;
        else if (_isVerified) throw new FormatException($"Packet {packet} from {peer.Remote} has lost its checksum");
    }

    private void Deliver(in PacketReader packet, ArraySegment<byte> body, int mostMessages, long now)
    {
        switch (packet.Type)
        {
            case PacketType.Reject: peer.Handshake.OnReject(body); break;
            case PacketType.Accept: peer.Handshake.OnAccept(body); break;
            case PacketType.Connected:
                DeliverMessages(new PackedMessages(body, packet.Is(PacketFlags.Combined), mostMessages, peer.Remote), packet.Sent, now);
                break;
            default: throw new FormatException($"Bad packet {packet} from {peer.Remote}");
        }
    }

    /// <summary>One message that goes wrong does not stop the others; many do.</summary>
    [SkipLocalsInit]   // clearing the room for acknowledgements takes longer than reading a short message
    private void DeliverMessages(PackedMessages messages, ushort? sent, long now)
    {
        var reader = peer.Host.RentReader();
        var arrival = new Arrival(sent, now, reader, stackalloc MessageReceived[64]);
        var errors = 0;
        try
        {
            peer.OnMessage();
            peer.Outbox.Acknowledge(messages, now);
            foreach (var message in messages)
            {
                try
                {
                    peer.MessageDispatcher.Receive(message, ref arrival);
                }
                catch (Exception error)
                {
                    peer.Report(error);
                    if (error is FormatException && ++errors == MostErrorsInPacket) break;
                }
            }
        }
        finally
        {
            peer.MessageDispatcher.SettleAcknowledges(ref arrival);
            peer.Statistics.CountReceivedMessages(arrival.Counts);
            peer.Host.ReturnReader(reader);
        }
    }
}
