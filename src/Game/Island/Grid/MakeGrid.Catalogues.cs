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
    public ObjectEntry[] naturalFeatEntries = Catalogues.Get().NaturalFeature;
    public BuildingEntry[] buildingEntries = Catalogues.Get().Building;
    public SlopeBridgeEntry[] slopeBridgeEntries = Catalogues.Get().BridgeIncline;
    public ObjectEntry[] vehicleEntries = Catalogues.Get().Vehicle;
    public ObjectEntry[] propEntries = Catalogues.Get().Prop;
    public ObjectEntry[] decalEntries = Catalogues.Get().Decal;
    public ObjectEntry[] interiorEntries = Catalogues.Get().Interior;
    public TableEntry[] tableEntries = Catalogues.Get().Table;
    public ObjectEntry[] desktopItemEntries = Catalogues.Get().DesktopItem;
    public ObjectEntry[] chairEntries = Catalogues.Get().Chair;
    public ObjectEntry[] wardrobeEntries = Catalogues.Get().Wardrobe;
    public ObjectEntry[] bedEntries = Catalogues.Get().Bed;
    public ObjectEntry[] wallDecorationEntries = Catalogues.Get().WallDecoration;
    public FloorDecorationEntry[] floorDecorationEntries = Catalogues.Get().FloorDecoration;
    public WallEntry[] wallEntries = Catalogues.Get().Wall;
    public FenceEntry[] fenceEntries = Catalogues.Get().Fence;
    public FlooringEntry[] flooringEntries = Catalogues.Get().Flooring;
    public PathMaterial[] pathMaterialArray = Catalogues.Get().Path;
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
    public ObjectEntry[] GetObjectEntries(State st) => st switch
    {
        State.Building => buildingEntries,
        State.BridgeIncline => slopeBridgeEntries,
        State.Vehicle => vehicleEntries,
        State.Prop => propEntries,
        State.Decal => decalEntries,
        State.Interior => interiorEntries,
        State.Table => tableEntries,
        State.DesktopItem => desktopItemEntries,
        State.Chair => chairEntries,
        State.Wardrobe => wardrobeEntries,
        State.Bed => bedEntries,
        State.WallDecoration => wallDecorationEntries,
        State.FloorDecoration => floorDecorationEntries,
        State.Wall => wallEntries,
        _ => naturalFeatEntries,
    };

    public void SetNaturalFeats(ObjectEntry[] entries) => naturalFeatEntries = entries;
    public Template GetNaturalFeatPrefab(int i) => naturalFeatEntries[i].prefab;
    public Template GetFencePrefab() => fencePrefab;
    public FenceEntry[] GetFenceEntries() => fenceEntries;
    public FenceEntry GetSingleFenceEntries(int subState) => fenceEntries[subState];
    public SlopeBridgeEntry[] GetSlopeBridgeEntries() => slopeBridgeEntries;
    public PathMaterial[] GetPathMat() => pathMaterialArray;
    public FlooringEntry[] GetFlooringEntry() => flooringEntries;
    public Template GetPathPrefab(int i) => pathPrefabs[i];
    public Material GetGroundMat(bool issand = false) => issand ? GetSandMat() : ground.Material;
    public Material? GetFakeWaterMat() => fakewaterMat;
    public Material GetStencilMat(int i) => stencilMat[i];

    /// <summary>Sand shares the mesh of its chunk with the lawn, and has its colours in the vertices.</summary>
    public Material GetSandMat() => ground.Material;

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
