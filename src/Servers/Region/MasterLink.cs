/*
 * Posts questions as JSON with the server's token and reads the JSON replies. The public questions
 * choose a path, a body and a number of tries; Ask posts, pauses between tries and turns failure
 * into null. ClaimCopies alone interprets that null, and takes it for a yes. Questions may
 * overlap: they share one HttpClient, the last warning, and the flag by which Dispose stops
 * further attempts.
 */
using System.Net;
using System.Text.Json;
using Quorrin.Servers.Master;

namespace Quorrin.Servers.Region;

/// <summary>
/// What a region server asks of the master server. No question throws: the answer is null when the master says no or stays silent.
/// </summary>
internal sealed class MasterLink(RegionSettings settings) : IDisposable
{
    private const int Tries = 4;

    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan s_longestClaim = TimeSpan.FromSeconds(2);

    private readonly HttpClient _http = new(new SocketsHttpHandler { MaxConnectionsPerServer = 16, UseProxy = false })
    {
        // For one attempt, including the wait for one of the 16 connections. Four tries with three
        // pauses can thus take 4 × 8 + 3 × 1 = 35 seconds.
        Timeout = TimeSpan.FromSeconds(8),
        DefaultRequestHeaders = { Authorization = new("Bearer", ServerToken.Read(settings.Folder)) },
    };

    private readonly string _publicKey = RegionKey.ReadPublic(settings.Folder);
    private string _lastError = "";
    private volatile bool _isDisposed;

    public Task<ClientResponseAccount?> FindPlayer(string? token) =>
        Ask<ClientResponseAccount>(ServerPaths.FindPlayer, new PlayerQuestion(token), Tries);

    public Task<List<string>?> FindForeignPrizes(string account) =>
        Ask<List<string>>(ServerPaths.ForeignPrizes, new AccountQuestion(account), Tries);

    public Task<PlayerRights?> FindRights(string account, string? token) =>
        Ask<PlayerRights>(ServerPaths.PlayerRights, new RightsQuestion(account, token), Tries);

    public Task<List<string>?> FindEndedSessions(List<string> sessions) =>
        Ask<List<string>>(ServerPaths.EndedSessions, new SessionsQuestion(sessions));

    /// <summary>Whether a player may have copies with these identities. A silent master server keeps nobody out for long.</summary>
    public async Task<bool> ClaimCopies(string account, List<uint> identities)
    {
        var answer = Ask<CopyClaimAnswer>(ServerPaths.ClaimCopies, new CopyClaim(account, identities));
        await Task.WhenAny(answer, Task.Delay(s_longestClaim));
        // Only a clear no within two seconds gives false. No answer yet, or null after a failure,
        // counts as granted. The post is not cancelled when time is up; its late answer is
        // ignored.
        return !answer.IsCompleted || await answer is not { isGranted: false };
    }

    /// <summary>
    /// When only the reply is lost, the next try posts the same change again, so the master server
    /// can receive it twice.
    /// </summary>
    public Task<MongoInventoryItem?> UpdateItem(string account, ClientRequestInventoryUpdateItem item) =>
        Ask<MongoInventoryItem>(ServerPaths.InventoryUpdate, new PlayerItemUpdate(account, item), Tries);

    public Task<MapNewsPortion?> FindMapChanges(long after) => Ask<MapNewsPortion>(ServerPaths.MapChanges, new MapChangesQuestion(after));

    public Task SavePlaces(List<PlayerPlace> places) => Ask<ClientResponseUpdate>(ServerPaths.UpdatePlaces, new PlayerPlaces(places));

    public Task ReachDiamonds(string account, List<string> diamonds) =>
        Ask<ClientResponseUpdate>(ServerPaths.ReachDiamonds, new ReachedDiamonds(account, diamonds), Tries);

    public Task Report(string address, int players) => Ask<Done>(
        ServerPaths.RegionUpdateServer, new ClientResponseServer { address = address, connections = players, publicKey = _publicKey });

    public void Dispose()
    {
        // Comes first: disposing the client aborts posts under way, and their handlers must
        // already find the flag set, or they would log a warning and try again.
        _isDisposed = true;
        _http.Dispose();
    }

    private async Task<T?> Ask<T>(string path, object question, int tries = 1) where T : class
    {
        for (var attempt = 1; !_isDisposed; attempt++)
        {
            try
            {
                using var body = new ByteArrayContent(JsonSerializer.SerializeToUtf8Bytes(question, ProtocolJson.Options));
                using var reply = await _http.PostAsync($"{settings.Master}{ServerPaths.Root}{path}", body);
                if (reply.IsSuccessStatusCode) return await reply.Content.ReadFromJsonAsync<T>(ProtocolJson.Options);

                var refusal = await reply.Content.ReadFromJsonAsync<ClientResponseError>(ProtocolJson.Options);
                LogOnce($"The master server refuses {path}: {refusal?.message}");
                // A status below 500, such as 403, is taken as final; 503 goes on to the pause and
                // the next try.
                if (reply.StatusCode < HttpStatusCode.InternalServerError) break;
            }
            catch (Exception error) when (error is HttpRequestException or OperationCanceledException or JsonException
                or ObjectDisposedException)
            {
                LogOnce($"The master server at {settings.Master} does not answer: {error.Message}");
            }

            if (attempt == tries) break;
            await Task.Delay(s_pause);
        }

        return null;
    }

    private void LogOnce(string text)
    {
        // The exchange is atomic, so of two questions that fail together with the same text only
        // one writes it. Texts A, A, B, A give three warnings.
        if (!_isDisposed && Interlocked.Exchange(ref _lastError, text) != text) settings.Console.WriteWarning(text);
    }
}
