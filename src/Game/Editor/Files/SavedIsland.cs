using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The player's island file: what the editor showed at the last save, the shared island or one of the player's own.</summary>
public class SavedIsland : Script
{
    public const string Ending = "island";

    private const int CopiesKept = 10;

    // Of the shared island, and of those that nobody else has. The names differ, so that neither kind pushes out the other.
    private const string SharedCopy = "earlier ", OwnCopy = "my island ";

    // The file holds the island that the scene shows, and what was in it before is copied.
    private bool _hasWritten;

    public static string Folder => System.IO.Path.Combine(App.DataFolder, "saves");
    public static string Path => System.IO.Path.Combine(Folder, $"islandmanager.{Ending}");

    /// <summary>
    /// The file may hold another island than the scene, so the first save of a visit, and of each loaded or imported island, keeps a copy.
    /// </summary>
    public async Task<bool> TryWrite(SaveData record)
    {
        var path = Path;
        var folder = Folder;
        var needsCopy = !_hasWritten;
        var time = Time.Local;
        _hasWritten = true;
        var isWritten = await Task.Run(() =>
        {
            var isWritten = SerializationManager.TryWrite(path, record, needsCopy ? NameCopy(path, time) : null);
            if (isWritten && needsCopy) DeleteOldCopies(folder);
            return isWritten;
        });
        if (!isWritten && needsCopy) _hasWritten = false;
        return isWritten;
    }

    /// <summary>Those of the player's own islands first, and of each kind the newest.</summary>
    public static IEnumerable<string> ListCopies(string folder) =>
        ListCopies(folder, OwnCopy).Concat(ListCopies(folder, SharedCopy));

    protected override void OnFirstFrame() => ControlManager.current.onResetEvent.Add(this, () => _hasWritten = false);

    private static IEnumerable<string> ListCopies(string folder, string prefix) =>
        Directory.Exists(folder) ? Directory.GetFiles(folder, $"{prefix}*.{Ending}").OrderDescending() : [];

    private static string? NameCopy(string path, DateTime time)
    {
        if (!File.Exists(path)) return null;

        var prefix = SerializationManager.Read(() => File.OpenRead(path)) is { isOwn: true } ? OwnCopy : SharedCopy;
        return System.IO.Path.Combine(System.IO.Path.GetDirectoryName(path)!, $"{prefix}{time:yyyy-MM-dd HH.mm.ss}.{Ending}");
    }

    // One that is locked, or open in another program, goes some other time.
    private static void DeleteOldCopies(string folder)
    {
        foreach (var old in ListCopies(folder, OwnCopy).Skip(CopiesKept).Concat(ListCopies(folder, SharedCopy).Skip(CopiesKept)))
        {
            try
            {
                File.Delete(old);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"'{old}' cannot be deleted: {error.Message}");
            }
        }
    }
}
