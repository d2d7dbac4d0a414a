using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>A body that did not fit into one datagram, as far as its parts have arrived.</summary>
internal sealed class FragmentedMessage(ushort id, ushort last, long since)
{
    private readonly Dictionary<ushort, (byte[]? Buffer, int Length)> _parts = [];

    // All parts have this length but the last, which has the rest.
    private int _partLength;

    public ushort Id => id;
    public long Since => since;
    public int Length { get; private set; }

    /// <summary>What the parts take up, which for short ones is much more than their length.</summary>
    public long Memory { get; private set; }

    public bool IsComplete => _parts.Count == last + 1;

    /// <summary>How a part contradicts those that came before; null when it fits.</summary>
    public string? FindConflict(ushort part, ushort itsLast, int length) =>
        part != itsLast && _partLength != 0 && _partLength != length ? $"data length is not {_partLength}"
        : itsLast != last ? $"last part is not {last}"
        : null;

    /// <summary>False for a part that is here already: networks repeat datagrams.</summary>
    public bool TryAdd(ushort part, ReadOnlySpan<byte> bytes, Allocator allocator)
    {
        if (_parts.ContainsKey(part)) return false;

        if (part != last) _partLength = bytes.Length;
        var copy = allocator.CreateMessage(bytes.Length);
        bytes.CopyTo(copy);
        _parts.Add(part, (copy, bytes.Length));
        Length += bytes.Length;
        Memory += copy.Length;
        return true;
    }

    public byte[] Join(Allocator allocator, out int length)
    {
        var body = allocator.CreateMessage(Length);
        length = 0;
        for (var part = 0; part <= last; part++)
        {
            var (buffer, count) = _parts[(ushort)part];
            buffer.AsSpan(0, count).CopyTo(body.AsSpan(length));
            length += count;
        }

        return body;
    }

    public void Release(Allocator allocator)
    {
        foreach (var part in _parts.Values)
        {
            var buffer = part.Buffer;
            allocator.ReturnMessage(ref buffer);
        }

        _parts.Clear();
    }
}
