using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Quorrin.Servers.Region;

/// <summary>A letter that waits in the relay. Parcels and their bytes are used again and again.</summary>
internal sealed class Parcel : IMessage
{
    private byte[] _bytes = new byte[64];
    private Letter _letter;

    /// <summary>Null for the server's own words.</summary>
    public Player? Sender { get; private set; }

    public HostTimestamp Timestamp => _letter.Travel.Timestamp;
    public byte Channel => _letter.Travel.Channel;
    public bool Timed => _letter.Travel.Timed;
    public bool Reliable => _letter.Travel.Reliable;
    public bool Ordered => _letter.Travel.Ordered;
    public bool Unique => _letter.Travel.Unique;

    /// <summary>What comes from a player is one hop older afterwards.</summary>
    public Parcel Pack(in Letter letter, Player? sender)
    {
        if (_bytes.Length < letter.Body.Count) _bytes = new byte[letter.Body.Count];
        letter.Body.CopyTo(_bytes);
        _letter = new(letter.Header with { Hops = (byte)(sender == null ? 0 : 1) }, new(_bytes, 0, letter.Body.Count), letter.Travel);
        Sender = sender;
        return this;
    }

    public void Write(Writer writer)
    {
        _letter.Header.Write(writer);
        writer.WriteBytes(_letter.Body);
    }
}
