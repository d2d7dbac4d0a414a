namespace KorvelEngine;

/// <summary>What one crafting takes, counted.</summary>
public class CraftCostData
{
    public Dictionary<ItemData, int> craft_items = [];
    public Dictionary<GroupData, int> craft_fillers = [];
    public Dictionary<CraftData, int> craft_requirements = [];
    public GroupData? craft_near;

    public CraftCostData() { }

    internal CraftCostData(CraftData craft)
    {
        Count(craft.craft_items, craft_items);
        Count(craft.craft_fillers, craft_fillers);
        Count(craft.craft_requirements, craft_requirements);
        craft_near = craft.craft_near;
    }

    /// <summary>Whether a stock pays for the ingredients.</summary>
    /// <param name="count">How many of the items that pass a test are in stock.</param>
    public bool IsCoveredBy(Func<Predicate<ItemData>, int> count) =>
        craft_items.All(needed => count(item => item == needed.Key) >= needed.Value)
        && craft_fillers.All(needed => CountLeftFor(needed.Key, count) >= needed.Value);

    /// <summary>What a stock has of a group beyond the ingredients that are named.</summary>
    public int CountLeftFor(GroupData group, Func<Predicate<ItemData>, int> count) => Math.Max(0,
        count(item => item.HasGroup(group)) - craft_items.Where(needed => needed.Key.HasGroup(group)).Sum(needed => needed.Value));

    private static void Count<T>(List<T> entries, Dictionary<T, int> counts) where T : notnull
    {
        foreach (var entry in entries) counts[entry] = counts.GetValueOrDefault(entry) + 1;
    }

    /// <summary>For logs and lists, like "2 wood, 1 of crops, near fire".</summary>
    public override string ToString()
    {
        var parts = craft_items.Select(item => $"{item.Value} {item.Key.id}")
            .Concat(craft_fillers.Select(filler => $"{filler.Value} of {filler.Key.group_id}"))
            .Concat(craft_requirements.Select(needed => $"with {needed.Value} {needed.Key.id}"));
        if (craft_near != null) parts = parts.Append($"near {craft_near.group_id}");
        return string.Join(", ", parts);
    }
}
