using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>Where the master server is: as the settings say, or else on this machine.</summary>
public static class MasterServerAddress
{
    /// <summary>Without a slash at its end.</summary>
    public static Task<string> Find() => Task.FromResult(FindNamed() ?? "http://127.0.0.1:5210");

    private static string? FindNamed() => App.GetArgument("--master") ?? Environment.GetEnvironmentVariable("QUORRIN_MASTER");
}
