using KorvelEngine.Game;

namespace KorvelEngine.Editor;

/// <summary>One save on its way to the master server: what it carries, as that was when it set out, and what was refused of it.</summary>
/// <param name="last">What it had to leave untold is told with this one.</param>
internal sealed class MapSave(MapSave? last)
{
    public List<SentObject> Objects { get; } = [];

    /// <summary>By their uid.</summary>
    public Dictionary<string, SentCell> Cells { get; } = [];

    /// <summary>The uids of what fits when the player has freed some room.</summary>
    public HashSet<string> WithoutRoom { get; } = [];

    // Refused for good.
    public int RefusedObjects { get; set; } = last?.RefusedObjects ?? 0;
    public int RefusedCells { get; set; } = last?.RefusedCells ?? 0;

    /// <summary>Why, in the server's words; empty when it took everything.</summary>
    public string Refusal { get; private set; } = last is { WithoutRoom.Count: 0 } ? last.Refusal : "";

    public Exception? Error { get; set; }

    /// <summary>Another one is wanted: the player has pressed the button again, or changed what was on its way.</summary>
    public bool IsFollowed { get; set; }

    /// <summary>The player hears of an error or of want of room, and not yet of what was refused for good.</summary>
    public bool LeavesUntold => Error != null || WithoutRoom.Count > 0;

    /// <summary>Of several reasons, want of room is told: the player can do something about it.</summary>
    public void NoteRefusal(string? reason, List<string>? withoutRoom)
    {
        var isForRoom = withoutRoom is { Count: > 0 };
        if (!string.IsNullOrEmpty(reason) && (isForRoom || WithoutRoom.Count == 0)) Refusal = reason;
        WithoutRoom.UnionWith(withoutRoom ?? []);
    }

    /// <param name="Shown">As it stood in the scene.</param>
    /// <param name="Change">Null for what the server did not have.</param>
    /// <param name="Creation">Null for what was only changed or removed.</param>
    internal sealed record SentObject(OwnObject Known, SavedObject? Shown, MongoMapObject? Change, MongoMapObject? Creation);

    internal readonly record struct SentCell(CubeInfoHolder Cell, MongoMapCube Record);
}

/// <summary>How a save went. What failed or did not fit is still among the changes; what was refused for good is not sent again.</summary>
/// <param name="Refusal">Why the server did not take everything, in its words; empty when it did.</param>
public readonly record struct SaveResult(Exception? Error, int RefusedObjects, int RefusedCells, string Refusal)
{
    /// <summary>It was an island of the player's own.</summary>
    public bool IsOnlyFile { get; init; }
}
