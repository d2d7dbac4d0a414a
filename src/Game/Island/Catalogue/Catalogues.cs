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
    public ObjectEntry[] NaturalFeature = [], Vehicle = [], Prop = [], Decal = [], Table = [], DesktopItem = [];
    public ObjectEntry[] Interior = [], Chair = [], Wardrobe = [], Bed = [], Wall = [], WallDecoration = [];

    private static readonly Lazy<Catalogues> s_ofThisGame =
        new(() => Read(System.IO.Path.Combine(AppContext.BaseDirectory, "content", "catalogues.json")));

    private static readonly State[] s_objectKinds =
        [.. Enum.GetValues<State>().Where(kind => kind >= State.Building && kind is not (State.Fence or State.Ruler or State.Flooring))];

    public static Catalogues Get() => s_ofThisGame.Value;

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

    /// <summary>Most templates are named like their model, too.</summary>
    public IEnumerable<string> ListModels() => ListObjects().SelectMany(listed => new[] { listed.Entry.ModelName, listed.Entry.template })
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
public class PathMaterial
{
    public string name = "";
    public GroundCover cover = GroundCover.Earth;
    public bool canPlaceObject;
}

public class FlooringEntry
{
    public string name = "";
}

/// <summary>A kind of fence: the name of its straight model, to which those of the other pieces add an ending.</summary>
public class FenceEntry
{
    private static readonly string[] s_endings = ["", "_corner", "_tee", "_cross"];

    public string name = "";

    public string GetModelName(FencePiece piece) => name + s_endings[(int)piece];

    public ModelNode? GetPart(FencePiece piece) =>
        GameModels.Get(GetModelName(piece)) is { } model ? Array.Find(model.Nodes, node => node.Mesh != null) : null;
}

public enum FencePiece { Straight, Corner, Tee, Cross }
