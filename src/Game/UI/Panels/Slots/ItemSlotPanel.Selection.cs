/*
 * Keeps track of the slot being moved and the slot whose menu is open, and turns clicks and drags
 * into merges or menus. A first click opens the menu; while some panel has a slot selected for
 * moving, a click merges that slot with the clicked one. A drag selects on BeginDrag and ends as a
 * click on the slot under the pointer, so both take the same path. Selecting or opening a menu
 * first clears the selection in all panels.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

// A slot is selected while it is moved, or has its menu open, or neither.
public partial class ItemSlotPanel
{
    /// <summary>
    /// Both are slot numbers, or Nothing (-1), for which GetSlotByIndex gives null.
    /// </summary>
    protected int selected_slot = Nothing;
    protected int selected_right_slot = Nothing;

    public bool HasSlotSelected() => selected_slot >= 0;
    public int GetSelectedSlotIndex() => selected_slot;
    public ItemSlot? GetSelectedSlot() => GetSlotByIndex(selected_slot);

    public static ItemSlot? GetSelectedSlotInAllPanels()
    {
        foreach (var panel in s_slotPanels)
            if (panel.GetSelectedSlot().IsAlive(out var slot)) return slot;
        return null;
    }

    public override bool CanCancel() => selected_right_slot >= 0 || GetSelectedSlotInAllPanels() != null;

    /// <summary>Makes a filled slot the one that the next click moves or uses.</summary>
    public void Select(ItemSlot slot)
    {
        // Comes before the check, so choosing an empty slot still drops the old selection.
        CancelSelectionAll();
        if (slot.GetInventoryItem() == null) return;

        selected_slot = slot.index;
        slot.Select();
    }

    public void CancelSelection()
    {
        // Both slots are looked up before the numbers are reset, as they could not be found
        // afterwards.
        var moved = GetSlotByIndex(selected_slot);
        var opened = GetSlotByIndex(selected_right_slot);
        selected_slot = Nothing;
        selected_right_slot = Nothing;
        if (moved != null)
        {
            moved.View.IsDragged = false;
            moved.Unselect();
        }

        if (opened == null) return;

        opened.Unselect();
        // The menu may be showing another slot by now, and then stays open.
        if (ActionSelectorUI.Get().IsAlive(out var menu) && menu.GetSlot() == opened) menu.Hide();
    }

    public static void CancelSelectionAll()
    {
        foreach (var panel in s_slotPanels) panel.CancelSelection();
    }

    /// <summary>Ends whatever the player has selected, here and in the other panels and menus.</summary>
    public void CancelPlayerSelection()
    {
        CancelSelectionAll();
        if (IsPlayerSet() && PlayerUI.Get().IsAlive(out var display)) display.CancelSelection();
    }

    internal void BeginDrag(ItemSlot slot)
    {
        Select(slot);
        // Nothing is selected if the slot was empty, so there is nothing to carry.
        if (!HasSlotSelected()) return;

        slot.View.IsDragged = true;
        slot.HideHighlight();
        if (ItemDragFX.Get().IsAlive(out var marker)) marker.Carry(slot);
    }

    /// <param name="target">What lies under the pointer; null for the world.</param>
    internal void EndDrag(ItemSlot slot, Widget? target)
    {
        // A right click has ended it already.
        if (!slot.View.IsDragged) return;

        // Must precede Select, because a slot that is dragged is not marked as chosen.
        slot.View.IsDragged = false;
        slot.Select();
        if (target == null && ItemDragFX.Get().IsAlive(out var marker) && marker.ReleaseOverWorld(slot)) return;

        if (target != null && target.Get<ItemSlot>().IsAlive(out var other) && other.GetParent() is ItemSlotPanel panel)
            panel.OnClick(other);
        // Ends a drag even where SetOneItem kept the selection: dragging 5 pieces into a pot moves
        // just 1.
        CancelSelection();
    }

    private void OnClick(UISlot clicked)
    {
        TheLogger.Log($"Click on slot {clicked.index} of {Name} panel");
        var slot = (ItemSlot)clicked;
        // A second click on the slot with the open menu closes it.
        if (slot.index == selected_right_slot)
        {
            CancelSelection();
        }
        else if (GetSelectedSlotInAllPanels().IsAlive(out var selected))
        {
            TheLogger.Log("Merge slot");
            MergeSlots(selected, slot);
            onMergeSlot.Raise(selected, slot);
            // The selected slot may lie in another panel, so one merge can change what several
            // show.
            foreach (var panel in s_slotPanels)
                if (panel.visible) panel.RefreshPanel();
        }
        else
        {
            OpenMenu(slot);
        }
    }

    private void OnClickRight(UISlot clicked)
    {
        TheLogger.Log($"Right click on slot {clicked.index} of {Name} panel");
        OpenMenu((ItemSlot)clicked);
    }

    private void OnCancel(UISlot slot)
    {
        TheLogger.Log($"Cancel slot {slot.index} of {Name} panel");
        CancelSelectionAll();
    }

    private void OpenMenu(ItemSlot slot)
    {
        CancelSelectionAll();
        // GetItem returns what was last shown, so the slot is brought up to date first.
        RefreshPanel();
        if (slot.GetItem() is not { } item || _currentPlayer == null) return;

        item.FindAutoAction(_currentPlayer, slot)?.DoAction(_currentPlayer, slot);
        // The automatic action may have used up the item, and an emptied slot gets no menu.
        if (slot.GetInventoryItem() == null || !ActionSelectorUI.Get().IsAlive(out var menu)) return;

        selected_right_slot = slot.index;
        slot.Select();
        menu.Show(slot);
    }
}
