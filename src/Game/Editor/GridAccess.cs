using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>The part of the grid's interface that the game's own code does not call.</summary>
public static class GridAccess
{
    private static readonly string[] s_blockModels =
    [
        "ground_block", "water_pond", "water_end", "water_corner", "water_straight", "water_side", "water_open", "water_curve",
        "ground_curve", "border_water", "border_path", "border_water_side", "ground_flat",
    ];

    extension(MakeGrid grid)
    {
        public int GetRows() => grid.rows;
        public int GetColumns() => grid.columns;
        public int GetWidth() => grid.rows;
        public int GetHeight() => grid.columns;

        public int GetCurrentMinX() => grid.AwakeChunks.MinX;
        public int GetCurrentMaxX() => grid.AwakeChunks.MaxX;
        public int GetCurrentMinY() => grid.AwakeChunks.MinY;
        public int GetCurrentMaxY() => grid.AwakeChunks.MaxY;

        public void EnableAllChunk() => grid.SwitchAll(isAwake: true);
        public void DisableAllChunk() => grid.SwitchAll(isAwake: false);

        public bool[,] cubeHolderLoaded => grid.Streamer.IsShaped;

        /// <summary>Asks for the cells of these chunks, unless all of them are here.</summary>
        public void ApplyLoadData(int minX, int maxX, int minY, int maxY) => grid.Streamer.Request(new(minX, maxX, minY, maxY));

        public void SetNaturalFeats(ObjectEntry[] entries) => grid.catalogues.NaturalFeature = entries;
        public Template GetNaturalFeatPrefab(int i) => grid.catalogues.NaturalFeature[i].prefab;
        public Template GetFencePrefab() => grid.fencePrefab;
        public Template GetPathPrefab(int i) => CellTemplates.PathPieces[i];

        /// <summary>0 is the sheet of water, 1 the ribbons that slide down on it.</summary>
        public Mesh? GetWaterfall(int i) => CatalogueEntry.FirstPartOf(Waters.FallModels[i])?.Mesh;

        public Material? GetWaterfallMat() => CatalogueEntry.FirstPartOf(Waters.FallModels[0])?.Material;

        /// <summary>A <see cref="Block"/> on its own, for menus and previews.</summary>
        public Model? GetCube(int i) => GameModels.Get(s_blockModels[i]);

        /// <inheritdoc cref="PrefabBundle.Open"/>
        public void OpenPrefabBundle() => PrefabBundle.Of(grid).Open();

        /// <summary>That bundle's model of a catalogue entry; null and logged when it has none.</summary>
        public Model? GetFromPrefabBundle(State st, int i) => PrefabBundle.Of(grid).Load(grid.GetObjectEntries(st)[i].name);
    }
}

/// <summary>Further models that an installation may keep.</summary>
public sealed class PrefabBundle : Script
{
    public string bundleFolderName = "AssetBundles";

    private Bundle? _bundle;
    private bool _isOpened;

    public static PrefabBundle Of(MakeGrid grid) =>
        grid.Get<PrefabBundle>().IsAlive(out var bundle) ? bundle : grid.Object.Add<PrefabBundle>();

    protected override void OnDestroy() => _bundle?.Dispose();

    /// <summary>Only the first call does it.</summary>
    public void Open()
    {
        if (_isOpened) return;

        _isOpened = true;
        try
        {
            _bundle = Bundle.Open(Path.Combine(AppContext.BaseDirectory, bundleFolderName, "prefab"));
            Log.Info("load prefabBundle success");
        }
        catch (Exception error) when (error is IOException or InvalidDataException)
        {
            Log.Info("load prefabBundle failed");
        }
    }

    /// <summary>Null and logged when the bundle has none.</summary>
    public Model? Load(string name)
    {
        var model = _bundle?.Load<Model>($"{name}.glb");
        if (model == null) Log.Error($"{name} not contain on bundle");
        return model;
    }
}
