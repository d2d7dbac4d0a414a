using System.Globalization;
using System.Net;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>Keeps what belongs to players rather than to one game: accounts, items, points, the island, events and rankings.</summary>
internal sealed class MasterServer : IAsyncDisposable
{
    public const string DatabaseName = "master.db";

    private const string FirstDay = "first day";
    private const string LastLoss = "last loss";
    private const string LastLossEnd = "last loss is news until";

    private static readonly TimeSpan s_second = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan s_hour = TimeSpan.FromHours(1);

    // What happened after the last copy is lost with a damaged database, and so is the account of a friend who came this evening.
    private static readonly TimeSpan s_copyPause = TimeSpan.FromMinutes(10);

    // Until everybody who plays now and then has read it.
    private static readonly TimeSpan s_lossNews = TimeSpan.FromDays(14);

    private readonly FileStream _lock;
    private readonly DatabaseFile _file;
    private readonly long _start;
    private readonly WebApplication _web;
    private DateTime _firstDay;
    private Task _copying = Task.CompletedTask;
    private string _loss = "";
    private DateTime _lossEnd;

    private MasterServer(MasterSettings settings)
    {
        Settings = settings;
        _start = settings.Clock.GetTimestamp();
        Games = new(settings.ParentProcess);
        _lock = settings.Folder.Lock("master.lock");
        Items = ItemCatalogue.Read(settings.Content);
        Rewards = Rewards.Read(settings.Content, Items);
        Prizes = new(settings.Content, Items, Rewards);
        Island = IslandDesignFile.Read(settings.Content);
        Passwords = new(settings.PasswordRounds);
        Regions = new(this);
        CopyClaims = new(this);
        MapNews = new(this);
        Arrivals = new(this);
        LocalRooms = new(this);
        RoomPlaces = new(this);
        Folk = new(this);
        Providers = new(() => settings.TrialSignIn ? ProviderSettings.ForTrials(new Uri(Url).Port) : settings.Providers);

        _file = new(settings.Folder, DatabaseName);
        if (_file.IsNew) settings.Folder.TakeOver(DatabaseName, settings.FormerFolders);
        Data = _file.Open();
        if (_file.Loss != "") settings.Console.WriteLine($"{settings.Folder.Path}: {_file.Loss}");

        var routes = new Routes();
        ClientApi.Map(routes, this);
        ServerApi.Map(routes, this);
        if (settings.TrialSignIn) TrialProvider.Map(routes, settings);

        _web = WebServer.Create(settings.Address, settings.Port);
        WebServer.TrustProxies(_web, settings.Proxies);
        WebServer.RefusePages(_web, hasName: settings.Proxies.Count > 0 || !IPAddress.IsLoopback(settings.Address));
        _web.Run(routes.AnswerAsync);
    }

    public MasterSettings Settings { get; }
    public Games Games { get; }
    public Database Data { get; }
    public ItemCatalogue Items { get; }
    public Rewards Rewards { get; }
    public ExclusivePrizes Prizes { get; }

    public IslandDesign Island { get; }
    public PasswordHash Passwords { get; }
    public RegionServers Regions { get; }
    public CopyClaims CopyClaims { get; }
    public MapNews MapNews { get; }
    public Arrivals Arrivals { get; }

    /// <summary>A game that enters the island asks for several parts of it at once.</summary>
    public RequestTurns ReadTurns { get; } = new(atOnce: 4);

    public RequestTurns ChangeTurns { get; } = new(atOnce: 1);

    public LocalRooms LocalRooms { get; }
    public RoomPlaces RoomPlaces { get; }

    public FolkProcess Folk { get; }
    public ProviderQuestions Providers { get; }

    /// <summary>Where the server listens, such as http://127.0.0.1:5210.</summary>
    public string Url => _web.Urls.First();

    /// <summary>Where programs on this machine reach it.</summary>
    public string LocalUrl => Settings.Address.Equals(IPAddress.Any) || Settings.Address.Equals(IPAddress.IPv6Any)
        ? $"http://127.0.0.1:{new Uri(Url).Port}"
        : Url;

    /// <summary>Cancelled when the server begins to close, before it has answered the last requests.</summary>
    public CancellationToken Closing => _web.Lifetime.ApplicationStopping;

    public DateTime Now => Settings.Clock.GetUtcNow().UtcDateTime;

    /// <summary>For waits, since nobody can set it.</summary>
    public TimeSpan Uptime => Settings.Clock.GetElapsedTime(_start);

    public Season SeasonAt(DateTime now) => Season.At(_firstDay, now);

    public static async Task RunAsync(StartOptions options)
    {
        await using var server = await StartAsync(MasterSettings.From(options));
        var serving = WebServer.ServeAsync(server._web, "master", server.Games);
        var trimmer = new MemoryTrimmer(leastWorthTrimming: 32 * 1024 * 1024);
        await using var trimming = new Timer(_ => trimmer.Tick(), null, s_second, s_second);
        await using var releasing = new Timer(_ => server.ReleaseUnusedGround(), null, s_hour, s_hour);
        await using var copying = new Timer(_ => server.CopyDataAsync(), null, s_copyPause, s_copyPause);
        using var region = server.Settings.StartsRegion ? LocalRegion.Start(server) : null;
        await serving;
    }

    public static async Task<MasterServer> StartAsync(MasterSettings settings)
    {
        await UdpPorts.WaitForAsync(settings);
        var server = new MasterServer(settings);
        try
        {
            server._firstDay = await server.Data.ChangeAsync(server.Prepare);
        }
        catch (SqliteException error)
        {
            throw server._file.Refuse(error);
        }

        await WebServer.StartAsync(server._web);
        _ = server.CopyDataAsync();
        return server;
    }

    /// <summary>What players have lost when the server found its data damaged, for some days after that; else empty.</summary>
    public string Loss => _lossEnd > Now ? _loss : "";

    /// <summary>In the background.</summary>
    public Task CopyDataAsync() => _copying = _copying.ContinueWith(_ => CopyData(), TaskScheduler.Default);

    public async ValueTask DisposeAsync()
    {
        await _copying;
        LocalRooms.Dispose();
        Folk.Dispose();
        await _web.DisposeAsync();
        Providers.Dispose();
        Data.Dispose();
        _lock.Dispose();
    }

    private void CopyData()
    {
        try
        {
            _file.Keep();
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            var reason = error is SqliteException failure ? DatabaseFile.Explain(failure) : error.Message;
            Settings.Console.WriteLine($"There is no new copy of {DatabaseName}: {reason}");
        }
    }

    private async void ReleaseUnusedGround()
    {
        try
        {
            await Data.ChangeAsync(data => UnusedGround.Release(this, data));
        }
        catch (Exception error) when (error is SqliteException or ObjectDisposedException)
        {
            Settings.Console.WriteLine($"Unused ground is not released: {error.Message}");   // tried again in an hour
        }
    }

    /// <summary>Fills a new database, plants the island, and returns the first day of the first season.</summary>
    private DateTime Prepare(DatabaseConnection data)
    {
        Island.Plant(data, Now);
        UnusedGround.Release(this, data);
        if (Settings.StartsRooms) RoomServers.ForgetLocal(this, data);   // they ended with the last master server
        RememberLoss(data);
        if (FindTime(data, FirstDay) is { } known) return known;

        Rankings.Seed(this, data);
        var first = Now.Date;
        SetFact(data, FirstDay, Write(first));
        return first;
    }

    /// <summary>Who does not play today reads it another day, when this server may have been started anew.</summary>
    private void RememberLoss(DatabaseConnection data)
    {
        if (_file.Loss != "")
        {
            SetFact(data, LastLoss, _file.Loss);
            SetFact(data, LastLossEnd, Write(Now + s_lossNews));
        }

        _loss = FindFact(data, LastLoss) ?? "";
        _lossEnd = FindTime(data, LastLossEnd) ?? default;
    }

    private static string? FindFact(DatabaseConnection data, string name) => data.Text("SELECT value FROM facts WHERE name = ?1", name);

    private static void SetFact(DatabaseConnection data, string name, string value) =>
        data.Run("INSERT OR REPLACE INTO facts (name, value) VALUES (?1, ?2)", name, value);

    private static string Write(DateTime time) => time.ToString("O", CultureInfo.InvariantCulture);

    private static DateTime? FindTime(DatabaseConnection data, string name) =>
        FindFact(data, name) is { } time ? DateTime.Parse(time, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind) : null;
}
