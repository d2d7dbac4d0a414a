using System.Collections.Concurrent;
using System.Net;
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine;

namespace Quorrin.Servers.Tests;

/// <summary>A game at a region server, as far as the server can tell. It keeps all that it hears.</summary>
internal sealed class Visitor : IDisposable
{
    /// <summary>The identities of an avatar's components lie so far behind its own.</summary>
    public const uint Authority = 1, Transform = 2, Animator = 3, State = 4, KeepAlive = 5;

    private readonly Host _host = new(RegionConnection.CreateHostConfig());
    private readonly ConcurrentQueue<ReceivedMessage> _heard = [];
    private ushort _sequence;

    public Visitor(IPEndPoint region, string? publicKey = null)
    {
        var events = new PeerEvents();
        events.OnReceive += (_, reader, info) =>
            _heard.Enqueue(new(NetworkMessageHeader.Read(reader), reader.Buffer[reader.Position..reader.Last], info));
        events.OnDisconnect += (_, reader, reason, _) => End = Dismissal.Read(reader) ?? $"{reason}";

        var config = RegionConnection.CreatePeerConfig();
        config.DisconnectDelay = 10;
        config.RemotePublicKey = publicKey;
        Peer = _host.Connect(region, config, events);
        Wait(() => Peer.Connected || End != null);
    }

    public Peer Peer { get; }

    /// <summary>The server's last words, or else why the connection ended; null while it stands.</summary>
    public string? End { get; private set; }

    public IReadOnlyList<ReceivedMessage> All => [.. _heard];

    public static void Wait(Func<bool> condition) =>
        Assert.True(SpinWait.SpinUntil(condition, TimeSpan.FromSeconds(30)), "It did not happen.");

    public ReceivedMessage[] At(uint address) => [.. _heard.Where(heard => heard.Header.NetworkID == address)];

    /// <summary>Waits for so many messages to an address, and gives the last of them.</summary>
    public ReceivedMessage WaitAt(uint address, int count = 1)
    {
        Wait(() => At(address).Length >= count);
        return At(address)[count - 1];
    }

    public void ShowToken(string token) => Send(NetworkIds.PlayerAuthenticator, new ClientAuthenticationRequestMessage(token));

    /// <summary>An avatar, unless another spawner is named.</summary>
    public void Spawn(uint id, ushort? sequence = null, uint spawner = NetworkIds.AvatarSpawner) => Send(
        spawner,
        new NetworkMessageSpawn { PrefabID = id, Components = [id + 1, id + 2, id + 3, id + 4, id + 5], Rotation = Quaternion.Identity },
        sequence: sequence);

    public void Send(uint address, IMessage message, byte hops = 0, ushort? sequence = null) =>
        Peer.Send(new NetworkMessageComponent(new(hops, 8, sequence ?? ++_sequence, address), message));

    /// <summary>Returns when all that we said before has reached the other one, if it ever will.</summary>
    public void WaitUntilReceivedBy(Visitor other)
    {
        var mark = Guid.NewGuid().ToByteArray();
        Wait(() =>
        {
            Send(NetworkIds.ScoreBoard, new Bytes(mark));
            return SpinWait.SpinUntil(
                () => other.At(NetworkIds.ScoreBoard).Any(heard => heard.Body.SequenceEqual(mark)), millisecondsTimeout: 100);
        });
    }

    public void Dispose() => _host.Dispose();
}

internal sealed record ReceivedMessage(NetworkMessageHeader Header, byte[] Body, MessageReceived Travel)
{
    public Reader Open() => new(Body);
}

/// <summary>Any body; reliable unless it is a movement.</summary>
internal sealed class Bytes(params byte[] body) : ComponentMessage
{
    public HostTimestamp? MovedAt { get; init; }
    public override HostTimestamp Timestamp => MovedAt ?? Host.Now;
    public override bool Timed => MovedAt != null;
    public override bool Reliable => MovedAt == null;
    public override bool Unique => MovedAt == null;
    public bool IsOrdered { get; init; }
    public override bool Ordered => IsOrdered;

    /// <summary>A heading and a place, as avatars send them.</summary>
    public static Bytes Movement(float x, float z, double secondsAgo = 0) =>
        new([3, .. new[] { 0, 90, 0, x, 0, z }.SelectMany(BitConverter.GetBytes)])
        {
            MovedAt = Host.Now - HostTimespan.FromSeconds(secondsAgo),
        };

    public override void Write(Writer writer) => writer.WriteBytes(body);
}
