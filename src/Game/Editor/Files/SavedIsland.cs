using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The player's island file: what the editor showed at the last save, the shared island or one of the player's own.</summary>
public class SavedIsland : Script
{
    public const string Ending = "island";

    private const string CopyPrefix = "earlier ";
    private const int CopiesKept = 10;

    private bool _hasWritten;

    public static string Folder => System.IO.Path.Combine(App.DataFolder, "saves");
    public static string Path => System.IO.Path.Combine(Folder, $"islandmanager.{Ending}");

    /// <summary>
    /// The file may hold an imported island, which the first save of the next visit replaces by the shared one: that one keeps a copy.
    /// </summary>
    public async Task<bool> TryWrite(SaveData record)
    {
        var path = Path;
        var folder = Folder;
        var copy = _hasWritten ? null : System.IO.Path.Combine(folder, $"{CopyPrefix}{Time.Local:yyyy-MM-dd HH.mm.ss}.{Ending}");
        var isWritten = await Task.Run(() => SerializationManager.TryWrite(path, record, copy));
        if (!isWritten) return false;

        _hasWritten = true;
        if (copy != null) await Task.Run(() => DeleteOldCopies(folder));
        return true;
    }

    /// <summary>The newest first.</summary>
    public static IEnumerable<string> ListCopies(string folder) =>
        Directory.Exists(folder) ? Directory.GetFiles(folder, $"{CopyPrefix}*.{Ending}").OrderDescending() : [];

    // One that is locked, or open in another program, goes some other time.
    private static void DeleteOldCopies(string folder)
    {
        foreach (var old in ListCopies(folder).Skip(CopiesKept))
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
