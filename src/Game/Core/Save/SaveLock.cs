using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Keeps a saved game for one running game at a time, by holding a file open beside it. The system closes that file with the process,
/// however the process ends.
/// </summary>
internal static class SaveLock
{
    private static FileStream? s_file;
    private static string s_filename = "";

    static SaveLock() => Statics.OnReset(Release);

    /// <summary>Gives up the one that was held before. False while another game holds this one.</summary>
    public static bool TryTake(string filename)
    {
        if (s_filename == filename) return true;

        Release();
        var path = SaveSystem.PathOf(filename) + ".lock";
        try
        {
            s_file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (File.Exists(path))
        {
            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Nothing can be saved in such a folder, and the player is told with the first save.
            Log.Warning($"'{path}' can't be made, so another window could open the same saved game: {error.Message}");
        }

        s_filename = filename;
        return true;
    }

    public static void Release()
    {
        SaveSystem.WritePending();
        s_file?.Dispose();
        s_file = null;
        s_filename = "";
    }
}
