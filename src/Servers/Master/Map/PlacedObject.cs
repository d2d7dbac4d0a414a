using System.Text.Json;

namespace Quorrin.Servers.Master;

/// <summary>
/// Something that a player wants to place or change. Its name on the map, its chunk and its owner are found out here,
/// not taken from the request.
/// </summary>
internal sealed record PlacedObject(
    string? _id, string? assetId, string? itemType, int x, int y, int z, int rotation, int subState, bool isExisting,
    List<TableDesktopItem>? tableDesktopItems)
{
    private const int LongestName = 100;
    private const int Directions = 8;

    public MapKind Kind => Enum.TryParse<MapKind>(itemType, ignoreCase: true, out var kind) && Enum.IsDefined(kind)
        ? kind
        : throw new Refusal($"Nothing of the kind '{itemType}' can stand on the island.");

    /// <summary>Kind and place: of each kind, one thing fits in one place.</summary>
    public string Uid => $"{Kind}_{x}_{y}_{z}";

    public int Direction => rotation % Directions;

    public string? DesktopItems => tableDesktopItems is { Count: > 0 } ? JsonSerializer.Serialize(tableDesktopItems) : null;

    public void Check()
    {
        if (assetId is not { Length: > 0 and <= LongestName } || rotation < 0 || subState < 0)
            throw new Refusal($"'{Uid}' cannot be placed like this.");
    }
}

internal sealed record TableDesktopItem(string? itemType, int subState, int rotation);
