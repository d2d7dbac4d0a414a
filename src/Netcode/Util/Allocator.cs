using Corvane.Netcode.Transport;

namespace Corvane.Netcode.Util;

/// <summary>Lends the buffers of a host and its connections, so that traffic makes no garbage.</summary>
public sealed class Allocator
{
    // Buffers of mixed lengths would push each other out of the pool, so none is shorter than this.
    private const int ShortestPooled = 2048;

    private readonly int _pooledLength;
    private readonly int _pooledExpandLength;
    private readonly int _expandLength;
    private readonly int _shortest;
    private readonly ArrayPool<byte> _packets;
    private readonly ArrayPool<byte> _messages;
    private readonly ArrayPool<long> _hashTables;

    /// <summary>Keeps nothing and makes every buffer as long as asked.</summary>
    public Allocator() : this(0, 0, 1, 1, int.MaxValue) { }

    public Allocator(HostConfig config) : this(config.AllocatorCount, config.AllocatorPooledLength,
        config.AllocatorPooledExpandLength, config.AllocatorExpandLength, config.AllocatorMaxLength)
    { }

    private Allocator(int count, int pooledLength, int pooledExpandLength, int expandLength, int maxLength)
    {
        MaxLength = maxLength;
        _pooledLength = pooledLength;
        _pooledExpandLength = pooledExpandLength;
        _expandLength = expandLength;
        _shortest = Math.Min(ShortestPooled, pooledLength);
        _packets = new ArrayPool<byte>(count, pooledLength);
        _messages = new ArrayPool<byte>(count, pooledLength);
        _hashTables = new ArrayPool<long>(count, pooledLength);
    }

    /// <summary>The longest message buffer that is ever lent.</summary>
    public int MaxLength { get; }

    public byte[] CreatePacket(int minimumLength) => _packets.Rent(Math.Max(minimumLength, _shortest));

    /// <summary>Takes the buffer out of the caller's variable, so that two who return it at once return it once.</summary>
    public void ReturnPacket(ref byte[]? packet) => _packets.Return(Interlocked.Exchange(ref packet, null));

    public byte[] CreateMessage(int minimumLength)
    {
        if (minimumLength > MaxLength)
            throw new InvalidOperationException($"Message length {minimumLength} is larger than {MaxLength}");

        return _messages.Rent(minimumLength < 0 ? minimumLength : Math.Max(minimumLength, _shortest));
    }

    /// <inheritdoc cref="ReturnPacket"/>
    public void ReturnMessage(ref byte[]? message) => _messages.Return(Interlocked.Exchange(ref message, null));

    /// <summary>A buffer with the first <paramref name="offset"/> bytes of the given one and room for more behind them.</summary>
    public byte[] ExpandMessage(byte[]? message, int offset, int length)
    {
        if ((long)offset + length > MaxLength)
            throw new InvalidOperationException($"Message length {length} with offset {offset} is larger than {MaxLength}");
        if (message != null && message.Length >= offset + length) return message;

        return _messages.Expand(message, offset, length, offset + length < _pooledLength ? _pooledExpandLength : _expandLength);
    }

    /// <summary>For a compressor, which has to clear it.</summary>
    public long[] HashTableCreate(int length) => _hashTables.Rent(length);

    public void HashTableReturn(long[]? table) => _hashTables.Return(table);

    internal void Clear()
    {
        _packets.Clear();
        _messages.Clear();
        _hashTables.Clear();
    }
}
