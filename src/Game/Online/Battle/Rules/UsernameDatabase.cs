using Combat;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Fetches names for the computer's fighters from the master server and hands each out once.</summary>
public class UsernameDatabase : SceneSingleton<UsernameDatabase>
{
    private List<string> _usernames = [];

    public bool isFullyLoaded { get; private set; }
    public bool errorLoading { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        StartRoutine(Fetch);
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

    private async Task Fetch()
    {
        var reply = await SingletonMasterClient.FetchRandomUsernames(new() { count = Arena.Instance!.EntryPoints.Length });
        if (reply.Result?.usernames is not { } names)
        {
            errorLoading = true;
            Log.Error("Cannot fetch usernames", this);
            return;
        }

        _usernames = names;
        isFullyLoaded = true;
    }
}
