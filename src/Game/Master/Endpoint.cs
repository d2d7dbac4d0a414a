namespace KorvelEngine.Game;

/// <summary>One thing that can be asked of the master server; <see cref="Endpoints"/> lists them all.</summary>
internal sealed record Endpoint(string Method, string Path, string LogLine)
{
    /// <summary>The question says who asks. Only those who are not signed in yet need none of it.</summary>
    public bool HasBearer { get; init; } = true;

    /// <summary>A refusal reads as the web has it, status line and body; otherwise as the server words it.</summary>
    public bool IsPlain { get; init; }

    /// <summary>The error's text when the server gives none.</summary>
    public string NoMessage { get; init; } = "No error";

    /// <summary>0 waits as long as it takes.</summary>
    public double LimitSeconds { get; init; }

    /// <summary>The same endpoint for one thing: what follows is part of the path.</summary>
    public Endpoint For(string name) => this with { Path = Path + Uri.EscapeDataString(name), LogLine = LogLine + name };

    /// <summary>The same endpoint for a number, which stands at the end of its address.</summary>
    public Endpoint For(int number) => this with { Path = Path + number };
}
