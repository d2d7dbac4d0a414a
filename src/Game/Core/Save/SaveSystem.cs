using System.Collections.Concurrent;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Storage;

namespace KorvelEngine;

/// <summary>Keeps saved games in files of the player's data folder, one for each name.</summary>
public static class SaveSystem
{
    public const string last_save_id = "last_save_farming";
    public const string extension = ".farming";

    private const string PreviousEnding = ".previous";

    private static readonly ObjectGraph s_format = new(
        "Quorrin", typeof(PlayerData), typeof(PlayerCharacterData), typeof(TimedBonusData), typeof(PlayerPetData), typeof(InventoryData),
        typeof(InventoryItemData), typeof(DroppedItemData), typeof(BuiltConstructionData), typeof(SowedPlantData),
        typeof(TrainedCharacterData), typeof(SpawnedData), typeof(SceneObjectData), typeof(RegrowthData), typeof(Vector3Data),
        typeof(QuaternionData));

    // Damaged files that could not be renamed yet, each with its damage.
    private static readonly Dictionary<string, string> s_damaged = Statics.Map<string, string>();

    // Files that could not be opened but may be intact: nothing is written over them.
    private static readonly List<string> s_unreadable = Statics.List<string>();

    private static readonly Lock s_disk = new();
    private static readonly ConcurrentQueue<Action> s_pending = new();
    private static string? s_notice;
    private static volatile string? s_failure;

    /// <summary>With a text for the player, who can do something about it.</summary>
    public static Signal<string> SaveFailed { get; } = new();

    /// <summary>What the player was told about the last save; null when it is on the disk.</summary>
    public static string? Failure => s_failure;

    static SaveSystem() => Statics.OnReset(static () =>
    {
        WritePending();
        SaveFailed.Clear();
        s_notice = null;
        s_failure = null;
    });

    /// <summary>A name is not blank and has neither a dot nor anything that the system forbids in file names.</summary>
    public static bool IsValidFilename(string? filename) =>
        !string.IsNullOrWhiteSpace(filename) && !filename.Contains('.') && filename.IndexOfAny(Path.GetInvalidFileNameChars()) < 0;

    /// <summary>Also one that is still being written.</summary>
    public static bool DoesFileExist(string filename)
    {
        WritePending();
        return IsValidFilename(filename) && File.Exists(PathOf(filename));
    }

    /// <summary>
    /// False when the name is no good or the file could not be written. The old file stays until the new one is complete.
    /// </summary>
    public static bool SaveFile(string filename, PlayerData data)
    {
        WritePending();
        return TryPrepareWrite(filename) && Write(PathOf(filename), data);
    }

    /// <summary>Copies the game now, and serialises and writes it on another thread. Every later save or load waits for it.</summary>
    public static bool SaveFileInBackground(string filename, PlayerData data)
    {
        if (!TryPrepareWrite(filename)) return false;

        var path = PathOf(filename);
        var snapshot = data.TakeSnapshot();
        Enqueue(() => Write(path, snapshot));
        return true;
    }

    /// <summary>Reads, changes and writes a save on another thread. A file that is missing or unreadable stays as it is.</summary>
    public static void ChangeFileInBackground(string filename, Action<PlayerData> change)
    {
        if (!IsValidFilename(filename) || IsUnreadable(filename)) return;

        var path = PathOf(filename);
        Enqueue(() =>
        {
            if (TryRead(path) is not { } saved) return;

            change(saved);
            Write(path, saved);
        });
    }

    /// <summary>
    /// Null when there is nothing to read. A damaged file is set aside, and the save before it takes its place; one that cannot be opened
    /// stays untouched. <see cref="TakeNotice"/> tells which of these happened.
    /// </summary>
    public static PlayerData? LoadFile(string filename)
    {
        WritePending();
        s_damaged.Remove(filename);
        s_unreadable.Remove(filename);
        if (!IsValidFilename(filename)) return null;

        var path = PathOf(filename);
        try
        {
            return File.Exists(path) ? Read(path) : TryRead(path + PreviousEnding);
        }
        catch (InvalidDataException damage)
        {
            Log.Info($"Error Loading Data {damage.Message}");
            return LoadPrevious(filename, damage.Message);
        }
        catch (Exception error) when (IsDiskError(error))
        {
            Log.Info($"Error Loading Data {error.Message}");
            s_unreadable.Add(filename);
            s_notice = Text("{0} can't be opened just now. It stays as it is, and nothing that you do is saved until it can be.", path);
            return null;
        }
    }

    /// <summary>The file is there, but could not be opened at the last try.</summary>
    public static bool IsUnreadable(string filename) => s_unreadable.Contains(filename);

    /// <summary>What the player has to know about the last load, once; null when it went well.</summary>
    public static string? TakeNotice() => Interlocked.Exchange(ref s_notice, null);

    public static void DeleteFile(string filename)
    {
        WritePending();
        if (!IsValidFilename(filename)) return;

        File.Delete(PathOf(filename) + PreviousEnding);
        File.Delete(PathOf(filename));
    }

    public static void SetLastSave(string filename)
    {
        if (IsValidFilename(filename)) Settings.Set(last_save_id, filename);
    }

    /// <summary>Empty before the first save.</summary>
    public static string GetLastSave() => Settings.GetText(last_save_id);

    /// <summary>The names of all saved games.</summary>
    public static List<string> GetAllSave() =>
        [.. Directory.GetFiles(App.DataFolder, "*" + extension).Select(path => Path.GetFileName(path).Split('.')[0]).Distinct()];

    internal static string PathOf(string filename) => Path.Combine(App.DataFolder, filename + extension);

    private static bool IsDiskError(Exception error) => error is IOException or UnauthorizedAccessException;

    private static string Text(string english, string path) => string.Format(Languages.Translate(english), path);

    private static PlayerData Read(string path)
    {
        var game = s_format.Read<PlayerData>(File.ReadAllBytes(path)) ?? throw new InvalidDataException("It holds no saved game.");
        game.FixData();
        return game;
    }

    private static PlayerData? TryRead(string path)
    {
        try
        {
            return File.Exists(path) ? Read(path) : null;
        }
        catch (Exception error) when (error is InvalidDataException || IsDiskError(error))
        {
            Log.Info($"Error Loading Data {error.Message}");
            return null;
        }
    }

    private static PlayerData? LoadPrevious(string filename, string damage)
    {
        var kept = PathOf(filename);
        try
        {
            kept = Files.SetAside(kept, damage);
        }
        catch (Exception error) when (IsDiskError(error))
        {
            s_damaged[filename] = damage;
            Log.Warning($"'{kept}' can be neither read nor renamed, so nothing is saved under this name for now: {error.Message}");
        }

        var previous = TryRead(PathOf(filename) + PreviousEnding);
        s_notice = previous != null
            ? Text("Your last save is damaged, so you go on from the one before. The damaged file is kept as {0}", kept)
            : Text("Your saved game is damaged, so a new one begins. The damaged file is kept as {0}", kept);
        return previous;
    }

    /// <summary>False when what lies under this name must not be overwritten.</summary>
    private static bool TryPrepareWrite(string filename)
    {
        if (!IsValidFilename(filename)) return false;
        if (IsUnreadable(filename))
        {
            TellFailure("Your game is not saved: the last save could not be opened. Go home to try again.");
            return false;
        }

        try
        {
            if (s_damaged.TryGetValue(filename, out var damage) && DoesFileExist(filename)) Files.SetAside(PathOf(filename), damage);
            s_damaged.Remove(filename);
            return true;
        }
        catch (Exception error) when (IsDiskError(error))
        {
            ReportSaveError(error);
            return false;
        }
    }

    private static void Enqueue(Action write)
    {
        s_pending.Enqueue(write);
        ShutdownTasks.Add(Task.Run(WritePending));
    }

    /// <summary>Returns when every save that was begun is on the disk.</summary>
    internal static void WritePending()
    {
        lock (s_disk)
            while (s_pending.TryDequeue(out var write)) write();
    }

    private static bool Write(string path, PlayerData data)
    {
        try
        {
            Files.Replace(path, stream => s_format.Write(stream, data), keepAs: path + PreviousEnding);
            s_failure = null;
            return true;
        }
        catch (Exception error) when (IsDiskError(error))
        {
            ReportSaveError(error);
            return false;
        }
    }

    private static void ReportSaveError(Exception error)
    {
        Log.Info($"Error Saving Data {error.Message}");
        if (Files.IsDiskFull(error)) TellFailure("Your game is not saved yet: the disk is full. Free some space and save again.");
        else if (Files.IsHeld(error)) TellFailure("Your game is not saved yet: another program has its file open. Save again in a moment.");
        else TellFailure($"Your game is not saved yet: {App.DataFolder} can't be written. Make it writable and save again.");
    }

    // Also from the thread that writes.
    private static void TellFailure(string text)
    {
        s_failure = text;
        MainThread.Run(() => SaveFailed.Raise(text));
    }
}
