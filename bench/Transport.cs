/*
 * Measures the same kinds of messages over both links and reports each result as ours divided by
 * theirs. Run does so for 1 client and for 200. MeasureAll goes through the kinds in a fixed
 * order, and Zip pairs the two lists by place alone, so both have to come from it. Our link is
 * closed before the other opens, so that its threads and sockets do not weigh on the second
 * measurement.
 */
namespace Quorrin.Bench;

/// <summary>Our transport beside LiteNetLib: the same messages, checksums and encryption in one run.</summary>
public sealed class Transport : Comparison
{
    public override string Name => "transport";
    public override string Summary => "messages over loopback beside LiteNetLib; below 1 we are ahead";
    public override int Rounds => 3;

    public override void Run(Figures figures)
    {
        foreach (var clients in new[] { 1, 200 })
        {
            using var ours = new TransportNetcode(clients);
            var (ourResults, theirResults) = (MeasureAll(ours, clients), new List<(string, TransportResult)>());
            ours.Dispose();
            using var theirs = new TransportLiteNetLib(clients);
            theirResults = MeasureAll(theirs, clients);
            foreach (var ((name, our), (_, their)) in ourResults.Zip(theirResults)) Compare(figures, name, our, their);
        }
    }

    private static List<(string, TransportResult)> MeasureAll(TransportLink link, int clients)
    {
        var results = new List<(string, TransportResult)>();
        foreach (var isReliable in new[] { true, false })
            foreach (var length in new[] { 32, 200, 1000 })
            {
                // The name becomes the label of the figures, for example "200 peers, 32 bytes,
                // reliable ordered".
                var name = $"{clients} {(clients == 1 ? "peer" : "peers")}, {length} bytes, {(isReliable ? "reliable ordered" : "unreliable")}";
                results.Add((name, TransportRun.Measure(link, clients, length, isReliable)));
            }

        return results;
    }

    private static void Compare(Figures figures, string name, TransportResult our, TransportResult their)
    {
        // The values behind the ratios go to standard error, apart from the standard output.
        Console.Error.WriteLine($"{name}\n  ours   {our}\n  theirs {their}");
        // A ratio, so 3 microseconds against 4 give 0.75.
        figures.Add($"{name}, time per message", our.MicrosecondsPerMessage / their.MicrosecondsPerMessage, "x LiteNetLib", 1);
        figures.Add($"{name}, processor time", our.ProcessorPerMessage / their.ProcessorPerMessage, "x LiteNetLib", 1);
        figures.Add($"{name}, bytes allocated", our.BytesPerMessage / their.BytesPerMessage, "x LiteNetLib", 1);
        figures.Add($"{name}, latency of 50 %", our.Latency50 / their.Latency50, "x LiteNetLib", 1);
        figures.Add($"{name}, latency of 99 %", our.Latency99 / their.Latency99, "x LiteNetLib", 1);
    }
}
