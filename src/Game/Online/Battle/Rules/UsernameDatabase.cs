using Combat;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Fetches names for the computer's fighters from the master server and hands each out once.</summary>
public class UsernameDatabase : SceneSingleton<UsernameDatabase>
{
    private List<string> _usernames = [];

    static UsernameDatabase() => Statics.OnReset(static () => Source = null);

    /// <summary>Asks for so many names, and answers null when that fails. A room server has a way of its own.</summary>
    public static Func<int, Task<List<string>?>>? Source { get; set; }

    public bool isFullyLoaded { get; private set; }
    public bool errorLoading { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Match.RunsRules) StartRoutine(Fetch);
    }

    /// <summary>Null when the fetch failed or the names are used up.</summary>
    public async Task<string?> GetRandomUsername()
    {
        await Wait.Until(() => isFullyLoaded || errorLoading);
        if (_usernames.Count == 0) return null;

        var name = Chance.Shared.Pick(_usernames);
        _usernames.Remove(name);
        return name;
    }

    private static async Task<List<string>?> FetchAsPlayer(int count) =>
        (await SingletonMasterClient.FetchRandomUsernames(new() { count = count })).Result?.usernames;

    private async Task Fetch()
    {
        if (await (Source ?? FetchAsPlayer)(Arena.Instance!.EntryPoints.Length) is not { } names)
        {
            errorLoading = true;
            Log.Error("Cannot fetch usernames", this);
            return;
        }

        _usernames = names;
        isFullyLoaded = true;
    }
}
