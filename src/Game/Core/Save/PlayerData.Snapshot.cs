namespace KorvelEngine;

// A copy for the thread that writes the file. Copying takes a small part of the time that serialising does.
public partial class PlayerData
{
    /// <summary>A deep copy that shares nothing but strings with the running game.</summary>
    public PlayerData TakeSnapshot()
    {
        var copy = (PlayerData)MemberwiseClone();
        copy.player_characters = player_characters.DeepCopy();
        copy.inventories = inventories.DeepCopy();
        copy.unique_ids = new(unique_ids);
        copy.unique_floats = new(unique_floats);
        copy.unique_strings = new(unique_strings);
        copy.removed_objects = new(removed_objects);
        copy.hidden_objects = new(hidden_objects);
        copy.dropped_items = dropped_items.DeepCopy();
        copy.built_constructions = built_constructions.DeepCopy();
        copy.sowed_plants = sowed_plants.DeepCopy();
        copy.trained_characters = trained_characters.DeepCopy();
        copy.spawned_objects = spawned_objects.DeepCopy();
        copy.scene_objects = scene_objects.DeepCopy();
        copy.world_regrowth = world_regrowth.DeepCopy();
        return copy;
    }
}
