using Corvane.Netcode.Transport;

namespace Quorrin.Servers.Region;

/// <summary>
/// What the players said in one moment, on its way to all others. Most of it is movement, which needs no acknowledgement: that is packed
/// into datagrams once, for everybody who has no word of their own in them.
/// </summary>
internal sealed class RelayBatch(Host host, PeerConfig config)
{
    // A server that falls behind leaves out steps, of which newer ones come, rather than fall behind further.
    private const int MostPlain = 1000;

    private readonly Stack<QueuedMessage> _spare = [];
    private readonly List<QueuedMessage> _numbered = [];
    private readonly List<QueuedMessage> _plain = [];
    private readonly List<SharedPacket> _packets = [];
    private readonly List<int> _packetEnds = [];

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
        for (var next = 0; next < _plain.Count; _packetEnds.Add(next))
        {
            if (_packets.Count == _packetEnds.Count) _packets.Add(new(host, config));

            var packet = _packets[_packetEnds.Count];
            while (next < _plain.Count && packet.TryAdd(_plain[next])) next++;
            packet.Seal();
        }
    }

    /// <summary>May run for several players at once.</summary>
    public void Deliver(Player player)
    {
        if (!player.Peer.Connected) return;

        Send(_numbered, 0, _numbered.Count, player);
        for (var i = 0; i < _packetEnds.Count; i++)
        {
            var (start, end) = (i == 0 ? 0 : _packetEnds[i - 1], _packetEnds[i]);
            if (HasMessageOf(player, start, end)) Send(_plain, start, end, player);
            else _packets[i].SendTo(player.Peer);
        }

        player.Peer.Flush();
    }

    public void Clear()
    {
        foreach (var queued in _numbered) _spare.Push(queued);
        foreach (var queued in _plain) _spare.Push(queued);
        foreach (var packet in _packets) packet.Clear();
        _numbered.Clear();
        _plain.Clear();
        _packetEnds.Clear();
    }

    private static void Send(List<QueuedMessage> messages, int start, int end, Player player)
    {
        for (var i = start; i < end; i++)
            if (messages[i].Sender != player) player.Peer.Send(messages[i]);
    }

    private bool HasMessageOf(Player player, int start, int end)
    {
        for (var i = start; i < end; i++)
            if (_plain[i].Sender == player) return true;
        return false;
    }
}
