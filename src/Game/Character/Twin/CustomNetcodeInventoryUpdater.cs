namespace KorvelEngine;

/// <summary>
/// The same for a <see cref="CustomPlayerCharacter"/>. A scene in which one changes its clothes has it in place of the other.
/// </summary>
public class CustomNetcodeInventoryUpdater : NetcodeInventoryUpdater
{
    /// <inheritdoc cref="NetcodeInventoryUpdater.UnequipItem(PlayerCharacter, int, EquipSlot)"/>
    public void UnequipItem(CustomPlayerCharacter playerCharacter, int slotIndex, EquipSlot equipSlot) =>
        UnequipItem(CustomInventoryData.GetEquip(InventoryType.Equipment, playerCharacter.player_id), slotIndex, equipSlot);
}
