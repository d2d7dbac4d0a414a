using System.Numerics;
using KorvelEngine.Editor;

namespace Quorrin.Servers.Master;

/// <summary>
/// The island as it was designed, before anybody changed it. The server plants it into its data at the first start, and again
/// whenever the design has changed; what players made of free cells stays.
/// </summary>
internal sealed class IslandDesign
{
    private const string LastPlanted = "planted island";

    public required IslandCatalogues Catalogues { get; init; }

    public MapAxis Rows { get; init; } = new(Cells: 120, ChunkSize: 10);

    public MapAxis Columns { get; init; } = new(Cells: 100, ChunkSize: 10);

    /// <summary>Differs whenever the design does.</summary>
    public string Version { get; init; } = "";

    /// <summary>Where new players stand, in metres.</summary>
    public Vector3 Start { get; init; }

    public IReadOnlyDictionary<(int Row, int Column), MapCell> Cells { get; init; } = new Dictionary<(int, int), MapCell>();

    /// <summary>The cells that players may change and build on. All others are locked.</summary>
    public IReadOnlySet<(int Row, int Column)> FreeCells { get; init; } = new HashSet<(int, int)>();

    public IReadOnlyList<PlacedObject> Objects { get; init; } = [];

    public bool Holds(MapFootprint footprint) =>
        footprint is { FirstRow: >= 0, FirstColumn: >= 0 } && footprint.LastRow < Rows.Cells && footprint.LastColumn < Columns.Cells;

    /// <summary>How the cell looks before anybody has changed it.</summary>
    public MapCell GetPlanted((int Row, int Column) place)
    {
        // The game drops round corners where a cell has none. Sent back beside a stroke, it would count as changed and get an owner.
        var cell = Cells[place];
        return FreeCells.Contains(place) ? cell with { WaterCorner = false, PathCorner = false } : cell;
    }

    public void Plant(DatabaseConnection data, DateTime now)
    {
        if (data.Text("SELECT value FROM facts WHERE name = ?1", LastPlanted) == Version) return;

        data.Run("DELETE FROM map_cells WHERE account_id IS NULL AND idle_since IS NULL");
        foreach (var place in Cells.Keys) MapCells.Plant(data, place, GetPlanted(place), isFree: FreeCells.Contains(place));

        data.Run("DELETE FROM map_objects WHERE account_id IS NULL");
        foreach (var thing in Objects) MapObjects.Plant(data, thing, now);

        data.Run("INSERT OR REPLACE INTO facts (name, value) VALUES (?1, ?2)", LastPlanted, Version);
    }
}
