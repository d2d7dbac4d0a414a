using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Marks an item on the ground, a stack or a plant as something that livestock eats.</summary>
public class AnimalFood : Script
{
    /// <summary>Null is food for all.</summary>
    public GroupData? food_group;

    private static readonly List<AnimalFood> s_foodList = Statics.List<AnimalFood>();

    private Item? _item;
    private ItemStack? _stack;
    private Plant? _plant;

    public static List<AnimalFood> GetAll() => s_foodList;
    public static AnimalFood? GetNearest(Vector3 pos, float range = 999f) => GetNearest(null, pos, range);

    /// <summary>For an animal that eats this group; null eats anything.</summary>
    public static AnimalFood? GetNearest(GroupData? group, Vector3 pos, float range = 999f) =>
        Nearest.Among(s_foodList, range, (group, pos),
        static (food, asked) => (asked.group == null || food.food_group == null || food.food_group == asked.group) && food.CanBeEaten()
            ? Vector3.Distance(food.Position, asked.pos)
            : float.PositiveInfinity);

    public bool CanBeEaten() => (_item == null || _item.quantity > 0) && (_stack == null || _stack.GetItemCount() > 0);

    protected override void OnCreate()
    {
        s_foodList.Add(this);
        _item = Get<Item>();
        _stack = Get<ItemStack>();
        _plant = Get<Plant>();
    }

    protected override void OnDestroy() => s_foodList.Remove(this);

    public void EatFood()
    {
        if (_item != null) _item.EatItem();
        if (_stack != null) _stack.RemoveItem(1);
        if (_plant != null) _plant.KillNoLoot();
    }
}
