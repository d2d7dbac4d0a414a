using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Quorrin.Servers.Region;

/// <summary>A message that waits in the relay. Instances and their bytes are used again and again.</summary>
internal sealed class QueuedMessage : IMessage
{
    private byte[] _bytes = new byte[64];
    private Envelope _message;

    /// <summary>Null for the server's own messages.</summary>
    public Player? Sender { get; private set; }

    public HostTimestamp Timestamp => _message.Info.Timestamp;
    public byte Channel => _message.Info.Channel;
    public bool Timed => _message.Info.Timed;
    public bool Reliable => _message.Info.Reliable;
    public bool Ordered => _message.Info.Ordered;
    public bool Unique => _message.Info.Unique;

    /// <summary>What comes from a player is one hop older afterwards.</summary>
    public QueuedMessage Pack(in Envelope message, Player? sender)
    {
        if (_bytes.Length < message.Body.Count) _bytes = new byte[message.Body.Count];
        message.Body.CopyTo(_bytes);
        _message = new(message.Header with { Hops = (byte)(sender == null ? 0 : 1) }, new(_bytes, 0, message.Body.Count), message.Info);
        Sender = sender;
        return this;
    }

    public void Write(Writer writer)
    {
        _message.Header.Write(writer);
        writer.WriteBytes(_message.Body);
    }
}
