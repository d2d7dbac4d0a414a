namespace KorvelEngine;

/// <summary>An action of an item on another item or on a thing in the world: an egg on a fire, a bucket at a well.</summary>
public abstract class MAction : SAction
{
    /// <summary>What the other one must be.</summary>
    public GroupData? merge_target;

    public override bool HappensInWorld => true;

    /// <summary>From the item's menu: on the nearest thing that fits.</summary>
    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        var nearest = Selectable.GetNearestGroup(merge_target, character.Position);
        if (nearest != null) DoAction(character, slot, nearest);
    }

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot)
    {
        var nearest = Selectable.GetNearestGroup(merge_target, character.Position);
        return nearest != null && nearest.IsInUseRange(character.Position) && CanDoAction(character, slot, nearest);
    }

    public virtual void DoAction(PlayerCharacter character, ItemSlot slot, ItemSlot slot_other) { }
    public virtual void DoAction(PlayerCharacter character, ItemSlot slot, Selectable select) { }

    /// <summary>Items that are one of a kind are never used up this way.</summary>
    public virtual bool CanDoAction(PlayerCharacter character, ItemSlot slot, ItemSlot slot_other) =>
        slot_other.GetItem() is { isNFT: false } other && other.HasGroup(merge_target);

    public virtual bool CanDoAction(PlayerCharacter character, ItemSlot slot, Selectable select) =>
        select != null && select.HasGroup(merge_target) && IsSpendable(slot);

    protected static bool IsSpendable(ItemSlot slot) =>
        slot.GetItem() is { isNFT: false } item && slot.GetInventory()!.CanSpendAt(slot.index, item);
}
