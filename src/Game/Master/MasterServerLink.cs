/*
 * Passes each request to SingletonMasterClient, which returns errors as values, and turns those
 * into exceptions whose text is fit for players.
 */
namespace KorvelEngine.Game;

/// <summary>Forwards the requests of the game core to the master server.</summary>
public sealed class MasterServerLink : IMasterServer
{
    public async Task GameMaintenance() => ThrowIfFailed((await SingletonMasterClient.GameMaintenance()).Exception);

    public async Task<bool> GameVersion(string version)
    {
        var answer = await SingletonMasterClient.GameVersion(new() { version = version });
        ThrowIfFailed(answer.Exception);
        // A missing result counts as no access, just like access: false.
        return answer.Result is { access: true };
    }

    public async Task SendAnalytics(float timePlayed)
    {
        // Play time is reported only for an account.
        if (Singleton.Get<SingletonMasterClient>().AuthToken == null) return;

        ThrowIfFailed(await SingletonMasterClient.SendAnalytics(new() { timePlayed = timePlayed }));
    }

    private static void ThrowIfFailed(Exception? error)
    {
        // Covers an IOException, as when no local server starts, and status 0. A refusal such as
        // 404 goes on to the plain IOException below.
        if (error is IOException || MasterServerError.IsSilence(error))
            throw new ServerUnreachableException(MasterServerError.Explain(error!), error!);
        if (error != null) throw new IOException(MasterServerError.Explain(error), error);
    }
}
