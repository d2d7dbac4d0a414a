using System.Diagnostics;
using System.Net;
using Combat;
using Corvane.Addon;
using KorvelEngine;
using KorvelEngine.Game;
using KorvelEngine.MatchmakingSystem;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;

namespace Quorrin.Bench;

/// <summary>
/// A real room server with twenty clients. One is the real game without drawing, in this process: it is where attacks are seen and bytes
/// are counted. The others are scripted, so that twenty games do not share the machine with the server.
/// </summary>
public sealed class RoomComparison : Comparison
{
    public const int Port = 5290;
    private const double FrameSeconds = 1 / 60.0;
    private const double MeasuredSeconds = 25;

    private readonly List<RoomPlayer> _players = [];
    private readonly List<double> _delays = [];
    private int _attacks;

    public override string Name => "room";
    public override string Summary => "twenty clients who walk and attack in one online match";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        var master = new BenchMaster();
        using var server = StartRoom(master, countdown: 600);
        try
        {
            EnterMatch(master);
            WatchAttacks();
            Measure(figures, server, "");
            var flood = Task.Run(() => RequestFlood.Run(new(IPAddress.Loopback, Port), 600_000, changesKey: true, hasChallenge: false));
            Measure(figures, server, "during a flood of requests, ");
            flood.Wait();
        }
        finally
        {
            _players.ForEach(player => player.Dispose());
            Loop.End();
            server.Kill();
        }
    }

    internal static Process StartRoom(BenchMaster master, int countdown)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "../../Game/release/Quorrin");
        string[] arguments =
        [
            "--headless", "--scene", SceneNameConfig.ROOM_SERVER, "--countdown", $"{countdown}", "--parent", $"{Environment.ProcessId}",
        ];
        var server = Process.Start(
            new ProcessStartInfo(program, arguments)
            {
                RedirectStandardOutput = true,
                Environment =
                {
                    ["QUORRIN_ROOM_PORT"] = $"{Port}",
                    ["QUORRIN_MASTER"] = master.Address,
                    ["QUORRIN_DEV_TOKEN"] = ReadToken(master),
                    ["QUORRIN_DATA"] = Path.Combine(master.Folder, "room"),
                },
            })!;
        while (!(server.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The room did not start."))
            .StartsWith("Added server")) { }
        _ = server.StandardOutput.ReadToEndAsync();
        return server;
    }

    internal static string ReadToken(BenchMaster master) => File.ReadAllText(Path.Combine(master.Folder, "dev_token.secret")).Trim();

    private void EnterMatch(BenchMaster master)
    {
        MatchesComparison.Prepare();
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", master.Address);
        Scenes.Add<BattleScene>(SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE);
        var signIn = SingletonMasterClient.Register(
            new() { username = "watcher", password = "correct horse", email = "watcher@example.org" });
        PlayUntil(() => signIn.IsCompleted, "an account");

        SceneObject.Compose(() => RoomNetwork.AddClient());
        var room = Find.First<NetcodeRoom>()!;
        room.Ticket = FetchTicket();
        Routine.Start(() => NetworkHostHelper.Instance!.StartClient("127.0.0.1", Port));
        PlayUntil(() => room.LocalPlayerId != null, "the room");
        room.JoinRoom();
        PlayUntil(() => room.AmIHostPlayer, "a place in it");

        for (var i = 1; i < NetcodeRoom.MaxPlayers; i++)
            _players.Add(new($"player{i}", ReadToken(master), NetworkHostHelper.Instance!.Peer!.Remote));
        PlayUntil(() => room.PlayerCount == NetcodeRoom.MaxPlayers, "the others");
        room.LoadSceneGame();
        PlayUntil(() => _players.TrueForAll(player => player.IsFighting && WeaponOf(player) != null), "the match");
    }

    /// <summary>Without one the watcher would be a guest, who may not start a match.</summary>
    private string FetchTicket()
    {
        var rooms = SingletonMasterClient.GetAvailableMinigameServer(CancellationToken.None);
        PlayUntil(() => rooms.IsCompleted, "a ticket");
        return rooms.Result.Result?.ticket
            ?? throw new InvalidOperationException("The master server gives no ticket.", rooms.Result.Exception);
    }

    private void WatchAttacks()
    {
        foreach (var player in _players)
            WeaponOf(player)!.State.Changed.Add(state =>
            {
                if (state != WeaponState.Start || player.UnseenAttack == 0) return;

                _delays.Add(Stopwatch.GetElapsedTime(player.UnseenAttack).TotalMilliseconds);
                player.UnseenAttack = 0;
            });
    }

    /// <param name="when">Stands before the names of the figures.</param>
    private void Measure(Figures figures, Process server, string when)
    {
        Play(3);
        _delays.Clear();
        _players.ForEach(player => player.UnseenAttack = 0);
        _attacks = 0;

        var received = NetworkHostHelper.Instance!.NetworkHost.GetHost()!.Statistics;
        var bytesBefore = received.SocketReceiveBytes;
        var timeBefore = server.TotalProcessorTime;
        Play(MeasuredSeconds);

        // Those that never showed count as endless; those of the last moment are still on their way.
        var made = _attacks - _players.Count(
            player => player.UnseenAttack != 0 && Stopwatch.GetElapsedTime(player.UnseenAttack).TotalSeconds < 0.1);
        double Percentile(int percent) =>
            _delays.Order().Append(double.PositiveInfinity).ElementAt(Math.Min(made * percent / 100, _delays.Count));

        var cores = (server.TotalProcessorTime - timeBefore).TotalSeconds / MeasuredSeconds;
        figures.Add($"{when}processor time of the server", cores, "cores", aim: 0.5);
        figures.Add($"{when}a client receives", (received.SocketReceiveBytes - bytesBefore) / 1e3 / MeasuredSeconds, "kB/s", aim: 60);
        figures.Add($"{when}attacks", made, "in all");
        figures.Add($"{when}from a press to the swing on another client, 50th percentile", Percentile(50), "ms");
        figures.Add($"{when}from a press to the swing on another client, 99th percentile", Percentile(99), "ms", aim: 100);
    }

    private static Weapon? WeaponOf(RoomPlayer player) =>
        Fighter.All.FirstOrDefault(fighter => fighter.Get<CharacterUsername>()!.username == player.Name).IsAlive(out var found)
            ? found.GetAbility<WeaponHand>()!.CurrentWeapon
            : null;

    private void Play(double seconds)
    {
        var clock = Stopwatch.StartNew();
        PlayUntil(() => clock.Elapsed.TotalSeconds >= seconds, "time to pass");
    }

    /// <summary>Sixty frames a second; the scripted players act between them.</summary>
    private void PlayUntil(Func<bool> isDone, string what)
    {
        var clock = Stopwatch.StartNew();
        for (var nextFrame = 0.0; !isDone(); Thread.Sleep(1))
        {
            if (clock.Elapsed.TotalSeconds > 60) throw new InvalidOperationException($"Waited in vain for {what}.");

            _attacks += _players.Count(player => player.Play());
            if (clock.Elapsed.TotalSeconds < nextFrame) continue;

            nextFrame = Math.Max(nextFrame + FrameSeconds, clock.Elapsed.TotalSeconds);
            Loop.Frame((float)FrameSeconds);
        }
    }
}
