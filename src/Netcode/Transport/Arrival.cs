using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>What the messages of one packet share while they are handled.</summary>
internal ref struct Arrival(ushort? sent, long now, Reader reader, Span<MessageReceived> acknowledges)
{
    /// <summary>When the packet left the other side, as it says.</summary>
    public readonly ushort? Sent = sent;

    /// <summary>When it came, in ticks of the stopwatch.</summary>
    public readonly long Now = now;

    public readonly Reader Reader = reader;
    public ReceivedCounts Counts;

    /// <summary>Room for acknowledgements that follow each other; they are settled together.</summary>
    public readonly Span<MessageReceived> Acknowledges = acknowledges;

    public int AcknowledgeCount;
}

/// <summary>Sums for the statistics.</summary>
internal struct ReceivedCounts
{
    public int Bytes;
    public int Lost;
    public int Total;
    public int Reliable;
    public int Duplicated;
    public int Acknowledge;
    public int Ping;
}
