using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

// What can be laid and placed on the grid.
public partial class MakeGrid
{
    private static readonly string[] s_blockModels =
    [
        "ground_block", "water_pond", "water_end", "water_corner", "water_straight", "water_side", "water_open", "water_curve",
        "ground_curve", "border_water", "border_path", "border_water_side", "ground_flat",
    ];

    public Catalogues catalogues = Catalogues.Get();
    public Template fencePrefab = PlacedTemplates.Fence;
    public Template[] pathPrefabs = CellTemplates.PathPieces;

    /// <summary>Laid over imported water until it is filled. Only the editor has one.</summary>
    public Material? fakewaterMat;

    /// <summary>Laid over cells to mark them. Only the editor has some.</summary>
    public Material[] stencilMat = [];

    public string bundleFolderName = "AssetBundles";

    private Bundle? _prefabBundle;
    private bool _isBundleOpened;

    /// <summary>Kinds without a catalogue of objects get the natural features.</summary>
    public ObjectEntry[] GetObjectEntries(State st) => catalogues.Of(st);

    public void SetNaturalFeats(ObjectEntry[] entries) => catalogues.NaturalFeature = entries;
    public Template GetNaturalFeatPrefab(int i) => catalogues.NaturalFeature[i].prefab;
    public Template GetFencePrefab() => fencePrefab;
    public FenceEntry GetSingleFenceEntries(int subState) => catalogues.Fence[subState];
    public PathMaterial[] GetPathMat() => catalogues.Path;
    public Template GetPathPrefab(int i) => pathPrefabs[i];
    /// <summary>0 is the sheet of water, 1 the ribbons that slide down on it.</summary>
    public Mesh? GetWaterfall(int i) => CatalogueEntry.FirstPartOf(Waters.FallModels[i])?.Mesh;

    public Material? GetWaterfallMat() => CatalogueEntry.FirstPartOf(Waters.FallModels[0])?.Material;

    /// <summary>A <see cref="Block"/> on its own, for menus and previews.</summary>
    public Model? GetCube(int i) => GameModels.Get(s_blockModels[i]);

    /// <summary>Opens the bundle in which an installation may keep further models; only the first call does.</summary>
    public void OpenPrefabBundle()
    {
        if (_isBundleOpened) return;

        _isBundleOpened = true;
        try
        {
            _prefabBundle = Bundle.Open(Path.Combine(AppContext.BaseDirectory, bundleFolderName, "prefab"));
            Log.Info("load prefabBundle success");
        }
        catch (Exception error) when (error is IOException or InvalidDataException)
        {
            Log.Info("load prefabBundle failed");
        }
    }

    /// <summary>That bundle's model of a catalogue entry; null and logged when it has none.</summary>
    public Model? GetFromPrefabBundle(State st, int i)
    {
        var name = GetObjectEntries(st)[i].name;
        var model = _prefabBundle?.Load<Model>($"{name}.glb");
        if (model == null) Log.Error($"{name} not contain on bundle");
        return model;
    }
}
