using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Unpacks a box, which is used up by it.</summary>
public class ActionOpen : SAction
{
    /// <summary>Items, and throws of the dice for more.</summary>
    public List<SData> items = [];

    /// <summary>The id of a table of <c>loot.json</c> that is in it as well.</summary>
    public string loot = "";

    public ActionOpen()
    {
        title = "Open";
        iconAction = Icons.Gift;
    }

    public override IEnumerable<IdData?> Products =>
        items.Select(static entry => entry is LootData chance ? chance.item : entry as IdData);

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (slot.GetInventoryItem() == null) return;

        slot.GetInventory()!.RemoveItemAt(slot.index, 1);
        foreach (var (item, quantity) in LootData.Roll(loot == "" ? items : [.. items, .. LootTable.Get(loot)]))
            character.Inventory.GainItem(item, quantity);
    }
}
