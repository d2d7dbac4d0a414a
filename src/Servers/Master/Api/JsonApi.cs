using System.Net.Sockets;
using System.Text.Json;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>Puts methods behind paths: reads the JSON that came, runs the method in a transaction, writes the JSON it returns.</summary>
/// <param name="identify">Says who a caller is, or null for a stranger.</param>
internal sealed class JsonApi(Routes routes, MasterServer server, string root, Func<Caller, string?> identify)
{
    // Only lists are longer.
    private const int LongestForm = 64 * 1024;

    // Where only those who are signed in can ask, nothing that may hold a list is read before that is known.
    private const int ShortForm = 1024;

    private readonly RequestTurns _longRequests = new(atOnce: 1);

    /// <summary>A GET of a signed-in player, which changes nothing.</summary>
    public void Get(string path, Func<RequestContext, object> answer) =>
        Map("GET", path, http => new Caller(server, http).ReadInTurnAsync(answer));

    /// <summary>A POST without a body that changes something.</summary>
    public void Post(string path, Func<RequestContext, object> answer) =>
        Map("POST", path, http => new Caller(server, http).ChangeAsync(answer));

    /// <summary>A POST with a body that changes something.</summary>
    public void Post<TRequest>(string path, Func<RequestContext, TRequest, object> answer) =>
        Map("POST", path, async http =>
        {
            var caller = new Caller(server, http);
            var request = await ReadAsync<TRequest>(http, caller, ShortForm);
            return await caller.ChangeAsync(context => answer(context, request));
        });

    /// <summary>A POST that only asks, with or without a body. It runs beside others instead of after them.</summary>
    public void Ask(string path, Func<RequestContext, object> answer) =>
        Map("POST", path, http => new Caller(server, http).ReadInTurnAsync(answer));

    public void Ask<TRequest>(string path, Func<RequestContext, TRequest, object> answer) =>
        Map("POST", path, async http =>
        {
            var caller = new Caller(server, http);
            var request = await ReadAsync<TRequest>(http, caller, ShortForm);
            return await caller.ReadInTurnAsync(context => answer(context, request));
        });

    /// <summary>A POST that opens its own transactions.</summary>
    /// <param name="path">Where it is reached.</param>
    /// <param name="answer">The method.</param>
    /// <param name="isForAnybody">It may come from somebody who is not signed in.</param>
    public void PostSlow<TRequest>(string path, Func<Caller, TRequest, Task<object>> answer, bool isForAnybody = true) =>
        Map("POST", path, async http =>
        {
            var caller = new Caller(server, http);
            return await answer(caller, await ReadAsync<TRequest>(http, caller, isForAnybody ? LongestForm : ShortForm));
        });

    /// <summary>The plainest form: anybody may call, and the method sees the request as it came.</summary>
    public void Map(string verb, string path, Func<HttpContext, Task<object>> answer) =>
        routes.Add(verb, root + path, http => AnswerAsync(http, answer));

    /// <summary>Nobody fills the memory before it is known who they are, nor with many long requests at once.</summary>
    private async Task<TRequest> ReadAsync<TRequest>(HttpContext http, Caller caller, int longestOfStrangers)
    {
        if (http.Request.ContentLength <= longestOfStrangers) return await ReadAsync<TRequest>(http);

        if (identify(caller) is { } sender)
        {
            if (http.Request.ContentLength <= LongestForm) return await ReadAsync<TRequest>(http);

            using var turn = await _longRequests.TakeAsync(sender, http.RequestAborted);
            return await ReadAsync<TRequest>(http);
        }

        if (http.Request.ContentLength != null) throw Refusal.SignedOut();

        http.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = longestOfStrangers;
        return await ReadAsync<TRequest>(http);
    }

    private static async Task<TRequest> ReadAsync<TRequest>(HttpContext http) =>
        await JsonSerializer.DeserializeAsync<TRequest>(http.Request.Body, RequestList.Options, http.RequestAborted)
        ?? throw new JsonException("The request is empty.");

    public static Task WriteErrorAsync(HttpContext http, int status, string message) =>
        WriteAsync(http, status, new ClientResponseError { message = message });

    private static async Task WriteAsync(HttpContext http, int status, object reply)
    {
        var json = JsonSerializer.SerializeToUtf8Bytes(reply, reply.GetType(), ProtocolJson.Options);
        http.Response.StatusCode = status;
        http.Response.ContentType = "application/json";
        http.Response.ContentLength = json.Length;
        await http.Response.Body.WriteAsync(json, http.RequestAborted);
    }

    /// <summary>The end of a connection is read before the request counts as aborted.</summary>
    private static bool HasGone(HttpContext http, Exception error) =>
        http.RequestAborted.IsCancellationRequested || error is ConnectionResetException or ConnectionAbortedException or SocketException;

    private async Task AnswerAsync(HttpContext http, Func<HttpContext, Task<object>> answer)
    {
        try
        {
            await WriteAsync(http, StatusCodes.Status200OK, await answer(http));
        }
        catch (Refusal refusal)
        {
            await WriteErrorAsync(http, refusal.Status, refusal.Message);
        }
        catch (Exception error) when (error is JsonException or BadHttpRequestException)
        {
            await WriteErrorAsync(http, StatusCodes.Status400BadRequest, "The server does not understand this game. Please update it.");
        }
        catch (Exception error) when (HasGone(http, error))
        {
            // Nobody waits for an answer.
        }
        catch (SqliteException error) when (error.SqliteErrorCode is SQLitePCL.raw.SQLITE_FULL or SQLitePCL.raw.SQLITE_READONLY)
        {
            var reason = DatabaseFile.Explain(error);
            server.Settings.Console.WriteWarning($"{MasterServer.DatabaseName} cannot be written: {reason}");
            await WriteErrorAsync(http, StatusCodes.Status507InsufficientStorage, $"The server cannot save anything: {reason}");
        }
        catch (Exception error)
        {
            server.Settings.Console.WriteErrorOfOthers($"{http.Request.Method} {http.Request.Path}", error);
            await WriteErrorAsync(http, StatusCodes.Status500InternalServerError, "Something went wrong on the server. Please try again.");
        }
    }
}

/// <summary>The reply of endpoints that only say that it worked.</summary>
internal sealed record Done;

/// <summary>The reply of endpoints that change records.</summary>
internal static class Updated
{
    /// <param name="matched">How many records the request named.</param>
    /// <param name="refused">The others, which stayed as they were.</param>
    public static ClientResponseUpdate Count(long modified, long matched, RefusedParts? refused = null) =>
        new() { modifiedCount = modified, matchedCount = matched, refusal = refused?.Reason, withoutRoom = refused?.WithoutRoom };
}
