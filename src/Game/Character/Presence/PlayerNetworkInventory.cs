using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Dresses and undresses the copies of other players as the region servers tell of it.</summary>
public class PlayerNetworkInventory : Script
{
    private INetworkPlayerSpawner networkPlayerSpawner = null!;

    protected override void OnFirstFrame()
    {
        networkPlayerSpawner = Find.First<INetworkPlayerSpawner>()!;
        NetcodeComponentManager.GetNetcodeComponent<NetcodeInventoryUpdater>()!.OnPlayerInventoryUpdated.Add(OnPlayerInventoryUpdated);
    }

    public void OnPlayerInventoryUpdated(MongoInventoryItem updatedItem)
    {
        foreach (var player in networkPlayerSpawner.GetAllSpawnedPlayers())
        {
            var presence = player.Get<PlayerCharacterNetwork>()!;
            if (presence.PlayerNetworkId != null && presence.PlayerNetworkId == updatedItem.ownerAccountId) Show(presence, updatedItem);
        }
    }

    private static void Show(PlayerCharacterNetwork presence, MongoInventoryItem change)
    {
        var definition = SingletonMasterClient.GetDefinitionFromDefinitionId(change.itemDefinitionId);
        if (ItemData.Get(definition?.assetId) is not { } item)
        {
            // The master server has not told us of this item; its wearer can.
            presence.RequestUpdateFromAuthoritivePlayer();
            return;
        }

        Log.Info($"<color=orange>Updating inventory of Player with id {presence.PlayerNetworkId}. ItemDef = {item.id}</color>");
        var inventory = presence.Get<PlayerCharacterInventory>()!;
        if (change.equipped) inventory.EquipAddedItem(item.id);
        else inventory.UnequipRemovedItem(item.id);
    }
}
