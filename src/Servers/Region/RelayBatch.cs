using Corvane.Netcode.Transport;

namespace Quorrin.Servers.Region;

/// <summary>
/// What the players said in one moment, on its way to all others. Most of it is movement, which needs no acknowledgement: that is packed
/// into datagrams once for all.
/// </summary>
internal sealed class RelayBatch(Host host, PeerConfig config)
{
    // A server that falls behind leaves out steps, of which newer ones come, rather than fall behind further.
    private const int MostPlain = 1000;

    private readonly Stack<QueuedMessage> _spare = [];
    private readonly List<QueuedMessage> _numbered = [];
    private readonly List<QueuedMessage> _plain = [];
    private readonly List<SharedPacket> _packets = [];
    private int _packetCount;

    public void Add(in Envelope message, Player? sender)
    {
        var queued = (_spare.TryPop(out var spare) ? spare : new()).Pack(message, sender);
        if (!SharedPacket.CanHold(queued)) _numbered.Add(queued);
        else if (_plain.Count < MostPlain) _plain.Add(queued);
        else _spare.Push(queued);
    }

    /// <summary>After the last message.</summary>
    public void Pack()
    {
        for (var next = 0; next < _plain.Count; _packetCount++)
        {
            if (_packets.Count == _packetCount) _packets.Add(new(host, config));

            var packet = _packets[_packetCount];
            for (var i = next; i < _plain.Count && packet.TryAdd(_plain[i], _plain[i].Sender?.Peer); i++) { }
            next += packet.Seal();
        }
    }

    /// <summary>May run for several players at once.</summary>
    public void Deliver(Player player)
    {
        if (!player.Peer.Connected) return;

        foreach (var message in _numbered)
            if (message.Sender != player) player.Peer.Send(message);
        for (var i = 0; i < _packetCount; i++) _packets[i].SendTo(player.Peer);

        player.Peer.Flush();
    }

    public void Clear()
    {
        foreach (var queued in _numbered) _spare.Push(queued);
        foreach (var queued in _plain) _spare.Push(queued);
        foreach (var packet in _packets) packet.Clear();
        _numbered.Clear();
        _plain.Clear();
        _packetCount = 0;
    }
}
