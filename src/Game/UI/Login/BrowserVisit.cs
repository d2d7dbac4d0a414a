using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// The player's visit to a provider's page in the browser. One request to a port of this machine ends it, with a code or without.
/// </summary>
public sealed class BrowserVisit(Component screen)
{
    private string? _returnAddress;

    /// <summary>Answers that request, stops the listener and gives the request's query.</summary>
    public async Task<Dictionary<string, string>> WaitForReturn(OneRequestServer listener, string providersHome)
    {
        _returnAddress = listener.Address;

        // The listener has to stop with the screen, and a routine that was stopped runs no further line.
        using var closing = screen.UntilDestroyed.Register(listener.Dispose);
        try
        {
            return await listener.Answer(AnswerPage(providersHome), screen.UntilDestroyed);
        }
        finally
        {
            _returnAddress = null;
            listener.Dispose();
        }
    }

    /// <summary>Sends the request itself, without a code.</summary>
    public async Task GiveUp()
    {
        if (_returnAddress == null) return;

        var reply = await HttpRequest.Get(_returnAddress).Send(screen.UntilDestroyed);
        if (!reply.IsOk && _returnAddress != null) Log.Error(reply.Error, screen);
    }

    /// <summary>What is wrong with the request, or null. Codes and states are secrets, so only their names are shown.</summary>
    public static string? FindFault(Dictionary<string, string> query, string? error, string state)
    {
        if (error != null) return $"OAuth authorization error: {error}.";
        if (query.GetValueOrDefault("code", "") == "" || !query.ContainsKey("state"))
            return $"Malformed authorization response. {string.Join(", ", query.Keys)}";

        return query["state"] == state ? null : "Received request with invalid state";
    }

    private static string AnswerPage(string providersHome) => $$"""
        <!doctype html>
        <html lang="en">
        <head>
          <meta charset="utf-8">
          <meta http-equiv="refresh" content="10;url={{providersHome}}">
          <title>Quorrin</title>
          <style>
            body { display: grid; place-items: center; min-height: 100vh; margin: 0; background: #8cc2de }
            h1 { font: 700 24px system-ui, sans-serif; color: #27304f; background: #f8f2e7; padding: 44px; border-radius: 32px }
          </style>
        </head>
        <body><h1>Authentication successfully. Please return to the game.</h1></body>
        </html>
        """;
}
