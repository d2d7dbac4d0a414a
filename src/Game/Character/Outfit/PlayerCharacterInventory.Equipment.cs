using System.Numerics;
using Corvane.Netcode.Transport;
using Corvane.Scene.Components;
using Quorrin.Engine;

namespace KorvelEngine;

// What the real avatar adds to an outfit: wear, reports to the servers, and pieces that live on the network.
public partial class PlayerCharacterInventory
{
    private NetcodeInventoryUpdater? inventoryUpdater =>
        field != null ? field : field = NetcodeComponentManager.GetNetcodeComponent<NetcodeInventoryUpdater>();

    /// <summary>Takes a piece off into the main inventory or the bag, without telling the servers.</summary>
    public void UnequipItem(EquipSlot eslot)
    {
        if (EquipData.GetEquippedItem(eslot) is not { } worn) return;

        var inventory = worn.GetItem() is { } data ? GetValidInventory(data, 1, worn.IsKnownToServer()) : InventoryData;
        var islot = inventory?.AddItem(
            worn.item_id, 1, worn.durability, worn.uid, worn.itemDefinitionId, worn.nftConvertible, worn.nftitem_id);
        if (islot >= 0) EquipData.UnequipItem(eslot);
    }

    /// <summary>Takes a piece off into the backpack, or says that it is full.</summary>
    public void PutAway(EquipSlot eslot)
    {
        if (InventoryData.GetFirstEmptySlot() is >= 0 and var empty) UnequipItemTo(eslot, empty);
        else ShowBackpackFull();
    }

    /// <summary>Wears out the weapons, or everything else, as far as it wears by use.</summary>
    public void UpdateAllEquippedItemsDurability(bool weapon, float value)
    {
        foreach (var (_, entry) in EquipData.items)
            if (entry.GetItem() is { durability_type: DurabilityType.UsageCount } data && data.IsWeapon() == weapon)
                entry.durability += value;
    }

    protected override void ReportEquip(InventoryData inventory, int islot, EquipSlot eslot)
    {
        if (inventoryUpdater != null && TryReport(inventory.GetItem(islot)!)) inventoryUpdater.EquipItem(inventory, islot, eslot);
    }

    protected override void ReportUnequip(int islot, EquipSlot eslot)
    {
        if (inventoryUpdater != null && TryReport(EquipData.GetEquippedItem(eslot)!))
            inventoryUpdater.UnequipItem(_character, islot, eslot);
    }

    /// <summary>Null for a networked piece of another player: its owner's spawner brings it.</summary>
    protected override SceneObject? MakeVisual(Template template)
    {
        var movement = Get<NetworkTransform>();
        if (TheGameplay.Get().isMenuScene || !template.Prototype.Has<NetworkPrefab>()) return template.Make(Position);
        if (movement != null && !movement.Authority) return null;

        var spawner = Find.All<NetworkSpawner>().Find(spawner => spawner.Prefab == template);
        return TakeAuthority(spawner == null ? template.Make(Position) : spawner.Spawn(Position, Quaternion.Identity).Object);
    }

    private static SceneObject TakeAuthority(SceneObject spawned)
    {
        var authority = spawned.Get<NetworkAuthority>();
        if (authority == null)
        {
            foreach (var part in spawned.GetAllBelow<INetworkAuthoritative>()) part.OnNetworkAuthorityUpdate(true, Host.Now);
            return spawned;
        }

        authority.SetAuthority(true);
        authority.Locked = true;
        authority.Claim(1);
        return spawned;
    }
}
