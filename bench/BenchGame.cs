using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.Http.Json;

namespace Quorrin.Bench;

/// <summary>The real game with its witness, signed in with a new account or, without a name, before the form. It needs a display.</summary>
internal sealed class BenchGame
{
    private const string Password = "warm-kettle";

    private readonly BlockingCollection<string> _answers = [];
    private readonly Process _process;
    private int _errors;

    public BenchGame(BenchMaster master, string? player, params string[] arguments)
    {
        if (player != null) Register(master, player);

        var program = Path.Combine(AppContext.BaseDirectory, "../../Game/release/Quorrin");
        string[] who = player == null ? [] : ["-user", player];
        string[] all = [.. arguments, "--witness", "--size", "800x450", "--master", master.Address, .. who];
        _process = Process.Start(new ProcessStartInfo(program, all)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { ["QUORRIN_DATA"] = Path.Combine(master.Folder, player ?? "nobody"), ["QUORRIN_PASSWORD"] = Password },
        })!;
        _process.OutputDataReceived += (_, line) => HandleLine(line.Data ?? "");
        _process.ErrorDataReceived += (_, line) => HandleLine(line.Data ?? "");
        _process.BeginOutputReadLine();
        _process.BeginErrorReadLine();
    }

    /// <summary>Lines in its log that tell of one.</summary>
    public int Errors => _errors;

    public int ProcessId => _process.Id;

    public string Ask(string question)
    {
        _process.StandardInput.WriteLine(question);
        return _answers.TryTake(out var answer, TimeSpan.FromSeconds(60))
            ? answer
            : throw new TimeoutException($"The game does not answer '{question}'.");
    }

    public void Await(string scene)
    {
        var clock = Stopwatch.StartNew();
        while (Ask($"arrived {scene}") != "true")
        {
            if (clock.Elapsed.TotalSeconds > 60) throw new TimeoutException($"The game does not arrive in '{scene}'.");
            Thread.Sleep(20);
        }
    }

    public void End()
    {
        _process.StandardInput.Close();
        _process.WaitForExit();
    }

    private static void Register(BenchMaster master, string player)
    {
        using var http = new HttpClient();
        var account = new { username = player, password = Password, email = $"{player}@example.org" };
        http.PostAsJsonAsync($"{master.Address}/v1/client/register", account).Result.EnsureSuccessStatusCode();
    }

    private void HandleLine(string line)
    {
        if (line.Split("witness: ") is ["", var answer]) _answers.Add(answer);
        if (!line.StartsWith("Error:") && !line.StartsWith("Exception:")) return;

        Interlocked.Increment(ref _errors);
        Console.Error.WriteLine(line);
    }
}
