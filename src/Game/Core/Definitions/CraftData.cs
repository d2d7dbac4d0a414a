using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Everything that can be crafted, built, sown or set free.</summary>
public abstract class CraftData : IdData
{
    public string title = "";
    public string desc = "";

    /// <summary>Written "table/key" in content. Without it, the title is its own key.</summary>
    public TextKey localizedTitle;

    /// <summary>What the workshop made for it.</summary>
    public string model = "";

    /// <summary>The model or picture from which its icon is drawn.</summary>
    public string icon = "";

    /// <summary>Degrees about x, y and z that stand the model up and turn its good side forward, in its icon and on the ground.</summary>
    [Signed] public List<float> model_turn = [];

    public List<GroupData> groups = [];

    /// <summary>Known to everybody from the start; anything else has to be learnt.</summary>
    public bool craftable;

    /// <summary>Pieces that one crafting makes. 0 keeps it out of the menus.</summary>
    public int craft_quantity = 1;

    public float craft_duration;
    [Signed] public int craft_sort_order;

    /// <summary>The player must stand beside an object of this group, or wear an item of it.</summary>
    public GroupData? craft_near;

    /// <summary>Ingredients; what is needed three times stands here three times, as in the next two lists.</summary>
    public List<ItemData> craft_items = [];

    /// <summary>Ingredients of which any item of the group will do.</summary>
    public List<GroupData> craft_fillers = [];

    /// <summary>Must be there, and is not used up: items in the bag, anything else in the scene.</summary>
    public List<CraftData> craft_requirements = [];

    public string craft_sound = "";

    private static readonly DefinitionTable<CraftData> s_craftData = new();

    public static void Set(IEnumerable<CraftData> definitions) => s_craftData.Set(definitions);
    public static void Load(string folder = "") => Set(GameContent.Get().FindInFolder<CraftData>(folder));
    public static CraftData? Get(string? id) => s_craftData.Get(id);
    public static List<CraftData> GetAll() => s_craftData.All;

    public static int CountObjectInRadius(CraftData data, Vector3 pos, float radius) => CountSceneObjects(data, pos, radius);

    /// <summary>In the chosen language.</summary>
    public string GetTitle() => localizedTitle.Or(Languages.Translate(title));

    public Quaternion GetModelTurn() => model_turn is [var x, var y, var z] ? Angles.FromEuler(x, y, z) : Quaternion.Identity;

    public bool HasGroup(GroupData? group) => groups.Contains(group!);

    public bool HasGroup(IEnumerable<GroupData> any)
    {
        foreach (var group in any)
            if (HasGroup(group)) return true;

        return false;
    }

    public ItemData? GetItem() => this as ItemData;
    public ConstructionData? GetConstruction() => this as ConstructionData;
    public PlantData? GetPlant() => this as PlantData;
    public CharacterData? GetCharacter() => this as CharacterData;

    public CraftCostData GetCraftCost() => new(this);

    public static List<CraftData> GetAllInGroup(GroupData group) => GetAll().FindAll(craft => craft.HasGroup(group));

    /// <summary>What the player can choose in a craft menu.</summary>
    public static List<CraftData> GetAllCraftableInGroup(PlayerCharacter player, GroupData group) => GetAll().FindAll(craft =>
        craft.craft_quantity > 0 && craft.HasGroup(group) && (craft.craftable || player.Data.IsIDUnlocked(craft.id)));

    /// <summary>How many of a kind stand in the scene, or nearer to a place than a range.</summary>
    public static int CountSceneObjects(CraftData data) => Craftable.CountSceneObjects(data);
    public static int CountSceneObjects(CraftData data, Vector3 pos, float range) => Craftable.CountSceneObjects(data, pos, range);

    public static List<SceneObject> GetAllObjectsOf(CraftData data) => Craftable.GetAllObjectsOf(data);

    /// <summary>Makes one in the world. Null for what cannot stand there.</summary>
    public static SceneObject? Create(CraftData? data, Vector3 pos) => Craftable.Create(data, pos);

    public override string ToString() => id;
}
