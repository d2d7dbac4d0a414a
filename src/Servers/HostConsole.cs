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
    private readonly LineLimit _othersLines = new();

    public void WriteLine(string text) => (writer ?? Console.Out).WriteLine(PlainText.OneLine(text));

    public void WriteError(string text, Exception? error = null)
    {
        var reason = error == null ? "" : $": {PlainText.Describe(error)}";
        (writer ?? Console.Error).WriteLine(PlainText.OneLine(text) + reason);
    }

    /// <summary>For what others can cause, and as often as they like.</summary>
    public void WriteErrorOfOthers(string text, Exception? error = null)
    {
        if (_othersLines.TryTake()) WriteError(text, error);
    }
}
