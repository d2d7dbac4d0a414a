namespace KorvelEngine;

/// <summary>One throw of the dice for what falls out of something.</summary>
public class LootData : SData
{
    public ItemData? item;
    public int quantity = 1;
    public float probability = 1f;
}

/// <summary>What falls out of one kind of thing; every entry throws its own dice.</summary>
public class LootTable : SData
{
    public string id = "";
    public List<LootData> loot = [];
}
