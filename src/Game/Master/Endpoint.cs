namespace KorvelEngine.Game;

/// <summary>One request to the master server; <see cref="Endpoints"/> lists them all.</summary>
internal sealed record Endpoint(string Method, string Path, string LogLine)
{
    /// <summary>The request carries the session token. Only requests before the sign-in go without.</summary>
    public bool HasBearer { get; init; } = true;

    /// <summary>The text of an error is the HTTP status line and body; otherwise it is the server's own message.</summary>
    public bool IsPlain { get; init; }

    /// <summary>The error's text when the server gives none.</summary>
    public string NoMessage { get; init; } = "No error";

    /// <summary>Until the whole answer is there; 0 waits as long as it takes.</summary>
    public double LimitSeconds { get; init; }

    /// <summary>The same endpoint for one thing: what follows is part of the path.</summary>
    public Endpoint For(string name) => this with { Path = Path + Uri.EscapeDataString(name), LogLine = LogLine + name };

    /// <summary>The same endpoint for a number, which stands at the end of its address.</summary>
    public Endpoint For(int number) => this with { Path = Path + number };
}
