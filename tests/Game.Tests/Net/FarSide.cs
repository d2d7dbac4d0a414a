/*
 * Connects a second network host to the tested world over loopback, so that a test can send
 * messages as another machine and read what the world sends back. The constructor runs the world
 * until the connection stands and finds the world's own end of it. Received messages are queued by
 * OnPeerReceive; Hear takes them out while it plays the world, and HasHeard and HeardSince look at
 * the queue as it is.
 */
using System.Collections.Concurrent;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;

namespace Quorrin.Game.Tests.Net;

/// <summary>Another machine, connected to the world: it says what it is told to and writes down what it hears.</summary>
internal sealed class FarSide : PeerEvents, IDisposable
{
    private readonly TestWorld _world;
    private readonly Host _host = new(RegionConnection.CreateHostConfig());
    private readonly Peer _peer;
    private readonly ConcurrentQueue<Said> _heard = [];
    /// <summary>
    /// Starts at a random number and by default wraps from 65535 to 0, so tests must not rely on
    /// particular values.
    /// </summary>
    private ushort _sequence = (ushort)Random.Shared.Next();

    public FarSide(NetworkWorld world) : this(world, world.Host) { }

    public FarSide(TestWorld world, NetworkHost host)
    {
        _world = world;
        // Taken before connecting, because the new peer is found as the difference between the
        // lists; Single throws if another one joined meanwhile.
        var before = NetworkManager.GetPeers();
        _peer = _host.Connect(host.GetLoopbackAddress(), listener: this);
        world.PlayUntil(() => _peer.Connected, "a connection");
        // A host that does not register peers by itself speaks to nobody until it is asked, so the
        // room is requested here; otherwise the next wait would not end.
        if (!host.AutoRegister) Say(NetworkIds.Room, new NetworkMessageRequest());
        world.PlayUntil(() => NetworkManager.GetSendPeers().Except(before).Any(), "somebody to speak to");
        InWorld = NetworkManager.GetPeers().Except(before).Single();
    }

    /// <summary>The world's own end of the connection.</summary>
    public Peer InWorld { get; }

    public bool HasLeft => Reason != null;

    public DisconnectReason? Reason { get; private set; }

    public void Say(NetworkIdentity to, IMessage message, byte hops = 0) => Repeat(new(new(hops, 8, ++_sequence, to), message));

    public void Repeat(NetworkMessageComponent message) => _peer.Send(message);

    /// <summary>The next message for an identity that begins like this.</summary>
    public Said Hear(NetworkIdentity about, string hex = "", byte? channel = null)
    {
        Said? found = null;
        _world.PlayUntil(() =>
        {
            // Messages that do not match are thrown away on the way to the one that does, so
            // messages have to be asked for in the order in which they arrive. A null channel
            // compares the channel with itself and accepts any.
            while (found == null && _heard.TryDequeue(out var said))
                if (said.Header.NetworkID == about && said.Hex.StartsWith(hex) && said.Channel == (channel ?? said.Channel)) found = said;
            return found != null;
        }, $"a message '{hex}' for {about}");
        return found!;
    }

    public bool HasHeard(NetworkIdentity about) => _heard.Any(said => said.Header.NetworkID == about);

    /// <summary>All that was heard about an identity and not yet asked for.</summary>
    public List<Said> HeardSince(NetworkIdentity about)
    {
        var heard = _heard.Where(said => said.Header.NetworkID == about).ToList();
        // Clears the whole queue, so messages about other identities are lost as well.
        _heard.Clear();
        return heard;
    }

    public override void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
    {
        var header = NetworkMessageHeader.Read(reader);
        // Reading the header has moved the position to the body. The range copies those bytes into
        // an array of their own, so the record does not depend on the reader's buffer.
        _heard.Enqueue(new Said(header, reader.Buffer[reader.Position..reader.Last], info.Channel));
    }

    public override void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception) => Reason = reason;

    public void Leave() => _peer.Disconnect();

    public void Dispose() => _host.Dispose();

    internal sealed record Said(NetworkMessageHeader Header, byte[] Body, byte Channel)
    {
        public string Hex => Convert.ToHexString(Body);
    }
}
