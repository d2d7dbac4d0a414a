/*
 * Holds one player's progress as plain values and as dictionaries keyed by type or id, which the
 * save file stores as they are. Get reaches the record through the current PlayerData. After
 * loading, FixData has to run before the other methods, since they use the dictionaries without
 * null checks. TakeSnapshot in PlayerData copies the characters for the thread that writes the
 * file, so Copy must leave no dictionary shared with the running game.
 */
namespace KorvelEngine;

/// <summary>What the saved game knows about one player.</summary>
public class PlayerCharacterData : SavedRecord
{
    // The fields, their order and their types are those of the save file.
    public string player_id;
    public Vector3Data position;
    public int gold;
    public int xp;
    public Dictionary<AttributeType, float> attributes = [];
    public Dictionary<BonusType, TimedBonusData> timed_bonus_effects = [];
    public Dictionary<string, int> crafted_count = [];
    public Dictionary<string, int> kill_count = [];
    public Dictionary<string, bool> unlocked_ids = [];
    public Dictionary<string, PlayerPetData> pets = [];

    public PlayerCharacterData(string player_id) => this.player_id = player_id;

    // For the reader of save files.
    private PlayerCharacterData() : this("") { }

    /// <summary>The player's record in the current game, made when it is missing.</summary>
    public static PlayerCharacterData Get(string player_id) => PlayerData.LoadLast().GetPlayerCharacter(player_id);

    /// <summary>Gives a loaded record the maps that its file left empty.</summary>
    public void FixData()
    {
        // A null read from a file replaces the field's initialiser, and the first lookup would
        // then throw.
        attributes ??= [];
        timed_bonus_effects = timed_bonus_effects.WithoutNulls();
        crafted_count ??= [];
        kill_count ??= [];
        unlocked_ids ??= [];
        pets = pets.WithoutNulls();
    }

    /// <summary>
    /// Tells a missing attribute from one that stands at zero, which GetAttributeValue reports
    /// alike. ReviveInFile relies on missing keys to bring back start values.
    /// </summary>
    public bool HasAttribute(AttributeType type) => attributes.ContainsKey(type);
    public float GetAttributeValue(AttributeType type) => attributes.GetValueOrDefault(type);
    /// <summary>
    /// The limit comes from the caller and is not stored: with a max of 100, 130 becomes 100 and -5
    /// becomes 0.
    /// </summary>
    public void SetAttributeValue(AttributeType type, float value, float max) =>
        attributes[type] = value < 0f ? 0f : value > max ? max : value;
    /// <summary>
    /// A missing attribute counts from 0, so adding 20 creates it at 20.
    /// </summary>
    public void AddAttributeValue(AttributeType type, float value, float max) =>
        SetAttributeValue(type, GetAttributeValue(type) + value, max);

    /// <summary>Of two bonuses of one type the one that lasts longer stays, whatever its strength.</summary>
    public void AddTimedBonus(BonusType type, float value, float duration)
    {
        // With 5 hours running, a new bonus of 3 or 5 hours is dropped; one of 8 replaces both
        // time and value, and nothing is summed.
        if (timed_bonus_effects.TryGetValue(type, out var running) && running.time >= duration) return;

        timed_bonus_effects[type] = new() { bonus = type, time = duration, value = value };
    }

    public void RemoveTimedBonus(BonusType type) => timed_bonus_effects.Remove(type);

    /// <summary>
    /// An entry whose time has run out counts as 0 even while it is still in the dictionary.
    /// </summary>
    public float GetTotalTimedBonus(BonusType type) =>
        timed_bonus_effects.TryGetValue(type, out var bonus) && bonus.time > 0f ? bonus.value : 0f;

    public void GainXP(int xp) => this.xp += xp;

    public void UnlockID(string id)
    {
        if (!string.IsNullOrEmpty(id)) unlocked_ids[id] = true;
    }

    public void RemoveUnlockedID(string id) => unlocked_ids.Remove(id);
    public bool IsIDUnlocked(string id) => unlocked_ids.GetValueOrDefault(id);

    public void AddCraftCount(string craft_id, int value) => Add(crafted_count, craft_id, value);
    public int GetCraftCount(string craft_id) => crafted_count.GetValueOrDefault(craft_id);
    public void ResetCraftCount(string craft_id) => crafted_count.Remove(craft_id);
    public void ResetCraftCount() => crafted_count.Clear();

    public void AddKillCount(string craft_id, int value) => Add(kill_count, craft_id, value);
    public int GetKillCount(string craft_id) => kill_count.GetValueOrDefault(craft_id);
    public void ResetKillCount(string craft_id) => kill_count.Remove(craft_id);
    public void ResetKillCount() => kill_count.Clear();

    /// <summary>
    /// The key is the animal's own uid, so several of one kind can be kept; a repeated uid replaces
    /// the entry.
    /// </summary>
    public void AddPet(string uid, string pet_id) => pets[uid] = new() { pet_id = pet_id, uid = uid };
    public void RemovePet(string uid) => pets.Remove(uid);

    internal override SavedRecord Copy()
    {
        // The clone still points to the same dictionaries, so each is replaced below. A new
        // dictionary field needs its own line here. Those with records as values need DeepCopy,
        // because a new dictionary alone would share the records.
        var copy = (PlayerCharacterData)MemberwiseClone();
        copy.attributes = new(attributes);
        copy.timed_bonus_effects = timed_bonus_effects.DeepCopy();
        copy.crafted_count = new(crafted_count);
        copy.kill_count = new(kill_count);
        copy.unlocked_ids = new(unlocked_ids);
        copy.pets = pets.DeepCopy();
        return copy;
    }

    private static void Add(Dictionary<string, int> counts, string id, int value)
    {
        if (string.IsNullOrEmpty(id)) return;

        // A negative value lowers the count: 3 and -5 give -2, which removes the key. Stored
        // counts thus stay above zero, and a missing one reads as 0.
        var count = counts.GetValueOrDefault(id) + value;
        if (count > 0) counts[id] = count;
        else counts.Remove(id);
    }
}

/// <summary>A bonus that runs out.</summary>
public class TimedBonusData : SavedRecord
{
    public BonusType bonus;

    /// <summary>Game hours left.</summary>
    public float time;

    public float value;
}

/// <summary>A tamed animal.</summary>
public class PlayerPetData : SavedRecord
{
    /// <summary>Of its <see cref="CharacterData"/>.</summary>
    public string pet_id = "";

    public string uid = "";
}
