using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Quorrin.Journeys;

/// <summary>An evening with a friend, hosted with the very commands of docs/hosting.md.</summary>
public sealed partial class HostingJourney : IDisposable
{
    private static readonly string s_guide = File.ReadAllText(Path.Combine(Project.Artifacts, "..", "docs", "hosting.md"));

    private readonly string _master = MasterAddress().Match(s_guide).Groups[1].Value;
    private readonly string _serverArguments = ServerCommand().Match(s_guide).Groups[1].Value;
    private readonly int _port;

    // The home folders of two people.
    private readonly string _anasHome = Directory.CreateTempSubdirectory("quorrin-home-").FullName;
    private readonly string _bensHome = Directory.CreateTempSubdirectory("quorrin-home-").FullName;
    private readonly TwoMachines _machines;
    private readonly ConcurrentQueue<string> _console = [];
    private Process? _server;

    public HostingJourney()
    {
        var guide = new Uri(_master);
        _port = guide.Port;
        _machines = new(guide.Host);
        if (_machines.AreReal) return;

        // Other servers may run here.
        _port = new LocalServers(_anasHome).Port;
        _master = $"http://127.0.0.1:{_port}";
        _serverArguments = $"{_serverArguments.Replace(guide.Host, "127.0.0.1")} --port {_port}";
        TestContext.Current.AddWarning("Without root there is one machine only, which reaches its public address.");
    }

    private string Accounts => Path.Combine(_anasHome, "Quorrin", "Server");

    public void Dispose()
    {
        Stop();
        _machines.Dispose();
        Directory.Delete(_anasHome, recursive: true);
        Directory.Delete(_bensHome, recursive: true);
    }

    [Fact]
    public void Who_has_played_alone_hosts_an_evening_that_survives_a_restart_and_a_damaged_database()
    {
        using (var alone = _machines.OnHost(() => Start(_anasHome)))
        {
            alone.WaitForScene("Login");
            _machines.OnHost(() => Register($"http://127.0.0.1:{_port}", "ana"));
        }

        Host();
        _machines.OnFriend(() => Register(_master, "ben"));
        PlayTogether(Stop);

        using (var file = File.OpenWrite(Path.Combine(Accounts, "master.db"))) file.Write(new byte[100]);
        Host();
        _machines.OnFriend(() => Register(_master, "ben"));   // who came after the last copy begins anew
        PlayTogether(static () => { });
        Assert.True(File.Exists(Path.Combine(Accounts, "master.db.damaged")));
        Assert.InRange(_console.Count, 1, 20);   // or the host finds no code for a friend there
    }

    /// <param name="end">What happens while both still play.</param>
    private void PlayTogether(Action end)
    {
        using var ana = _machines.OnHost(() => Start(_anasHome, "--master", _master, "-user", "ana"));
        using var ben = _machines.OnFriend(() => Start(_bensHome, "--master", _master, "-user", "ben"));
        foreach (var game in (Game[])[ana, ben])
            game.WaitUntil("Ana and Ben", () => game.Ask("avatars").GetArrayLength() == 2, limitSeconds: 120);
        ben.WaitUntil("the walkers", () => ben.Ask("object Walker 1").ValueKind != JsonValueKind.Null, limitSeconds: 120);
        end();
        foreach (var game in (Game[])[ana, ben]) game.ExpectError("MasterServerError");   // it has gone first
    }

    private Game Start(string home, params string[] arguments) => new(
        data: home, size: "64x64", ["--headless", .. arguments], journey: nameof(HostingJourney), environment: new()
        {
            ["XDG_DATA_HOME"] = home,
            ["QUORRIN_DATA"] = "",
            ["QUORRIN_SERVER_PORT"] = _machines.AreReal ? "" : $"{_port}",
        });

    private static HttpStatusCode Register(string master, string name)
    {
        // The client would connect on a thread of its own, which is on another machine.
        var line = new TcpClient();
        line.Connect(new Uri(master).Host, new Uri(master).Port);
        using var http = new HttpClient(new SocketsHttpHandler { ConnectCallback = (_, _) => new(line.GetStream()) });
        var account = new { username = name, password = LocalServers.Password, email = $"{name}@example.org" };
        using var reply = http.PostAsJsonAsync($"{master}/v1/client/register", account).Result;
        return reply.EnsureSuccessStatusCode().StatusCode;
    }

    private void Host()
    {
        _server = _machines.OnHost(() =>
        {
            var start = new ProcessStartInfo(Project.ServersProgram, _serverArguments) { RedirectStandardOutput = true };
            start.Environment["XDG_DATA_HOME"] = _anasHome;
            return Process.Start(start)!;
        });

        var listens = new ManualResetEventSlim();
        _server.OutputDataReceived += (_, said) =>
        {
            if (said.Data?.StartsWith("master listens on ") == true) listens.Set();
            if (said.Data == null) return;

            _console.Enqueue(said.Data);
            TestContext.Current.SendDiagnosticMessage(said.Data);
        };
        _server.BeginOutputReadLine();
        Assert.True(listens.Wait(TimeSpan.FromSeconds(60)), "The server of the guide does not start.");
    }

    // As Ctrl+C does, and at once started again.
    private void Stop()
    {
        if (_server is not { HasExited: false }) return;

        using (var signal = Process.Start("sh", ["-c", $"kill -INT {_server.Id}"])) signal.WaitForExit();
        _server.WaitForExit();
    }

    [GeneratedRegex(@"^\./pack --master (\S+)$", RegexOptions.Multiline)]
    private static partial Regex MasterAddress();

    [GeneratedRegex(@"Quorrin\.Servers (master .*)$", RegexOptions.Multiline)]
    private static partial Regex ServerCommand();
}
