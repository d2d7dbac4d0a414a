namespace KorvelEngine;

/// <summary>A place on the island that gives items and slowly fills up again. Its id is the name of its template.</summary>
public class SourceData : IdData
{
    public SourceKind kind;
    public string title = "";
    public string desc = "";
    public string model = "";

    /// <summary>Each gift is one of these by chance.</summary>
    public List<ItemData> items = [];

    public int item_max = 3;

    /// <summary>Game hours for one more.</summary>
    public float item_spawn_time = 0.05f;

    /// <summary>The tool of a fishing place, or what a container's action looks for.</summary>
    public GroupData? group;

    /// <summary>Said to somebody who has nothing to take it with.</summary>
    public string hint = "";
}

/// <summary>Taken by hand, with a rod, or into a container.</summary>
public enum SourceKind { Heap, FishingPlace, Tap }
