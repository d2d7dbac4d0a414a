using System.Net;
using Corvane.Netcode.Crypto;
using Corvane.Netcode.Util;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Quorrin.Bench;

/// <summary>LiteNetLib with the settings that make it fastest, and the same checksums and encryption in a packet layer.</summary>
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
            var index = i;
            var heard = new EventBasedNetListener();
            heard.NetworkReceiveEvent += (_, reader, _, _) =>
                OnReceive(index, reader.RawData.AsSpan(reader.Position, reader.AvailableBytes));
            Open(heard).Connect(new IPEndPoint(IPAddress.Loopback, server.LocalPort), BitConverter.GetBytes(index));
        }

        Wait(() => _managers.TrueForAll(manager => manager.FirstPeer?.ConnectionState == ConnectionState.Connected), "the connections");
        Wait(() => Array.TrueForAll(_peers, peer => peer?.ConnectionState == ConnectionState.Connected), "the server's side");
    }

    public override void Send(int client, byte[] message, bool isReliable) =>
        _peers[client].Send(message, isReliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);

    public override void Dispose()
    {
        foreach (var manager in _managers) manager.Stop(sendDisconnectMessages: false);
    }

    private NetManager Open(INetEventListener listener)
    {
        var manager = new NetManager(listener, new Protection())
        {
            UnsyncedEvents = true,
            AutoRecycle = true,
            UseNativeSockets = true,
            IPv6Enabled = false,
            UpdateTime = int.Parse(Environment.GetEnvironmentVariable("UT") ?? "15"),
            MtuOverride = Mtu,
            PacketPoolSize = 8192,
        };
        if (!manager.Start(IPAddress.Loopback, IPAddress.IPv6Loopback, 0)) throw new InvalidOperationException("LiteNetLib did not start");
        _managers.Add(manager);
        return manager;
    }

    /// <summary>Does to each datagram what our transport does, with the same code.</summary>
    private sealed class Protection() : PacketLayerBase(4 + 32)
    {
        [ThreadStatic] private static byte[]? _scratch;

        private readonly CryptoAES _aes = new(new byte[32]);

        private static byte[] Scratch => _scratch ??= new byte[4096];

        public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
        {
            var coded = _aes.Encrypt(new ArraySegment<byte>(data, offset, length), Scratch, 4);
            Serializer.Write32(Scratch, 0, CRC32.Compute(Scratch.AsSpan(4, coded)));
            (data, offset, length) = (Scratch, 0, 4 + coded);
        }

        public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
        {
            if (length < 36 || Serializer.ReadUInt32(data, 0) != CRC32.Compute(data.AsSpan(4, length - 4)))
            {
                length = 0;
                return;
            }

            length = _aes.Decrypt(new ArraySegment<byte>(data, 4, length - 4), Scratch, 0);
            Scratch.AsSpan(0, length).CopyTo(data);
        }
    }
}
