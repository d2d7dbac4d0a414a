namespace Quorrin.Engine;

/// <summary>Lets an error that comes again and again into the log once a minute, and counts the rest.</summary>
internal sealed class RepeatedErrors
{
    private const long PauseMilliseconds = 60_000;
    private const int MostKnown = 200;

    private readonly Dictionary<string, Entry> _known = [];

    private sealed class Entry
    {
        public long Written;
        public int Skipped;
    }

    /// <summary>False when the line was written less than a minute ago; else what to write, with the count of those left out.</summary>
    public bool TryTell(string line, long milliseconds, out string told)
    {
        told = line;
        if (!_known.TryGetValue(line, out var entry))
        {
            if (_known.Count == MostKnown) _known.Clear();
            _known[line] = new Entry { Written = milliseconds };
            return true;
        }

        if (milliseconds - entry.Written < PauseMilliseconds)
        {
            entry.Skipped++;
            return false;
        }

        if (entry.Skipped > 0) told = Count(line, entry);
        entry.Written = milliseconds;
        entry.Skipped = 0;
        return true;
    }

    /// <summary>The counts that nothing has told yet, for the end of the program.</summary>
    public IEnumerable<string> TellRest() => _known.Where(pair => pair.Value.Skipped > 0).Select(pair => Count(pair.Key, pair.Value));

    // The stack was written the first time.
    private static string Count(string line, Entry entry) => $"{line.AsSpan(0, FirstLineEnd(line))} ({entry.Skipped} more times)";

    private static int FirstLineEnd(string line)
    {
        var end = line.AsSpan().IndexOfAny('\r', '\n');
        return end < 0 ? line.Length : end;
    }
}
