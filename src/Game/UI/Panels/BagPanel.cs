/*
 * Builds a strip of slots and binds it to whichever bag inventory the player has equipped.
 * ShowWornBy is the usual way in: it looks up the best equipped bag and leads to ShowBag or
 * HideBag, which set inventory and visibility together. Panels add themselves to a shared static
 * list when created and leave it when destroyed, and Get and GetAll read from that list.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>What is in the bag that the player wears, on a strip of glass under their feet.</summary>
public class BagPanel : ItemSlotPanel
{
    private const int MaxSlots = 10;

    private static readonly List<BagPanel> s_panelList = Statics.List<BagPanel>();

    /// <summary>
    /// Skips hidden panels, so a player whose bag strip is hidden gets null here, while GetAll
    /// still includes that strip.
    /// </summary>
    public static new BagPanel? Get(string player_id) => s_panelList.Find(panel => panel.visible && panel.GetPlayerID() == player_id);
    public static new List<BagPanel> GetAll() => s_panelList;

    public static BagPanel AddTo(Widget parent) => Compose(() =>
    {
        var strip = parent.AddRow(8).Named("Bag");
        strip.Look = Look.Glass;
        strip.Corner = 28;
        strip.Padding = new Sides(18, 12, 14, 14);
        strip.IsTarget = true;
        strip.AddSymbol(Icons.Backpack, 32);
        strip.AddSpace(2);
        var panel = strip.Object.Add<BagPanel>();
        // All ten slots are built up front; the bag's own size only arrives later, as the max
        // given to SetInventory.
        panel.slots = [.. Enumerable.Range(0, MaxSlots).Select(index => ItemSlot.AddTo<ItemSlot>(strip, 68, $"Bag slot {index}"))];
        foreach (var slot in panel.slots.Cast<ItemSlot>())
        {
            slot.View.IsOnGlass = true;
            slot.View.IsInBar = true;
        }

        return panel;
    });

    /// <summary>Below the backpack's window, beside a chest or a pot.</summary>
    public static BagPanel AddBelowInventory(Widget stage)
    {
        var bag = AddTo(stage);
        bag.canvas_group!.At(Spot.TopRight, 48, InventoryPanel.WindowTop + InventoryPanel.WindowHeight + 16);
        return bag;
    }

    public string GetStorageUID() => inventory_uid;

    protected override void OnCreate()
    {
        base.OnCreate();
        s_panelList.Add(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_panelList.Remove(this);
    }

    /// <summary>Shows the largest bag that somebody wears, or hides when there is none.</summary>
    public void ShowWornBy(PlayerCharacter player)
    {
        if (player.Inventory.GetBestEquippedBag() is { } bag && bag.GetItem() is { } data) ShowBag(player, bag.uid, data.bag_size);
        else HideBag();
    }

    public void ShowBag(PlayerCharacter player, string uid, int max)
    {
        // An empty id leaves the panel as it was, still showing an earlier bag if there was one;
        // only HideBag clears it.
        if (string.IsNullOrEmpty(uid)) return;

        SetInventory(InventoryType.Bag, uid, max);
        SetPlayer(player);
        SetVisible(true);
    }

    public void HideBag()
    {
        // The empty id and size 0 unbind the old bag, so GetStorageUID stops naming it once the
        // strip is hidden.
        SetInventory(InventoryType.Bag, "", 0);
        SetVisible(false);
    }
}
