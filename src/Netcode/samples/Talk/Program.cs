/*
 * Runs a small console chat in which one process listens and another connects, both sending a
 * numbered line about twice a second. Main checks the arguments, opens the host, connects if it is
 * the client, and stays in Talk until Ctrl+C. Incoming events go to the one Talker.
 */
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Samples;

/// <summary>Two of these talk to each other: one listens, the other connects.</summary>
internal static class Program
{
    private const string Usage = """
        Talk listen PORT [bad]
        Talk connect HOST:PORT [bad]

        "bad" plays a poor network: every tenth datagram is lost, the others take 100 ms and up to 50 more.
        """;

    private static async Task<int> Main(string[] args)
    {
        if (args.Length < 2 || args[0] is not ("listen" or "connect"))
        {
            Console.Error.WriteLine(Usage);
            return 2;
        }

        var isServer = args[0] == "listen";
        var talker = new Talker();
        // Only a third argument of exactly "bad", with none after it, turns the poor network on.
        using var host = new Host(Configure(isServer ? int.Parse(args[1]) : 0, isPoor: args is [_, _, "bad"]), talker);
        if (!isServer) host.Connect(await IPResolver.ResolveAsync(args[1]), listener: talker, message: new Line("A talker"));

        using var end = new CancellationTokenSource();
        Console.CancelKeyPress += (_, key) =>
        {
            // Keeps the process alive, so that the loop can end and ShutdownAsync still runs.
            key.Cancel = true;
            end.Cancel();
        };
        Console.WriteLine($"Port {host.BindAddress.Port}. Ctrl+C ends.");
        await Talk(host, isServer ? "server" : "client", end.Token);
        await host.ShutdownAsync();
        return 0;
    }

    private static HostConfig Configure(int port, bool isPoor) => new()
    {
        Port = port,
        SimulatorEnabled = isPoor,
        SimulatorOutgoingLoss = 0.1f,
        SimulatorOutgoingLatency = 100,
        SimulatorOutgoingJitter = 50,
    };

    private static async Task Talk(Host host, string name, CancellationToken end)
    {
        for (var i = 1; !end.IsCancellationRequested; i++)
        {
            host.SendAll(new Line($"{i} from the {name}"));
            // The empty continuation swallows the cancellation of the delay. Without it the await
            // would throw and Main would never reach ShutdownAsync.
            await Task.Delay(500, end).ContinueWith(_ => { }, CancellationToken.None);
        }
    }
}
