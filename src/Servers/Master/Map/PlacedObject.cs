using KorvelEngine.Editor;

namespace Quorrin.Servers.Master;

/// <summary>An object that has passed the checks of <see cref="IslandCatalogues"/>. Its place is in quarters of a metre.</summary>
/// <param name="Rotation">In eighths of a turn, from 0 to 7.</param>
/// <param name="DesktopItems">What stands on a table, as JSON.</param>
internal sealed record PlacedObject(CatalogueLine Entry, string AssetId, int X, int Y, int Z, int Rotation, string? DesktopItems = null)
{
    public const int QuartersInMetre = 4;

    public State Kind => Entry.Kind;

    /// <summary>Kind and place: of each kind, one thing fits in one place.</summary>
    public string Uid => $"{Kind}_{X}_{Y}_{Z}";

    public MapFootprint Footprint => MapFootprint.Of(X, Z, Rotation, Entry.Size);
}

/// <summary>A line of catalogues.json, as far as the server needs it.</summary>
internal sealed record CatalogueLine(State Kind, int Index, float[] Size, bool IsPlaceable);
