/*
 * Carries a reported change of one inventory item to the spawned avatars of the account that owns
 * it. The first frame finds the spawner and the updater and then subscribes; Init has to come
 * before AddListener, which uses the updater found there. A matching avatar either changes that
 * one piece or asks its owner for the whole state.
 */
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Dresses and undresses the copies of other players when the region servers report a change.</summary>
public class PlayerNetworkInventory : Script
{
    private INetworkPlayerSpawner _networkPlayerSpawner = null!;
    private NetcodeInventoryUpdater _netcodeInventoryUpdater = null!;

    protected override void OnFirstFrame()
    {
        Init();
        AddListener();
    }

    public void Init()
    {
        _networkPlayerSpawner = Find.First<INetworkPlayerSpawner>()!;
        _netcodeInventoryUpdater = NetcodeComponentManager.GetNetcodeComponent<NetcodeInventoryUpdater>()!;
    }

    public void AddListener() => _netcodeInventoryUpdater.OnPlayerInventoryUpdated.Add(OnPlayerInventoryUpdated);

    public void OnPlayerInventoryUpdated(MongoInventoryItem updatedItem)
    {
        foreach (var player in _networkPlayerSpawner.GetAllSpawnedPlayers())
        {
            var presence = player.Get<PlayerCharacterNetwork>()!;
            // An avatar has no id until its account is known; without the null test it would match
            // a change that names no owner.
            if (presence.PlayerNetworkId != null && presence.PlayerNetworkId == updatedItem.ownerAccountId) Show(presence, updatedItem);
        }
    }

    private static void Show(PlayerCharacterNetwork presence, MongoInventoryItem change)
    {
        var definition = SingletonMasterClient.GetDefinitionFromDefinitionId(change.itemDefinitionId);
        if (ItemData.Get(definition?.assetId) is not { } item)
        {
            // This item is in no list from the master server, so its wearer is asked.
            presence.RequestUpdateFromAuthoritivePlayer();
            return;
        }

        Log.Info($"<color=orange>Updating inventory of Player with id {presence.PlayerNetworkId}. ItemDef = {item.id}</color>");
        // The record's id goes along so that ShowChange can tell two pieces with the same item id
        // apart: while "b" is shown, a report that "a" came off changes nothing.
        presence.ShowChange(item.id, change._id, change.equipped);
    }
}
