/*
 * Lays out the equipment slots in two columns, fills them from the player's equipment and keeps
 * the strip of the worn bag in step. AddColumns builds everything from the table s_places, whose
 * order decides column, height and tooltip text. RefreshPanel updates the slots first and then the
 * bag. Explain runs the tooltip: it waits for the pointer to rest, then AddTooltip places the text
 * on the inner side of the slot.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>What the player wears: two columns of slots with the avatar between them, and what is in the worn bag below.</summary>
public class EquipPanel : OwnItemsPanel
{
    private const float SlotSize = 88;
    private const float Gap = 20;
    private const float Top = 150;
    private const float Left = 40;
    private const float Right = 792;
    private const float BagTop = 930;
    private const float RestSeconds = 0.25f;

    /// <summary>
    /// The first half fills the left column from top to bottom, the second half the right. The
    /// panel's slots are built in the same order, so one index serves both arrays; an odd number of
    /// entries would put the last one back at the top.
    /// </summary>
    private static readonly (EquipSlot Place, string Name, Icon Icon)[] s_places =
    [
        (EquipSlot.Head, "Hat", Icons.Hat), (EquipSlot.Hair, "Hair", Icons.Hair), (EquipSlot.Glasses, "Glasses", Icons.Glasses),
        (EquipSlot.Face, "Face", Icons.Mask), (EquipSlot.Body, "Shirt", Icons.Shirt), (EquipSlot.Pants, "Pants", Icons.Pants),
        (EquipSlot.Feet, "Shoes", Icons.Shoe),
        (EquipSlot.Hand, "Hand", Icons.Hand), (EquipSlot.Shield, "Shield", Icons.Shield), (EquipSlot.Backpack, "Backpack", Icons.Backpack),
        (EquipSlot.Accessory, "Accessory", Icons.Ring), (EquipSlot.Set, "Set", Icons.Hanger), (EquipSlot.Pet, "Pet", Icons.Paw),
        (EquipSlot.Vehicle, "Vehicle", Icons.Scooter),
    ];

    private static int PerColumn => s_places.Length / 2;

    private BagPanel _bag = null!;
    private Routine? _resting;
    private Widget? _tooltip;

    public static EquipPanel AddColumns(Widget stage) => Compose(() =>
    {
        var root = stage.AddWidget<Widget>("Equipment").Fill();
        var panel = root.Object.Add<EquipPanel>();
        panel.slots = [.. s_places.Select((_, order) => AddSlot(root, order))];
        panel._bag = BagPanel.AddTo(root);
        // The columns end at 150 + 6 * 108 + 88 = 886, so the strip at 930 clears them by 44. A
        // further row would run into it.
        panel._bag.canvas_group!.At(Left, BagTop);
        return panel;
    });

    /// <param name="inventoryUid">The id of the player.</param>
    public InventoryData GetInventory(InventoryType inventoryType, string inventoryUid) =>
        InventoryData.GetEquip(inventoryType, inventoryUid);

    protected override InventoryData InventoryOf(PlayerCharacter player) => player.EquipData;
    protected override bool ShowsEmpty(int index, InventoryData inventory) => true;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The index becomes the number of the equipment place, not the position in the array, so
        // that a slot looks up what is worn there. The slots must exist before this runs.
        foreach (var slot in slots) slot.index = (int)((EquipSlotUI)slot).equip_slot;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // Stops a pending tooltip too, which could otherwise appear for a panel that is no longer
        // on show.
        Explain(null);
    }

    public override void RefreshPanel()
    {
        base.RefreshPanel();
        // The bag is itself worn, so a change of equipment can swap or remove it.
        if (GetPlayer().IsAlive(out var player)) _bag.ShowWornBy(player);
    }

    /// <summary>Names a slot and what is worn there once the pointer has rested on it; null takes that away.</summary>
    internal void Explain(EquipSlotUI? slot)
    {
        // Both the waiting and the shown tooltip go first, so moving quickly across slots leaves
        // one at most.
        _resting?.Stop();
        if (_tooltip != null) _tooltip.Object.Destroy();
        if (slot != null) _resting = Delay(RestSeconds, () => AddTooltip(slot));
    }

    private static UISlot AddSlot(Widget root, int order)
    {
        var (place, name, icon) = s_places[order];
        var slot = ItemSlot.AddTo<EquipSlotUI>(root, SlotSize, name);
        slot.equip_slot = place;
        slot.View.EmptyIcon = icon;
        slot.View.IsOnGlass = true;
        slot.View.At(order < PerColumn ? Left : Right, TopOf(order));
        return slot;
    }

    /// <summary>
    /// The tenth slot has order 9, so row 2 of its column: 150 + 2 * 108 = 366.
    /// </summary>
    private static float TopOf(int order) => Top + order % PerColumn * (SlotSize + Gap);

    // Both columns point inwards, towards the avatar.
    private void AddTooltip(EquipSlotUI slot)
    {
        // Asked after the rest, not when the pointer enters, so the state at the moment of showing
        // decides.
        if (CanCancel()) return;

        // The position in the array, because slot.index holds the equipment place and would pick
        // the wrong row of the table.
        var order = Array.IndexOf(slots, slot);
        var tooltip = canvas_group!.AddTooltip(
            Languages.Translate(s_places[order].Name), Languages.Translate(slot.GetItem()?.title ?? "Nothing worn here"));
        // Measured before it is placed: on the right the tooltip must end 16 units before the
        // slot, so its left edge depends on its width, and its height is needed to centre it on
        // the slot.
        var size = tooltip.Measure(float.PositiveInfinity);
        var isLeft = order < PerColumn;
        tooltip.At(isLeft ? Left + SlotSize + 16 : Right - 16 - size.X, TopOf(order) + (SlotSize - size.Y) / 2);
        tooltip.Tail = new Tail(isLeft ? Spot.Left : Spot.Right, size.Y / 2, 0.5f);
        _tooltip = tooltip;
    }
}
