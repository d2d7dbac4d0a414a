using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Numerics;
using System.Text.Json.Nodes;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine;

namespace Quorrin.Bench;

/// <summary>Attacks a region server of its own, on this machine, while two honest players talk through it.</summary>
public sealed class AttacksComparison : Comparison
{
    private const double AimedDelay = 100;
    private const double AimedMemory = 1.05;   // code that ran for the first time stays
    private const double WatchedSeconds = 3;
    private const double AimedSignInSeconds = 1;
    private const int Guesses = 300;
    private const uint Avatar = 900_000;

    private readonly List<Host> _hosts = [];
    private IPEndPoint _region = null!;
    private string _master = "";
    private int _accounts;
    private ushort _sequence;
    private double _longestDelay;

    public override string Name => "attacks";
    public override string Summary => "the longest delay between two honest players while a third attacks their region server";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        var master = new BenchMaster();
        _master = master.Address;
        using var server = master.StartRegion(out _region);
        try
        {
            Measure(figures, server);
        }
        finally
        {
            _hosts.ForEach(host => host.Dispose());
            server.Kill();
        }
    }

    private void Measure(Figures figures, Process server)
    {
        var listener = new PeerEvents();
        listener.OnReceive += (_, reader, _) => NoteDelay(reader);
        Enter(listener);
        var speaker = Enter();
        for (var i = 0u; i < 100; i++) Spawn(Enter(), NetworkIds.AvatarSpawner, 100_000 + i * 10);

        Talk(speaker, Task.CompletedTask);
        var before = MemoryOf(server);
        figures.Add("memory of the server before", before, "MB");
        (string Name, Action Attack)[] attacks =
        [
            ("no attack", () => { }),
            ("numbers 21,845 apart, without a token", SendFarNumbers),
            ("numbers far apart on all 256 channels, without a token", SendOnAllChannels),
            ("5,000 datagrams that unfold to 100 kB, without a token", SendUnfolding),
            ("2,000 spawner requests", () =>
                Flood(2000, (peer, _) => Send(peer, NetworkIds.AvatarSpawner, new NetworkMessageSpawnRequest()))),
            ("500 spawns", () => Flood(500, (peer, i) => Spawn(peer, NetworkIds.FirstEquipmentSpawner, 500_000 + i * 10))),
            ("2,000 grants and ordered messages", () =>
                Flood(2000, (peer, _) => Send(peer, Avatar + 1, new Body([2, 0], isOrdered: true)))),
            ("2,000 malformed bodies", () => Flood(2000, (peer, i) => Send(peer, Avatar + i % 6, new Body([1, 200, 0, 0, 0])))),
            ("1,000 bare connection requests, then a newcomer", SendBareRequests),
            ("the same request 40,000 times, then a newcomer", () => SendRequestsFromOnePort(changesKey: false)),
            ("40,000 requests with other keys from one port, then a newcomer", () => SendRequestsFromOnePort(changesKey: true)),
        ];
        foreach (var (name, attack) in attacks)
        {
            figures.Add($"{name}: longest delay", Talk(speaker, Task.Run(attack)), "ms", AimedDelay);
            figures.Add($"{name}: memory of the server", MemoryOf(server), "MB");
        }

        var signInSeconds = 0.0;
        var guessing = Task.Run(() => signInSeconds = SignInPastGuesses());
        figures.Add($"{Guesses} wrong sign-ins at once: longest delay", Talk(speaker, guessing), "ms", AimedDelay);
        figures.Add($"{Guesses} wrong sign-ins at once: somebody else signs in", signInSeconds, "s", AimedSignInSeconds);

        // The bare connections have timed out by then.
        Talk(speaker, Task.Delay(TimeSpan.FromSeconds(30)));
        figures.Add("memory of the server half a minute later", MemoryOf(server), "MB");
        figures.Add("memory of the server after all attacks", MemoryOf(server) / before, "x before", AimedMemory);
    }

    /// <summary>Until a while after the attack has ended. Gives the longest delay in milliseconds.</summary>
    private double Talk(Peer speaker, Task attack)
    {
        _longestDelay = 0;
        for (var quiet = Stopwatch.StartNew(); quiet.Elapsed.TotalSeconds < WatchedSeconds; Thread.Sleep(10))
        {
            Send(speaker, NetworkIds.ScoreBoard, new Body(BitConverter.GetBytes(Stopwatch.GetTimestamp())));
            if (!attack.IsCompleted) quiet.Restart();
        }
        attack.GetAwaiter().GetResult();
        return _longestDelay > 0 ? _longestDelay : throw new InvalidOperationException("The honest players no longer hear each other.");
    }

    private void NoteDelay(Reader reader)
    {
        if (NetworkMessageHeader.Read(reader).NetworkID == NetworkIds.ScoreBoard)
            _longestDelay = Math.Max(_longestDelay, Stopwatch.GetElapsedTime(reader.ReadInt64()).TotalMilliseconds);
    }

    private void SendFarNumbers()
    {
        var peer = Connect();
        peer.Config.UnsequencedMax = 0;
        for (var i = 0; i < 16 * 150; i++)
        {
            peer.NumbersOf(0).TrySkip(21_844);
            peer.Send(new Body([], isReliable: false));
        }
    }

    private void SendOnAllChannels()
    {
        var peer = Connect();
        peer.Config.UnsequencedMax = 0;
        for (var i = 0; i < 16 * 256; i++)
        {
            peer.NumbersOf((byte)i).TrySkip(4095);
            peer.Send(new Body([], isReliable: false, channel: (byte)i));
        }
    }

    private void SendUnfolding()
    {
        var peer = Connect();
        for (var i = 0; i < 5000; i++)
        {
            peer.Send(new Body(new byte[100_000], isReliable: false));
            peer.Flush();
        }
    }

    private void Flood(uint count, Action<Peer, uint> send)
    {
        var peer = Enter(account: "attacker");
        Spawn(peer, NetworkIds.AvatarSpawner, Avatar);
        for (var i = 0u; i < count; i++) send(peer, i);
    }

    private void SendBareRequests()
    {
        // One true request, caught on its way, and sent again from a thousand ports.
        using var trap = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        using var host = new Host(RegionConnection.CreateHostConfig());
        host.Connect((IPEndPoint)trap.Client.LocalEndPoint!);
        IPEndPoint? from = null;
        var request = trap.Receive(ref from);
        for (var i = 0; i < 1000; i++)
        {
            using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
            socket.Send(request, _region);
        }

        var newcomer = new PeerEvents();
        var hasHeard = false;
        newcomer.OnReceive += (_, _, _) => hasHeard = true;
        Enter(newcomer);
        if (!SpinWait.SpinUntil(() => hasHeard, 5000)) throw new InvalidOperationException("The newcomer found no seat.");
    }

    private void SendRequestsFromOnePort(bool changesKey)
    {
        RequestFlood.Run(_region, 40_000, changesKey, hasChallenge: true);
        var clock = Stopwatch.StartNew();
        Connect();
        if (clock.Elapsed.TotalSeconds > 1) throw new InvalidOperationException($"The newcomer waited {clock.Elapsed.TotalSeconds:0.0} s.");
    }

    /// <summary>Gives the seconds that a player at another address waits. The passwords are as slow as on a true host.</summary>
    private static double SignInPastGuesses()
    {
        var login = new BenchMaster("--password-rounds", "210000").Address + "/v1/client/login";
        using var attacker = new HttpClient();
        using var player = new HttpClient(new SocketsHttpHandler { ConnectCallback = ConnectFromElsewhere });
        player.PostAsJsonAsync(login, new { username = "ana", password = "a" }).Result.Dispose();

        var guesses = Enumerable.Range(0, Guesses)
            .Select(i => attacker.PostAsJsonAsync(login, new { username = $"guess{i}", password = "wrong horse" })).ToList();
        Task.WaitAny([.. guesses]);
        var clock = Stopwatch.StartNew();
        player.PostAsJsonAsync(login, new { username = "ana", password = "b" }).Result.Dispose();   // as slow as with the right one
        var seconds = clock.Elapsed.TotalSeconds;

        Thread.Sleep(5000);
        attacker.CancelPendingRequests();
        return seconds;
    }

    private static async ValueTask<Stream> ConnectFromElsewhere(SocketsHttpConnectionContext context, CancellationToken stop)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
        await socket.ConnectAsync(IPAddress.Loopback, context.DnsEndPoint.Port, stop);
        return new NetworkStream(socket, ownsSocket: true);
    }

    private Peer Enter(PeerEvents? listener = null, string? account = null)
    {
        using var http = new HttpClient();
        var username = account ?? $"player{_accounts++}";
        var player = new { username, password = "correct horse", email = $"{username}@example.org" };
        http.PostAsJsonAsync($"{_master}/v1/client/register", player).Result.Dispose();
        using var reply = http.PostAsJsonAsync($"{_master}/v1/client/login", player).Result;

        var peer = Connect(listener);
        var token = (string?)reply.Content.ReadFromJsonAsync<JsonNode>().Result!["token"];
        Send(peer, NetworkIds.PlayerAuthenticator, new ClientAuthenticationRequestMessage(token));
        return peer;
    }

    private Peer Connect(PeerEvents? listener = null)
    {
        _hosts.Add(new(RegionConnection.CreateHostConfig()));
        var peer = _hosts[^1].Connect(_region, RegionConnection.CreatePeerConfig(), listener);
        return SpinWait.SpinUntil(() => peer.Connected, 8000) ? peer : throw new InvalidOperationException("The server does not answer.");
    }

    private void Spawn(Peer peer, uint spawner, uint id) => Send(peer, spawner,
        new NetworkMessageSpawn { PrefabID = id, Components = [id + 1, id + 2, id + 3, id + 4, id + 5], Rotation = Quaternion.Identity });

    private void Send(Peer peer, uint address, IMessage message) =>
        peer.Send(new NetworkMessageComponent(new(0, 8, ++_sequence, address), message));

    private static double MemoryOf(Process server)
    {
        server.Refresh();
        return server.WorkingSet64 / 1e6;
    }

    private sealed class Body(byte[] bytes, bool isReliable = true, bool isOrdered = false, byte channel = 0) : ComponentMessage
    {
        public override byte Channel => channel;
        public override bool Reliable => isReliable;
        public override bool Unique => isReliable;
        public override bool Ordered => isOrdered;

        public override void Write(Writer writer) => writer.WriteBytes(bytes);
    }
}
