using System.Net;
using Corvane.Netcode.Crypto;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

// Those who want to connect.
public partial class Host
{
    // A flood of requests would else take every thread of the pool, and make it start more.
    private readonly TaskFactory _answers = new(new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, 2).ConcurrentScheduler);

    /// <summary>Makes the key pair of a new connection.</summary>
    internal ICryptoExchanger Exchanger() => new CryptoECDH(Random);

    /// <summary>Reached through <see cref="ConnectionRequest.Accept"/>.</summary>
    internal Peer Accept(ConnectionRequest request, PeerConfig? config, IPeerListener? listener)
    {
        ObjectDisposedException.ThrowIf(Disposed, this);
        var who = $"Connection request from {request.Remote}";
        if (!string.IsNullOrEmpty(config?.RemotePublicKey)) throw new ArgumentException($"{who} cannot be authenticated", nameof(config));
        if (request.Encrypted && request.Key.Length != ExchangerKeyLength)
            throw new InvalidOperationException($"{who} has {request.Key.Length} exchanger bytes");
        if (request.Authenticate && request.Random.Length != Authenticator.SignatureLength)
            throw new InvalidOperationException($"{who} has {request.Random.Length} random bytes");
        if (request.Authenticate && string.IsNullOrEmpty(Config.PrivateKey))
            throw new InvalidOperationException($"{who} has authentication");

        var peer = _peers.FindOrAdd(request.Remote, from => new Peer(this, from, config, listener));
        Answer(peer, request);
        return peer;
    }

    /// <summary>Reached through <see cref="ConnectionRequest.Reject"/>.</summary>
    internal void Reject(ConnectionRequest request, IWritable? message) => _ = SendAsync(PacketType.Reject, request.Remote, message);

    private void ReceiveRequest(IPEndPoint remote, ArraySegment<byte> body)
    {
        var packet = HandshakePacket.Read(body, $"Connection request from {remote}", "data");
        using var request = new ConnectionRequest(this, remote, packet.Key.ToArray(), packet.Proof.ToArray());
        if (FindPeer(remote) is { IsLeaving: false } peer)
        {
            // Its key would pass without the signature that we wait for.
            if (!string.IsNullOrEmpty(peer.Config.RemotePublicKey))
                throw new FormatException($"Connection request from {remote} cannot be authenticated");

            Answer(peer, request);
            return;
        }

        using var reader = new Reader(body[^packet.Message.Length..]);
        Listener?.OnHostReceiveRequest(request, reader);
    }

    // A signature takes a millisecond, in which the socket's thread has better things to do.
    private void Answer(Peer peer, ConnectionRequest request)
    {
        if (!peer.Handshake.AddWaiting(request)) return;

        _answers.StartNew(() =>
        {
            try
            {
                peer.Handshake.AnswerWaiting();
            }
            catch (Exception error)
            {
                if (peer.Connecting) peer.FailToConnect(DisconnectReason.Exception, error);
                else peer.Report(error);
            }
        });
    }
}
