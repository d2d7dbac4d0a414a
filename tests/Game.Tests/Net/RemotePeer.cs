/*
 * Plays a remote machine for network tests, with a transport host of its own that connects to the
 * world's host over loopback. The constructor runs the world until the connection stands and the
 * world knows the new peer, so a test can send at once. OnPeerReceive splits incoming messages
 * into header and body and queues them for Receive, HasReceived and TakeReceived. Receive keeps
 * the world running while it waits.
 */
using System.Collections.Concurrent;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;

namespace Quorrin.Game.Tests.Net;

/// <summary>Another machine, connected to the world. It sends what a test wants and records what it receives.</summary>
internal sealed class RemotePeer : PeerEvents, IDisposable
{
    private readonly TestWorld _world;
    private readonly Host _host = new(RegionConnection.CreateHostConfig());
    private readonly Peer _peer;
    private readonly ConcurrentQueue<ReceivedMessage> _received = [];
    private ushort _sequence = (ushort)Random.Shared.Next();

    public RemotePeer(NetworkWorld world) : this(world, world.Host) { }

    public RemotePeer(TestWorld world, NetworkHost host)
    {
        _world = world;
        // Peers known before connecting, so that the new one can be told from those of earlier
        // RemotePeers. Single below then demands that exactly one has joined.
        var before = NetworkManager.GetPeers();
        _peer = _host.Connect(host.GetLoopbackAddress(), listener: this);
        world.PlayUntil(() => _peer.Connected, "a connection");
        if (!host.AutoRegister) Send(NetworkIds.Room, new NetworkMessageRequest());
        world.PlayUntil(() => NetworkManager.GetSendPeers().Except(before).Any(), "somebody to speak to");
        InWorld = NetworkManager.GetPeers().Except(before).Single();
    }

    /// <summary>The world's own end of the connection.</summary>
    public Peer InWorld { get; }

    public bool HasLeft => Reason != null;

    public DisconnectReason? Reason { get; private set; }

    public void Send(NetworkIdentity to, IMessage message, byte hops = 0) => Resend(new(new(hops, 8, ++_sequence, to), message));

    /// <summary>
    /// Leaves the header as it is, so the same message sent twice carries the same sequence number,
    /// whereas Send takes a new one each time.
    /// </summary>
    public void Resend(NetworkMessageComponent message) => _peer.Send(message);

    /// <summary>The next message for an identity that begins like this.</summary>
    public ReceivedMessage Receive(NetworkIdentity about, string hex = "", byte? channel = null)
    {
        ReceivedMessage? found = null;
        _world.PlayUntil(() =>
        {
            // Messages that do not match are dropped on the way. A test therefore has to ask for
            // messages in the order in which they arrive.
            while (found == null && _received.TryDequeue(out var message))
                if (message.Header.NetworkID == about && message.Hex.StartsWith(hex) && (channel ?? message.Channel) == message.Channel)
                    found = message;
            return found != null;
        }, $"a message '{hex}' for {about}");
        return found!;
    }

    public bool HasReceived(NetworkIdentity about) => _received.Any(message => message.Header.NetworkID == about);

    /// <summary>All messages for an identity that no call has returned yet.</summary>
    public List<ReceivedMessage> TakeReceived(NetworkIdentity about)
    {
        var found = _received.Where(message => message.Header.NetworkID == about).ToList();
        // This also drops what is waiting for other identities.
        _received.Clear();
        return found;
    }

    public override void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
    {
        var header = NetworkMessageHeader.Read(reader);
        // The range copies the bytes, so the body does not change when the reader's buffer does.
        _received.Enqueue(new ReceivedMessage(header, reader.Buffer[reader.Position..reader.Last], info.Channel));
    }

    public override void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception) => Reason = reason;

    public void Leave() => _peer.Disconnect();

    public void Dispose() => _host.Dispose();

    internal sealed record ReceivedMessage(NetworkMessageHeader Header, byte[] Body, byte Channel)
    {
        public string Hex => Convert.ToHexString(Body);
    }
}
