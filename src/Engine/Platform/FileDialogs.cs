namespace Quorrin.Engine;

/// <summary>What a file dialog offers: <c>new FileFilter("Image Files", "png", "jpg")</c>.</summary>
public sealed record FileFilter(string Name, params string[] Endings);

/// <summary>A dialog that waits for its answer.</summary>
public sealed class FileRequest(bool isSaving, string title, string folder, string name, FileFilter filter, Action<string?> answer)
{
    private Action<string?>? _answer = answer;

    public bool IsSaving { get; } = isSaving;
    public string Title { get; } = title;
    public string Folder { get; } = folder;
    public string Name { get; } = name;
    public FileFilter Filter { get; } = filter;

    /// <summary>With the chosen path, or null for a cancel; from any thread. Only the first answer counts.</summary>
    public void Answer(string? path)
    {
        var answer = Interlocked.Exchange(ref _answer, null);
        if (answer != null) MainThread.Run(() => answer(path));
    }
}

/// <summary>
/// Lets the player choose a file to open or a place to save. One dialog at a time; while it is open the game gets no input.
/// </summary>
public static class FileDialogs
{
    /// <summary>Larger files are not opened.</summary>
    public const int MaxBytes = 64 << 20;

    /// <summary>A dialog waits for its answer.</summary>
    public static bool IsOpen { get; private set; }

    /// <summary>
    /// Once for each open dialog; the file's content is in <see cref="OpenedBytes"/>. False without a path is a cancel, false with one a
    /// file that could not be read.
    /// </summary>
    public static Signal<bool, string> Opened { get; } = new();

    /// <summary>Once for each save dialog. False without a path is a cancel, false with one a write that failed.</summary>
    public static Signal<bool, string> Saved { get; } = new();

    /// <summary>The file that was chosen last; null after a cancel.</summary>
    public static byte[]? OpenedBytes { get; private set; }

    /// <summary>What the next save dialog writes.</summary>
    public static byte[] BytesToSave { get; set; } = [];

    /// <summary>Shows our own list of files where the system has no dialogs. Tests answer here by code.</summary>
    public static Action<FileRequest>? Fallback { get; set; }

    /// <summary>Set to use the fallback even where the system has dialogs.</summary>
    public static bool PrefersFallback { get; set; }

    static FileDialogs() => Statics.OnReset(() =>
    {
        Opened.Clear();
        Saved.Clear();
        OpenedBytes = null;
        BytesToSave = [];
        Fallback = null;
        PrefersFallback = false;
        IsOpen = false;
    });

    /// <summary>Returns at once.</summary>
    public static void Open(string title, string folder, string name, FileFilter filter) =>
        Show(new FileRequest(false, title, folder, name, filter, FinishOpening));

    /// <summary>Returns at once; <see cref="BytesToSave"/> comes first.</summary>
    public static void Save(string title, string folder, string name, FileFilter filter)
    {
        var bytes = BytesToSave;
        Show(new FileRequest(true, title, folder, name, filter, path => FinishSaving(path, bytes)));
    }

    /// <summary>The system has no dialogs after all.</summary>
    internal static void ShowFallback(FileRequest request, string problem) => MainThread.Run(() =>
    {
        if (Fallback != null)
        {
            InputFeed.IsBlocked = false;
            Fallback(request);
            return;
        }

        Log.Warning($"The system shows no file dialog: {problem}");
        request.Answer(null);
    });

    private static void Show(FileRequest request)
    {
        if (IsOpen)
        {
            Log.Warning($"'{request.Title}' has to wait: another file dialog is open.");
            return;
        }

        IsOpen = true;
        if (PrefersFallback || !Window.IsOpen)
        {
            ShowFallback(request, "there is no window");
            return;
        }

        InputFeed.IsBlocked = true;
        SystemFileDialog.Show(request);
    }

    private static void FinishOpening(string? path)
    {
        Close();
        OpenedBytes = path == null ? null : TryRead(path);
        Opened.Raise(OpenedBytes != null, path ?? "");
    }

    private static void FinishSaving(string? path, byte[] bytes)
    {
        Close();
        Saved.Raise(path != null && TryWrite(path, bytes), path ?? "");
    }

    private static void Close()
    {
        IsOpen = false;
        InputFeed.IsBlocked = false;
    }

    private static byte[]? TryRead(string path)
    {
        try
        {
            if (new FileInfo(path).Length <= MaxBytes) return File.ReadAllBytes(path);

            Log.Warning($"'{path}' is larger than {MaxBytes >> 20} MB.");
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{path}' can't be read: {error.Message}");
            return null;
        }
    }

    private static bool TryWrite(string path, byte[] bytes)
    {
        try
        {
            Files.Replace(path, bytes);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{path}' can't be written: {error.Message}");
            return false;
        }
    }
}
