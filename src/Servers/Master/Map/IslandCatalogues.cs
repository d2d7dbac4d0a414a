using System.Numerics;

namespace Quorrin.Servers.Master;

/// <summary>Turns the names in the island's files into what the game stores: a kind, and a number in the catalogue of that kind.</summary>
internal sealed class IslandCatalogues
{
    private const float QuartersInMetre = 4;

    // Small things are stored by a point this far below the ground that they stand on.
    private const float PivotDepth = 0.75f;

    private readonly Dictionary<string, (MapKind Kind, int Number)> _entries = [];

    public IslandCatalogues(string path)
    {
        foreach (var (kind, entries) in ContentFile.Read<Dictionary<MapKind, List<Entry>>>(path) ?? [])
            for (var i = 0; i < entries.Count; i++) _entries.TryAdd(entries[i].name, (kind, i));
    }

    public int FindPath(string name, IslandLine line) => _entries.GetValueOrDefault(name) is (MapKind.Path, var number)
        ? number
        : throw line.Mistake($"'{name}' is neither lawn, water nor a Path of catalogues.json");

    /// <summary>The record of something that stands on the ground at a place, turned by eighths.</summary>
    public PlacedObject Place(string name, Vector3 place, int facing, IslandLine line)
    {
        if (!_entries.TryGetValue(name, out var entry) || entry.Kind == MapKind.Path)
            throw line.Mistake($"there is no thing '{name}'; add it to catalogues.json");

        if (entry.Kind is not (MapKind.Building or MapKind.BridgeIncline or MapKind.Fence or MapKind.NaturalFeature)) place.Y -= PivotDepth;
        var quarters = Vector3.Round(place * QuartersInMetre);
        return new(
            _id: null, name, entry.Kind.ToString(), (int)quarters.X, (int)quarters.Y, (int)quarters.Z,
            facing, entry.Number, isExisting: true, tableDesktopItems: null);
    }

    private sealed record Entry(string name);
}
