using Quorrin.Engine;
using Quorrin.Engine.Storage;

namespace KorvelEngine;

/// <summary>Keeps saved games in files of the player's data folder, one for each name.</summary>
public static class SaveSystem
{
    public const string last_save_id = "last_save_farming";
    public const string extension = ".farming";

    private const int DiskFull = 28;

    private static readonly ObjectGraph s_format = new(
        "Quorrin", typeof(PlayerData), typeof(PlayerCharacterData), typeof(TimedBonusData), typeof(PlayerPetData), typeof(InventoryData),
        typeof(InventoryItemData), typeof(DroppedItemData), typeof(BuiltConstructionData), typeof(SowedPlantData),
        typeof(TrainedCharacterData), typeof(SpawnedData), typeof(SceneObjectData), typeof(RegrowthData), typeof(Vector3Data),
        typeof(QuaternionData));

    // Unreadable files that could not be moved away yet, each with its trouble.
    private static readonly Dictionary<string, string> s_inTheWay = Statics.Map<string, string>();

    /// <summary>With a text for the player, who can do something about it.</summary>
    public static Signal<string> SaveFailed { get; } = new();

    static SaveSystem() => Statics.OnReset(SaveFailed.Clear);

    /// <summary>A name is not blank and has neither a dot nor anything that the system forbids in file names.</summary>
    public static bool IsValidFilename(string? filename) =>
        !string.IsNullOrWhiteSpace(filename) && !filename.Contains('.') && filename.IndexOfAny(Path.GetInvalidFileNameChars()) < 0;

    public static bool DoesFileExist(string filename) => IsValidFilename(filename) && File.Exists(PathOf(filename));

    /// <summary>
    /// False when the name is no good or the file could not be written. The old file stays until the new one is complete.
    /// </summary>
    public static bool SaveFile(string filename, PlayerData data)
    {
        if (!IsValidFilename(filename)) return false;

        try
        {
            SetAsideUnreadable(filename);
            Files.Replace(PathOf(filename), stream => s_format.Write(stream, data));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Info($"Error Saving Data {error.Message}");
            SaveFailed.Raise((error.HResult & 0xFFFF) == DiskFull
                ? "Your game is not saved yet: the disk is full. Free some space and save again."
                : $"Your game is not saved yet: {App.DataFolder} can't be written. Make it writable and save again.");
            return false;
        }
    }

    /// <summary>
    /// Null when there is nothing to read. A file that cannot be read is set aside, so that a new game does not overwrite it.
    /// </summary>
    public static PlayerData? LoadFile(string filename)
    {
        if (!DoesFileExist(filename)) return null;

        s_inTheWay.Remove(filename);
        try
        {
            return s_format.Read<PlayerData>(File.ReadAllBytes(PathOf(filename)))
                ?? throw new InvalidDataException("It holds no saved game.");
        }
        catch (Exception error) when (error is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Log.Info($"Error Loading Data {error.Message}");
            s_inTheWay[filename] = error.Message;
        }

        try
        {
            SetAsideUnreadable(filename);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning(
                $"'{PathOf(filename)}' can be neither read nor renamed, so nothing is saved under this name for now: {error.Message}");
        }

        return null;
    }

    private static void SetAsideUnreadable(string filename)
    {
        if (s_inTheWay.TryGetValue(filename, out var trouble) && DoesFileExist(filename)) Files.SetAside(PathOf(filename), trouble);
        s_inTheWay.Remove(filename);
    }

    public static void DeleteFile(string filename)
    {
        if (DoesFileExist(filename)) File.Delete(PathOf(filename));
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

    private static string PathOf(string filename) => Path.Combine(App.DataFolder, filename + extension);
}
