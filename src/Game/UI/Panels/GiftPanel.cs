using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>What the player was given and has not taken yet, one slot for each.</summary>
public class GiftPanel : OwnItemsPanel
{
    public Grid giftContent = null!;

    /// <summary>Shown in place of the slots while there are none.</summary>
    public Widget itemNotFound = null!;

    protected override bool ShowsWhenBound => false;

    /// <summary>A grid that scrolls; it fills what it is put into.</summary>
    public static GiftPanel AddGrid(Widget parent, int columns = 9) => Compose(() =>
    {
        var grid = SlotGrid.AddScrolling(parent, "Gifts", columns, out var root);
        var panel = root.Object.Add<GiftPanel>();
        panel.giftContent = grid;
        panel.itemNotFound = root.AddColumn(16, notice =>
        {
            notice.AddSymbol(Icons.Gift, 96).Aligned(Align.Center).Color = Palette.DarkRim;
            notice.AddNote("No gifts today", TextStyle.Label);
        }).At(Spot.Center, 0, -24);
        return panel;
    });

    /// <param name="inventoryUid">The id of the player.</param>
    public InventoryData GetInventory(InventoryType inventoryType, string inventoryUid) =>
        InventoryData.GetGift(inventoryType, inventoryUid);

    protected override InventoryData InventoryOf(PlayerCharacter player) => player.GiftData;

    public override void RefreshPanel()
    {
        if (GetInventory() is not { } gifts) return;

        while (slotList.Count < gifts.size)
        {
            slotList.Add(SlotGrid.AddSlot(giftContent, slotList.Count));
            InitializeItemSlot(slotList[^1], slotList.Count - 1);
        }

        base.RefreshPanel();
        UpdateItemNotFound(gifts.items.Count);
    }

    /// <summary>The gifts were loaded anew: the slots are made again.</summary>
    public void Refresh()
    {
        CancelSelection();
        foreach (var slot in slotList) slot.Object.DestroyNow();
        slotList.Clear();
    }

    public void UpdateItemNotFound(int slotgift) => itemNotFound.Object.SetActive(slotgift <= 0);
}
