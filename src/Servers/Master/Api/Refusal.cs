namespace Quorrin.Servers.Master;

/// <summary>The server says no. The message is shown to the player as it stands, and whatever the request had changed is undone.</summary>
internal sealed class Refusal(string message, int status = StatusCodes.Status400BadRequest) : Exception(message)
{
    public int Status { get; } = status;

    public static Refusal SignedOut() => NotProven("You are signed out. Please sign in again.");

    /// <summary>Somebody may not be who they say.</summary>
    public static Refusal NotProven(string message) => new(message, StatusCodes.Status401Unauthorized);

    public static Refusal NotYours(string message) => new(message, StatusCodes.Status403Forbidden);

    public static Refusal Missing(string message) => new(message, StatusCodes.Status404NotFound);

    public static Refusal Taken(string message) => new(message, StatusCodes.Status409Conflict);

    public static Refusal TooOften(string message) => new(message, StatusCodes.Status429TooManyRequests);
}
