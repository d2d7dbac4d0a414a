using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>The menu of an item, beside its slot.</summary>
public class ActionSelectorUI : ActionMenu
{
    private const float Distance = 16 + Tail.Length / 2;
    private const float PointerFromTop = 60;

    private static readonly List<ActionSelectorUI> s_selectorList = Statics.List<ActionSelectorUI>();

    private ItemSlot? _slot;
    private string? _itemId;
    private Vector3 _slotPosition;

    public static ActionSelectorUI? Get() => s_selectorList.Count > 0 ? s_selectorList[0] : null;
    public static new List<ActionSelectorUI> GetAll() => s_selectorList;

    /// <summary>One for each scene, in a widget that fills the screen and lies over all item panels.</summary>
    public static ActionSelectorUI AddTo(Widget canvas) => AddMenu<ActionSelectorUI>(canvas, "Item menu", Accent.Goods);

    public PlayerCharacter? GetPlayer() => _slot != null && _slot.GetParent() is ItemSlotPanel panel ? panel.GetPlayer() : null;
    public ItemSlot? GetSlot() => _slot;

    protected override void OnCreate()
    {
        s_selectorList.Add(this);
        base.OnCreate();
    }

    protected override void OnFrame()
    {
        base.OnFrame();

        // The list was scrolled, or the slot has gone.
        if (visible && (_slot == null || _slot.Position != _slotPosition)) Cancel();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_selectorList.Remove(this);
    }

    public void Show(ItemSlot? slot)
    {
        if (slot == null || (visible && slot == _slot) || slot.GetItem() is not { } item) return;

        _slot = slot;
        if (!GetPlayer().IsAlive(out var player)) return;

        _itemId = item.id;

        // A gift is taken before anything else is done with it.
        var isGift = slot.GetInventory() is { type: InventoryType.Gift };
        Fill(item.title, item.desc,
            item.actions.Where(action => action is ActionTakeGift == isGift && action.CanDoAction(player, slot)), slot);
        if (slot.View.CanFocus) Keys.Set(slot.View);
        Open();
        PlaceBeside(slot);
        _slotPosition = slot.Position;
    }

    public override void OnClickAction(SAction? action)
    {
        if (!visible || action == null || !_slot.IsAlive(out var slot) || !GetPlayer().IsAlive(out var player)) return;

        Cancel();
        if (PlayerUI.Get().IsAlive(out var display)) display.CancelSelection();

        // A sync or a spoiling may have changed the slot behind the open menu.
        var panel = slot.GetParent()!;
        panel.RefreshPanel();
        if (slot.GetInventoryItem()?.item_id == _itemId && action.CanDoAction(player, slot))
        {
            // Closed first, since that gives camera and controls back. The slot is a chest's only while the chest is open.
            if (action.HappensInWorld && Find.First<UI.EquipmentPanel>().IsAlive(out var backpack)) backpack.OnBackButtonClick();
            action.DoAction(player, slot);
            if (action.HappensInWorld && StoragePanel.Get().IsAlive(out var chest)) chest.SetVisible(false);
            if (action.HappensInWorld && MixingPanel.Get().IsAlive(out var pot)) pot.SetVisible(false);
        }

        if (panel != null && panel.IsVisible()) panel.RefreshPanel();
    }

    protected override void Cancel()
    {
        ItemSlotPanel.CancelSelectionAll();
        Hide();
    }

    // A press on a slot opens or closes a menu by itself.
    protected override bool StaysOpenFor(Widget? pressed) => pressed != null && pressed.Get<ItemSlot>() != null;

    private void PlaceBeside(ItemSlot slot)
    {
        var area = slot.View.ScreenArea;
        var topLeft = ToPlace(new Vector2(area.X, area.Bottom));
        var bottomRight = ToPlace(new Vector2(area.Right, area.Y));
        var middle = (topLeft + bottomRight) / 2;
        if (slot.View.IsInBar)
        {
            PlaceAbove(middle with { Y = topLeft.Y }, 56);
            return;
        }

        var fitsRight = bottomRight.X + Distance + Width < Card.Parent!.Width - Distance;
        var corner = PlaceAt(new Vector2(fitsRight ? bottomRight.X + Distance : topLeft.X - Distance - Width, middle.Y - PointerFromTop));
        var tip = Math.Clamp(middle.Y - corner.Y, 40, MathF.Max(40, Card.Height - 40));
        Card.Tail = new Tail(fitsRight ? Spot.Left : Spot.Right, tip);
        pops_from = new Vector2(fitsRight ? 0 : Width, tip);
    }
}
