using Corvane.Netcode.Crypto;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Opens a connection: the client asks until the host answers, and both agree on a key.</summary>
internal sealed class Handshake(Peer peer)
{
    // The answer to an attempt that was given up may arrive after the next one has started. It signs another challenge.
    private static readonly HostTimespan s_oldAnswers = HostTimespan.FromSeconds(1);

    // Held while the listener hears of the connection, so that messages come after that. Disposing never takes it.
    private readonly object _lock = new();
    private CancellationTokenSource? _asking;
    private ICryptoExchanger? _exchanger;
    private volatile ICryptoEncryptor? _encryptor;
    private byte[] _remoteKey = [];
    private byte[]? _challenge;
    private byte[]? _request;
    private ConnectionRequest? _waiting;
    private Answer? _answer;
    private HostTimestamp _started;
    private volatile bool _isAnswered;
    private bool _wasAccepted;

    /// <summary>Null for a connection in clear text.</summary>
    public ICryptoEncryptor? Encryptor => _encryptor;

    /// <summary>Whether messages may arrive: the answer is sent or received, and the listener knows.</summary>
    public bool IsAnswered
    {
        get
        {
            if (_isAnswered) return true;
            lock (_lock) return _isAnswered;
        }
    }

    private Host Host => peer.Host;
    private string? RemotePublicKey => peer.Config.RemotePublicKey;

    public void Connect(IWritable? message)
    {
        lock (_lock)
        {
            if (!peer.Connecting) return;

            _request = BuildRequest(message);
            StopAsking();
            _asking = new CancellationTokenSource();
            _started = Host.Now;
            _ = AskAsync(_request, _asking.Token);
        }
    }

    /// <summary>
    /// Keeps a request for <see cref="AnswerWaiting"/>. False when one waits already: then the newer one takes its place.
    /// </summary>
    public bool AddWaiting(ConnectionRequest request) => Interlocked.Exchange(ref _waiting, request) == null;

    /// <summary>Answers a client, also when it asks again because the first answer was lost.</summary>
    public void AnswerWaiting()
    {
        if (Interlocked.Exchange(ref _waiting, null) is { } request) Accept(request);
    }

    private void Accept(ConnectionRequest request)
    {
        lock (_lock)
        {
            if (peer.Disposed) return;   // dropped while it waited for its turn

            // Whoever answered our own request has proved more than a stranger with another key, who would cut the two of us off.
            var isStranger = _wasAccepted && !request.Key.AsSpan().SequenceEqual(_remoteKey);
            if (isStranger || peer.Statistics.MessageReceiveTotal > 0)
            {
                peer.CheckAlive();
                throw new RepeatedRequestException(
                    $"Connection request from {request.Remote} on peer {peer.Remote} after already received "
                    + $"{peer.Statistics.MessageReceiveTotal} messages");
            }

            StopAsking();
            var answer = _answer is { } last && request.IsCopyOf(last.Request) ? last : new(request, BuildAnswer(request));
            _answer = answer;
            Host.SendDatagram(peer.Address, answer.Datagram);
            peer.OnConnected(hasAccepted: true);
            _isAnswered = true;
            if (peer.Disposed) Dispose();   // the cipher that was made meanwhile holds native memory
        }
    }

    public void OnAccept(ArraySegment<byte> body)
    {
        if (_isAnswered)
            throw new FormatException($"Connection accept from {peer.Remote} with length {body.Count} after already connected");

        var answer = HandshakePacket.Read(body, $"Connection accept from {peer.Remote}", "signature");
        CheckLengths(answer, body.Count);
        lock (_lock)
        {
            if (_asking == null) return;   // given up

            try
            {
                Complete(answer);
            }
            catch (Exception error)
            {
                peer.FailToConnect(DisconnectReason.Exception, error);
            }
        }
    }

    public void OnReject(ArraySegment<byte> body)
    {
        if (_isAnswered)
            throw new InvalidOperationException(
                $"Connection reject from {peer.Remote} with length {body.Count} received after already connected");

        StopAsking();
        peer.FailToConnect(DisconnectReason.Rejected, null, body);
    }

    /// <summary>The first message proves that the other side has our key.</summary>
    public void OnMessage()
    {
        _answer = null;
        if (_exchanger != null) (Interlocked.Exchange(ref _exchanger, null) as IDisposable)?.Dispose();
    }

    /// <summary>
    /// When the first packet makes no sense, or our first ping stays unanswered, the host may have answered an earlier attempt and not
    /// heard of this one, which has another key.
    /// </summary>
    public void RequestAgainIfUnheard()
    {
        if (_request != null && _isAnswered && peer.Statistics.MessageReceiveTotal == 0) Host.SendDatagram(peer.Address, _request);
    }

    public void StopAsking() => Interlocked.Exchange(ref _asking, null)?.Cancel();

    public void Dispose()
    {
        StopAsking();
        OnMessage();
        (_encryptor as IDisposable)?.Dispose();
    }

    private byte[] BuildRequest(IWritable? message)
    {
        using var writer = new Writer(Host.Allocator);
        message?.Write(writer);

        OnMessage();
        _exchanger = Host.Config.Encryption ? Host.Exchanger() : null;
        _challenge = null;
        if (!string.IsNullOrEmpty(RemotePublicKey))
        {
            _challenge = new byte[Host.Authenticator.SignatureLength];
            Host.Random.GetBytes(_challenge, 0, _challenge.Length);
        }

        var key = _exchanger == null ? [] : ExportKey(_exchanger);
        return new HandshakePacket(key, _challenge, writer.Buffer.AsSpan(0, writer.Position))
            .ToDatagram(PacketType.Request, Host.Config.CRC32);
    }

    private byte[] BuildAnswer(ConnectionRequest request)
    {
        var key = Array.Empty<byte>();
        if (request.Encrypted)
        {
            _exchanger ??= Host.Exchanger();
            key = ExportKey(_exchanger);
            if (!request.Key.AsSpan().SequenceEqual(_remoteKey)) UseKey(request.Key);
        }

        var signature = new byte[request.Random.Length];
        if (request.Authenticate) Host.Authenticator.Sign(request.Random, signature);
        return new HandshakePacket(key, signature, []).ToDatagram(PacketType.Accept, Host.Config.CRC32);
    }

    private async Task AskAsync(byte[] request, CancellationToken stop)
    {
        try
        {
            for (var attempt = 0; attempt < peer.Config.ConnectAttempts; attempt++)
            {
                Host.SendDatagram(peer.Address, request);
                await Task.Delay(peer.Config.ConnectDelay, stop);
            }

            peer.FailToConnect(DisconnectReason.Timeout);
        }
        catch (OperationCanceledException)
        {
            // Answered, given up, or replaced by the next attempt.
        }
        catch (Exception error)
        {
            if (Host.Disposed) peer.FailToConnect(DisconnectReason.Disposed);
            else peer.FailToConnect(DisconnectReason.Exception, error);
        }
    }

    private void CheckLengths(in HandshakePacket answer, int length)
    {
        FormatException Refuse(string why, int key, int signature) =>
            new($"Connection accept from {peer.Remote} with lengths {length}/{key}/{signature} has {why}");

        var key = answer.Key.Length;
        var signature = answer.Proof.Length;
        if (Host.Config.Encryption && key == 0) throw Refuse("no encryption key", key, signature);
        if (Host.Config.Encryption && key != Host.ExchangerKeyLength) throw Refuse("bad encryption key", key, signature);
        if (!Host.Config.Encryption && key > 0) throw Refuse("an unrequested encryption key", key, signature);
        if (signature == 0) return;
        if (signature != Host.Authenticator.SignatureLength) throw Refuse("a bad signature", key, signature);
        if (string.IsNullOrEmpty(RemotePublicKey)) throw Refuse("an unrequested signature", key, signature);
    }

    private void Complete(in HandshakePacket answer)
    {
        if (_challenge != null && !Host.Authenticator.Verify(_challenge, answer.Proof.ToArray(), RemotePublicKey!))
        {
            if (_started.Elapsed > s_oldAnswers) peer.FailToConnect(DisconnectReason.BadSignature);
            return;
        }

        if (Host.Config.Encryption)
        {
            if (_exchanger == null)
                throw new InvalidOperationException($"Connection accept from {peer.Remote} has encryption but key exchanger is missing");
            UseKey(answer.Key.ToArray());
        }

        StopAsking();
        _wasAccepted = true;
        peer.OnConnected(hasAccepted: false);
        _isAnswered = true;
    }

    private void UseKey(byte[] remoteKey)
    {
        var encryptor = _exchanger!.DeriveEncryptor(remoteKey);
        if (encryptor is CryptoAES aes) aes.RefusesOwn = true;
        _encryptor = encryptor;
        _remoteKey = remoteKey;
    }

    private byte[] ExportKey(ICryptoExchanger exchanger)
    {
        var key = new byte[exchanger.KeyLength];
        exchanger.ExportKey(key);
        return key;
    }

    /// <summary>A signature takes a millisecond, so the same request gets the same answer again.</summary>
    private sealed record Answer(ConnectionRequest Request, byte[] Datagram);
}
