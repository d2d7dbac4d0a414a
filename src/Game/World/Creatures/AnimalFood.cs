using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Marks an item on the ground, a stack or a plant as something that livestock eats.</summary>
public class AnimalFood : Script
{
    /// <summary>Null is food for all.</summary>
    public GroupData? food_group;

    private static readonly List<AnimalFood> food_list = Statics.List<AnimalFood>();

    private Item? item;
    private ItemStack? stack;
    private Plant? plant;

    public static List<AnimalFood> GetAll() => food_list;
    public static AnimalFood? GetNearest(Vector3 pos, float range = 999f) => GetNearest(null, pos, range);

    /// <summary>For an animal that eats this group; null eats anything.</summary>
    public static AnimalFood? GetNearest(GroupData? group, Vector3 pos, float range = 999f) => Nearest.Among(food_list, range, (group, pos),
        static (food, asked) => (asked.group == null || food.food_group == null || food.food_group == asked.group) && food.CanBeEaten()
            ? Vector3.Distance(food.Position, asked.pos)
            : float.PositiveInfinity);

    public bool CanBeEaten() => (item == null || item.quantity > 0) && (stack == null || stack.GetItemCount() > 0);

    protected override void OnCreate()
    {
        food_list.Add(this);
        item = Get<Item>();
        stack = Get<ItemStack>();
        plant = Get<Plant>();
    }

    protected override void OnDestroy() => food_list.Remove(this);

    public void EatFood()
    {
        if (item != null) item.EatItem();
        if (stack != null) stack.RemoveItem(1);
        if (plant != null) plant.KillNoLoot();
    }
}
