using Corvane.Netcode.Compress;

namespace Corvane.Netcode.Transport;

/// <summary>
/// One datagram of messages for many peers alike. They are written and compressed once; only encryption is left for each peer. That works
/// for messages that carry no number: neither reliable, ordered nor unique, and on channel 0.
/// </summary>
/// <param name="config">That of all peers who get it.</param>
public sealed class SharedPacket(Host host, PeerConfig config)
{
    private readonly List<(IMessage Message, Peer? Sender)> _messages = [];
    private readonly MessageWriter _writer = new(host.Allocator);
    private readonly Batch _batch = new(host.Allocator);
    private byte[] _packed = [];
    private ArraySegment<byte> _body;
    private PacketFlags _flags;

    /// <summary>What surely leaves in one datagram, or as much as may fit when it is compressed.</summary>
    private int MostBytes => host.Config.Compression ? Deflater.LongestInput : Room;

    private int Room => Wire.RoomOf(config.MTU, isEncrypted: true, isCompressed: false);

    public static bool CanHold(IMessage message) => message is { Reliable: false, Ordered: false, Unique: false, Channel: 0 };

    /// <summary>False when it is full; an empty one takes any length. The message must stay as it is until <see cref="Clear"/>.</summary>
    /// <param name="sender">Does not get it.</param>
    public bool TryAdd(IMessage message, Peer? sender = null)
    {
        if (!CanHold(message)) throw new ArgumentException("Only plain messages of channel 0 can be shared", nameof(message));

        var flags = message.Timed ? MessageFlags.Timed : MessageFlags.None;
        _writer.Write(new MessageSent(MessageType.Custom, flags, 0, 0, 0, message.Timestamp, null, null), message);
        if (_messages.Count == Inbox.MessagesAlwaysRead || !_batch.HasRoom(_writer.Bytes.Length, MostBytes)) return false;

        _batch.Add(_writer.Bytes);
        _messages.Add((message, sender));
        return true;
    }

    /// <summary>
    /// After the last message and before the first peer. Gives how many messages fit into the datagram; those behind them are left out.
    /// </summary>
    public int Seal()
    {
        _flags = Wire.FlagsOf(host, _batch.Count, _batch.IsTimed);
        _body = _batch.Body;
        if ((_flags & PacketFlags.Compressed) == 0) return _batch.Count;

        for (Compress(); _body.Count > Room && _batch.Count > 1; Compress())
            _batch.Keep(Math.Clamp(_batch.Count * Room / _body.Count, 1, _batch.Count - 1));

        _flags = Wire.FlagsOf(host, _batch.Count, _batch.IsTimed);
        _messages.RemoveRange(_batch.Count, _messages.Count - _batch.Count);
        return _batch.Count;
    }

    /// <summary>Leaves within the call. Several threads may send it at once.</summary>
    public void SendTo(Peer peer)
    {
        if (!peer.Connected) return;

        var own = CountOwn(peer);
        if (own == _messages.Count) return;

        if (peer.Handshake.Encryptor == null || !peer.NumbersOf(0).TrySkip(_messages.Count - own)) SendSingly(peer);
        else if (own == 0) peer.Outbox.SendPacked(_body, _flags, _batch.Count, _batch.MessageBytes);
        else peer.Outbox.SendBatch(BatchWithoutOwn(peer));
    }

    public void Clear()
    {
        _messages.Clear();
        _batch.Clear();
    }

    private void Compress()
    {
        var body = _batch.Body;
        var longest = host.Compressor.MaxCompressedLength(body.Count);
        if (_packed.Length < longest) _packed = new byte[longest];
        _body = new ArraySegment<byte>(_packed, 0, host.Compressor.Compress(body, _packed, 0));
    }

    private int CountOwn(Peer peer)
    {
        var count = 0;
        foreach (var (_, sender) in _messages)
            if (sender == peer) count++;
        return count;
    }

    private void SendSingly(Peer peer)
    {
        foreach (var (message, sender) in _messages)
            if (sender != peer) peer.Send(message);
    }

    private Batch BatchWithoutOwn(Peer peer)
    {
        var batch = host.RentBatch();
        var next = 0;
        foreach (var message in new PackedMessages(_batch.Body, _batch.Count > 1, _batch.Count, peer.Remote))
            if (_messages[next++].Sender != peer) batch.Add(message);
        return batch;
    }
}
