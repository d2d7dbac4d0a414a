using System.Text.Json;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The master server refused something, or did not answer.</summary>
public sealed class MasterServerError : InvalidOperationException
{
    private const string Broken = "The server had a problem. Try again in a moment.";
    private const string Foreign = "The server's answer makes no sense to this game. Is there a newer version?";

    private readonly string _forPlayers;
    private readonly int _status;

    private MasterServerError(string message, string forPlayers, int status) : base(message)
    {
        _forPlayers = forPlayers;
        _status = status;
    }

    /// <summary>The server has refused the request. False when it did not answer, was busy or has failed.</summary>
    public static bool IsRefusal(Exception? error) => error is MasterServerError { _status: >= 400 and < 500 and not (408 or 429) };

    public static bool IsSilence(Exception? error) => error is MasterServerError { _status: 0 };

    /// <summary>What to show when a request has failed. Screens use this and never the error's own message.</summary>
    public static string Explain(Exception error) => error switch
    {
        MasterServerError refused => refused._forPlayers,
        JsonException => Foreign,
        _ => error.Message,
    };

    /// <param name="reply">Anything but what was hoped for.</param>
    /// <param name="address">Where the server was looked for.</param>
    /// <param name="isPlain">The error's own message is the reply as it came.</param>
    /// <param name="noMessage">That message when the reply has none.</param>
    internal static MasterServerError From(HttpReply reply, string address, bool isPlain, string noMessage = "No error")
    {
        var said = ReadMessage(reply.Text);
        var forPlayers = reply.Status == 0 ? NoAnswer.Explain(address) : said ?? Broken;
        return new(isPlain && reply.Error != "" ? $"{reply.Error}\n{reply.Text}" : said ?? noMessage, forPlayers, reply.Status);
    }

    // A web server in between may answer with a page of its own.
    private static string? ReadMessage(string text)
    {
        try
        {
            return Json.Read<ClientResponseError>(text) is { message: { Length: > 0 } message } ? message : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
