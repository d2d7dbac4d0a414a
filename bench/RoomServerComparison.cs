using System.Diagnostics;
using System.Net;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine.MatchmakingSystem;

namespace Quorrin.Bench;

/// <summary>One room server that plays a dozen matches, and strangers who want all its places.</summary>
public sealed class RoomServerComparison : Comparison
{
    private const int Matches = 12;
    private const int Strangers = 150;
    private const double LongestWait = 90;

    private static readonly IPEndPoint s_room = new(IPAddress.Loopback, RoomComparison.Port);

    public override string Name => "roomserver";
    public override string Summary => "a room server's memory over a dozen matches, and a player's way in past 150 strangers";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        var master = new BenchMaster();
        using var server = RoomComparison.StartRoom(master, countdown: 1);
        try
        {
            List<double> memory = [];
            for (var match = 1; match <= Matches; match++)
            {
                PlayMatch(master);
                memory.Add(MemoryOf(server));
                Console.WriteLine($"memory after match {match}: {memory[^1]:0} MB");
            }

            figures.Add("memory after the second match", memory[1], "MB");
            figures.Add("memory after the twelfth match", memory[^1] / memory[1], "x the second", aim: 1.1);
            figures.Add("a player enters a match", PlayMatch(master), "s");
            figures.Add($"a player enters a match past {Strangers} strangers", PlayMatchPastStrangers(master), "s", aim: 10);
        }
        finally
        {
            server.Kill();
        }
    }

    /// <summary>Gives the seconds from the first word to a fighter.</summary>
    private static double PlayMatch(BenchMaster master)
    {
        var clock = Stopwatch.StartNew();
        using var ana = new RoomPlayer("ana", RoomComparison.ReadToken(master), s_room);
        using var ben = new RoomPlayer("ben", RoomComparison.ReadToken(master), s_room);
        PlayUntil(() => ana.IsFighting && ben.IsFighting, ana, ben);
        var seconds = clock.Elapsed.TotalSeconds;

        var end = clock.Elapsed.TotalSeconds + 3;
        PlayUntil(() => clock.Elapsed.TotalSeconds > end, ana, ben);
        ana.Leave();
        ben.Leave();
        Thread.Sleep(3000);   // the room goes back to its start
        return seconds;
    }

    private static double PlayMatchPastStrangers(BenchMaster master)
    {
        var request = new NetworkMessageComponent(new(0, 8, 1, NetworkIds.Room), new NetworkMessageRequest());
        var hosts = Enumerable.Range(0, Strangers).Select(_ => new Host(RoomNetwork.CreateHostConfig())).ToList();
        foreach (var host in hosts)
        {
            var events = new PeerEvents();
            events.OnConnect += peer => peer.Send(request);
            host.Connect(s_room, RoomNetwork.CreatePeerConfig(), events);
        }

        Thread.Sleep(1000);
        var seconds = PlayMatch(master);
        hosts.ForEach(host => host.Dispose());
        return seconds;
    }

    private static void PlayUntil(Func<bool> isDone, params RoomPlayer[] players)
    {
        for (var clock = Stopwatch.StartNew(); !isDone(); Thread.Sleep(1))
        {
            if (clock.Elapsed.TotalSeconds > LongestWait) throw new InvalidOperationException("The players do not get into a match.");
            foreach (var player in players) player.Play();
        }
    }

    private static double MemoryOf(Process server)
    {
        server.Refresh();
        return server.WorkingSet64 / 1e6;
    }
}
