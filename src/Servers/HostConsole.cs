using Corvane.Netcode.Messages;
using Quorrin.Maths;

namespace Quorrin.Servers;

/// <summary>
/// What a server tells whoever runs it, in the place where that person looks for codes. Whatever players and strangers send, it can neither
/// begin a line of its own nor fill the console.
/// </summary>
/// <param name="writer">Tests read there. Otherwise it is the program's own console.</param>
internal sealed class HostConsole(TextWriter? writer = null)
{
    // An error may quote what was sent.
    private const int LongestErrorOfOthers = 400;

    private readonly LineLimit _errorsOfOthers = new();
    private readonly LineLimit _warnings = new();

    public void WriteLine(string text) => (writer ?? Console.Out).WriteLine(PlainText.OneLine(text));

    public void WriteError(string text, Exception? error = null)
    {
        var reason = error == null ? "" : $": {PlainText.Describe(error)}";
        (writer ?? Console.Error).WriteLine(PlainText.OneLine(text) + reason);
    }

    /// <summary>For what whoever hosts can mend. No error of others keeps it back, and nothing is said twice in a minute.</summary>
    public void WriteWarning(string text)
    {
        if (_warnings.TryTake(text)) WriteError(text);
    }

    /// <summary>For what others can cause, and as often as they like: one line for each.</summary>
    public void WriteErrorOfOthers(string text, Exception? error = null)
    {
        if (!_errorsOfOthers.TryTake()) return;

        var line = error == null ? text : $"{text}: {Summarize(error.GetBaseException())}";
        WriteError(line.Length > LongestErrorOfOthers ? line[..LongestErrorOfOthers] : line);
    }

    /// <summary>With the first of our own methods that it came through.</summary>
    private static string Summarize(Exception error)
    {
        var place = error.StackTrace?.Split('\n').FirstOrDefault(line => line.Contains(nameof(Quorrin)))?.Split('(')[0].Trim();
        return $"{error.GetType().Name} {place}: {error.Message}";
    }
}
