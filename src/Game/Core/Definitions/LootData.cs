using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>One throw of the dice for what falls out of something.</summary>
public class LootData : SData
{
    public ItemData? item;
    [AtLeast(1)] public int quantity = 1;
    public float probability = 1f;

    /// <summary>What comes of a list in which an item stands for one of it, and each piece of loot throws its own dice.</summary>
    public static IEnumerable<(ItemData Item, int Quantity)> Roll(IEnumerable<SData> contents)
    {
        foreach (var entry in contents)
        {
            if (entry is ItemData sure) yield return (sure, 1);
            if (entry is LootData { item: { } lucky } loot && Chance.Shared.Hits(loot.probability)) yield return (lucky, loot.quantity);
        }
    }
}

/// <summary>What falls out of one kind of thing; every entry throws its own dice.</summary>
public class LootTable : SData
{
    public string id = "";
    public List<LootData> loot = [];

    /// <summary>For templates and scenes. A name that is not in the content is an error.</summary>
    public static List<LootData> Get(string id) => GameContent.Get().Loot.Find(table => table.id == id)?.loot
        ?? throw new ArgumentException($"There is no loot '{id}' in content/loot.json.");
}
