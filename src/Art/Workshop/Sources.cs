using System.Security.Cryptography;
using System.Text;

namespace Quorrin.Art.Workshop;

/// <summary>
/// Knows which code a family is made from: its own folder, the kit and the file writers. The build leaves a list of
/// source files with their hashes in the program.
/// </summary>
internal sealed class Sources
{
    private static readonly string[] s_shared = ["Kit", "Files", "Workshop", ".."];

    private readonly ILookup<string, string> _linesByFolder = Read().ToLookup(line => line.Split('/', '\\')[0]);
    private readonly Dictionary<string, string> _keys = [];

    private static IEnumerable<string> Read()
    {
        using var list = new StreamReader(typeof(Sources).Assembly.GetManifestResourceStream("sources.txt")!);
        return list.ReadToEnd().Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
    }

    /// <summary>Changes whenever the code behind a family changes.</summary>
    public string KeyOf(Family family)
    {
        // "Quorrin.Art.People" stands in the folder "People".
        var folder = family.GetType().Namespace!.Split('.')[2];
        if (_keys.TryGetValue(folder, out var key)) return key;

        var lines = s_shared.Append(folder).SelectMany(name => _linesByFolder[name]).Order(StringComparer.Ordinal);
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', lines)));
        return _keys[folder] = Convert.ToHexString(hash)[..16];
    }
}
