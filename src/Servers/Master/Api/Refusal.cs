namespace Quorrin.Servers.Master;

/// <summary>The server says no. The message is shown to the player as it stands, and whatever the request had changed is undone.</summary>
internal sealed class Refusal(string message, int status = StatusCodes.Status400BadRequest) : Exception(message)
{
    public int Status { get; } = status;

    public static Refusal SignedOut() => new("You are signed out. Please sign in again.", StatusCodes.Status401Unauthorized);
}
