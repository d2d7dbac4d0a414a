namespace KorvelEngine.Game;

/// <summary>The region servers, and a grid that says which of them are in charge of which part of the world.</summary>
public class ClientResponseServers
{
    public List<ClientResponseServer>? servers;

    /// <summary>Of each cell, first by x, then by z: places in <see cref="servers"/>.</summary>
    public List<List<List<int>>>? regions;

    /// <summary>0 puts the whole world into one cell.</summary>
    public int size_x, size_z;

    public float min_x, min_z, max_x, max_z;
    public float recalculate_distance;
    public float view_distance;
    public int view_max_connections;
    public int view_max_peers;
}

public class ClientResponseServer
{
    public string? id;

    /// <summary>Host and UDP port, like "island.example:5212".</summary>
    public string? address;

    /// <summary>How many players are there.</summary>
    public int connections;

    /// <summary>By which games know the server; null when it has not said so yet.</summary>
    public string? publicKey;
}

/// <summary>A cell of the island's ground.</summary>
public class MongoMapCube
{
    public string? _id;
    public DateTime createdAt;
    public DateTime updatedAt;

    /// <summary>"Cube_", its row, "_" and its column.</summary>
    public string? uid;

    public string? ownerAccountId;
    public int pathType;
    public int state;
    public int height;
    public bool waterCorner;
    public bool cliffCorner;
    public bool pathCorner;
    public bool canModify;
    public int chunkX, chunkY;
}

public class ClientResponseFindMapCube
{
    public string? uid;
    public string? ownerAccountId;
    public int pathType;
    public int state;
    public int height;
    public bool waterCorner;
    public bool cliffCorner;
    public bool pathCorner;
    public bool canModify;
    public int chunkX, chunkY;
}

/// <summary>A range of chunks, both ends included.</summary>
public class ClientRequestLoadMapCubes
{
    public int minX, maxX, minY, maxY;
}

public class ClientResponseLoadMapCubes
{
    public List<ClientResponseFindMapCube>? mapCubes;
}

public class ClientRequestUpdateMapCubes
{
    public List<MongoMapCube>? mapCubes;
}

public class ClientRequestUpdateMapCube
{
    public string? mapCubeId;
    public int pathType;
    public int state;
    public int height;
    public bool waterCorner;
    public bool cliffCorner;
    public bool pathCorner;
    public bool canModify;
}

/// <summary>The cells on which something stands that the player has crafted or sown.</summary>
public class ClientRequestUseMapCubes
{
    /// <summary>Their uids.</summary>
    public List<string>? mapCubes;
}

/// <summary>How much of the island the player has, and may have.</summary>
public class ClientResponseEstate
{
    public int usedCells;
    public int mostCells;
}

/// <summary>Something that stands on the island.</summary>
public class MongoMapObject
{
    public string? _id;
    public DateTime createdAt;
    public DateTime updatedAt;

    /// <summary>Its kind, x, y and z with "_" between them.</summary>
    public string? uid;

    /// <summary>The name of its template.</summary>
    public string? assetId;

    public string? itemType;
    public string? ownerAccountId;

    /// <summary>In quarters of a metre.</summary>
    public int x, y, z;

    /// <summary>In eighths of a turn.</summary>
    public int rotation;

    /// <summary>Its place in the catalogue of its kind.</summary>
    public int subState;

    public int chunkX, chunkY;

    /// <summary>False takes it away.</summary>
    public bool isExisting;

    /// <summary>Of a table: what stands on its places, in their order.</summary>
    public List<TableDesktopItem>? tableDesktopItems;
}

public class TableDesktopItem
{
    public string? itemType;
    public int subState;
    public int rotation;
}

public class ClientResponseFindMapObject
{
    public string? _id;
    public string? uid;
    public string? assetId;
    public string? itemType;
    public string? ownerAccountId;
    public int x, y, z;
    public int rotation;
    public int subState;
    public int chunkX, chunkY;
    public bool isExisting;
    public List<TableDesktopItem>? tableDesktopItems;
}

public class ClientRequestCreateMapObjects
{
    public List<MongoMapObject>? mapObjects;
}

public class ClientRequestUpdateMapObjects
{
    public List<MongoMapObject>? mapObjects;
}

public class ClientRequestCreateMapObject
{
    public string? uid;
    public string? assetId;
    public string? itemType;
    public int x, y, z;
    public int rotation;
    public int subState;
    public int chunkX, chunkY;
    public List<TableDesktopItem>? tableDesktopItems;
}

public class ClientRequestLoadMapObjects
{
    public List<string>? itemTypes;
    public int minX, maxX, minY, maxY;
}

public class ClientRequestLoadMapObjectsOfAccount
{
    public List<string>? itemTypes;
}

public class ClientResponseLoadMapObjects
{
    public List<ClientResponseFindMapObject>? mapObjects;
}
