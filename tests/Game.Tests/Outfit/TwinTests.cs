/*
 * Dresses and undresses a fighter in a battle world, and checks that the item keeps its token and
 * uid on the way and that the master receives one report per change.
 */
using Corvane.Netcode.Messages;
using KorvelEngine;
using Quorrin.Game.Tests.Battle;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.Outfit;

public class TwinTests
{
    [Fact]
    public void A_fighter_who_changes_clothes_keeps_their_tokens_and_tells_the_master()
    {
        using var master = new ScriptedMaster();
        master.Answer("/inventory_update", 200, "{}");
        using var world = new BattleWorld();
        ItemData.Set(GameContent.Get().Items);
        // The updater is in place before the first change, so that the report has a way out.
        WorldNetwork.Add<CustomNetcodeInventoryUpdater>(world.Add<NetcodeComponentManager>().Object, NetworkIds.InventoryUpdater);
        var fighter = world.Player.GetBelow<CustomPlayerCharacter>()!;
        fighter.player_id = "ana";

        // The first item added to the empty inventory lands in slot 0, which the next call puts
        // on.
        fighter.Inventory.CustomInventoryData.AddItem("hoodie", 1, 7, "h1", "token");
        fighter.Inventory.CustomEquipItem(0);
        Assert.Equal("token", fighter.Inventory.EquipData.GetEquippedItem(EquipSlot.Body)!.nftitem_id);
        // Waiting for the first report before the second change keeps the order of the two
        // certain.
        world.PlayUntil(() => !master.Asked.IsEmpty, "the first change");
        Assert.Contains("""{"inventoryItemId":"h1","equipped":true,"gift":false,""", master.Asked.Single());

        fighter.Inventory.UnequipItemTo(EquipSlot.Body, 3);
        Assert.Equal("token", fighter.Inventory.CustomInventoryData.GetItem(3)!.nftitem_id);
        world.PlayUntil(() => master.Asked.Count == 2, "the second change");
        Assert.Contains("""{"inventoryItemId":"h1","equipped":false,"gift":false,"slot":3}""", master.Asked.Last());
    }
}
