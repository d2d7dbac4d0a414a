using System.Net;
using Quorrin.Servers.Master;

namespace Quorrin.Servers.Tests;

/// <summary>A real master server on a free port, with a folder of its own, five small items, a small island and a clock to turn.</summary>
internal sealed class TestServer : IAsyncDisposable
{
    public static readonly string Content = Path.Combine(AppContext.BaseDirectory, "small-content");

    private readonly Clock _clock = new();
    private readonly StringWriter _console = new();
    private readonly MasterSettings _settings;
    private MasterServer _server = null!;
    private int _players;

    private TestServer(Func<MasterSettings, MasterSettings>? change)
    {
        var settings = new MasterSettings
        {
            Folder = new(Directory.CreateTempSubdirectory("quorrin-test-").FullName),
            Port = 0,
            Content = Content,
            PasswordRounds = 10,
            MostRegistrations = 1000,
            Clock = _clock,
            Console = new(TextWriter.Synchronized(_console)),
        };
        _settings = change == null ? settings : change(settings);
    }

    public HttpClient Http { get; } = new();

    public string Url => _server.Url;

    public DataFolder Folder => _settings.Folder;

    public string DevToken => File.ReadAllText(_settings.Folder.File("dev_token.secret")).Trim();

    public string Console => _console.ToString();

    /// <summary>The last six digits on the console.</summary>
    public string LastCode => _console.ToString().TrimEnd()[^6..];

    /// <summary>A copy of the small content with another arcade.json.</summary>
    public static string ContentWith(params (string Before, string After)[] changes)
    {
        var copy = Directory.CreateTempSubdirectory("quorrin-test-").FullName;
        foreach (var file in Directory.GetFiles(Content, "*", SearchOption.AllDirectories))
        {
            var target = Path.Combine(copy, Path.GetRelativePath(Content, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }

        var arcade = Path.Combine(copy, "arcade.json");
        File.WriteAllText(arcade, changes.Aggregate(File.ReadAllText(arcade), (text, change) => text.Replace(change.Before, change.After)));
        return copy;
    }

    public static async Task<TestServer> StartAsync(Func<MasterSettings, MasterSettings>? change = null)
    {
        var server = new TestServer(change);
        await server.StartAgainAsync();
        return server;
    }

    public async Task RestartAsync(Func<MasterSettings, MasterSettings>? change = null)
    {
        await _server.DisposeAsync();
        _server = await MasterServer.StartAsync(change == null ? _settings : change(_settings));
    }

    public Task CopyDataAsync() => _server.CopyDataAsync();

    public void Advance(TimeSpan time)
    {
        _clock.Now += time;
        _clock.Uptime += time;
    }

    /// <summary>From where the next requests seem to come. The server has to trust a proxy on this machine.</summary>
    public void ComeFrom(string address)
    {
        Http.DefaultRequestHeaders.Remove("X-Forwarded-For");
        Http.DefaultRequestHeaders.Add("X-Forwarded-For", address);
    }

    /// <summary>Somebody sets the machine's clock. No time passes.</summary>
    public void SetClock(TimeSpan change) => _clock.Now += change;

    /// <summary>A new player, signed in. Without a name the players are called player1, player2 ...</summary>
    public async Task<TestPlayer> AddPlayerAsync(string? name = null)
    {
        var player = new TestPlayer(this, name ?? $"player{Interlocked.Increment(ref _players)}");
        await player.RegisterAsync();
        return player;
    }

    /// <summary>Signed in as the process that moves the walkers would be.</summary>
    public async Task<TestPlayer> AddFolkAsync()
    {
        var (name, password) = await _server.Folk.OpenAccountAsync();
        var folk = new TestPlayer(this, name);
        await folk.SignInAsync(password);
        return folk;
    }

    /// <summary>Starts a program as the master server starts its battle rooms.</summary>
    public IDisposable StartRoom(string program, params string[] arguments) =>
        new ChildProcess(ChildProcess.DescribeGame(program, arguments), _server);

    public async ValueTask DisposeAsync()
    {
        await _server.DisposeAsync();
        Http.Dispose();
        Directory.Delete(_settings.Folder.Path, recursive: true);
    }

    private async Task StartAgainAsync() => _server = await MasterServer.StartAsync(_settings);

    private sealed class Clock : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = new(2026, 5, 10, 9, 30, 0, TimeSpan.Zero);

        public TimeSpan Uptime { get; set; }

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override DateTimeOffset GetUtcNow() => Now;
        public override long GetTimestamp() => Uptime.Ticks;
    }
}

/// <summary>The server said no.</summary>
internal sealed class RefusedException(HttpStatusCode status, string message) : Exception(message)
{
    public HttpStatusCode Status { get; } = status;
}
