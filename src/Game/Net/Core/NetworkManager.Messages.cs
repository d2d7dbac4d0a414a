using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Core;

// Sends messages under the identity of their component, delivers received ones to the component with the same identity, and relays them.
public static partial class NetworkManager
{
    private static readonly RecentMessages s_recent = new();
    private static readonly ReportedPeers s_failed = new();
    private static readonly ReportedPeers s_warned = new();
    private static int s_sequence = Random.Shared.Next(ushort.MaxValue);

    /// <summary>To all peers, or to those that pass the filter.</summary>
    public static void Send(NetworkComponent component, IMessage message, Func<Peer, bool>? filter = null) =>
        Send(component, message, s_sendPeers, filter);

    /// <inheritdoc cref="Send(NetworkComponent, IMessage, IReadOnlyList{Peer}, Func{Peer, bool})"/>
    public static void Send(NetworkComponent component, IMessage message, IEnumerable<Peer> peers) =>
        Send(component, message, peers.ToArray(), null);

    /// <summary>To these peers alone, as far as they are connected. A message that cannot be written is logged.</summary>
    public static void Send(NetworkComponent component, IMessage message, IReadOnlyList<Peer> peers, Func<Peer, bool>? filter = null)
    {
        if (component == null) throw new ArgumentNullException(nameof(component), "No component provided");
        if (message == null) throw new ArgumentNullException(nameof(message), "No message provided");
        if (component.NetworkID.IsInvalid)
        {
            Warn("[Manager] Sending message with invalid network ID.", component);
            return;
        }

        try
        {
            SendToEach(component, message, peers, filter);
        }
        catch (Exception error)
        {
            Report(error, component);
        }
    }

    /// <summary>For every message of a registered peer, on the thread that it came on.</summary>
    public static void Receive(Peer peer, Reader reader, MessageReceived info)
    {
        if (peer == null) throw new ArgumentNullException(nameof(peer), "No peer provided");
        if (reader == null) throw new ArgumentNullException(nameof(reader), "No reader provided");
        if (!IsRegistered(peer)) return;

        try
        {
            Dispatch(peer, reader, info);
        }
        catch (Exception error)
        {
            if (s_failed.IsFirst(peer)) ReportHandling(error);
        }
    }

    /// <summary>Whether a peer has written a message itself, and does not relay it for another.</summary>
    internal static bool IsDirect(Reader reader) => reader.Buffer[reader.First] == 0;

    /// <summary>The sequence number that the original sender gave a message.</summary>
    internal static ushort SequenceOf(Reader reader) => BitConverter.ToUInt16(reader.Buffer, reader.First + 2);

    private static void SendToEach(NetworkComponent component, IMessage message, IReadOnlyList<Peer> peers, Func<Peer, bool>? filter)
    {
        NetworkMessageComponent? wrapped = null;
        for (var i = 0; i < peers.Count; i++)
        {
            var peer = peers[i];
            if (!peer.Connected || filter != null && !filter(peer)) continue;

            wrapped ??= Wrap(component, message, peer.Host.Allocator);
            peer.Send(wrapped);
        }
    }

    private static NetworkMessageComponent Wrap(NetworkComponent component, IMessage message, Allocator allocator)
    {
        var sequence = (ushort)Interlocked.Increment(ref s_sequence);
        var wrapped = new NetworkMessageComponent(new NetworkMessageHeader(0, TTL, sequence, component.NetworkID), message);

        // Our own messages come back when peers relay them in a ring.
        using var writer = new Writer(allocator);
        wrapped.Write(writer);
        s_recent.TryAdd(writer.Buffer.AsSpan(0, writer.Position), Host.Now);
        return wrapped;
    }

    private static void Dispatch(Peer peer, Reader reader, MessageReceived info)
    {
        var header = NetworkMessageHeader.Read(reader);
        if (header.NetworkID.IsInvalid)
        {
            if (s_warned.IsFirst(peer)) Warn($"[Manager] Received invalid network ID from {peer.Remote}.");
            return;
        }

        if (!s_recent.TryAdd(reader.Buffer.AsSpan(reader.First, reader.Last - reader.First), Host.Now)) return;

        var body = reader.Position;
        var component = FindComponent(header.NetworkID);
        if (component != null) component.InvokeNetworkMessage(peer, reader, info);

        if (PeersShareWorld || s_sendPeers.Length < 2 || component == null && !RelaysUnknownIds) return;
        if (header.Hops < header.TTL) Forward(peer, reader, body, info, component);
        else if (s_warned.IsFirst(peer))
            Warn($"[Manager] Received message from {peer.Remote} exceeded TTL {header.TTL} with {header.Hops} hops. Ignoring.");
    }

    private static void Forward(Peer origin, Reader reader, int body, MessageReceived info, NetworkComponent? component)
    {
        NetworkMessageCopy? copy = null;
        foreach (var peer in s_sendPeers)
        {
            if (peer == origin || !peer.Connected) continue;

            reader.Reset(body);
            if (component != null && !component.InvokeNetworkResend(origin, peer, reader, info)) continue;
            peer.Send(copy ??= new NetworkMessageCopy(reader, info));
        }
    }
}
