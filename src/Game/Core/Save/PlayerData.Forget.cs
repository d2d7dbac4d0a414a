namespace KorvelEngine;

// What is gone for good leaves nothing behind.
public partial class PlayerData
{
    /// <summary>It was put into the world while the game ran. What has no record belongs to its scene.</summary>
    public bool HasRecord(string uid) => built_constructions.ContainsKey(uid) || sowed_plants.ContainsKey(uid)
        || trained_characters.ContainsKey(uid) || spawned_objects.ContainsKey(uid) || dropped_items.ContainsKey(uid);

    /// <summary>
    /// Takes a thing out of the saved game, with everything that is saved under its id. Only what would bring it back is kept.
    /// Pieces of the account that it held come back to the backpack with the next sync.
    /// </summary>
    /// <param name="isOfScene">Its scene would bring it again, so it is marked as removed.</param>
    public void Forget(string uid, bool isOfScene)
    {
        if (uid == "") return;

        if (isOfScene) RemoveObject(uid);
        else ClearRemovedObject(uid);

        built_constructions.Remove(uid);
        sowed_plants.Remove(uid);
        trained_characters.Remove(uid);
        spawned_objects.Remove(uid);
        dropped_items.Remove(uid);
        scene_objects.Remove(uid);
        hidden_objects.Remove(uid);
        inventories.Remove(uid);
        ForgetDetails(unique_ids, uid);
        ForgetDetails(unique_floats, uid);
        ForgetDetails(unique_strings, uid);
    }

    /// <summary>Earlier versions kept traces of felled trees, broken chests and fires. They go at the start of a visit.</summary>
    public void ForgetLeftovers()
    {
        foreach (var uid in removed_objects.Keys)
            if (IsGone(uid)) removed_objects.Remove(uid);

        foreach (var (uid, inventory) in inventories)
            if (inventory.type == InventoryType.Storage && inventory.items.Count == 0 && IsGone(uid)) inventories.Remove(uid);

        ForgetLeftovers(unique_ids);
        ForgetLeftovers(unique_floats);
        ForgetLeftovers(unique_strings);
    }

    private static void ForgetDetails<T>(Dictionary<string, T> values, string uid)
    {
        foreach (var key in values.Keys)
            if (key.Length > uid.Length && key[uid.Length] == '_' && key.StartsWith(uid, StringComparison.Ordinal)) values.Remove(key);
    }

    private void ForgetLeftovers<T>(Dictionary<string, T> values)
    {
        foreach (var key in values.Keys)
        {
            // Digits follow in the ids of the island: they are kind and place.
            var end = key.IndexOf('_');
            if (end > 0 && end + 1 < key.Length && char.IsAsciiLetter(key[end + 1]) && IsGone(key[..end])) values.Remove(key);
        }
    }

    private bool IsGone(string uid) => UniqueID.IsGenerated(uid) && !HasRecord(uid);
}
