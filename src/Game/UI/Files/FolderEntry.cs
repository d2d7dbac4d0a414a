using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A row of the <see cref="FileList"/>.</summary>
public readonly record struct FolderEntry(string Name, bool IsFolder)
{
    /// <summary>Folders first, then the files that pass the filter; nothing hidden. Null when the folder can't be read.</summary>
    public static List<FolderEntry>? ReadAll(string folder, FileFilter filter)
    {
        try
        {
            return
            [
                .. new DirectoryInfo(folder).EnumerateFileSystemInfos("*", new EnumerationOptions { IgnoreInaccessible = false })
                    .Where(found => found is DirectoryInfo || Passes(found.Name, filter))
                    .Select(found => new FolderEntry(found.Name, found is DirectoryInfo))
                    .OrderBy(entry => !entry.IsFolder)
                    .ThenBy(entry => entry.Name, StringComparer.OrdinalIgnoreCase),
            ];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static bool Passes(string name, FileFilter filter) =>
        filter.Endings.Length == 0
        || Array.Exists(filter.Endings, ending => ending == "*" || name.EndsWith($".{ending}", StringComparison.OrdinalIgnoreCase));
}
