using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A thing in the world that players can make: an item, a building, a plant or an animal.</summary>
public abstract class Craftable : SObject
{
    private static readonly List<Craftable> s_craftableList = Statics.List<Craftable>();

    protected override void OnCreate() => s_craftableList.Add(this);
    protected override void OnDestroy() => s_craftableList.Remove(this);

    /// <summary>Takes it out of the world, in the way of its kind.</summary>
    public new void Destroy()
    {
        if (Object.Has<Destructible>()) Get<Destructible>()!.Kill();
        else if (Object.Has<Item>()) Get<Item>()!.DestroyItem();
        else if (Object.Has<Selectable>()) Get<Selectable>()!.Destroy(0);
    }

    /// <summary>With all that belongs to its place. The saved game hears of it by <see cref="SavePlace"/>.</summary>
    public virtual void StandAt(Vector3 place) => Position = place;

    public virtual void SavePlace()
    {
    }

    public static List<Craftable> GetAll() => s_craftableList;
    public static Craftable? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_craftableList, pos, range);
    public static int CountObjectInRadius(CraftData data, Vector3 pos, float radius) => CountSceneObjects(data, pos, radius);

    public static int CountSceneObjects(CraftData data) => CountSceneObjects(data, Vector3.Zero, float.MaxValue);

    public static int CountSceneObjects(CraftData data, Vector3 pos, float range) => data switch
    {
        CharacterData character => Character.CountInRange(character, pos, range),
        PlantData plant => Plant.CountInRange(plant, pos, range),
        ConstructionData construction => Construction.CountInRange(construction, pos, range),
        ItemData item => Item.CountInRange(item, pos, range),
        _ => 0,
    };

    public static List<SceneObject> GetAllObjectsOf(CraftData data) =>
        [.. s_craftableList.Where(one => one.GetData() == data).Select(one => one.Object)];

    /// <summary>Makes a new thing that is saved with the game.</summary>
    public static SceneObject? Create(CraftData? data, Vector3 pos) => data switch
    {
        ItemData item => Item.Create(item, pos, 1).Object,
        PlantData plant => Plant.Create(plant, pos, -1).Object,
        ConstructionData construction => Construction.Create(construction, pos).Object,
        CharacterData character => Character.Create(character, pos).Object,
        _ => null,
    };
}
