namespace KorvelEngine;

// What players changed in the world. Names, order and types of the fields are those of the save file.

/// <summary>An item that lies in the world.</summary>
public class DroppedItemData : SavedRecord
{
    public string uid = "";
    public string item_id = "";
    public string scene = "";
    public Vector3Data pos;
    public int quantity;
    public float durability;
}

/// <summary>A construction that a player built.</summary>
public class BuiltConstructionData : SavedRecord
{
    public string uid = "";
    public string construction_id = "";
    public string scene = "";
    public Vector3Data pos;
    public QuaternionData rot;
    public float durability;
}

/// <summary>A plant that a player sowed.</summary>
public class SowedPlantData : SavedRecord
{
    public string uid = "";
    public string plant_id = "";
    public string scene = "";
    public Vector3Data pos;
    public QuaternionData rot;
    public int growth_stage;
}

/// <summary>An animal that a player bought, set free or tamed.</summary>
public class TrainedCharacterData : SavedRecord
{
    public string uid = "";
    public string character_id = "";
    public string scene = "";
    public Vector3Data pos;
    public QuaternionData rot;

    /// <summary>Where it belongs. Without it, in saves of earlier versions, that is where it stands.</summary>
    public Vector3Data home;
    public bool has_home;
}

/// <summary>A tree or a rock that grew while the game ran.</summary>
public class SpawnedData : SavedRecord
{
    public string id = "";
    public string uid = "";
    public string scene = "";
    public Vector3Data pos;
    public QuaternionData rot;
    public float scale;
}

/// <summary>Where something that belongs to the scene itself was moved to.</summary>
public class SceneObjectData : SavedRecord
{
    public string uid = "";
    public string scene = "";
    public Vector3Data pos;
    public QuaternionData rot;
}

/// <summary>Something that comes back after a while.</summary>
public class RegrowthData : SavedRecord
{
    public string data_id = "";
    public string uid = "";
    public string scene = "";
    public Vector3Data pos;
    public QuaternionData rot;
    public float scale;

    /// <summary>Game hours of waiting.</summary>
    public float time;

    public float probability;

    /// <summary>The hour of the clock from which it waits; below 0 from the next frame on.</summary>
    public float since = -1;
}
