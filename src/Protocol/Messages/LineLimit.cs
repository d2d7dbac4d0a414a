using Corvane.Netcode.Transport;

namespace Corvane.Netcode.Messages;

/// <summary>
/// How many lines others can cause in a minute on a server's console or in its log, whoever and however many they are. Anybody can connect
/// a thousand times.
/// </summary>
public sealed class LineLimit
{
    private const int MostLines = 20;

    private static readonly HostTimespan s_minute = HostTimespan.FromSeconds(60);

    private readonly Lock _lock = new();
    private readonly HashSet<string> _said = [];
    private HostTimestamp _end;
    private int _lines;

    /// <summary>False when the line is one too many. On any thread.</summary>
    public bool TryTake()
    {
        lock (_lock)
        {
            BeginMinute();
            return ++_lines <= MostLines;
        }
    }

    /// <summary>The same, and false for a line that was written in this minute.</summary>
    public bool TryTake(string line)
    {
        lock (_lock)
        {
            BeginMinute();
            return !_said.Contains(line) && ++_lines <= MostLines && _said.Add(line);
        }
    }

    private void BeginMinute()
    {
        if (Host.Now < _end) return;

        _end = Host.Now + s_minute;
        _lines = 0;
        _said.Clear();
    }
}
