using System.Numerics;
using KorvelEngine.Game;

namespace KorvelEngine.Editor;

/// <summary>A kind of object and a place in quarters of a metre. Of each kind, one thing fits in one place.</summary>
public readonly record struct MapPlace(State Kind, int X, int Y, int Z)
{
    public Vector3 Position => new Vector3(X, Y, Z) / 4;

    /// <summary>Of what fills a whole cell.</summary>
    public (int Row, int Column) Cell => (X / 4, Z / 4);

    /// <summary>Like "Prop_42_6_29".</summary>
    public string Uid => $"{Kind}_{X}_{Y}_{Z}";

    public static MapPlace Of(State kind, Vector3 position) =>
        new(kind, ToQuarters(position.X), ToQuarters(position.Y), ToQuarters(position.Z));

    /// <summary>How far below their feet the things of a kind are stored. For most that is the middle of their cell.</summary>
    public static float PivotDepthOf(State kind) =>
        kind is State.Building or State.BridgeIncline or State.Fence or State.NaturalFeature or State.DesktopItem or State.WallDecoration
            ? 0
            : CubeInfoHolder.LevelHeight / 2;

    // Rounded to sixteenths first: what went through turned parents reads 10.499999.
    private static int ToQuarters(float metres) => (int)MathF.Round(metres * 16) / 4;
}

/// <summary>What the master server knows of a placed object.</summary>
/// <param name="Rotation">In eighths of a turn.</param>
/// <param name="SubState">Its place in the catalogue of its kind.</param>
/// <param name="Items">What stands on a table.</param>
public readonly record struct SavedObject(string Id, MapPlace Place, int Rotation, int SubState, List<TableDesktopItem>? Items = null)
{
    public static SavedObject Of(State kind, ClientResponseFindMapObject record) =>
        new(record._id ?? "", new(kind, record.x, record.y, record.z), record.rotation, record.subState, record.tableDesktopItems);

    public static SavedObject Of(State kind, MongoMapObject record) =>
        new(record._id ?? "", new(kind, record.x, record.y, record.z), record.rotation, record.subState, record.tableDesktopItems);
}
