using Quorrin.Engine;
using Quorrin.Engine.Storage;

namespace Quorrin.ItemMaker;

/// <summary>
/// The item maker's files in the data folder, one record each. A load gives null without a file or for a record of another class. A damaged
/// file is set aside first; one that another program keeps locked stays, and is not written before it has been read. The lists of a loaded
/// record are never null and agree in length.
/// </summary>
public static class SaveModelSystem
{
    public const string ChoiceFolder = "/saveIndexModel";

    private const int MaxBytes = 512 << 20;
    private const string MarkerFile = "/CheckReloadFolder/filecheck";

    /// <summary>Files that are there but could not be read.</summary>
    private static readonly HashSet<string> s_unread = [];

    private static readonly ObjectGraph s_graph = new(
        "Quorrin", typeof(ModelDataSave), typeof(TextureDataSaveNew), typeof(TextureDataSave), typeof(MainTexsOfModelsDataNew),
        typeof(MainTexsOfModelsData), typeof(IndexTextureData), typeof(ModelsCreateData), typeof(CheckReloadData))
    {
        MaxBytes = MaxBytes,

        // Each byte of a PNG file counts as an entry.
        MaxEntries = MaxBytes,
    };

    static SaveModelSystem() => Statics.OnReset(s_unread.Clear);

    /// <summary>A file could not be written; the old one is still there.</summary>
    public static Signal WriteFailed { get; } = new();

    public static bool SaveIndexModel(ModelManager manager) => Write($"{ChoiceFolder}/filesave", new ModelDataSave(manager));

    /// <param name="folder">With its leading slash.</param>
    public static ModelDataSave? LoadIndexModel(string folder) => Read<ModelDataSave>($"{folder}/filesave");

    public static bool SaveTexturesOfModelEditNew(string material, List<byte[]> pngs, List<float> metallic, List<float> smoothness) =>
        Write(TextureFile(material), new TextureDataSaveNew { byteSave = pngs, metallicValues = metallic, smoothValues = smoothness });

    public static TextureDataSaveNew? LoadTexturesOfModelEditNew(string material)
    {
        if (Read<TextureDataSaveNew>(TextureFile(material)) is not { } record) return null;

        record.byteSave = WithoutNulls(record.byteSave);
        record.metallicValues = Fit(record.metallicValues, record.byteSave.Count);
        record.smoothValues = Fit(record.smoothValues, record.byteSave.Count);
        return record;
    }

    /// <summary>The material has textures in a file that could not be read so far.</summary>
    public static bool IsUnread(string material) => s_unread.Contains(TextureFile(material));

    public static TextureDataSave? LoadTexturesOfModelEdit(string material)
    {
        if (Read<TextureDataSave>(TextureFile(material)) is not { } record) return null;

        record.byteSave = [.. WithoutNulls(record.byteSave)];
        record.metallicValues = [.. Fit(record.metallicValues, record.byteSave.Length)];
        record.smoothValues = [.. Fit(record.smoothValues, record.byteSave.Length)];
        return record;
    }

    public static bool SaveMainTexturesOfModelsNew(string folder, MaterialManager manager) =>
        SaveMainTexturesOfModelsNew(folder, new MainTexsOfModelsDataNew(manager));

    public static bool SaveMainTexturesOfModelsNew(string folder, MainTexsOfModelsDataNew record) =>
        Write($"/{folder}/filesave", record);

    public static MainTexsOfModelsDataNew? LoadMainTexsOfModelsNew(string folder)
    {
        Log.Info($"{App.DataFolder}/{folder}");
        if (Read<MainTexsOfModelsDataNew>($"/{folder}/filesave") is not { } record) return null;

        record.bytesDataSave = WithoutNulls(record.bytesDataSave);
        record.metallicData = Fit(record.metallicData, record.bytesDataSave.Count);
        record.smoothData = Fit(record.smoothData, record.bytesDataSave.Count);
        return record;
    }

    public static MainTexsOfModelsData? LoadMainTexsOfModels(string folder)
    {
        var record = Read<MainTexsOfModelsData>($"/{folder}/filesave");
        if (record != null) record.bytesDataSave = [.. WithoutNulls(record.bytesDataSave)];
        return record;
    }

    public static bool SaveIndexModelCreateOfType(string folder, int[] indexes, bool isEquipSet) =>
        Write($"/{folder}/modelcreatetype", new ModelsCreateData(indexes, isEquipSet));

    public static ModelsCreateData? LoadIndexModelCreateOfType(string folder)
    {
        var record = Read<ModelsCreateData>($"/{folder}/modelcreatetype");
        if (record != null) record.indexModelTypeData ??= [];
        return record;
    }

    public static bool SaveIndexTextureOfModels(string folder, MaterialManager manager) =>
        Write($"/{folder}/filesave2", new IndexTextureData(manager));

    public static IndexTextureData? LoadIndexTextureOfModels(string folder)
    {
        var record = Read<IndexTextureData>($"/{folder}/filesave2");
        if (record != null) record.indexTextureOfModelData ??= [];
        return record;
    }

    public static bool SaveCheckReload(bool isReloaded) => Write(MarkerFile, new CheckReloadData { isReloaded = isReloaded });

    public static CheckReloadData? LoadCheckReload() => Read<CheckReloadData>(MarkerFile);

    /// <summary>A stored position, or 0 when the list has no such entry any more.</summary>
    public static int PositionWithin(int stored, int count) => stored >= 0 && stored < count ? stored : 0;

    private static string TextureFile(string material) => $"/TextureEdit/{material}/texturesave";

    private static List<byte[]> WithoutNulls(IEnumerable<byte[]?>? pngs) => [.. (pngs ?? []).Select(png => png ?? [])];

    /// <summary>Cut or filled up with 0 to this length, and each from 0 to 1.</summary>
    private static List<float> Fit(IEnumerable<float>? values, int count) =>
        [.. (values ?? []).Concat(Enumerable.Repeat(0f, count)).Take(count).Select(value => value > 0 ? MathF.Min(value, 1) : 0)];

    private static bool Write(string file, object record)
    {
        try
        {
            if (s_unread.Contains(file)) throw new IOException("it could not be read, and what it holds would be lost.");

            Files.Replace(App.DataFolder + file, stream => s_graph.Write(stream, record));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{App.DataFolder + file}' can't be written: {error.Message}");
            WriteFailed.Raise();
            return false;
        }
    }

    private static T? Read<T>(string file) where T : class
    {
        var path = App.DataFolder + file;
        s_unread.Remove(file);
        if (!File.Exists(path)) return null;

        try
        {
            using var stream = File.OpenRead(path);
            return s_graph.Read<T>(stream);
        }
        catch (InvalidDataException error)
        {
            SetAside(file, error.Message);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            s_unread.Add(file);
            Log.Error($"'{path}' can't be read now: {error.Message}");
        }

        return null;
    }

    private static void SetAside(string file, string reason)
    {
        try
        {
            Files.SetAside(App.DataFolder + file, reason);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            s_unread.Add(file);
            Log.Error($"'{App.DataFolder + file}' can neither be read nor set aside: {error.Message}");
        }
    }
}
