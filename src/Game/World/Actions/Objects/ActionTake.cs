/*
 * Swaps a construction or an animal for its take_item_data. Room is looked for first, so a full
 * backpack leaves the thing standing, and it is destroyed last, after its UID and position have
 * been used.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Packs a building or an animal up and puts it into the backpack.</summary>
public class ActionTake : SAction
{
    public ActionTake()
    {
        title = "Pick up";
        iconAction = Icons.Hand;
    }

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var construction = select.Get<Construction>();
        var animal = select.GetCharacter();
        var item = construction != null ? construction.data?.take_item_data : animal != null ? animal.data?.take_item_data : null;
        if (item is not { isNFT: false }) return;

        if (character.Inventory.GetValidInventory(item, 1) is not { } inventory)
        {
            PlayerCharacterInventory.ShowBackpackFull();
            return;
        }

        // A worn construction stays worn: a saved durability of 40 goes along, while 0.01 or less,
        // or an animal, gets the item's own value.
        var durability = construction != null && construction.SaveData is { durability: > 0.01f } saved
            ? saved.durability
            : item.durability;
        inventory.AddItem(item.id, 1, durability, select.GetUID());
        TheAudio.SFX("item", GameSounds.Get("take"));
        Storage.Spill(select.GetUID(), select.Position);
        select.Destroy(0);
    }
}
