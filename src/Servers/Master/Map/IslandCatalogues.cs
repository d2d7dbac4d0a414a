using System.Numerics;
using KorvelEngine.Editor;

namespace Quorrin.Servers.Master;

/// <summary>What can stand on the island: by name for the island's files, by kind and index for what players send.</summary>
internal sealed class IslandCatalogues
{
    // Small things are stored by a point this far below the ground that they stand on.
    private const float PivotDepth = 0.75f;

    private const int Directions = 8;
    private const int LongestName = 100;
    private const int LongestKind = 20;
    private const int MostDesktopItems = 64;

    // In quarters of a metre: from the sea bed to a little above the highest cell.
    private const int LowestPlace = -16;
    private const int HighestPlace = (MapCells.HighestLevel + 4) * 6;

    private readonly Dictionary<string, CatalogueLine> _byName = [];
    private readonly Dictionary<(State Kind, int Index), CatalogueLine> _byIndex = [];

    public IslandCatalogues(string path)
    {
        foreach (var (kind, lines) in ContentFile.Read<Dictionary<State, List<Line>>>(path) ?? [])
        {
            for (var i = 0; i < lines.Count; i++)
            {
                var entry = new CatalogueLine(kind, i, lines[i].size is [_, _] size ? size : [1, 1], lines[i].placeable);
                _byName.TryAdd(lines[i].name, entry);
                _byIndex.Add((kind, i), entry);
            }
        }
    }

    /// <summary>Null when the catalogue of that kind has no such line.</summary>
    public CatalogueLine? Find(State kind, int index) => _byIndex.GetValueOrDefault((kind, index));

    public int FindPath(string name, IslandLine line) => _byName.GetValueOrDefault(name) is { Kind: State.Path } entry
        ? entry.Index
        : throw line.Mistake($"'{name}' is neither lawn, water nor a Path of catalogues.json");

    /// <summary>Something of the island's design that stands on the ground at a place, turned by eighths.</summary>
    public PlacedObject Place(string name, Vector3 place, int facing, IslandLine line)
    {
        if (!_byName.TryGetValue(name, out var entry) || entry.Kind == State.Path)
            throw line.Mistake($"there is no thing '{name}'; add it to catalogues.json");

        if (entry.Kind is not (State.Building or State.BridgeIncline or State.Fence or State.NaturalFeature)) place.Y -= PivotDepth;
        var quarters = Vector3.Round(place * PlacedObject.QuartersInMetre);
        return new(entry, name, (int)quarters.X, (int)quarters.Y, (int)quarters.Z, facing);
    }

    /// <summary>Reads what a player wants to place, and refuses what no game could show. Its uid, chunk and owner are ignored.</summary>
    public PlacedObject Check(MongoMapObject record)
    {
        if (!Enum.TryParse<State>(record.itemType, ignoreCase: true, out var kind) || !StandsOutside(kind))
            throw new Refusal("Nothing of this kind can stand on the island.");

        var entry = Find(kind, record.subState) ?? throw new Refusal($"The catalogue has no {kind} with the number {record.subState}.");
        if (record.assetId is not { Length: > 0 and <= LongestName } || record.rotation < 0 || record.y is < LowestPlace or > HighestPlace)
            throw new Refusal($"This {kind} cannot be placed like this.");

        return new(entry, record.assetId, record.x, record.y, record.z, record.rotation % Directions, CheckDesktop(kind, record));
    }

    private static bool StandsOutside(State kind) =>
        kind >= State.Building && Enum.IsDefined(kind) && kind is not (State.DesktopItem or State.WallDecoration or State.Flooring);

    private string? CheckDesktop(State kind, MongoMapObject record)
    {
        if (record.tableDesktopItems is not { Count: > 0 } items) return null;
        if (kind != State.Table || items.Count > MostDesktopItems || !items.TrueForAll(IsDesktopItem))
            throw new Refusal("This cannot stand on a table.");

        return ProtocolJson.Write(items);
    }

    // A free place on a table has an index below 0, or a kind that is not DesktopItem.
    private bool IsDesktopItem(TableDesktopItem? item) => item is { itemType: null or { Length: <= LongestKind } }
        && (item.subState < 0 || item.itemType != nameof(State.DesktopItem) || Find(State.DesktopItem, item.subState) != null);

    private sealed record Line(string name, float[]? size, bool placeable = true);
}
