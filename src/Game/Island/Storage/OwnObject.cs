namespace KorvelEngine.Editor;

/// <summary>One of the player's objects, as <see cref="MapChanges"/> knows it.</summary>
internal sealed class OwnObject
{
    /// <summary>As it stands in the scene; null when it was removed there.</summary>
    public SavedObject? Shown;

    /// <summary>As the master server had it when it was last asked; null when it had nothing there.</summary>
    public SavedObject? Stored;

    /// <summary>It has gone out with a save since then. Whatever the answer, only the next list tells what the server has now.</summary>
    public bool IsSent;

    public string AssetId = "";

    /// <summary>The server turns things and lays tables, but it does not make one thing another.</summary>
    public bool CanBeChanged => Shown != null && Shown?.SubState == Stored?.SubState;

    public bool IsPending => IsSent || (CanBeChanged
        ? Shown!.Value.Rotation != Stored!.Value.Rotation || !ItemsOn(Shown).SequenceEqual(ItemsOn(Stored))
        : Shown != null || Stored != null);

    // A record may leave out free slots.
    private static IEnumerable<(int Slot, int SubState, int Rotation)> ItemsOn(SavedObject? table) =>
        (table?.Items ?? []).Index().Where(item => item.Item.subState >= 0)
            .Select(item => (item.Index, item.Item.subState, item.Item.rotation));
}
