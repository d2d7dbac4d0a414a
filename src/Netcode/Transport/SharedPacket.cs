namespace Corvane.Netcode.Transport;

/// <summary>
/// One datagram of messages for many peers alike. They are written and compressed once; only encryption is left for each peer. That works
/// for messages that carry no number: neither reliable, ordered nor unique, and on channel 0.
/// </summary>
/// <param name="config">That of all peers who get it.</param>
public sealed class SharedPacket(Host host, PeerConfig config)
{
    private readonly List<IMessage> _messages = [];
    private readonly MessageWriter _writer = new(host.Allocator);
    private readonly Batch _batch = new(host.Allocator);
    private byte[] _packed = [];
    private ArraySegment<byte> _body;
    private PacketFlags _flags;
    private int _bytes;

    public static bool CanHold(IMessage message) => message is { Reliable: false, Ordered: false, Unique: false, Channel: 0 };

    /// <summary>False when it is full; an empty one takes any length. The message must stay as it is until <see cref="Clear"/>.</summary>
    public bool TryAdd(IMessage message)
    {
        if (!CanHold(message)) throw new ArgumentException("Only plain messages of channel 0 can be shared", nameof(message));

        var flags = message.Timed ? MessageFlags.Timed : MessageFlags.None;
        _writer.Write(new MessageSent(MessageType.Custom, flags, 0, 0, 0, message.Timestamp, null, null), message);
        if (!_batch.HasRoom(_writer.Bytes.Length, Wire.RoomOf(config.MTU, isEncrypted: true, host.Config.Compression))) return false;

        _batch.Add(_writer.Bytes);
        _messages.Add(message);
        _bytes += _writer.Bytes.Length;
        return true;
    }

    /// <summary>After the last message and before the first peer.</summary>
    public void Seal()
    {
        _body = _batch.Body;
        _flags = Wire.FlagsOf(host, _batch.Count, _batch.IsTimed);
        if ((_flags & PacketFlags.Compressed) == 0) return;

        var longest = host.Compressor.MaxCompressedLength(_body.Count);
        if (_packed.Length < longest) _packed = new byte[longest];
        _body = new ArraySegment<byte>(_packed, 0, host.Compressor.Compress(_body, _packed, 0));
    }

    /// <summary>Leaves within the call. Several threads may send it at once.</summary>
    public void SendTo(Peer peer)
    {
        if (!peer.Connected) return;

        var canShare = peer.Handshake.Encryptor != null && peer.NumbersOf(0).TrySkip(_messages.Count);
        if (canShare) peer.Outbox.SendPacked(_body, _flags, _messages.Count, _bytes);
        else foreach (var message in _messages) peer.Send(message);
    }

    public void Clear()
    {
        _messages.Clear();
        _batch.Clear();
        _bytes = 0;
    }
}
