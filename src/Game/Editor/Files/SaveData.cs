using KorvelEngine.Game;

namespace KorvelEngine.Editor;

/// <summary>An island file: the cells, and everything that stands on them. Class and field names are in players' files.</summary>
public class SaveData
{
    public int islandRow, islandColumn;

    /// <summary>It is no copy of the shared island. Older files lack it.</summary>
    public bool isOwn;

    /// <summary>Row by row; null for a cell that is not stored.</summary>
    public CubeData?[] cubedata = [];

    public List<BuildingData>? buildingdata = [];
    public List<InclineData>? inclinedata = [];
    public List<BridgeData>? bridgedata = [];
    public List<VehicleData>? vehicleData = [];
    public List<PropData>? propData = [];
    public List<InteriorData>? interiorData = [];
    public List<TableData>? tableData = [];
    public List<DecalData>? decalData = [];

    // For each cell, like the grid's tables. Older files lack them.
    public int[]? fence;
    public bool[]? fenceState;
    public int[]? tree;

    /// <summary>Water of an imported map that has not been dug yet.</summary>
    public bool[]? fakewater;

    /// <summary>Empties the tables of the cells, unless they have this size already.</summary>
    public SaveData Resize(int rows, int columns)
    {
        if (cubedata.Length != rows * columns)
        {
            cubedata = new CubeData?[rows * columns];
            fence = null;
            tree = null;
            fakewater = null;
            fenceState = null;
        }
        islandRow = rows;
        islandColumn = columns;
        fence ??= new int[cubedata.Length];
        fenceState ??= new bool[cubedata.Length];
        tree ??= new int[cubedata.Length];
        fakewater ??= new bool[cubedata.Length];
        return this;
    }
}

public class CubeData
{
    public int pathtype = -1;
    public int state;
    public bool sand;
    public int height;
    public bool watercorner, cliffcorner, pathcorner;
    public bool canModify;
}

/// <summary>A placed object, in quarters of a metre and eighths of a turn.</summary>
public class ObjectData
{
    public int x, y, z;
    public int rotation;

    /// <summary>Set only in lists that hold several kinds.</summary>
    public State itemType;

    public int subState;

    public static T Of<T>(MapPlace place, int rotation, int subState) where T : ObjectData, new() => new()
    {
        x = place.X,
        y = place.Y,
        z = place.Z,
        rotation = rotation,
        subState = subState,
    };

    public SavedObject ToSaved(State kind) => new("", new(kind, x, y, z), rotation, subState, (this as TableData)?.ListItems());
}

public class InteriorData : ObjectData;
public class PropData : ObjectData;
public class VehicleData : ObjectData;
public class BridgeData : ObjectData;
public class DecalData : ObjectData;

public class InclineData : ObjectData
{
    public int type;
}

public class TableData : ObjectData
{
    public const int Columns = 3;

    /// <summary>A row for each slot: kind, index and rotation of its item, or -1, -1, 0.</summary>
    public int[,]? desktopItems;

    public static int[,] RowsOf(TableHandler table)
    {
        var rows = new int[table.desktopItems.Length, Columns];
        foreach (var (slot, item) in table.ListUpdate().Index())
        {
            rows[slot, 0] = item.subState < 0 ? -1 : (int)State.DesktopItem;
            rows[slot, 1] = item.subState;
            rows[slot, 2] = item.rotation;
        }
        return rows;
    }

    public static List<TableDesktopItem>? ItemsOf(int[,]? rows) => rows == null ? null :
    [
        .. Enumerable.Range(0, rows.GetLength(0)).Select(slot => new TableDesktopItem
        {
            itemType = ((State)rows[slot, 0]).ToString(),
            subState = rows[slot, 1],
            rotation = rows[slot, 2],
        }),
    ];

    public List<TableDesktopItem>? ListItems() => ItemsOf(desktopItems);
}

public class BuildingData : ObjectData
{
    public int widthX, widthY, id;

    /// <summary>What stands in its room.</summary>
    public ObjectData[]? objectList;

    public WallDecorationData[]? wallDecorList;

    /// <summary>The room's floor, column by column.</summary>
    public short[]? flooringType;

    public bool IsFurnished => objectList is { Length: > 0 } || flooringType?.Any(flooring => flooring != 0) == true;
}

/// <summary>Its place is measured from its wall.</summary>
public class WallDecorationData : ObjectData
{
    /// <summary>The place of that wall among the room's objects.</summary>
    public int parentIndex;
}
