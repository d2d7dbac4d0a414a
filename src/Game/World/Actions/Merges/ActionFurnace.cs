using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Puts as much of a stack into a furnace as that has room for.</summary>
public class ActionFurnace : MAction
{
    public ItemData? melt_item;

    /// <summary>Pieces that go into one product.</summary>
    public int melt_item_quantity = 1;

    /// <summary>Game hours for a batch.</summary>
    public float duration = 1f;

    public ActionFurnace()
    {
        title = "Smelt";
        iconAction = Icons.Spark;
    }

    public override IEnumerable<IdData?> Products => [melt_item];

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot, Selectable select) =>
        select.Object.Has<Furnace>() && select.Get<Furnace>()!.CanMake(melt_item) && CountOffered(slot) > 0;

    public override void DoAction(PlayerCharacter character, ItemSlot slot, Selectable select)
    {
        var furnace = select.Get<Furnace>();
        if (furnace == null || melt_item == null || slot.GetItem() is not { } ore) return;

        var accepted = furnace.PutItem(ore, melt_item, duration, CountOffered(slot));
        slot.GetInventory()!.RemoveItemAt(slot.index, accepted * melt_item_quantity);
    }

    private int CountOffered(ItemSlot slot) =>
        melt_item_quantity > 0 && IsSpendable(slot) ? slot.GetInventoryItem()!.quantity / melt_item_quantity : 0;
}
