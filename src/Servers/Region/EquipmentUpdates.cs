using Corvane.Netcode.Transport;
using KorvelEngine;

namespace Quorrin.Servers.Region;

/// <summary>Lets the master server check and keep what players put on and take off; the others hear of it only then.</summary>
internal sealed class EquipmentUpdates(Relay relay, MasterLink master)
{
    // Messages are not resent for longer than this, and the sequence number of an envelope does not wrap around sooner.
    private static readonly HostTimespan s_resendLimit = HostTimespan.FromSeconds(15);

    public void Handle(Player player, in Envelope message)
    {
        if (!player.EquipmentChanges.TryUse(1, Host.Now)) return;
        if (InventoryUpdateMessage.Read(message.Open()).updatedInventoryItem is not { _id: { } item } request) return;

        if (TryRecordChange(player, item, message.Header.Sequence))
            player.LastChange = Change(player, request, message with { Body = default }, player.LastChange);
    }

    /// <summary>False for an old change that arrives late: "put on" may have been lost and sent again after "take off".</summary>
    private static bool TryRecordChange(Player player, string item, ushort sequence)
    {
        foreach (var (known, change) in player.ChangedItems)
            if (change.Time.Elapsed > s_resendLimit) player.ChangedItems.Remove(known);
        if (player.ChangedItems.TryGetValue(item, out var last) && (short)(sequence - last.Sequence) < 0) return false;

        player.ChangedItems[item] = (sequence, Host.Now);
        return true;
    }

    private async Task Change(Player player, MongoInventoryItem request, Envelope envelope, Task before)
    {
        await before.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        var change = new ClientRequestInventoryUpdateItem
        {
            inventoryItemId = request._id,
            equipped = request.equipped,
            slot = request.slot,
        };
        if (await master.UpdateItem(player.Account!.id!, change) is not { } kept) return;

        // It may have been won since the player came.
        if (kept.itemId != null) player.ForeignPrizes.TryRemove(kept.itemId, out _);
        relay.Forward(envelope.WithBody(new InventoryUpdateMessage(kept)), player);
    }
}
