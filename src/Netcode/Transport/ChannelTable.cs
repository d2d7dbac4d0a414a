namespace Corvane.Netcode.Transport;

/// <summary>What a connection keeps for each channel, made on first use. Most use a few of the 256, and a bare request none.</summary>
internal sealed class ChannelTable<T> where T : class, new()
{
    private volatile T?[] _channels = [];

    /// <summary>Null stands for a channel that was never used.</summary>
    public ReadOnlySpan<T?> All => _channels;

    public T this[byte channel] => Find(channel) ?? Add(channel);

    public T? Find(byte channel) => _channels is var channels && channel < channels.Length ? channels[channel] : null;

    public void Clear() => _channels = [];

    private T Add(byte channel)
    {
        lock (this)
        {
            var channels = _channels;
            if (channel >= channels.Length) Array.Resize(ref channels, channel + 1);

            var added = channels[channel] ??= new T();
            _channels = channels;
            return added;
        }
    }
}
