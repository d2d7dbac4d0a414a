using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>A stored piece of furniture, in quarters of a metre from the first cell of its room.</summary>
/// <param name="rotation">In eighths of a turn. A wall adds a whole turn for each step of its mode, which has no field in the file.</param>
/// <param name="desktopItems">Of a table.</param>
public sealed record InteriorObjectInfo(int x, int y, int z, State itemType, int subState, int rotation, int[,]? desktopItems)
{
    private const int WholeTurn = 8;

    public int WallMode => rotation / WholeTurn;

    public static InteriorObjectInfo Of(MapObjectControl thing) => new(
        thing.Place.X, thing.Place.Y, thing.Place.Z, thing.State, thing.SubState,
        thing.Turn + (thing.Get<WallHandler>().IsAlive(out var wall) ? wall.Mode * WholeTurn : 0),
        thing.Get<TableHandler>().IsAlive(out var table) ? TableData.RowsOf(table) : null);

    public static InteriorObjectInfo Of(ObjectData record) =>
        new(record.x, record.y, record.z, record.itemType, record.subState, record.rotation, (record as TableData)?.desktopItems);

    public SavedObject ToSaved() => new("", new(itemType, x, y, z), rotation, subState, TableData.ItemsOf(desktopItems));

    public ObjectData ToRecord()
    {
        var place = new MapPlace(itemType, x, y, z);
        var record = desktopItems == null
            ? ObjectData.Of<ObjectData>(place, rotation, subState)
            : ObjectData.Of<TableData>(place, rotation, subState);
        record.itemType = itemType;
        if (record is TableData table) table.desktopItems = desktopItems;
        return record;
    }
}
