using System.ComponentModel;
using System.Diagnostics;

namespace Quorrin.Servers.Master;

/// <summary>
/// A program that the master server keeps running: when it ends, it is started again, with longer pauses while it keeps failing. It is
/// expected to end with this process by itself, through --parent.
/// </summary>
internal sealed class ChildProcess : IDisposable
{
    private static readonly string s_ending = OperatingSystem.IsWindows() ? ".exe" : "";
    private static readonly TimeSpan s_shortestPause = TimeSpan.FromMilliseconds(250);
    private static readonly TimeSpan s_longestPause = TimeSpan.FromSeconds(30);

    private readonly CancellationTokenSource _stop;

    /// <param name="start">The program and its arguments.</param>
    /// <param name="server">It ends with this one, and is not started again from the moment when that begins to close.</param>
    /// <param name="ended">Called each time, on any thread.</param>
    public ChildProcess(ProcessStartInfo start, MasterServer server, Action? ended = null)
    {
        _stop = CancellationTokenSource.CreateLinkedTokenSource(server.Closing);
        _ = RunAsync(start, server.Settings.Console, ended, _stop.Token);
    }

    public static string ServerProgram => Path.Combine(AppContext.BaseDirectory, "Quorrin.Servers" + s_ending);

    /// <summary>
    /// One folder up when the game is packed, beside our folder when it was just built. Null when it is in neither place.
    /// </summary>
    public static string? GameProgram => new[] { "..", Path.Combine("..", "..", "Game", "release") }
        .Select(place => Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, place, "Quorrin" + s_ending))).FirstOrDefault(File.Exists);

    /// <summary>
    /// The game without a window. Only its errors come to this console, where the host looks for codes. The rest is in its log file.
    /// </summary>
    public static ProcessStartInfo DescribeGame(string program, IEnumerable<string> arguments) =>
        new(program, [.. arguments, "--headless", "--parent", $"{Environment.ProcessId}"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };

    /// <summary>It is not started again from now on.</summary>
    public void Dispose() => _stop.Cancel();

    private static async Task RunAsync(ProcessStartInfo start, HostConsole console, Action? ended, CancellationToken stop)
    {
        var name = $"{Path.GetFileName(start.FileName)} {start.ArgumentList.FirstOrDefault()}";
        try
        {
            for (var pause = s_shortestPause; ; pause = pause < s_longestPause ? pause * 2 : pause)
            {
                var began = Stopwatch.GetTimestamp();
                using var process = Process.Start(start)!;
                if (start.RedirectStandardOutput) _ = process.StandardOutput.BaseStream.CopyToAsync(Stream.Null, CancellationToken.None);
                if (start.RedirectStandardError) _ = PassErrorsAsync(process.StandardError, console);
                await process.WaitForExitAsync(stop);
                ended?.Invoke();

                if (Stopwatch.GetElapsedTime(began) > s_longestPause) pause = s_shortestPause;
                await Task.Delay(pause, stop);

                // Not before the pause: Ctrl+C ends all programs of the terminal, and this one may be the last to notice.
                console.WriteLine($"{name} has ended with code {process.ExitCode} and is started again.");
            }
        }
        catch (OperationCanceledException)
        {
            // The master server is closing.
        }
        catch (Win32Exception error)
        {
            console.WriteLine($"{name} cannot be started: {error.Message}");
        }
    }

    /// <summary>Without the warnings, which players cause, and without stack traces.</summary>
    private static async Task PassErrorsAsync(StreamReader errors, HostConsole console)
    {
        while (await errors.ReadLineAsync() is { } line)
            if (line != "" && char.IsLetter(line[0]) && !line.StartsWith("Warning:")) console.WriteErrorOfOthers(line);
    }
}
