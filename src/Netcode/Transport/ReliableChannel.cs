namespace Corvane.Netcode.Transport;

/// <summary>A reliable message whose acknowledgement is awaited.</summary>
internal struct PendingMessage
{
    public StoredBytes Bytes;
    public SendWatcher? SendWatcher;
    public long SentAt;
    public ushort Sequence;
    public byte Transmissions;

    public readonly bool Exists => Bytes.Page != null;
    public readonly MessageType Type => (MessageType)Bytes.Span[0] & MessageType.Mask;
}

/// <summary>The messages of one channel that wait for their acknowledgement, found by number.</summary>
internal sealed class ReliableChannel
{
    // The other side tells new numbers from old ones only while none is too far ahead of a missing one.
    private const int FarthestAhead = 16384;

    private PendingMessage[] _messages = new PendingMessage[16];

    public ReadOnlySpan<PendingMessage> All => _messages;

    /// <summary>False when the message has to wait for one long before it.</summary>
    public bool TryAdd(in PendingMessage message)
    {
        while (PlaceOf(message.Sequence).Exists)
        {
            if (_messages.Length == FarthestAhead) return false;
            Grow();
        }

        PlaceOf(message.Sequence) = message;
        return true;
    }

    /// <summary>The message, or whatever stands in its place: see <see cref="Has"/>.</summary>
    public ref PendingMessage PlaceOf(ushort sequence) => ref _messages[sequence & (_messages.Length - 1)];

    public bool Has(ushort sequence) => PlaceOf(sequence) is { Exists: true } message && message.Sequence == sequence;

    private void Grow()
    {
        var old = _messages;
        _messages = new PendingMessage[2 * old.Length];
        foreach (ref readonly var message in old.AsSpan())
            if (message.Exists) PlaceOf(message.Sequence) = message;
    }
}
