using System.Text.Json;

namespace Quorrin.Servers.Master;

/// <summary>Puts methods behind paths: reads the JSON that came, runs the method in a transaction, writes the JSON it returns.</summary>
internal sealed class Endpoints(Routes routes, MasterServer server, string root)
{
    /// <summary>A GET of a signed-in player, which changes nothing.</summary>
    public void Get(string path, Func<Visit, object> answer) =>
        Map("GET", path, http => Task.FromResult(new Caller(server, http).Read(answer)));

    /// <summary>A POST without a body that changes something.</summary>
    public void Post(string path, Func<Visit, object> answer) =>
        Map("POST", path, http => new Caller(server, http).ChangeAsync(answer));

    /// <summary>A POST with a body that changes something.</summary>
    public void Post<TRequest>(string path, Func<Visit, TRequest, object> answer) =>
        Map("POST", path, async http =>
        {
            var request = await ReadAsync<TRequest>(http);
            return await new Caller(server, http).ChangeAsync(visit => answer(visit, request));
        });

    /// <summary>A POST that only asks, with or without a body. It runs beside others instead of after them.</summary>
    public void Ask(string path, Func<Visit, object> answer) =>
        Map("POST", path, http => Task.FromResult(new Caller(server, http).Read(answer)));

    public void Ask<TRequest>(string path, Func<Visit, TRequest, object> answer) =>
        Map("POST", path, async http =>
        {
            var request = await ReadAsync<TRequest>(http);
            return new Caller(server, http).Read(visit => answer(visit, request));
        });

    /// <summary>A POST that opens its own transactions, and may come from somebody who is not signed in.</summary>
    public void PostSlow<TRequest>(string path, Func<Caller, TRequest, Task<object>> answer) =>
        Map("POST", path, async http => await answer(new(server, http), await ReadAsync<TRequest>(http)));

    /// <summary>The plainest form: anybody may call, and the method sees the request as it came.</summary>
    public void Map(string verb, string path, Func<HttpContext, Task<object>> answer) =>
        routes.Add(verb, root + path, http => AnswerAsync(http, answer));

    private static async Task<TRequest> ReadAsync<TRequest>(HttpContext http) =>
        await JsonSerializer.DeserializeAsync<TRequest>(http.Request.Body, ProtocolJson.Options, http.RequestAborted)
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

    private static async Task AnswerAsync(HttpContext http, Func<HttpContext, Task<object>> answer)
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
        catch (Exception) when (http.RequestAborted.IsCancellationRequested)
        {
            // Whoever asked has gone.
        }
        catch (Exception error)
        {
            Console.Error.WriteLine($"{http.Request.Method} {http.Request.Path}: {error}");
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
    public static ClientResponseUpdate Count(long modified, long matched) => new() { modifiedCount = modified, matchedCount = matched };
}
