/*
 * Opens a LiteNetLib server and one manager for each client in this process, all over loopback.
 * The server is opened first and so is _managers[0], on which Flush relies. Each client sends its
 * index with the connection request, the server files the accepted peer under it, and Send finds
 * the peer there. The constructor returns only when both sides see their connections. Protection
 * stands between the library and the socket: it compresses, encrypts and adds a checksum on the
 * way out, and undoes this in reverse order on the way in.
 */
using System.Net;
using Corvane.Netcode.Compress;
using Corvane.Netcode.Crypto;
using Corvane.Netcode.Util;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Quorrin.Bench;

/// <summary>
/// LiteNetLib with the settings that make it fastest, and the same compression, checksums and encryption in a packet layer.
/// </summary>
internal sealed class TransportLiteNetLib : TransportLink
{
    private readonly List<NetManager> _managers = [];
    private readonly NetPeer[] _peers;

    public TransportLiteNetLib(int clients)
    {
        var events = new EventBasedNetListener();
        _peers = new NetPeer[clients];
        events.ConnectionRequestEvent += request => _peers[request.Data.GetInt()] = request.Accept();
        var server = Open(events);
        for (var i = 0; i < clients; i++)
        {
            // The handler below needs its own copy: a for loop has one i for all rounds, and by
            // the time messages come it would equal clients.
            var index = i;
            var heard = new EventBasedNetListener();
            // RawData is the whole packet, header included, hence the slice. AutoRecycle takes the
            // reader back after the handler, so the receiver may not keep the span.
            heard.NetworkReceiveEvent += (_, reader, _, _) =>
                OnReceive(index, reader.RawData.AsSpan(reader.Position, reader.AvailableBytes));
            Open(heard).Connect(new IPEndPoint(IPAddress.Loopback, server.LocalPort), BitConverter.GetBytes(index));
        }

        Wait(() => _managers.TrueForAll(manager => manager.FirstPeer?.ConnectionState == ConnectionState.Connected), "the connections");
        // The first wait sees only one peer of the server; this one sees them all. A place stays
        // null until its request is accepted.
        Wait(() => Array.TrueForAll(_peers, peer => peer?.ConnectionState == ConnectionState.Connected), "the server's side");
    }

    public override void Send(int client, byte[] message, bool isReliable) =>
        _peers[client].Send(message, isReliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);

    public override void Flush() => _managers[0].TriggerUpdate();

    public override void Dispose()
    {
        // Each waits a third of a second for its threads.
        var ends = _managers.ConvertAll(manager => new Thread(() => manager.Stop(sendDisconnectMessages: false)));
        // All stop side by side: one after another, 201 managers would take more than a minute.
        ends.ForEach(end => end.Start());
        ends.ForEach(end => end.Join());
    }

    private NetManager Open(INetEventListener listener)
    {
        var manager = new NetManager(listener, new Protection())
        {
            UnsyncedEvents = true,
            AutoRecycle = true,
            UseNativeSockets = true,
            IPv6Enabled = false,
            UpdateTime = QuietMilliseconds,
            MtuOverride = Mtu,
            PacketPoolSize = 8192,
        };
        // Port 0 lets the system choose, and the clients read the choice from LocalPort.
        if (!manager.Start(IPAddress.Loopback, IPAddress.IPv6Loopback, 0)) throw new InvalidOperationException("LiteNetLib did not start");
        _managers.Add(manager);
        return manager;
    }

    /// <summary>Does to each datagram what our transport does, with the same code.</summary>
    private sealed class Protection() : PacketLayerBase(4 + 32 + 5)
    {
        /// <summary>
        /// Each thread has its own buffers, so that packets handled at the same time do not
        /// overwrite each other. An initializer would run for one thread only, so the properties
        /// below create them on first use.
        /// </summary>
        [ThreadStatic] private static byte[]? s_scratch, s_packed;

        private readonly CryptoAES _aes = new(new byte[32]);
        private readonly CompressorDeflate _deflate = new(new Allocator());

        private static byte[] Scratch => s_scratch ??= new byte[4096];
        private static byte[] Packed => s_packed ??= new byte[4096];

        public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
        {
            var packed = _deflate.Compress(new ArraySegment<byte>(data, offset, length), Packed, 0);
            var coded = _aes.Encrypt(new ArraySegment<byte>(Packed, 0, packed), Scratch, 4);
            // The checksum covers the encrypted bytes, so a damaged datagram is dropped before it
            // is decrypted. With 240 encrypted bytes the datagram has 244.
            Serializer.Write32(Scratch, 0, CRC32.Compute(Scratch.AsSpan(4, coded)));
            length = 4 + coded;
            // Goes back into the library's own buffer, which needs room for the growth; the size
            // given to the base class announces it.
            Scratch.AsSpan(0, length).CopyTo(data.AsSpan(offset));
        }

        public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
        {
            // The length is tested first, so that the checksum can be read and length - 4 is not
            // negative.
            if (length < 36 || Serializer.ReadUInt32(data, 0) != CRC32.Compute(data.AsSpan(4, length - 4)))
            {
                // An empty packet tells the library that there is nothing to handle.
                length = 0;
                return;
            }

            var packed = _aes.Decrypt(new ArraySegment<byte>(data, 4, length - 4), Packed, 0);
            var plain = Scratch;
            length = _deflate.Decompress(new ArraySegment<byte>(Packed, 0, packed), ref plain, 0);
            Scratch.AsSpan(0, length).CopyTo(data);
        }
    }
}
