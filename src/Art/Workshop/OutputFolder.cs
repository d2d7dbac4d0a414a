namespace Quorrin.Art.Workshop;

/// <summary>The folder of finished works. A list in it tells which code each one was made from.</summary>
internal sealed class OutputFolder
{
    private const string ListName = "made.txt";

    private readonly string _folder;
    private readonly Dictionary<string, string> _made = [];

    public OutputFolder(string folder)
    {
        _folder = folder;
        Directory.CreateDirectory(folder);
        var list = Path.Combine(folder, ListName);
        if (!File.Exists(list)) return;

        foreach (var line in File.ReadLines(list))
            if (line.Split(' ') is [var path, var key]) _made[path] = key;
    }

    public bool IsCurrent(string path, string key) => _made.GetValueOrDefault(path) == key && File.Exists(Path.Combine(_folder, path));

    /// <summary>Puts a finished file into its place. May be called from several threads.</summary>
    public void Put(string path, string key, byte[] bytes)
    {
        var file = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file + ".new", bytes);
        File.Move(file + ".new", file, true);
        lock (_made) _made[path] = key;
    }

    /// <summary>Removes works that nobody makes any more, and writes the list.</summary>
    public void Close(IEnumerable<string> paths)
    {
        foreach (var path in _made.Keys.Except(paths).ToList())
        {
            File.Delete(Path.Combine(_folder, path));
            _made.Remove(path);
        }

        File.WriteAllLines(Path.Combine(_folder, ListName), _made.OrderBy(m => m.Key, StringComparer.Ordinal)
            .Select(m => $"{m.Key} {m.Value}"));
    }
}
