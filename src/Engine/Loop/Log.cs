using System.Text.RegularExpressions;

namespace Quorrin.Engine;

public enum LogLevel { Info, Warning, Error, Exception }

/// <summary>One line of the log; the text may hold colour tags.</summary>
public sealed record LogEntry(LogLevel Level, string Text, Exception? Error, SceneThing? Source);

/// <summary>What happened and what went wrong, from any thread, on the console and for whoever listens.</summary>
public static partial class Log
{
    private static readonly Lock s_lock = new();

    /// <summary>Heard on the thread that wrote the line.</summary>
    public static event Action<LogEntry>? Written;

    /// <summary>Tests read the entries instead.</summary>
    public static bool WritesToConsole { get; set; } = true;

    public static void Info(string text, SceneThing? source = null) => Write(new(LogLevel.Info, text, null, source));
    public static void Warning(string text, SceneThing? source = null) => Write(new(LogLevel.Warning, text, null, source));
    public static void Error(string text, SceneThing? source = null) => Write(new(LogLevel.Error, text, null, source));
    public static void Exception(Exception error, SceneThing? source = null) =>
        Write(new(LogLevel.Exception, error.Message, error, source));

    private static void Write(LogEntry entry)
    {
        if (WritesToConsole)
            lock (s_lock) (entry.Level == LogLevel.Info ? Console.Out : Console.Error).WriteLine(Format(entry));
        Written?.Invoke(entry);
    }

    private static string Format(LogEntry entry)
    {
        var place = entry.Source is null ? "" : $" [{entry.Source}{(Scenes.ActiveName == "" ? "" : $" in {Scenes.ActiveName}")}]";
        // A console has no use for colour tags.
        var what = entry.Error is null ? ColorTag().Replace(entry.Text, "") : entry.Error.ToString();
        return entry.Level == LogLevel.Info ? $"{what}{place}" : $"{entry.Level}:{place} {what}";
    }

    [GeneratedRegex("</?color(=[^<>]*)?>")]
    private static partial Regex ColorTag();
}
