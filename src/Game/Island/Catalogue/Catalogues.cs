using System.Text.Json;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>
/// Everything that can be laid or placed on the island, as content/catalogues.json lists it by kind. Records name an entry by its place
/// in its list, so new ones go to the end.
/// </summary>
public sealed class Catalogues
{
    public PathMaterial[] Path = [];
    public FenceEntry[] Fence = [];
    public FlooringEntry[] Flooring = [];
    public BuildingEntry[] Building = [];
    public SlopeBridgeEntry[] BridgeIncline = [];
    public FloorDecorationEntry[] FloorDecoration = [];
    public TableEntry[] Table = [];
    public WallEntry[] Wall = [];
    public ObjectEntry[] NaturalFeature = [], Vehicle = [], Prop = [], Decal = [], DesktopItem = [];
    public ObjectEntry[] Interior = [], Chair = [], Wardrobe = [], Bed = [], WallDecoration = [];

    private static readonly Lazy<Catalogues> s_ofThisGame =
        new(() => Read(System.IO.Path.Combine(AppContext.BaseDirectory, "content", "catalogues.json")));

    private static readonly State[] s_objectKinds =
        [.. Enum.GetValues<State>().Where(kind => kind >= State.Building && kind is not (State.Fence or State.Ruler or State.Flooring))];

    public static Catalogues Get() => s_ofThisGame.Value;

    /// <summary>The place of sand among the paths.</summary>
    public int SandPath => Array.FindIndex(Path, path => path.cover == GroundCover.Sand);

    /// <summary>A cell can be like this.</summary>
    public bool IsCell(State state, int pathType, int height) => height is >= 0 and <= CubeInfoHolder.HighestLevel
        && (state is State.Ground or State.Water || state == State.Path && pathType >= 0 && pathType < Path.Length);

    /// <summary>What a tool offers; nothing for water, cliffs and the ruler.</summary>
    public CatalogueEntry[] ChoicesOf(State tool) => tool switch
    {
        State.Path => Path,
        State.Fence => Fence,
        State.Flooring => Flooring,
        _ => s_objectKinds.Contains(tool) ? Of(tool) : [],
    };

    /// <summary>Kinds without a list of objects get the natural features.</summary>
    public ObjectEntry[] Of(State kind) => kind switch
    {
        State.Building => Building,
        State.BridgeIncline => BridgeIncline,
        State.Vehicle => Vehicle,
        State.Prop => Prop,
        State.Interior => Interior,
        State.Table => Table,
        State.DesktopItem => DesktopItem,
        State.Decal => Decal,
        State.Chair => Chair,
        State.Wardrobe => Wardrobe,
        State.Bed => Bed,
        State.FloorDecoration => FloorDecoration,
        State.WallDecoration => WallDecoration,
        State.Wall => Wall,
        _ => NaturalFeature,
    };

    public IEnumerable<(State Kind, ObjectEntry Entry)> ListObjects() =>
        s_objectKinds.SelectMany(kind => Of(kind).Select(entry => (kind, entry)));

    /// <summary>Of what stands outside. Most templates are named like their model, too.</summary>
    public IEnumerable<string> ListModels() => ListObjects().Where(listed => listed.Kind <= State.Decal)
        .SelectMany(listed => new[] { listed.Entry.ModelName, listed.Entry.template })
        .Concat(Fence.SelectMany(fence => Enum.GetValues<FencePiece>().Select(fence.GetModelName))).Distinct().Where(GameModels.Has);

    private static Catalogues Read(string path)
    {
        var catalogues = Json.Read<Catalogues>(File.ReadAllBytes(path)) ?? throw new JsonException($"{path} is empty.");
        foreach (var (kind, entry) in catalogues.ListObjects()) entry.prefab = PlacedTemplates.For(kind, entry);
        foreach (var building in catalogues.Building)
            if (building.sameSizeAsExterior) building.interiorSize = building.size;
        return catalogues;
    }
}

/// <summary>A kind of path. Sand and tilled soil are laid like paths, too.</summary>
public class PathMaterial : CatalogueEntry
{
    public GroundCover cover = GroundCover.Earth;
    public bool canPlaceObject;
}

/// <summary>A square metre of a room's floor.</summary>
public class FlooringEntry : CatalogueEntry
{
    public ModelNode? GetPart() => FirstPartOf(ModelName);
}

/// <summary>A kind of fence: the name of its straight model, to which those of the other pieces add an ending.</summary>
public class FenceEntry : CatalogueEntry
{
    private static readonly string[] s_endings = ["", "_corner", "_tee", "_cross"];

    public string GetModelName(FencePiece piece) => name + s_endings[(int)piece];

    public ModelNode? GetPart(FencePiece piece) => FirstPartOf(GetModelName(piece));
}

public enum FencePiece { Straight, Corner, Tee, Cross }
