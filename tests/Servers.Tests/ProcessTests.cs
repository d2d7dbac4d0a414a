/*
 * Runs the server program as real processes and checks what survives when they are killed, refused
 * or interrupted. The private Start methods build the command line and point it at the test's
 * folder, and StartMasterAsync waits until the master server says where it listens. A test then
 * talks to that address through the shared HTTP client, whose headers stay set for later requests.
 * Tests that start a master server stop it and wait for its end, because Dispose deletes the
 * folder afterwards.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using KorvelEngine.Game;

namespace Quorrin.Servers.Tests;

/// <summary>The servers as the game starts them: as processes, which may end at any moment.</summary>
public sealed class ProcessTests : IDisposable
{
    /// <summary>
    /// The data folder of the programs a test starts. xUnit makes a new instance for each test, so
    /// a restarted server finds its old data here but not that of another test.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("quorrin-test-").FullName;
    private readonly HttpClient _http = new() { Timeout = TimeSpan.FromSeconds(60) };

    public void Dispose()
    {
        _http.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// Kills the server while purchases are under way and compares the restarted one with the
    /// replies that had arrived. A purchase may be saved without its reply arriving, but never
    /// confirmed without being saved.
    /// </summary>
    [Fact]
    public async Task A_killed_server_has_kept_every_purchase_that_it_confirmed()
    {
        var (server, url) = await StartMasterAsync();
        var ana = new { username = "ana", password = TestPlayer.Password, email = "ana@example.org" };
        var registered = await PostAsync(url + "/register", ana);
        _http.DefaultRequestHeaders.Authorization = new("Bearer", (string)registered["token"]!);

        // Buys turn after turn and is interrupted in the middle of it.
        var bought = 0;
        // Has no end of its own: PostAsync throws once the server is dead, and that ends the task.
        var buying = Task.Run(async () =>
        {
            while (true)
            {
                await PostAsync(url + "/minigame_candy_machine_buyturn", new { buyTurn = 1 });
                // Counts after the reply has come, so the number never includes an unconfirmed
                // purchase.
                Interlocked.Increment(ref bought);
            }
        });
        while (Volatile.Read(ref bought) < 20) await Task.Delay(1);
        server.Kill();
        // Waits for the loop to fail, after which the count no longer changes and can be read
        // plainly.
        await Assert.ThrowsAnyAsync<Exception>(() => buying);
        await server.WaitForExitAsync();

        (server, url) = await StartMasterAsync();
        // The new process has another port and so another url, but the token from before the kill
        // must still be accepted.
        var data = (await _http.GetFromJsonAsync<JsonNode>(url + "/minigame_candy_machine_get_userdata"))!;
        var turns = data.Number("availablePlayTurnCount") - 3;         // a new player has three
        Assert.InRange(turns, bought, bought + 1);                     // the last reply may have got lost
        // Turns and points have to tell the same story: with 21 turns bought at 20 points, 2580
        // are left. A purchase saved by halves would show here.
        Assert.Equal(3000 - 20 * turns, data.Number("wonPoint"));
        server.Kill();
        await server.WaitForExitAsync();

        // The account was registered as "ana", so the export has to find it whatever the case of
        // its letters.
        using var export = Start("export", "--account", "Ana");
        var record = JsonNode.Parse(await export.StandardOutput.ReadToEndAsync())!;
        Assert.Equal("ana@example.org", (string)record["accounts"]![0]!["email"]!);
        Assert.NotEmpty(record.List("items"));
        Assert.DoesNotContain("password", record.ToJsonString());
    }

    [Fact]
    public async Task An_export_from_a_wrong_folder_says_so_and_does_not_make_it()
    {
        var wrong = Path.Combine(_folder, "wrong");
        // Start has already put the test's own folder on the command line. This second --data
        // comes later and is the one that counts.
        using var export = Start("export", "--data", wrong, "--account", "Ana");
        Assert.Contains(wrong, await export.StandardError.ReadToEndAsync());
        Assert.False(Directory.Exists(wrong));
    }

    [Theory]
    [InlineData("arcade.json", "\"tickets\": ", "\"tickets\": -", @"arcade\.json\(\d+\): error CONTENT: prize of")]
    [InlineData("arcade.json", "\"first_turns\"", "\"first_turn\"", @"arcade\.json\(\d+\): error CONTENT: .*first_turn")]
    [InlineData("rewards.json", "\"weekly_prizes\": [\"spade\"],", "", @"rewards\.json\(\d+\): error CONTENT: .*weekly_prizes")]
    [InlineData("rewards.json", "[\"spade\"]", "[\"spate\"]", @"error CONTENT: .*rewards\.json: .*spate")]
    public async Task A_mistake_in_the_content_is_told_as_the_build_tells_its_own(string file, string right, string wrong, string told)
    {
        // Copies the content with its subfolders into the test's folder, so that the mistake does
        // not touch the files other tests use.
        foreach (var path in Directory.GetFiles(TestServer.Content, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(_folder, Path.GetRelativePath(TestServer.Content, path));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(path, copy);
        }
        var broken = Path.Combine(_folder, file);
        // Replaces all places where the text occurs, so in the first case each number of tickets
        // becomes negative.
        File.WriteAllText(broken, File.ReadAllText(broken).Replace(right, wrong));

        using var check = Start("check", "--content", _folder);
        // The form is file(line): error CONTENT: message. The last case, an item that does not
        // exist, is matched by the file's name and the wrong word, without a line.
        Assert.Matches(told, await check.StandardError.ReadToEndAsync());
    }

    [Fact]
    public async Task A_leading_tilde_is_the_home_folder_also_where_no_shell_replaces_it()
    {
        // The arguments go straight to the process with no shell between, so the program receives
        // the tilde as it stands and has to replace it itself.
        using var export = Start("export", "--data", "~/no-quorrin-here", "--account", "Ana");
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        Assert.Contains(Path.Combine(home, "no-quorrin-here"), await export.StandardError.ReadToEndAsync());
    }

    [Fact]
    public async Task A_server_ends_with_the_game_that_started_it_and_frees_its_folder()
    {
        // Any process will do as the game, since the server is given nothing but its id.
        using var game = Process.Start("sleep", "60");
        var (server, _) = await StartMasterAsync("--parent", game.Id.ToString());
        // A second server on the same folder must give up with exit code 1 and point to the option
        // that helps, rather than share the data.
        using (var second = Start("master", "--port", "0"))
        {
            Assert.Contains("--data", await second.StandardError.ReadToEndAsync());
            await second.WaitForExitAsync();
            Assert.Equal(1, second.ExitCode);
        }

        game.Kill();
        await server.WaitForExitAsync().WaitAsync(TimeSpan.FromSeconds(30));
        // An end on account of the game is an orderly one, so the code is 0. A killed server would
        // not report that.
        Assert.Equal(0, server.ExitCode);

        (server, _) = await StartMasterAsync();
        server.Kill();
        await server.WaitForExitAsync();
    }

    [Fact]
    public async Task A_server_for_other_machines_names_their_way_and_listens_there()
    {
        const string Host = "192.0.2.7";
        var (server, url) = await StartMasterAsync("--public-address", Host, "--folk", "off");
        url = url.Replace("0.0.0.0", "127.0.0.1");
        var ana = await PostAsync(url + "/register", new { username = "ana", password = TestPlayer.Password, email = "ana@example.org" });
        _http.DefaultRequestHeaders.Authorization = new("Bearer", (string)ana["token"]!);

        _http.DefaultRequestHeaders.Add("X-Forwarded-For", "203.0.113.9");   // or it would be a caller on the same machine
        var servers = (await _http.GetFromJsonAsync<JsonNode>(url + "/servers"))!;
        var region = IPEndPoint.Parse(servers.List("servers").Single().Text("address"));
        Assert.Equal(IPAddress.Parse(Host), region.Address);
        var everywhere = new IPEndPoint(IPAddress.Any, region.Port);
        // The region server is a process of its own and may open its port after the master
        // answers, so the test waits for it.
        Visitor.Wait(() => IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners().Contains(everywhere));

        // Kill ends the master alone. That the UDP port becomes free afterwards shows that the
        // region server notices and ends by itself.
        server.Kill();
        await server.WaitForExitAsync();
        Visitor.Wait(() => !IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners().Contains(everywhere));
    }

    /// <summary>A terminal sends it to all programs that were started from it.</summary>
    [Fact]
    public async Task After_Ctrl_C_nothing_is_said_to_start_again()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "It takes setsid to make a group of programs.");
        // The command setsid gives the program a new process group whose number is its process id.
        // The signal below can then reach all servers and spare the test.
        using var server = Start("setsid", ["master", "--port", "0", "--public-address", "127.0.0.1", "--folk", "off"]);
        var said = new List<string>();
        while (!said.Exists(line => line.StartsWith("region listens"))) said.Add((await server.StandardOutput.ReadLineAsync())!);

        // While a player's game still sends something, the master server is the last to end.
        var url = new Uri(said.Find(line => line.Contains(ConsoleLines.Listens))!.Split(' ')[^1]);
        using var player = new TcpClient(url.Host, url.Port);
        // Promises nine bytes of body and sends none, so the request stays unfinished and keeps
        // the master busy while it shuts down.
        player.GetStream().Write("POST /v1/client/login HTTP/1.1\r\nHost: localhost\r\nContent-Length: 9\r\n\r\n"u8);
        await Task.Delay(300);

        // A negative number after kill means the whole group, as with Ctrl+C in a terminal.
        using (var signal = Process.Start("sh", ["-c", $"kill -INT -{server.Id}"])) signal.WaitForExit();
        // Reading to the end returns when the output is closed, so it also waits for the servers
        // to finish.
        var rest = await server.StandardOutput.ReadToEndAsync().WaitAsync(TimeSpan.FromSeconds(30));
        Assert.DoesNotContain("again", rest);
    }

    /// <summary>Friends look for the island at the port that the host has opened, and nowhere else.</summary>
    [Fact]
    public async Task A_host_waits_for_the_port_that_its_last_server_still_has()
    {
        // The region server of a host uses the port two above the master's, here reserved by the
        // UdpClient.
        var port = FreePorts.Find();
        Task<(Process Server, string Url)> start;
        using (new UdpClient(port + 2))
        {
            start = StartMasterAsync("--port", $"{port}", "--public-address", "127.0.0.1", "--folk", "off");
            // After four seconds the start must still be waiting. Had it taken another port or
            // given up, the task would have ended before the delay.
            Assert.NotSame(start, await Task.WhenAny(start, Task.Delay(TimeSpan.FromSeconds(4))));
        }

        // The port is free now, so the same start goes through without being called again.
        var (server, _) = await start;
        Visitor.Wait(() => IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners().Contains(new(IPAddress.Loopback, port + 2)));
        server.Kill();
        await server.WaitForExitAsync();
    }

    [Fact]
    public async Task A_host_that_listens_at_one_address_is_reached_by_its_own_region_server_too()
    {
        var (server, url) = await StartMasterAsync("--address", "127.0.0.2", "--public-address", "127.0.0.2", "--folk", "off");
        var ana = await PostAsync(url + "/register", new { username = "ana", password = TestPlayer.Password, email = "ana@example.org" });
        var token = (string)ana["token"]!;
        _http.DefaultRequestHeaders.Authorization = new("Bearer", token);

        // Blocks on the result because Visitor.Wait is given a plain condition here, not an
        // asynchronous one.
        JsonNode AskForRegion() => _http.GetFromJsonAsync<JsonNode>(url + "/servers").Result!.List("servers").Single()!;
        using (var visitor = new Visitor(IPEndPoint.Parse(AskForRegion().Text("address"))))
        {
            visitor.ShowToken(token);
            // The count comes from the region server's report to the master, so a 1 proves that
            // the two can talk.
            Visitor.Wait(() => AskForRegion().Number("connections") == 1);
        }

        server.Kill();
        await server.WaitForExitAsync();
    }

    /// <summary>
    /// Starts a master on a port the system chooses, unless the caller names another later on. It
    /// reads the output until the line about listening, whose last word is the address. If the
    /// output ends first, the process has failed, and its error text becomes the exception.
    /// </summary>
    private async Task<(Process Server, string Url)> StartMasterAsync(params string[] more)
    {
        var server = Start(["master", "--port", "0", .. more]);
        while (await server.StandardOutput.ReadLineAsync() is { } line)
            if (line.Contains(ConsoleLines.Listens)) return (server, line.Split(' ')[^1] + "/v1/client");

        throw new InvalidOperationException(await server.StandardError.ReadToEndAsync());
    }

    private Process Start(params string[] arguments) => Start(null, arguments);

    private Process Start(string? starter, string[] arguments)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Quorrin.Servers" + (OperatingSystem.IsWindows() ? ".exe" : ""));
        // The data folder goes directly after the command, before the caller's options, so that a
        // caller's own --data comes last: export --data folder --data wrong.
        string[] all = [arguments[0], "--data", _folder, .. arguments[1..]];
        // With a starter such as setsid, the server program becomes the starter's first argument.
        var start = new ProcessStartInfo(starter ?? program, starter == null ? all : [program, .. all])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["QUORRIN_CONTENT"] = TestServer.Content;
        return Process.Start(start)!;
    }

    /// <summary>
    /// Throws on any status but success, which the endless buying loop and the registrations rely
    /// on.
    /// </summary>
    private async Task<JsonNode> PostAsync(string address, object body)
    {
        using var reply = await _http.PostAsJsonAsync(address, body);
        return (await reply.EnsureSuccessStatusCode().Content.ReadFromJsonAsync<JsonNode>())!;
    }
}
