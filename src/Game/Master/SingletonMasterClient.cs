using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// The way to the master server. Every question is a static method that can be awaited, or told whom to call when the answer is there; it
/// never throws. All of it belongs to the main thread.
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
    public static bool Initialized => Get<SingletonMasterClient>()._isInitialized;

    /// <summary>What the path of every question is added to. It waits for a local server that is still starting.</summary>
    public static async Task<string> GetBaseURL() => $"{await MasterServerAddress.Find()}/v1/client";

    public static new void Initialize()
    {
        if (!Initialized) Log.Info("[Master] [Client] Initializing");
        Get<SingletonMasterClient>()._isInitialized = true;
    }

    /// <summary>Forgets the session token.</summary>
    public static void Dispose()
    {
        if (Initialized) Log.Info("[Master] [Client] Disposing");
        var client = Get<SingletonMasterClient>();
        client._isInitialized = false;
        client._session = new();
    }

    protected override void OnPhysicsStep()
    {
        if (_session.RefreshTime is not { } due || due >= Time.Universal) return;

        // Set first: after a failure the old token stays in use, and the next try comes as late as after a success.
        _session.RefreshTime = Time.Universal + RefreshInterval;
        _ = Refresh();
    }

    /// <param name="then">Runs on a good answer before anybody hears of it; an empty answer is a failure then.</param>
    private static Task<ResultWrapper<T>> Ask<T>(
        Endpoint endpoint, object? request = null, Finish<T>? finish = null, Action<Session, T>? then = null,
        CancellationToken token = default)
        where T : class
    {
        return Start(endpoint, request, Read, finish, token);

        async Task<T?> Read(Session session, HttpReply reply)
        {
            var record = reply.Bytes.Length < LongReply ? Json.Read<T>(reply.Bytes) : await Task.Run(() => Json.Read<T>(reply.Bytes));
            if (then != null) then(session, record ?? throw MasterServerError.From(reply, endpoint.IsPlain));
            return record;
        }
    }

    /// <summary>For what has no answer but yes and no. Gives null when all went well.</summary>
    private static async Task<Exception?> Tell(Endpoint endpoint, object? request = null, Action<Exception?>? finish = null)
    {
        var answer = await Start(
            endpoint, request, static (_, _) => Task.FromResult<object?>(null), finish == null ? null : (_, error) => finish(error));
        return answer.Exception;
    }

    private static Task<ResultWrapper<T>> Start<T>(
        Endpoint endpoint, object? request, Func<Session, HttpReply, Task<T?>> read, Finish<T>? finish, CancellationToken token = default)
    {
        if (endpoint.LogLine != "") Log.Info(endpoint.LogLine);
        var client = Get<SingletonMasterClient>();
        var answer = new TaskCompletionSource<ResultWrapper<T>>();

        // The answer may change who is signed in, so it is heard even when the screen that asked has gone.
        Routine.Start(async () =>
        {
            var result = await client.Exchange(endpoint, request, read, token);
            answer.SetResult(result);
            Deliver(result, finish);
        });
        return answer.Task;
    }

    private async Task<ResultWrapper<T>> Exchange<T>(
        Endpoint endpoint, object? request, Func<Session, HttpReply, Task<T?>> read, CancellationToken token)
    {
        try
        {
            var session = _session;
            var reply = await Send(endpoint, request == null ? [] : Json.WriteBytes(request), session.Token, token);
            if (reply.Status != 200) throw MasterServerError.From(reply, endpoint.IsPlain);

            return new(await read(session, reply), null);
        }
        catch (Exception error)
        {
            return new(default, error);
        }
    }

    private async Task<HttpReply> Send(Endpoint endpoint, byte[] body, string? bearer, CancellationToken token)
    {
        var request = new HttpRequest(endpoint.Method, await GetBaseURL() + endpoint.Path)
        {
            Body = body,
            LimitSeconds = endpoint.LimitSeconds,
        }
            .With("Content-Type", "application/json");
        if (endpoint.HasBearer) request.With("Authorization", $"Bearer {bearer}");

        var reply = await request.Send(token.CanBeCanceled ? token : UntilDestroyed);
        if (reply.Status == 0) MasterServerAddress.NoteSilence();
        return reply;
    }

    private static void Deliver<T>(ResultWrapper<T> answer, Finish<T>? finish)
    {
        // Nothing went wrong with a question that was taken back, as all are when the game ends.
        if (answer.Exception is not (null or OperationCanceledException)) Log.Exception(answer.Exception);
        if (finish == null) return;

        try
        {
            finish(answer.Result, answer.Exception);
        }
        catch (Exception error) when (answer.Exception == null)
        {
            Log.Exception(error);
            finish(default, error);
        }
    }
}
