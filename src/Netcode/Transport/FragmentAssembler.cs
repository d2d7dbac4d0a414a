namespace Corvane.Netcode.Transport;

/// <summary>
/// Puts together what arrived in parts. Memory is taken only for parts that are here, and when strangers fill it
/// up with parts of messages that never end, the oldest make room.
/// </summary>
internal sealed class FragmentAssembler(Peer peer)
{
    private const int MostAtOnce = 256;

    private readonly object _lock = new();
    private readonly Dictionary<ushort, FragmentedMessage> _byId = [];
    private long _memory;

    /// <summary>The whole body once its last missing part is here, in a message buffer that the caller returns; else null.</summary>
    public byte[]? Add(in PacketReader packet, out int length)
    {
        var id = packet.Id;
        var bytes = packet.Body;
        lock (_lock)
        {
            if (!_byId.TryGetValue(id, out var message))
            {
                if (_byId.Count == MostAtOnce) Remove(_byId.Values.MinBy(m => m.Since)!);
                message = new FragmentedMessage(id, packet.Last, Alarm.Now);
                _byId.Add(id, message);
                peer.Alarm.SetBy(message.Since + Timeout);
            }

            try
            {
                length = 0;
                if (message.FindConflict(packet.Part, packet.Last, bytes.Count) is { } conflict)
                    throw new InvalidOperationException(
                        $"Fragment {id}/{packet.Part}/{packet.Last}/{bytes.Count} from {peer.Remote} in packet {packet} {conflict}");

                var before = message.Memory;
                if (!message.TryAdd(packet.Part, bytes, peer.Host.Allocator)) return null;

                _memory += message.Memory - before;
                while (_memory > MostMemory) Remove(_byId.Values.MinBy(m => m.Since)!);
                if (!message.IsComplete) return null;

                var body = message.Join(peer.Host.Allocator, out length);
                Remove(message);
                return body;
            }
            catch
            {
                Remove(message);
                throw;
            }
        }
    }

    /// <summary>Forgets those whose parts stopped coming, and tells when the next will be due.</summary>
    public long ExpireDue(long now)
    {
        lock (_lock)
        {
            while (_byId.Count > 0)
            {
                var oldest = _byId.Values.MinBy(m => m.Since)!;
                if (oldest.Since + Timeout > now) return oldest.Since + Timeout;
                Remove(oldest);
            }

            return Alarm.Never;
        }
    }

    public void Dispose()
    {
        lock (_lock)
            foreach (var message in _byId.Values.ToArray()) Remove(message);
    }

    // Twice the longest message, since its parts do not fill their buffers.
    private long MostMemory => 2L * peer.Host.Allocator.MaxLength;

    private long Timeout => Alarm.Milliseconds(peer.Config.FragmentTimeout);

    private void Remove(FragmentedMessage message)
    {
        if (!_byId.Remove(message.Id)) return;

        _memory -= message.Memory;
        message.Release(peer.Host.Allocator);
    }
}
