using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// The client of the master server. Every request is a static method that can be awaited or given a callback, and never throws. The
/// instance method that ends in Async sends the request and does throw. For the main thread only.
/// </summary>
public partial class SingletonMasterClient : Singleton
{
    // From so many bytes on, a reply is read on another thread: the island's cells would cost several frames.
    private const int LongReply = 8_000;

    private Session _session = new();
    private bool _isInitialized;

    static SingletonMasterClient() => Statics.OnReset(() => RefreshInterval = TimeSpan.FromMinutes(10));

    /// <summary>How often the token is renewed; the server would forget it much later.</summary>
    public static TimeSpan RefreshInterval { get; set; } = TimeSpan.FromMinutes(10);

    /// <summary>Null while nobody is signed in.</summary>
    public string? AuthToken => _session.Token;

    public string? Username => _session.Username;

    /// <summary>From <see cref="Initialize"/> until <see cref="Dispose"/>.</summary>
    public static bool Initialized => Instance._isInitialized;

    private static SingletonMasterClient Instance => Get<SingletonMasterClient>();

    /// <summary>The address to which the path of every request is added. It waits for a local server that is still starting.</summary>
    public static async Task<string> GetBaseURL() => $"{await MasterServerAddress.Find()}{ClientPaths.Root}";

    public static new void Initialize() => Instance.ClientInitialize();
    public static void Dispose() => Instance.ClientDispose();

    protected override void OnPhysicsStep()
    {
        if (!_session.RefreshEnable || _session.RefreshTime >= Time.Universal) return;

        // Set first: after a failure the old token stays in use, and the next try comes as late as after a success.
        _session.RefreshTime = Time.Universal + RefreshInterval;
        _ = Refresh();
    }

    protected override void OnDestroy() => ClientDispose();

    public void ClientInitialize()
    {
        if (!_isInitialized) Log.Info("[Master] [Client] Initializing");
        _isInitialized = true;
    }

    /// <summary>Forgets the session token.</summary>
    public void ClientDispose()
    {
        if (_isInitialized) Log.Info("[Master] [Client] Disposing");
        _isInitialized = false;
        _session = new();
    }

    private static Task<ResultWrapper<T>> Ask<T>(Endpoint endpoint, object? request = null, CancellationToken token = default)
        where T : class => RunTask(Instance.Request<T>(endpoint, request, token: token));

    /// <summary>Sends at once. The task fails with whatever went wrong.</summary>
    /// <param name="then">Runs on a successful reply before the caller gets it; an empty reply is a failure then.</param>
    private Task<T?> Request<T>(
        Endpoint endpoint, object? request = null, Action<Session, T>? then = null, CancellationToken token = default)
        where T : class => Detach(async () =>
    {
        var session = _session;
        var (reply, address) = await Send(endpoint, request, token);
        var record = reply.Bytes.Length < LongReply ? Json.Read<T>(reply.Bytes) : await Task.Run(() => Json.Read<T>(reply.Bytes));
        if (then != null) then(session, record ?? throw MasterServerError.From(reply, address, endpoint.IsPlain));
        return record;
    });

    /// <summary>For requests whose reply has no body.</summary>
    private Task Request(Endpoint endpoint, object? request = null) => Detach(() => Send(endpoint, request, default));

    private async Task<(HttpReply Reply, string Address)> Send(Endpoint endpoint, object? record, CancellationToken token)
    {
        if (endpoint.LogLine != "") Log.Info(endpoint.LogLine);

        // Taken before the first wait: signing out forgets the token as soon as this call returns.
        var bearer = AuthToken;
        var body = record == null ? [] : Json.WriteBytes(record);
        var address = await MasterServerAddress.Find();
        var request = new HttpRequest(endpoint.Method, address + ClientPaths.Root + endpoint.Path)
        {
            Body = body,
            LimitSeconds = TestHooks.LimitsRequests ? endpoint.LimitSeconds : 0,
        };
        request.With("Content-Type", "application/json");
        if (endpoint.HasBearer) request.With("Authorization", $"Bearer {bearer}");

        // The last report of a run leaves as this object goes, and the program waits a moment for it.
        if (!token.CanBeCanceled && !App.IsQuitting) token = UntilDestroyed;
        var reply = await request.Send(token);
        if (reply.Status == 0) MasterServerAddress.ReportNoAnswer();
        return reply.Status == 200 ? (reply, address) : throw MasterServerError.From(reply, address, endpoint.IsPlain, endpoint.NoMessage);
    }
}
