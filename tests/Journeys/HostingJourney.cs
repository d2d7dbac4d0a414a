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
    /// <summary>
    /// Being static, it is read before the instance fields below search it.
    /// </summary>
    private static readonly string s_guide = File.ReadAllText(Path.Combine(Project.Artifacts, "..", "docs", "hosting.md"));

    /// <summary>
    /// If the guide has no such line the group is empty, and new Uri in the constructor throws.
    /// </summary>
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
        // With two real machines the address, port and arguments stay exactly as the guide prints
        // them.
        if (_machines.AreReal) return;

        // Other servers may run here.
        _port = new LocalServers(_anasHome).Port;
        _master = $"http://127.0.0.1:{_port}";
        // The guide's host is replaced wherever the arguments name it, and the free port goes at
        // the end.
        _serverArguments = $"{_serverArguments.Replace(guide.Host, "127.0.0.1")} --port {_port}";
        TestContext.Current.AddWarning("Without root there is one machine only, which reaches its public address.");
    }

    /// <summary>
    /// Written by the script of StartWithBrowser; that it exists tells SignInWithGoogle that the
    /// game has opened a page.
    /// </summary>
    private string OpenedPage => Path.Combine(_anasHome, "opened-page");

    private string Accounts => Path.Combine(_anasHome, "Quorrin", "Server");

    public void Dispose()
    {
        // The server goes first because it works in _anasHome, which is deleted below.
        Stop();
        _machines.Dispose();
        Directory.Delete(_anasHome, recursive: true);
        Directory.Delete(_bensHome, recursive: true);
    }

    [Fact]
    public void Who_has_played_alone_hosts_an_evening_that_survives_a_restart_and_a_damaged_database()
    {
        // Ana's account is made at the server of her own game. Nobody registers her again later,
        // so the hosted server has to know her from the shared home folder.
        using (var alone = _machines.OnHost(() => Start(_anasHome)))
        {
            alone.WaitForScene("Login");
            _machines.OnHost(() => Register($"http://127.0.0.1:{_port}", "ana"));
        }

        Host();
        _machines.OnFriend(() => Register(_master, "ben"));
        PlayTogether(Stop);

        // OpenWrite does not shorten the file: its first 100 bytes become zero and the rest stays.
        // The server must be down by now, which PlayTogether(Stop) has seen to.
        using (var file = File.OpenWrite(Path.Combine(Accounts, "master.db"))) file.Write(new byte[100]);
        Host();
        // Register throws on a failing status, so Ben's name has to be free again, while Ana must
        // still be able to play without registering.
        _machines.OnFriend(() => Register(_master, "ben"));   // who came after the last copy begins anew
        PlayTogether(static () => { });
        Assert.True(File.Exists(Path.Combine(Accounts, "master.db.damaged")));
        // The queue is not emptied between the two runs of the server, so the limit holds for both
        // together.
        Assert.InRange(_console.Count, 1, 20);   // or the host finds no code for a friend there
    }

    [Fact]
    public void Who_has_played_alone_with_Google_signs_in_with_it_as_the_host()
    {
        // Both calls return the text "player_id = " with 24 hex digits, so equal texts mean the
        // same player. The second call gives no new name, since the account has to be there
        // already.
        var alone = _machines.OnHost(() => EnterHubWithGoogle(newName: "Ana"));
        Host();
        Assert.Equal(alone, _machines.OnHost(() => EnterHubWithGoogle(newName: null, "--master", _master)));
    }

    /// <summary>Returns the player's id. A screen takes clicks only from its own machine.</summary>
    private string EnterHubWithGoogle(string? newName, params string[] arguments)
    {
        using var game = StartWithBrowser(arguments);
        SignInWithGoogle(game);
        if (newName != null)
        {
            game.Fill("User name", newName);
            game.Click("Create account");
        }

        game.WaitForScene("Menu Mobile");
        game.WaitUntil("the player's id", () => PlayerId().IsMatch(game.Log));
        return PlayerId().Match(game.Log).Value;
    }

    /// <summary>The game opens pages through a program of the system, whose place a script takes.</summary>
    private Game StartWithBrowser(params string[] arguments)
    {
        var browser = Path.Combine(_anasHome, "xdg-open");
        // The page is written under another name and then moved, so OpenedPage appears with its
        // whole content and the waiting test cannot read half an address.
        File.WriteAllText(browser, $"#!/bin/sh\necho \"$1\" > '{OpenedPage}.new'\nmv '{OpenedPage}.new' '{OpenedPage}'\n");
        using (var chmod = Process.Start("chmod", ["+x", browser])) chmod.WaitForExit();
        // Ana's home comes first in PATH, so the script is found before the system's own xdg-open.
        return Start(_anasHome, "960x540", arguments, new() { ["PATH"] = $"{_anasHome}:{Environment.GetEnvironmentVariable("PATH")}" });
    }

    private void SignInWithGoogle(Game game)
    {
        game.WaitForScene("Login");
        game.Click("Google");
        game.WaitUntil("the page of Google", () => File.Exists(OpenedPage));
        var page = new Uri(File.ReadAllText(OpenedPage).Trim());
        // The second sign-in of a test uses the same home, and would otherwise take this old page
        // for its own.
        File.Delete(OpenedPage);
        // The path is replaced on the same host and the query kept: /a?x=1 becomes
        // /trial_sign_in?x=1 with the email added. The reply leads to the address that the next
        // line visits.
        var back = Browse(new(page, $"/trial_sign_in{page.Query}&email=ana%40example.org"));
        Browse(back!);
    }

    /// <summary>Returns where the page leads on.</summary>
    private static Uri? Browse(Uri page)
    {
        // ConnectTo follows no redirects, so the Location header can still be read here; it is
        // null if the reply has none.
        using var http = ConnectTo(page);
        using var reply = http.GetAsync(page).Result;
        return reply.Headers.Location;
    }

    /// <param name="end">What happens while both still play.</param>
    private void PlayTogether(Action end)
    {
        // Ana plays on the host itself, yet reaches the server by the same address as Ben.
        using var ana = _machines.OnHost(() => Start(_anasHome, "--master", _master, "-user", "ana"));
        using var ben = _machines.OnFriend(() => Start(_bensHome, "--master", _master, "-user", "ben"));
        foreach (var game in (Game[])[ana, ben])
            game.WaitUntil("Ana and Ben", () => game.Ask("avatars").GetArrayLength() == 2, limitSeconds: 120);
        ben.WaitUntil("the walkers", () => ben.Ask("object Walker 1").ValueKind != JsonValueKind.Null, limitSeconds: 120);
        end();
        foreach (var game in (Game[])[ana, ben]) game.ExpectError("MasterServerError");   // it has gone first
    }

    private Game Start(string home, params string[] arguments) => Start(home, "64x64", ["--headless", .. arguments], []);

    /// <summary>
    /// The given variables are copied and the three below set over them, so a caller's PATH
    /// survives. With one machine the game is told _port, where the first test registers Ana.
    /// </summary>
    private Game Start(string home, string size, string[] arguments, Dictionary<string, string> environment) => new(
        data: home, size, arguments, journey: nameof(HostingJourney), environment: new(environment)
        {
            ["XDG_DATA_HOME"] = home,
            ["QUORRIN_DATA"] = "",
            ["QUORRIN_SERVER_PORT"] = _machines.AreReal ? "" : $"{_port}",
        });

    private static HttpStatusCode Register(string master, string name)
    {
        using var http = ConnectTo(new Uri(master));
        var account = new { username = name, password = LocalServers.Password, email = $"{name}@example.org" };
        using var reply = http.PostAsJsonAsync($"{master}/v1/client/register", account).Result;
        return reply.EnsureSuccessStatusCode().StatusCode;
    }

    // The client would connect on a thread of its own, which is on another machine.
    private static HttpClient ConnectTo(Uri address)
    {
        // Opened here, on the caller's thread, so that the connection belongs to the machine
        // chosen by OnHost or OnFriend. The callback hands out this one stream, so a client is
        // good for one connection; both callers send a single request and dispose it.
        var line = new TcpClient();
        line.Connect(address.Host, address.Port);
        return new(new SocketsHttpHandler { AllowAutoRedirect = false, ConnectCallback = (_, _) => new(line.GetStream()) });
    }

    private void Host()
    {
        _server = _machines.OnHost(() =>
        {
            var start = new ProcessStartInfo(Project.ServersProgram, _serverArguments) { RedirectStandardOutput = true };
            start.Environment["XDG_DATA_HOME"] = _anasHome;
            return Process.Start(start)!;
        });

        // Set by the first line that says the master listens. Without one, the wait below fails
        // the test after 60 seconds.
        var listens = new ManualResetEventSlim();
        _server.OutputDataReceived += (_, said) =>
        {
            if (said.Data?.StartsWith("master listens on ") == true) listens.Set();
            if (said.Data == null) return;

            _console.Enqueue(said.Data);
            TestContext.Current.SendDiagnosticMessage(said.Data);
        };
        // Reading begins after the handler is attached, so no line is missed, and it goes on
        // afterwards so that a full pipe cannot block the server.
        _server.BeginOutputReadLine();
        Assert.True(listens.Wait(TimeSpan.FromSeconds(60)), "The server of the guide does not start.");
    }

    // As Ctrl+C does, and at once started again.
    private void Stop()
    {
        // Returns if no server was started or it has already ended, so Dispose can call this after
        // a test has done so.
        if (_server is not { HasExited: false }) return;

        // Process.Kill would give the server no chance to close down; it can handle INT. Waiting
        // for its end keeps the next Host from meeting it on the same port and files.
        using (var signal = Process.Start("sh", ["-c", $"kill -INT {_server.Id}"])) signal.WaitForExit();
        _server.WaitForExit();
    }

    [GeneratedRegex("player_id = [0-9a-f]{24}")]
    private static partial Regex PlayerId();

    [GeneratedRegex(@"^\./pack --master (\S+)$", RegexOptions.Multiline)]
    private static partial Regex MasterAddress();

    /// <summary>
    /// The group begins at "master", without the program's name, because Host starts
    /// Project.ServersProgram with it.
    /// </summary>
    [GeneratedRegex(@"Quorrin\.Servers (master .*)$", RegexOptions.Multiline)]
    private static partial Regex ServerCommand();
}
