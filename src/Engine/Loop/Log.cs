using System.Text;
using System.Text.RegularExpressions;
using Quorrin.Maths;

namespace Quorrin.Engine;

public enum LogLevel { Info, Warning, Error, Exception }

/// <summary>One line of the log; the text may hold colour tags.</summary>
public sealed record LogEntry(LogLevel Level, string Text, Exception? Error, SceneThing? Source);

/// <summary>What happened and what went wrong, from any thread, on the console, in a file and for whoever listens.</summary>
public static partial class Log
{
    // An error in every frame would fill the disk within a night.
    private const long LongestFile = 20_000_000;

    private static readonly Lock s_lock = new();
    private static readonly RepeatedErrors s_repeated = new();
    private static StreamWriter? s_file;

    /// <summary>Heard on the thread that wrote the line.</summary>
    public static event Action<LogEntry>? Written;

    /// <summary>Tests read the entries instead.</summary>
    public static bool WritesToConsole { get; set; } = true;

    /// <summary>Where the lines are kept too; null before <see cref="OpenFile"/> and when that has failed.</summary>
    public static string? FilePath { get; private set; }

    /// <summary>
    /// Starts the file log.txt in a folder, or log-2.txt while another game writes to that. The file of the last run stays beside it.
    /// </summary>
    public static void OpenFile(string folder)
    {
        try
        {
            var path = FindFreePath(folder);
            if (File.Exists(path)) File.Move(path, Path.ChangeExtension(path, ".old.txt"), overwrite: true);
            var stream = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
            // The usual encoding of a writer throws at half an emoji, and again at every line after it.
            s_file = new StreamWriter(stream, new UTF8Encoding(false)) { AutoFlush = true };
            FilePath = path;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Warning($"There is no log file: {error.Message}");
        }
    }

    public static void Info(string text, SceneThing? source = null) => Write(new(LogLevel.Info, text, null, source));
    public static void Warning(string text, SceneThing? source = null) => Write(new(LogLevel.Warning, text, null, source));
    public static void Error(string text, SceneThing? source = null) => Write(new(LogLevel.Error, text, null, source));
    public static void Exception(Exception error, SceneThing? source = null) =>
        Write(new(LogLevel.Exception, error.Message, error, source));

    /// <summary>Writes a secret for whoever sits at the console. It goes into no file and to no listener.</summary>
    public static void Show(string text)
    {
        lock (s_lock)
        {
            WriteToConsole(Console.Out, PlainText.OneLine(text));
        }
    }

    private static string FindFreePath(string folder)
    {
        var path = Path.Combine(folder, "log.txt");
        for (var window = 2; IsInUse(path); window++) path = Path.Combine(folder, $"log-{window}.txt");
        return path;
    }

    private static bool IsInUse(string path)
    {
        if (!File.Exists(path)) return false;

        try
        {
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None);
            return false;
        }
        catch (IOException)
        {
            return true;
        }
    }

    private static void Write(LogEntry entry)
    {
        if (WritesToConsole || s_file != null)
        {
            var line = Format(entry);
            lock (s_lock)
            {
                if (entry.Level < LogLevel.Error || s_repeated.TryTell(line, Environment.TickCount64, out line))
                    WriteLine(entry.Level, line);
            }
        }

        Written?.Invoke(entry);
    }

    /// <summary>Tells how often errors have come that were not written each time.</summary>
    public static void TellRepeated()
    {
        lock (s_lock)
        {
            foreach (var line in s_repeated.TellRest()) WriteLine(LogLevel.Error, line);
        }
    }

    private static void WriteLine(LogLevel level, string line)
    {
        WriteToConsole(level == LogLevel.Info ? Console.Out : Console.Error, line);
        if (s_file is { BaseStream.Length: < LongestFile }) WriteToFile(s_file, line);
    }

    private static void WriteToConsole(TextWriter console, string line)
    {
        if (!WritesToConsole) return;

        try
        {
            console.WriteLine(line);
        }
        catch (IOException)
        {
            // The terminal window is closed, and the game is still to save.
            WritesToConsole = false;
        }
    }

    private static void WriteToFile(StreamWriter file, string line)
    {
        try
        {
            file.WriteLine($"{DateTime.Now:HH:mm:ss} {line}");
        }
        catch (IOException)
        {
            // The disk is full. The console still has the line.
            s_file = null;
        }
    }

    private static string Format(LogEntry entry)
    {
        var scene = Scenes.ActiveName == "" ? "" : $" in {Scenes.ActiveName}";
        var place = entry.Source is null ? "" : PlainText.OneLine($" [{entry.Source}{scene}]");
        // A console has no use for colour tags.
        var what = entry.Error is null ? PlainText.OneLine(ColorTag().Replace(entry.Text, "")) : PlainText.Describe(entry.Error);
        return entry.Level == LogLevel.Info ? $"{what}{place}" : $"{entry.Level}:{place} {what}";
    }

    [GeneratedRegex("</?color(=[^<>]*)?>")]
    private static partial Regex ColorTag();
}
