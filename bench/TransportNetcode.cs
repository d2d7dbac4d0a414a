/*
 * Keeps a server host and one host for each client over loopback, and sends from the server's
 * peers. The server is opened first, so client i has host i + 1; _peers is built in that order,
 * and the index in Send is the one that Client reports on arrival. The peers are looked up by
 * address only after the wait, when all are connected. IsFlushed works through _serverConfig, the
 * object handed over with each accepted request.
 */
using System.Net;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Quorrin.Bench;

/// <summary>Our own transport, as the game has it: with compression, checksums and encryption.</summary>
internal sealed class TransportNetcode : TransportLink
{
    private readonly List<Host> _hosts = [];
    private readonly Peer[] _peers;
    private readonly PeerConfig _config = new() { MTU = Mtu };
    private readonly PeerConfig _serverConfig = new() { MTU = Mtu };

    // One message object is enough: its bytes are written before Send returns.
    private readonly Message _message = new();

    public TransportNetcode(int clients)
    {
        var events = new HostEvents();
        events.OnReceiveRequest += (request, _) => request.Accept(_serverConfig, new PeerEvents());
        var server = Open(events);
        for (var i = 0; i < clients; i++) Open(null).Connect(server.BindAddress, _config, new Client(this, i));

        // The server needs all its clients and each client just its server: with 200 clients, 200
        // peers on one host and 1 on each other.
        Wait(
            () => _hosts.TrueForAll(host => host.Peers.Count(peer => peer.Connected) == (host == server ? clients : 1)), "the connections");
        _peers = [.. _hosts.Skip(1).Select(client => server.FindPeer(client.BindAddress)!)];
    }

    // A sender that flushes needs no alarm for each message. The region server is set up so, too.
    public override bool IsFlushed
    {
        // No flag is stored: the answer follows from the two settings themselves.
        get => _serverConfig.SendPause == _serverConfig.SendDelay;
        set => _serverConfig.SendPause = value ? _serverConfig.SendDelay : QuietMilliseconds;
    }

    public override void Send(int client, byte[] message, bool isReliable)
    {
        // The one message object is filled anew for each call, so only one thread may send at a
        // time.
        _message.Bytes = message;
        _message.Reliable = isReliable;
        // Reliable messages are ordered and the others are not, to match the two delivery methods
        // used with LiteNetLib.
        _message.Ordered = isReliable;
        _peers[client].Send(_message);
    }

    public override void Flush()
    {
        foreach (var peer in _peers) peer.Flush();
    }

    public override void Dispose()
    {
        foreach (var host in _hosts) host.Dispose();
    }

    private Host Open(IHostListener? listener)
    {
        var host = new Host(new HostConfig
        {
            BindAddress = IPAddress.Loopback,
            SendBufferSize = SocketBuffer,
            ReceiveBufferSize = SocketBuffer,
        }, listener);
        _hosts.Add(host);
        return host;
    }

    private sealed class Message : IMessage
    {
        public byte[] Bytes = [];
        public HostTimestamp Timestamp => default;
        public byte Channel => 0;
        public bool Timed => false;
        public bool Reliable { get; set; }
        public bool Ordered { get; set; }
        public bool Unique => false;

        public void Write(Writer writer) => writer.WriteBytes(Bytes);
    }

    private sealed class Client(TransportLink link, int index) : PeerEvents
    {
        /// <summary>
        /// OnReceive is looked up for each message, so a new run can replace it without connecting
        /// again. The span lies in the reader's buffer, so the receiver takes what it needs before
        /// it returns.
        /// </summary>
        public override void OnPeerReceive(Peer peer, Reader reader, MessageReceived info) =>
            link.OnReceive(index, reader.Buffer.AsSpan(reader.Position, reader.Available));
    }
}
