namespace KorvelEngine;

/// <summary>The requests of the game core to the master server. A request that fails throws, with a message for the player.</summary>
public interface IMasterServer
{
    /// <summary>Completes when the game is open.</summary>
    Task GameMaintenance();

    /// <summary>Whether this version may still play.</summary>
    Task<bool> GameVersion(string version);

    /// <param name="timePlayed">Minutes since the last report.</param>
    Task SendAnalytics(float timePlayed);

    /// <summary>The client of the master server stands here from its start on.</summary>
    static IMasterServer? Client { get; set; }
}

/// <summary>The master server did not answer at all, so asking again may help.</summary>
public sealed class ServerUnreachableException(string message, Exception inner) : IOException(message, inner);
