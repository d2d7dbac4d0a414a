using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>A file that the player has picked. Without bytes it could not be read.</summary>
internal sealed record FileChoice(string Path, byte[]? Bytes)
{
    /// <summary>Null when the player picks none.</summary>
    public static async Task<FileChoice?> Pick(FileFilter filter)
    {
        if (FileDialogs.IsOpen) return null;

        var answer = new TaskCompletionSource<FileChoice?>();
        FileDialogs.Opened.Add(OnOpened);
        FileDialogs.Open("Open File", SavedIsland.Folder, "", filter);
        return await answer.Task;

        void OnOpened(bool isRead, string path)
        {
            FileDialogs.Opened.Remove(OnOpened);
            answer.TrySetResult(path == "" ? null : new(path, isRead ? FileDialogs.OpenedBytes : null));
        }
    }
}
