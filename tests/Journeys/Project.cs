namespace Quorrin.Journeys;

/// <summary>Where the build has put what journeys start.</summary>
internal static class Project
{
    public static readonly string Artifacts = Path.Combine(FindRoot(), "artifacts");

    /// <summary>QUORRIN_GAME names another one to play, such as a packed game.</summary>
    public static readonly string GameProgram = Environment.GetEnvironmentVariable("QUORRIN_GAME")
        ?? Path.Combine(Artifacts, "bin", "Game", "release", "Quorrin");

    public static readonly string ServersProgram = Path.Combine(Artifacts, "bin", "Servers", "release", "Quorrin.Servers");

    private static string FindRoot()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Quorrin.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new InvalidOperationException("The journeys have to start inside the project.");
        return folder;
    }
}
