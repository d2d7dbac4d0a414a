using Quorrin.Engine.Interface;
using KorvelEngine.Game;

namespace KorvelEngine;

/// <summary>Takes one gift into the backpack. The master server moves it, and the next look at its list shows it there.</summary>
public class ActionTakeGift : SAction
{
    public ActionTakeGift()
    {
        title = "Take";
        iconAction = Icons.Gift;
    }

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        slot.GetInventory() is { type: InventoryType.Gift } && slot.GetInventoryItem() != null && character.InventoryData.HasEmptySlot();

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        var taken = new ClientRequestInventoryUpdateItem
        {
            inventoryItemId = slot.GetInventoryItem()!.uid,
            slot = character.InventoryData.GetFirstEmptySlot(),
        };
        character.StartRoutine(async () =>
        {
            var failure = (await SingletonMasterClient.InventoryUpdate(taken)).Exception ?? await ServerInventory.Sync(character.player_id);
            if (failure != null) PlayerMessage.ShowBad(MasterServerError.Explain(failure));
        });
    }
}
