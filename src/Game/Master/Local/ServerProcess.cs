using System.Diagnostics;
using System.Text;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>Starts one of the servers that belong to the game, as a process of its own that ends with the game.</summary>
internal static class ServerProcess
{
    private static readonly string s_program = "Quorrin.Servers" + (OperatingSystem.IsWindows() ? ".exe" : "");

    // Among the game's own files when it is packed, beside their folder when it was just built.
    private static readonly string s_place = App.IsPackage ? "" : Path.Combine("..", "..", "Servers", "release");

    /// <summary>
    /// Completes with the address as soon as the server answers there. An <see cref="IOException"/> says why it does not start.
    /// </summary>
    public static async Task<string> Start(string job, params string[] settings)
    {
        var process = Process.Start(new ProcessStartInfo(Find(), [job, "--parent", $"{Environment.ProcessId}", .. settings])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            StandardOutputEncoding = Encoding.UTF8,
            StandardErrorEncoding = Encoding.UTF8,
            CreateNoWindow = true,
        })!;

        // Before it listens it may tell of damaged data.
        var greeting = job + ConsoleLines.Listens;
        while (await process.StandardOutput.ReadLineAsync() is { } line)
        {
            Show(line);
            if (!line.StartsWith(greeting, StringComparison.Ordinal)) continue;

            _ = Repeat(process.StandardOutput, Show);
            _ = Repeat(process.StandardError, line => Log.Warning($"{job} server: {line}"));
            return line[greeting.Length..];
        }

        throw new IOException((await process.StandardError.ReadToEndAsync()).Trim());
    }

    private static async Task Repeat(StreamReader output, Action<string> log)
    {
        while (await output.ReadLineAsync() is { } line) log(line);
    }

    // Players send their log file to others when they ask for help. Codes do not belong in it.
    private static void Show(string line)
    {
        if (!line.StartsWith(ConsoleLines.Code, StringComparison.Ordinal))
        {
            Log.Info(line);
            return;
        }

        Log.Show(line);
        ServerCodes.Keep(line);
    }

    private static string Find()
    {
        var program = Path.Combine(AppContext.BaseDirectory, s_place, s_program);
        return File.Exists(program)
            ? program
            : throw new FileNotFoundException("The game's own server is missing. Build src/Servers, or name another one with --master.");
    }
}
