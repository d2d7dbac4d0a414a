namespace KorvelEngine.Editor;

/// <summary>What a cell or a placed object is, and which tool makes it. Numbers and names are stored on the master server.</summary>
public enum State
{
    Ground = 0,
    Water = 1,

    /// <summary>Only a tool: raised cells stay <see cref="Ground"/> and have a height.</summary>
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
