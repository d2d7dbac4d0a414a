/*
 * Runs the journeys program as a child process, waits for its end, prints the levels found in a
 * text file, or else the program's own output, and turns the exit code into one figure.
 */
using System.Diagnostics;

namespace Quorrin.Bench;

/// <summary>Starts the journey that records the real game, for a minute in each mode instead of seconds.</summary>
public sealed class SoundComparison : Comparison
{
    public override string Name => "sound";
    public override string Summary => "a minute of every mode as a player hears it: loudness, true peak, silence, jumps between samples";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        // Three steps up from the folder of this program, so that artifacts/bin/X/release leads to
        // artifacts.
        var artifacts = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "..", "..", ".."));
        var program = Path.Combine(artifacts, "bin", "Journeys", "release", "Quorrin.Journeys");
        var start = new ProcessStartInfo(program, ["-noLogo", "-class", "*SoundJourney*"]) { RedirectStandardOutput = true };
        start.Environment["QUORRIN_LISTEN"] = "60";
        using var journey = Process.Start(start)!;
        // Read to the end before waiting: a child that fills the redirected pipe would block, and
        // WaitForExit would never return.
        var said = journey.StandardOutput.ReadToEnd();
        journey.WaitForExit();

        var levels = Path.Combine(artifacts, "journeys", "sound", "levels.txt");
        Console.WriteLine(File.Exists(levels) ? File.ReadAllText(levels) : said);
        figures.Add("failed recordings", journey.ExitCode == 0 ? 0 : 1, "", aim: 1);
    }
}
