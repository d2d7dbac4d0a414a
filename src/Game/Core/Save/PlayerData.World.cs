/*
 * Records what was dropped, built, sowed, tamed, grown or moved, in one map for each kind. Most
 * Add methods draw a new uid, which becomes both the key and the record's own uid field, and hand
 * back the stored record itself. The getters return that same instance or null, so a change to its
 * fields changes the saved game without another call. Things that belong to the scene get their
 * record only when they are first asked for or moved.
 */
using System.Numerics;

namespace KorvelEngine;

// What players changed in the world, by the id of each thing.
public partial class PlayerData
{
    public DroppedItemData AddDroppedItem(string item_id, string scene, Vector3 pos, int quantity, float durability) =>
        AddDroppedItem(item_id, scene, pos, quantity, durability, UniqueID.GenerateUniqueID());

    /// <summary>
    /// For a caller that already has the id. A record under the same uid is replaced, not merged.
    /// </summary>
    public DroppedItemData AddDroppedItem(string item_id, string scene, Vector3 pos, int quantity, float durability, string uid) =>
        dropped_items[uid] = new() { uid = uid, item_id = item_id, scene = scene, pos = pos, quantity = quantity, durability = durability };

    public BuiltConstructionData AddConstruction(string construct_id, string scene, Vector3 pos, Quaternion rot, float durability)
    {
        var uid = UniqueID.GenerateUniqueID();
        // The value of the assignment is the new record, so the caller receives the instance that
        // the map holds.
        return built_constructions[uid] = new()
        {
            uid = uid,
            construction_id = construct_id,
            scene = scene,
            pos = pos,
            rot = rot,
            durability = durability,
        };
    }

    public SowedPlantData AddPlant(string plant_id, string scene, Vector3 pos, Quaternion rot, int stage)
    {
        var uid = UniqueID.GenerateUniqueID();
        return sowed_plants[uid] = new() { uid = uid, plant_id = plant_id, scene = scene, pos = pos, rot = rot, growth_stage = stage };
    }

    public TrainedCharacterData AddCharacter(string character_id, string scene, Vector3 pos, Quaternion rot)
    {
        var uid = UniqueID.GenerateUniqueID();
        // Leaves has_home false, so the animal belongs where it stands until a caller sets home.
        return trained_characters[uid] = new() { uid = uid, character_id = character_id, scene = scene, pos = pos, rot = rot };
    }

    public SpawnedData AddSpawnedObject(string id, string scene, Vector3 pos, Quaternion rot, float scale)
    {
        var uid = UniqueID.GenerateUniqueID();
        return spawned_objects[uid] = new() { id = id, uid = uid, scene = scene, pos = pos, rot = rot, scale = scale };
    }

    /// <summary>
    /// Keeps the caller's record under the given uid and replaces an earlier wait there; data.uid
    /// is not compared with the key.
    /// </summary>
    public void AddWorldRegrowth(string uid, RegrowthData data) => world_regrowth[uid] = data;

    public void RemoveDroppedItem(string uid) => dropped_items.Remove(uid);
    /// <summary>Pieces of the account that it held come back to the backpack with the next sync.</summary>
    public void RemoveConstruction(string uid)
    {
        built_constructions.Remove(uid);
        // A construction's storage lies in inventories under the construction's own uid, which is
        // why the same id finds it here.
        if (inventories.TryGetValue(uid, out var held)) FindServerItems([held], takeOut: true);
    }

    public void RemovePlant(string uid) => sowed_plants.Remove(uid);
    public void RemoveCharacter(string uid) => trained_characters.Remove(uid);
    public void RemoveSpawnedObject(string uid) => spawned_objects.Remove(uid);
    public void RemoveWorldRegrowth(string uid) => world_regrowth.Remove(uid);

    public DroppedItemData? GetDroppedItem(string uid) => dropped_items.GetValueOrDefault(uid);
    public BuiltConstructionData? GetConstructed(string uid) => built_constructions.GetValueOrDefault(uid);
    public SowedPlantData? GetSowedPlant(string uid) => sowed_plants.GetValueOrDefault(uid);
    public TrainedCharacterData? GetCharacter(string uid) => trained_characters.GetValueOrDefault(uid);
    public SpawnedData? GetSpawnedObject(string uid) => spawned_objects.GetValueOrDefault(uid);
    public SceneObjectData? GetSceneObject(string uid) => scene_objects.GetValueOrDefault(uid);
    public RegrowthData? GetWorldRegrowth(string uid) => world_regrowth.GetValueOrDefault(uid);
    public bool HasWorldRegrowth(string uid) => world_regrowth.ContainsKey(uid);

    public void GrowPlant(string plant_uid, int stage)
    {
        // An unknown uid is ignored. The stage is stored as given, without a check of its range.
        if (GetSowedPlant(plant_uid) is { } plant) plant.growth_stage = stage;
    }

    /// <summary>Moves an animal, whether a player placed it or it belongs to the scene.</summary>
    public void SetCharacterPosition(string uid, string scene, Vector3 pos, Quaternion rot)
    {
        // Placed animals are looked up first, because only their record may follow them into
        // another scene; their home stays as it was. Any other uid gets a scene object, whose
        // scene already matches, so only position and rotation are written.
        if (GetCharacter(uid) is { } character)
        {
            character.scene = scene;
            character.pos = pos;
            character.rot = rot;
        }
        else if (GetOrCreateSceneObject(uid, scene) is { } other)
        {
            other.pos = pos;
            other.rot = rot;
        }
    }

    /// <summary>Null without an id. What was known in another scene begins anew.</summary>
    public SceneObjectData? GetOrCreateSceneObject(string uid, string scene)
    {
        if (string.IsNullOrEmpty(uid)) return null;
        // A record counts only for its own scene: if "a1" is known in "Farm" and asked for in
        // "Town", the old position is dropped.
        if (GetSceneObject(uid) is { } known && known.scene == scene) return known;

        // The new record starts with position 0, 0, 0 and a rotation of four zeros, which is not
        // the identity rotation, so a caller has to fill both before using them.
        return scene_objects[uid] = new() { uid = uid, scene = scene };
    }
}
