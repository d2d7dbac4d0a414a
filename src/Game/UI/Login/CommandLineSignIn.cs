using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// Who plays when nobody is there to fill in the form: "-user NAME", with the password in QUORRIN_PASSWORD or, for all on this machine to
/// see, behind "-pass".
/// </summary>
internal static class CommandLineSignIn
{
    private static bool s_hasBegun;

    public static bool IsWanted => !App.IsMobile && App.HasArgument("-user");

    /// <summary>
    /// Nobody reads a notice or tries again. The game ends when it can't enter, and whoever has started it starts another one.
    /// </summary>
    public static bool IsAlone => IsWanted && App.HasArgument("--headless");

    /// <summary>Where to go after signing in: the scene behind "--scene", else the shared world.</summary>
    public static string Scene => App.GetArgument("--scene") ?? SceneNameConfig.METAVERSE_SCENE;

    public static ClientRequestLogin Request => new()
    {
        username = FindLastValue("-user") ?? "",
        password = FindLastValue("-pass") ?? Environment.GetEnvironmentVariable("QUORRIN_PASSWORD") ?? "",
        version = App.Version,
    };

    /// <summary>Only once in a run: who signs out later wants to see the form.</summary>
    public static bool TryBegin() => IsWanted && !Interlocked.Exchange(ref s_hasBegun, true);

    private static string? FindLastValue(string flag)
    {
        for (var i = App.Arguments.Count - 2; i >= 0; i--)
            if (App.Arguments[i] == flag) return App.Arguments[i + 1];
        return null;
    }
}
