using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The player's island file. Only it keeps the rooms of houses, so they are read from it when the editor opens.</summary>
public class IslandFile : Script
{
    public const string Ending = "island";

    private const string CopyPrefix = "earlier ";
    private const int CopiesKept = 10;

    private List<BuildingData> _buildings = [];
    private bool _hasWritten;

    public static string Folder => System.IO.Path.Combine(App.DataFolder, "saves");
    public static string Path => System.IO.Path.Combine(Folder, $"islandmanager.{Ending}");

    public bool HasReadRooms { get; private set; }

    /// <summary>The last write did not work.</summary>
    public bool HasFailed { get; private set; }

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        var path = Path;
        _buildings = (await Task.Run(() => File.Exists(path) ? SerializationManager.Read(() => File.OpenRead(path)) : null))?.buildingdata
            ?? [];
        HasReadRooms = true;
    });

    /// <summary>What the file knows of a house that came from the master server.</summary>
    public BuildingData? FindBuilding(MapObjectControl building) =>
        _buildings.Find(stored => stored.subState == building.SubState && stored.ToSaved(State.Building).Place == building.Place);

    public async Task<bool> TryWrite(SaveData record)
    {
        var path = Path;
        var copy = _hasWritten ? null : $"{CopyPrefix}{Time.Local:yyyy-MM-dd HH.mm.ss}.{Ending}";
        try
        {
            await Task.Run(() =>
            {
                Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
                if (copy != null && File.Exists(path)) KeepCopy(path, copy);
                Files.Replace(path, SerializationManager.ObjectToByteArray(record)!);
            });
            _buildings = record.buildingdata ?? [];
            _hasWritten = true;
            HasFailed = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The island file cannot be written: {error.Message}");
            HasFailed = true;
        }
        return !HasFailed;
    }

    /// <summary>The file may hold an imported island, which the first save of the next visit would replace by the shared one.</summary>
    private static void KeepCopy(string path, string name)
    {
        var folder = System.IO.Path.GetDirectoryName(path)!;
        File.Copy(path, System.IO.Path.Combine(folder, name), overwrite: true);
        foreach (var old in Directory.GetFiles(folder, $"{CopyPrefix}*.{Ending}").OrderDescending().Skip(CopiesKept)) File.Delete(old);
    }
}
