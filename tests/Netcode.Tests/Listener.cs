using System.Collections.Concurrent;
using System.Net;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Quorrin.Netcode.Tests;

/// <summary>Notes everything that a host and its peers tell, and accepts whoever asks.</summary>
internal sealed class Listener : IHostListener, IPeerListener
{
    public readonly ConcurrentQueue<byte[]> Datagrams = new();
    public readonly ConcurrentQueue<byte[]> Received = new();
    public readonly ConcurrentQueue<MessageReceived> Infos = new();
    public readonly ConcurrentQueue<Exception> Errors = new();

    /// <summary>Beside the errors: a client that waits long for its answer asks again, which does no harm.</summary>
    public readonly ConcurrentQueue<RepeatedRequestException> RepeatedRequests = new();

    public readonly ConcurrentQueue<(DisconnectReason Reason, string? Message, Exception? Error)> Disconnects = new();
    public readonly ConcurrentQueue<string?> Requests = new();
    public readonly ConcurrentQueue<Peer> Connected = new();
    public Action<ConnectionRequest>? OnRequest;

    // However slow the machine is, no ordered message gives up waiting for those before it.
    public PeerConfig Config = new() { OrderedDelayTimeout = 60000 };

    public void Forget()
    {
        Datagrams.Clear();
        Received.Clear();
        Infos.Clear();
        Errors.Clear();
    }

    public void OnHostReceiveSocket(IPEndPoint remote, byte[] buffer, int length) => Datagrams.Enqueue(buffer[..length]);
    public void OnHostReceiveUnconnected(IPEndPoint remote, Reader reader) => Received.Enqueue(Rest(reader));
    public void OnHostReceiveBroadcast(IPEndPoint remote, Reader reader) => Received.Enqueue(Rest(reader));

    public void OnHostReceiveRequest(ConnectionRequest request, Reader reader)
    {
        Requests.Enqueue(reader.Available > 0 ? reader.ReadString() : null);
        if (OnRequest != null) OnRequest(request);
        else request.Accept(Config, this);
    }

    public void OnHostException(IPEndPoint? remote, Exception exception) => Errors.Enqueue(exception);
    public void OnHostShutdown() { }

    public void OnPeerConnect(Peer peer) => Connected.Enqueue(peer);

    public void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
    {
        var bytes = Rest(reader);

        // When one thread is held up, another one goes on receiving, and would mix up what belongs together.
        lock (Received)
        {
            Infos.Enqueue(info);
            Received.Enqueue(bytes);
        }
    }

    public void OnPeerUpdateRTT(Peer peer, ushort rtt) { }

    public void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception) =>
        Disconnects.Enqueue((reason, reader?.Available > 0 ? reader.ReadString() : null, exception));

    public void OnPeerException(Peer peer, Exception exception)
    {
        if (exception is RepeatedRequestException repeated) RepeatedRequests.Enqueue(repeated);
        else Errors.Enqueue(exception);
    }

    private static byte[] Rest(Reader reader)
    {
        var bytes = new byte[reader.Available];
        reader.ReadBytes(bytes, 0, bytes.Length);
        return bytes;
    }
}
