using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Turns a stack of coins into gold as soon as it is clicked.</summary>
public class ActionGoldCoin : AAction
{
    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (slot.GetInventoryItem() is not { } coins) return;

        slot.GetInventory()!.RemoveItemAt(slot.index, coins.quantity);
        character.Data.gold += coins.quantity;
        EventBus.Raise(new CoinsTaken(character.Position, coins.GetItem()));
        TheAudio.SFX("item", GameSounds.Get("coin"));
    }

    public override void DoSelectAction(PlayerCharacter character, ItemSlot slot) => DoAction(character, slot);
}
