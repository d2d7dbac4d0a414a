using Quorrin.Engine;

namespace KorvelEngine;

public enum ItemType { Basic = 0, Consumable = 10, Equipment = 20 }

/// <summary>How an item or a building wears out: not at all, with each use, in game hours while in use, or in game hours always.</summary>
public enum DurabilityType { None = 0, UsageCount = 5, UsageTime = 8, Spoilage = 10 }

public enum EquipSide { Default = 0, Right = 2, Left = 4 }

public enum WeaponType { None = 0, WeaponMelee = 10, WeaponRanged = 20 }

/// <summary>Something to carry, eat, wear or work with.</summary>
public class ItemData : CraftData
{
    public ItemType type;

    /// <summary>One of a kind, known to the master server: never eaten, split, stacked or given back for a building.</summary>
    public bool isNFT = true;

    [AtLeast(1)] public int inventory_max = 20;
    public DurabilityType durability_type;
    public float durability;

    public EquipSlot equip_slot;
    public EquipSide equip_side;
    public int armor;

    /// <summary>Slots of the bag that it opens while it is worn.</summary>
    public int bag_size;

    public List<BonusEffectData> equip_bonus = [];

    public WeaponType weapon_type;
    public int damage;
    public float range = 1f;
    public float attack_anim_speed = 1f;
    public float attack_cooldown = 1f;
    public int strike_per_attack;
    public float strike_interval;

    [Signed] public int eat_hp;
    [Signed] public int eat_energy;
    [Signed] public int eat_hunger;
    [Signed] public int eat_thirst;
    [Signed] public int eat_happiness;
    public List<BonusEffectData> eat_bonus = [];

    /// <summary>Game hours.</summary>
    public float eat_bonus_duration;

    /// <summary>In the order of the item's menu.</summary>
    public List<SAction> actions = [];

    public int buy_cost;
    public int sell_cost;

    /// <summary>What is left when it was drunk, used up or has gone bad.</summary>
    public ItemData? container_data;

    /// <summary>What it puts into the world.</summary>
    public PlantData? plant_data;
    public ConstructionData? construction_data;
    public CharacterData? character_data;

    /// <summary>What a ranged weapon shoots away.</summary>
    public GroupData? projectile_group;

    /// <summary>Names of templates. Without the first it cannot be dropped.</summary>
    public string item_prefab = "";
    public string equipped_prefab = "";
    [TemplateName] public string projectile_prefab = "";

    /// <summary>For each hair and each body mesh of the avatar whether it shows while this is worn.</summary>
    public List<bool> headParts = [];
    public List<bool> bodyParts = [];

    private static readonly List<ItemData> s_itemData = Statics.List<ItemData>();
    private static readonly Dictionary<string, ItemData> s_itemDict = Statics.Map<string, ItemData>();

    /// <summary>A repeated id is an error.</summary>
    public static void Set(IEnumerable<ItemData> items)
    {
        s_itemData.Clear();
        s_itemDict.Clear();
        s_itemData.AddRange(items);
        foreach (var item in s_itemData) s_itemDict.Add(item.id, item);
    }

    public static new void Load(string folder = "") => Set(GameContent.Get().FindInFolder<ItemData>(folder));
    public static new ItemData? Get(string? id) => id == null ? null : s_itemDict.GetValueOrDefault(id);
    public static new List<ItemData> GetAll() => s_itemData;

    public bool CanBeDropped() => IsDroppedItemEnabled() && item_prefab != "";
    public bool CanBeBuilt() => construction_data != null || character_data != null || plant_data != null;

    public bool IsWeapon() => type == ItemType.Equipment && weapon_type != WeaponType.None;
    public bool IsMeleeWeapon() => type == ItemType.Equipment && weapon_type == WeaponType.WeaponMelee;
    public bool IsRangedWeapon() => type == ItemType.Equipment && weapon_type == WeaponType.WeaponRanged;
    public bool IsBag() => type == ItemType.Equipment && bag_size > 0;

    public bool HasDurability() => IsDurabilityEnabled() && durability_type != DurabilityType.None && durability >= 0.1f;

    /// <summary>0 to 100.</summary>
    public int GetDurabilityPercent(float current) =>
        durability > 0.01f ? (int)MathF.Round(Math.Clamp(current / durability, 0f, 1f) * 100f, MidpointRounding.ToEven) : 0;

    /// <summary>What happens when this is used on another item.</summary>
    public MAction? FindMergeAction(ItemData? other) => other == null ? null : FindMergeAction(other.HasGroup);

    /// <summary>What happens when this is used on something in the world.</summary>
    public MAction? FindMergeAction(Selectable? other) => other == null ? null : FindMergeAction(other.HasGroup);

    /// <summary>What a click does without a menu.</summary>
    public AAction? FindAutoAction(PlayerCharacter player, ItemSlot slot)
    {
        foreach (var action in actions)
            if (action is AAction auto && auto.CanDoAction(player, slot)) return auto;

        return null;
    }

    private MAction? FindMergeAction(Predicate<GroupData?> hasGroup)
    {
        foreach (var action in actions)
            if (action is MAction merge && hasGroup(merge.merge_target)) return merge;

        return null;
    }

    internal static bool IsDroppedItemEnabled() => TheGameplay.Get().dropItemActionEnabled;
    internal static bool IsDurabilityEnabled() => TheGameplay.Get().itemDurabilityEnabled;
}
