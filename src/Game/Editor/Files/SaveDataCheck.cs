/*
 * Decides whether a decoded island file fits the size limits and the catalogues, with a plain yes
 * or no and no change to the record. IsValid checks the cells first, then each list of objects,
 * and stops at the first failure. Lists and tables that are null pass, as older files lack some of
 * them.
 */
namespace KorvelEngine.Editor;

/// <summary>Looks through an island file before anything of the scene is touched.</summary>
internal sealed class SaveDataCheck(Catalogues catalogues)
{
    private const int LongestSide = 1024;
    private const int MaxObjects = 20_000, MaxInRoom = 2000, MaxSlots = 64;

    // In quarters of a metre.
    private const int Farthest = LongestSide * 4;

    /// <summary>
    /// The buildings are checked for null entries before HasValidRoom looks into them. A missing
    /// list gives null, which is not false and so passes.
    /// </summary>
    public bool IsValid(SaveData file) => HasValidCells(file)
        && AreValid(file.buildingdata, State.Building) && file.buildingdata?.TrueForAll(HasValidRoom) != false
        && AreValid(file.inclinedata, State.BridgeIncline) && AreValid(file.bridgedata, State.BridgeIncline)
        && AreValid(file.vehicleData, State.Vehicle) && AreValid(file.propData, State.Prop) && AreValid(file.decalData, State.Decal)
        && AreValid(file.tableData, State.Table) && AreValid(file.interiorData, null);

    private bool HasValidCells(SaveData file)
    {
        // Limiting the sides before they are multiplied keeps the count at 1,048,576 or less, well
        // within an int.
        if (file is not { islandRow: > 0 and <= LongestSide, islandColumn: > 0 and <= LongestSide, cubedata: not null }) return false;

        var count = file.islandRow * file.islandColumn;
        return file.cubedata.Length == count && (file.fenceState?.Length ?? count) == count && (file.fakewater?.Length ?? count) == count
            && Array.TrueForAll(file.cubedata, cell => cell == null || catalogues.IsCell((State)cell.state, cell.pathtype, cell.height))
            && IsTable(file.fence, count, catalogues.Fence.Length) && IsTable(file.tree, count, catalogues.NaturalFeature.Length);
    }

    /// <summary>
    /// The upper bound is included because 0 stands for nothing and n for entry n - 1: with 5
    /// kinds, 5 passes and 6 fails.
    /// </summary>
    private static bool IsTable(int[]? values, int count, int kinds) =>
        values == null || values.Length == count && Array.TrueForAll(values, value => value >= 0 && value <= kinds);

    /// <summary>
    /// The limit holds for both lists together: 1500 objects and 600 wall decorations are refused.
    /// </summary>
    private bool HasValidRoom(BuildingData building) =>
        (building.objectList?.Length ?? 0) + (building.wallDecorList?.Length ?? 0) <= MaxInRoom
        && AreValid(building.objectList, null) && AreValid(building.wallDecorList, State.WallDecoration)
        && (building.flooringType ?? []).All(flooring => flooring >= 0 && flooring < catalogues.Flooring.Length);

    /// <param name="kind">Null where each record names its own.</param>
    private bool AreValid(IReadOnlyCollection<ObjectData?>? records, State? kind) =>
        records == null || records.Count <= MaxObjects && records.All(record => record != null && IsValid(record, kind));

    /// <summary>
    /// Without a given kind the record's own must be furniture before its choices are looked up.
    /// Coordinates may reach 4096 either way. A table's rows need exactly three columns, which
    /// TableData.ItemsOf reads by index.
    /// </summary>
    private bool IsValid(ObjectData record, State? kind) => (kind != null || InteriorManager.IsFurniture(record.itemType))
        && record.subState >= 0 && record.subState < catalogues.ChoicesOf(kind ?? record.itemType).Length
        && record is { x: >= -Farthest and <= Farthest, y: >= -Farthest and <= Farthest, z: >= -Farthest and <= Farthest, rotation: >= 0 }
        && (record is not TableData { desktopItems: { } items }
            || items.GetLength(0) <= MaxSlots && items.GetLength(1) == TableData.Columns);
}
