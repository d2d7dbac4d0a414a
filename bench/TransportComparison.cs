namespace Quorrin.Bench;

/// <summary>Our transport beside LiteNetLib: the same messages, compression, checksums and encryption in one run. Both gather messages in
/// one half, and both flush after each burst in the other.</summary>
public sealed class TransportComparison : Comparison
{
    private bool _areWeFirst;

    public override string Name => "transport";
    public override string Summary => "messages over loopback beside LiteNetLib; below 1 we are ahead";
    public override int Rounds => 3;

    public override void Run(Figures figures)
    {
        _areWeFirst = !_areWeFirst;
        foreach (var clients in new[] { 1, 200 })
        {
            var ours = _areWeFirst ? MeasureAll(() => new TransportNetcode(clients), clients) : null;
            var theirs = MeasureAll(() => new TransportLiteNetLib(clients), clients);
            ours ??= MeasureAll(() => new TransportNetcode(clients), clients);
            foreach (var (name, our) in ours) Compare(figures, name, our, theirs[name]);
        }
    }

    private static Dictionary<string, TransportResult> MeasureAll(Func<TransportLink> open, int clients)
    {
        using var link = open();
        // the first run pays for compiling and for all buffers
        TransportRun.Measure(link, clients, 1000, isReliable: true, isFlushed: false);
        var results = new Dictionary<string, TransportResult>();
        foreach (var isFlushed in new[] { false, true })
            foreach (var isReliable in new[] { true, false })
                foreach (var length in new[] { 32, 200, 1000 })
                    results.Add(
                        $"{(isFlushed ? "flushed" : "gathering")}, {NameOf(clients, length, isReliable)}",
                        TransportRun.Measure(link, clients, length, isReliable, isFlushed));
        return results;
    }

    private static string NameOf(int clients, int length, bool isReliable) =>
        $"{(isReliable ? "reliable" : "unreliable")}, {length} bytes, {clients} {(clients == 1 ? "peer" : "peers")}";

    /// <summary>
    /// Below 1 we are ahead. A library that allocates next to nothing would make any ratio, so one byte is added to both.
    /// </summary>
    private static void Compare(Figures figures, string name, TransportResult our, TransportResult their)
    {
        void Add(string what, double ours, double theirs) => figures.Add($"{name}, {what}", ours / theirs, "x LiteNetLib", 1);

        figures.Add($"{name}, our messages", 1e6 / our.MicrosecondsPerMessage, "a second");
        figures.Add($"{name}, our median latency", our.Latency50, "ms");
        Add("time for a message", our.MicrosecondsPerMessage, their.MicrosecondsPerMessage);
        Add("processor time", our.ProcessorPerMessage, their.ProcessorPerMessage);
        Add("bytes allocated", our.BytesPerMessage + 1, their.BytesPerMessage + 1);
        Add("latency of the 50th percentile", our.Latency50, their.Latency50);
        Add("latency of the 99th percentile", our.Latency99, their.Latency99);
    }
}
