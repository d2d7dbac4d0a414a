using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// The master server on this machine, for games whose settings name no other. The first game starts it; others find it at its usual port
/// and meet there.
/// </summary>
internal static class LocalMaster
{
    private const string DefaultPort = "5210";

    // The server of a game that was just closed may need a moment to give its port and files back.
    private static readonly TimeSpan s_portTimeout = TimeSpan.FromSeconds(4);
    private static readonly TimeSpan s_pause = TimeSpan.FromMilliseconds(150);

    // A game with a port of its own has a world of its own, too.
    private static string? OwnPort => Environment.GetEnvironmentVariable("QUORRIN_SERVER_PORT") is { Length: > 0 } named ? named : null;

    private static string Folder => OwnPort != null ? App.DataFolder : Path.Combine(App.UsualDataFolder, "Server");

    /// <summary>This game has started it, not another one or somebody at a terminal.</summary>
    public static bool IsOwn { get; private set; }

    /// <summary>Somebody has played here without a host.</summary>
    public static bool HasAccounts => File.Exists(Path.Combine(Folder, "master.db"));

    /// <summary>
    /// Shows a server that offers the island to others that its host plays here. Null when its data are not where the guide has them.
    /// </summary>
    /// <param name="state">As in <see cref="OwnerProof.Make"/>.</param>
    public static string? ProveHost(string state)
    {
        var secret = Path.Combine(App.UsualDataFolder, "Server", OwnerProof.Secret + ".secret");
        return File.Exists(secret) ? OwnerProof.Make(File.ReadAllText(secret).Trim(), state) : null;
    }

    /// <summary>Completes with its address when it answers. An <see cref="IOException"/> says why there is none.</summary>
    /// <param name="lastPort">Where it answered before in this run.</param>
    public static async Task<string> Open(string? lastPort = null)
    {
        var port = lastPort ?? OwnPort ?? DefaultPort;
        var end = DateTime.UtcNow + s_portTimeout;
        while (true)
        {
            IsOwn = port == "0" || !await TryJoin(port);
            if (!IsOwn) return $"http://127.0.0.1:{port}";

            try
            {
                return await Start(port);
            }
            catch (IOException error) when (error is not FileNotFoundException && DateTime.UtcNow < end)
            {
                await Task.Delay(s_pause);
            }
            catch (IOException error) when (error is not FileNotFoundException && port != "0")
            {
                // The port belongs to some other program. Any free one does for a single game.
                port = "0";
            }
        }
    }

    private static async Task<bool> TryJoin(string port)
    {
        // A free port refuses at once. Giving up on a busy server would leave this game alone in a world of its own.
        using var http = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { Timeout = TimeSpan.FromSeconds(15) };
        var question = $"http://127.0.0.1:{port}{ClientPaths.Root}{ClientPaths.Join}?process={Environment.ProcessId}";
        try
        {
            using var reply = await http.PostAsync(question, null);
            return reply.IsSuccessStatusCode;
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException)
        {
            return false;
        }
    }

    private static Task<string> Start(string port)
    {
        string[] providers = AuthenticationConfig.IsForTrials ? ["--trial-sign-in"] : [];
        return ServerProcess.Start("master", ["--port", port, .. ChooseFolder(), .. providers]);
    }

    // The shared server has a folder of its own, whichever game starts it. It takes over a database that still lies among a game's files.
    private static string[] ChooseFolder() => OwnPort != null
        ? ["--data", Folder]
        : ["--data", Folder, "--take-over", App.UsualDataFolder, "--take-over", App.DataFolder];
}
