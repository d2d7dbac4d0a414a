namespace Quorrin.Servers.Master;

/// <summary>What a cell or a placed object can be. The game has the same names and numbers, and both are stored.</summary>
internal enum MapKind
{
    Ground = 0,
    Water = 1,
    Cliff = 2,
    Path = 3,
    Building = 4,
    BridgeIncline = 5,
    Fence = 6,
    Ruler = 7,
    NaturalFeature = 8,
    Vehicle = 9,
    Prop = 10,
    Interior = 11,
    Table = 12,
    DesktopItem = 13,
    Decal = 14,
    Chair = 15,
    Wardrobe = 16,
    Bed = 17,
    FloorDecoration = 18,
    WallDecoration = 19,
    Wall = 20,
    Flooring = 21,
}
