using System.Numerics;

namespace Quorrin.Servers.Master;

/// <summary>
/// The island as it was designed, before anybody changed it. The server plants it into its data at the first start, and again
/// whenever the design has changed; what players built stays.
/// </summary>
internal sealed class Island
{
    private const string LastPlanted = "planted island";

    public MapAxis Rows { get; init; } = new(Cells: 120, ChunkSize: 10);

    public MapAxis Columns { get; init; } = new(Cells: 100, ChunkSize: 10);

    /// <summary>Differs whenever the design does.</summary>
    public string Version { get; init; } = "";

    /// <summary>Where new players stand, in metres.</summary>
    public Vector3 Start { get; init; }

    public IReadOnlyList<MongoMapCube> Cells { get; init; } = [];

    public IReadOnlyList<PlacedObject> Objects { get; init; } = [];

    public void Plant(DatabaseConnection data, DateTime now)
    {
        if (data.Text("SELECT value FROM facts WHERE name = ?1", LastPlanted) == Version) return;

        data.Run("DELETE FROM map_cells WHERE account_id IS NULL");
        foreach (var cell in Cells) MapCells.Save(data, cell, owner: null);

        data.Run("DELETE FROM map_objects WHERE account_id IS NULL");
        foreach (var thing in Objects) MapObjects.Place(data, thing, owner: null, now);

        data.Run("INSERT OR REPLACE INTO facts (name, value) VALUES (?1, ?2)", LastPlanted, Version);
    }
}
