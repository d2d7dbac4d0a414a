/*
 * Drops the contents of a slot, offered only while the game allows dropping and for entries that
 * the server does not know.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Lays a whole stack on the ground.</summary>
public class ActionDrop : SAction
{
    public ActionDrop()
    {
        title = "Drop";
        iconAction = Icons.PutDown;
    }

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        TheGameplay.Get().dropItemActionEnabled && slot.GetInventoryItem() is { } entry && !entry.IsKnownToServer();

    public override void DoAction(PlayerCharacter character, ItemSlot slot) =>
        character.Inventory.DropItem(slot.GetInventory()!, slot.index);
}
