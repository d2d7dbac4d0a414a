/*
 * Measures from outside what a second process costs that runs the game as a headless server of
 * walkers. Run starts a BenchMaster, registers an account there, launches the game with that
 * account, and blocks until the game's output says that the walkers walk. After a pause for
 * settling it compares two readings of processor time around a fixed sleep, reads the memory, and
 * kills the game.
 */
using System.Diagnostics;
using System.Net.Http.Json;

namespace Quorrin.Bench;

/// <summary>The real game without a window, moving the island's walkers on real servers.</summary>
public sealed class FolkComparison : Comparison
{
    private const string Password = "correct horse";

    private static readonly TimeSpan s_settling = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan s_measured = TimeSpan.FromSeconds(20);

    public override string Name => "folk";
    public override string Summary => "what the process that moves the island's walkers costs";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        var master = new BenchMaster("--parent", $"{Environment.ProcessId}", "--folk", "off");
        using var http = new HttpClient();
        var account = new { username = "folk", password = Password, email = "folk@example.org" };
        // The account has to exist before StartGame passes the same name and password to the game.
        // A refused registration throws here.
        http.PostAsJsonAsync($"{master.Address}/v1/client/register", account).GetAwaiter().GetResult().EnsureSuccessStatusCode();

        using var game = StartGame(master);
        WaitForWalkers(game);
        figures.Add("processor time until they walk", game.TotalProcessorTime.TotalSeconds, "s");
        Thread.Sleep(s_settling);

        var before = game.TotalProcessorTime;
        Thread.Sleep(s_measured);
        // Refresh drops what the Process object has cached, so that the memory below is a reading
        // from the end of the sleep.
        game.Refresh();
        // Time divided by time gives cores: 3 s of processor time within the 20 s are 0.15, the
        // aim.
        figures.Add("while they walk", (game.TotalProcessorTime - before) / s_measured, "cores", aim: 0.15);
        figures.Add("memory", game.WorkingSet64 / 1e6, "MB");
        game.Kill();
        game.WaitForExit();
    }

    /// <summary>
    /// The password travels in the environment, not among the arguments. The initializer adds both
    /// variables to the inherited environment and does not replace it.
    /// </summary>
    private static Process StartGame(BenchMaster master) => Process.Start(new ProcessStartInfo(
        Path.Combine(AppContext.BaseDirectory, "../../Game/release/Quorrin"),
        ["--npc-server", "--headless", "--master", master.Address, "-user", "folk", "--parent", $"{Environment.ProcessId}"])
    {
        RedirectStandardOutput = true,
        Environment =
        {
            ["QUORRIN_PASSWORD"] = Password,
            ["QUORRIN_DATA"] = Path.Combine(master.Folder, "game"),
        },
    })!;

    private static void WaitForWalkers(Process game)
    {
        // ReadLine blocks until a line comes and gives null once the output is closed, which leads
        // to the exception below.
        while (game.StandardOutput.ReadLine() is { } line)
        {
            if (!line.Contains("walk on the island")) continue;

            // The output is still redirected, so somebody has to go on reading it: a full pipe
            // would block the game at its next write.
            _ = game.StandardOutput.ReadToEndAsync();
            return;
        }

        throw new InvalidOperationException("The game ended before anybody walked.");
    }
}
