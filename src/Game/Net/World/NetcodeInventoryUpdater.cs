using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Sends what the player puts on and takes off, and receives the same from others. In the shared world the region server keeps the change;
/// elsewhere it goes straight to the master server.
/// </summary>
public class NetcodeInventoryUpdater : NetworkComponent
{
    // A dead region server is detected after some twelve seconds.
    private const double LossDetectionSeconds = 30;

    private readonly List<(HostTimestamp Time, ClientRequestInventoryUpdateItem Change)> _toldRegion = [];

    /// <summary>Somebody else put on or took off an item; <c>slot</c> is its place on the body.</summary>
    public Signal<MongoInventoryItem> OnPlayerInventoryUpdated { get; set; } = new();

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (InventoryUpdateMessage.Read(reader).updatedInventoryItem is { } item) Run(() => OnPlayerInventoryUpdated.Raise(item));
    }

    /// <summary>Call it while the item still lies in its slot.</summary>
    public void EquipItem(InventoryData inventory, int slotIndex, EquipSlot equipSlot)
    {
        var item = inventory.GetItem(slotIndex) ?? throw new InvalidOperationException($"Slot {slotIndex} of '{inventory.uid}' is empty.");
        var sent = SendUpdate(item, equipped: true, equipSlot, (int)equipSlot);
        Log.Info($"<color=green>Equip: {sent}</color>");
    }

    /// <summary>Call it while the item is still worn; it goes to <paramref name="slotIndex"/> of the bag.</summary>
    public void UnequipItem(PlayerCharacter playerCharacter, int slotIndex, EquipSlot equipSlot) =>
        UnequipItem(InventoryData.GetEquip(InventoryType.Equipment, playerCharacter.player_id), slotIndex, equipSlot);

    public void UnequipItem(InventoryData equipment, int slotIndex, EquipSlot equipSlot)
    {
        var item = equipment.GetEquippedItem(equipSlot)
            ?? throw new InvalidOperationException($"'{equipment.uid}' wears nothing as {equipSlot}.");
        var sent = SendUpdate(item, equipped: false, equipSlot, slotIndex);
        Log.Info($"<color=red>Unequip: {sent}</color>");
    }

    /// <summary>
    /// Tells the master server what a region server may have kept to itself when it was lost. What it did pass on changes nothing by
    /// coming again.
    /// </summary>
    public void RepeatLastChanges()
    {
        var unsure = _toldRegion.FindAll(told => told.Time.Elapsed.Seconds < LossDetectionSeconds);
        _toldRegion.Clear();
        if (unsure.Count == 0) return;

        SingletonMasterClient.InventoryUpdate(new ClientRequestInventoryUpdate { items = unsure.ConvertAll(told => told.Change) });
    }

    /// <summary>
    /// Other players need the place on the body, the master server the slot that the item has from now on. Gives what was sent.
    /// </summary>
    private string SendUpdate(InventoryItemData item, bool equipped, EquipSlot equipSlot, int newSlot)
    {
        var request = new ClientRequestInventoryUpdateItem { inventoryItemId = item.uid, equipped = equipped, slot = newSlot };
        if (SingletonNetwork.IsConnected)
        {
            var record = new MongoInventoryItem { _id = item.uid, equipped = equipped, slot = (int)equipSlot };
            SendNetworkMessage(new InventoryUpdateMessage(record));
            _toldRegion.RemoveAll(told => told.Time.Elapsed.Seconds >= LossDetectionSeconds);
            _toldRegion.Add((Host.Now, request));
            return Json.Write(record);
        }

        StartRoutine(async () =>
        {
            // The next sync will undo the change; the player should know why.
            if ((await SingletonMasterClient.InventoryUpdate(request)).Exception != null)
                PlayerMessage.ShowBad("Your change of clothes could not be saved");
        });
        return Json.Write(request);
    }
}
