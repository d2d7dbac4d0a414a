using System.Globalization;

namespace Quorrin.Servers.Master;

/// <summary>A line of one of the island's files, which knows where it stands when something is wrong with it.</summary>
internal sealed record IslandLine(string Path, int LineNumber, string Text)
{
    private const string Remark = "//";

    public string[] Words { get; } = Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Without remarks and empty lines.</summary>
    public static List<IslandLine> ReadAll(string path) =>
        [.. File.ReadLines(path).Select((text, i) => new IslandLine(path, i + 1, text.Split(Remark)[0]))
            .Where(line => line.Words.Length > 0)];

    public float Number(int word) =>
        word < Words.Length && float.TryParse(Words[word], CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : throw Mistake($"word {word + 1} must be a number, like 12 or 40.25");

    /// <summary>In the form in which the build shows its errors, so that a click leads to the line.</summary>
    public StartRefusedException Mistake(string what) => new($"{Path}({LineNumber}): error CONTENT: {what}");
}
