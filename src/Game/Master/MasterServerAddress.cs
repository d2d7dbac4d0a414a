using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// Where the master server is: "--master ADDRESS", QUORRIN_MASTER or the file server.txt beside the program say so; otherwise it is on this
/// machine.
/// </summary>
internal static class MasterServerAddress
{
    // A host hands out the game with it.
    private static readonly string s_file = Path.Combine(Path.GetDirectoryName(Environment.ProcessPath) ?? "", "server.txt");
    private static readonly string? s_handedOut = File.Exists(s_file) ? File.ReadAllText(s_file).Trim() : null;

    private static Task<string>? s_local;

    static MasterServerAddress() => Statics.OnReset(() => s_local = null);

    public static bool IsLocal => string.IsNullOrWhiteSpace(Named);

    private static string? Named =>
        App.GetArgument("--master") ?? Environment.GetEnvironmentVariable("QUORRIN_MASTER") ?? s_handedOut;

    /// <summary>
    /// Without a slash at its end. The first call may start the server; an <see cref="IOException"/> says why there is none.
    /// </summary>
    public static Task<string> Find()
    {
        if (!IsLocal) return Task.FromResult(Named!.TrimEnd('/'));

        if (s_local is null or { IsFaulted: true }) s_local = Task.Run(() => LocalMaster.Open());
        return s_local;
    }

    /// <summary>The server has not answered. When it is the one on this machine and has died, it is started again.</summary>
    public static void ReportNoAnswer()
    {
        if (s_local is { IsCompletedSuccessfully: true } last)
            s_local = Task.Run(async () => await LocalMaster.Open(lastPort: $"{new Uri(await last).Port}"));
    }
}
