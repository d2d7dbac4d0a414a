using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Shows one inventory of one player, and turns clicks and drags on its slots into menus and moves.</summary>
public partial class ItemSlotPanel : UISlotPanel
{
    /// <summary>Things come in one by one and are not stacked, as in a cooking pot.</summary>
    public bool limit_one_item;

    /// <summary>With the slot that was moved and the one it was put on, whether or not anything came of it.</summary>
    public Signal<ItemSlot, ItemSlot> onMergeSlot { get; } = new();

    protected InventoryType inventory_type;
    protected string inventory_uid = "";
    protected int inventory_size = 99;

    private const int Nothing = -1;

    private static readonly List<ItemSlotPanel> s_slotPanels = Statics.List<ItemSlotPanel>();

    private PlayerCharacter? _currentPlayer;

    /// <summary>Items that it rejects are not shown, like empty slots, and stay in the inventory. Null shows all.</summary>
    public Predicate<ItemData>? Filter
    {
        get;
        set
        {
            field = value;
            RefreshPanel();
        }
    }

    public static new List<ItemSlotPanel> GetAll() => s_slotPanels;

    public static ItemSlotPanel? Get(InventoryType type)
    {
        foreach (var panel in s_slotPanels)
            if (panel.inventory_type == type) return panel;
        return null;
    }

    public static ItemSlotPanel? Get(string inventory_uid)
    {
        foreach (var panel in s_slotPanels)
            if (panel.inventory_uid == inventory_uid) return panel;
        return null;
    }

    public PlayerCharacter? GetPlayer() => IsPlayerSet() ? _currentPlayer : null;
    public string? GetPlayerID() => _currentPlayer == null ? null : _currentPlayer.player_id;
    public bool IsPlayerSet() => _currentPlayer != null;
    public bool IsInventorySet() => inventory_type != InventoryType.None;
    public string GetInventoryUID() => inventory_uid;
    public InventoryData? GetInventory() => inventory_uid == "" ? null : InventoryData.Get(inventory_type, inventory_uid);
    public ItemSlot? GetSlotByIndex(int slot_index) => slot_index < 0 ? null : GetSlot(slot_index) as ItemSlot;

    /// <summary>On a canvas over the screen that is a pixel. Zero when there is no such slot.</summary>
    public Vector3 GetSlotWorldPosition(int slot) => GetSlotByIndex(slot).IsAlive(out var found) ? found.Position : Vector3.Zero;

    protected override void OnCreate()
    {
        base.OnCreate();
        s_slotPanels.Add(this);
        onClickSlot.Add(OnClick);
        onPressAccept.Add(OnClick);
        foreach (var signal in new[] { onRightClickSlot, onDoubleClickSlot, onLongClickSlot, onPressUse }) signal.Add(OnClickRight);
        onPressCancel.Add(OnCancel);
    }

    protected override void OnFirstFrame() => InitPanel();

    protected override void OnFrame()
    {
        InitPanel();
        base.OnFrame();
    }

    protected override void OnDisable()
    {
        CancelSelection();
        foreach (var slot in slots) ((ItemSlot)slot).ResetShown();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_slotPanels.Remove(this);
    }

    /// <summary>Finds its player; subclasses go on to bind their inventory.</summary>
    public virtual void InitPanel()
    {
        if (_currentPlayer == null) _currentPlayer = PlayerUI.FindLocalPlayer();
    }

    public void SetPlayer(PlayerCharacter? player) => _currentPlayer = player;

    public void SetInventory(InventoryType type, string uid, int size)
    {
        inventory_type = type;
        inventory_uid = uid;
        inventory_size = size;
        if (GetInventory() is { } inventory) inventory.size = size;
    }

    public override void Show(bool instant = false)
    {
        base.Show(instant);
        RefreshPanel();
    }

    public override void Hide(bool instant = false)
    {
        CancelSelection();
        base.Hide(instant);
    }

    public override void RefreshPanel()
    {
        if (GetInventory() is not { } inventory) return;

        foreach (var slot in slots) Refresh((ItemSlot)slot, inventory);
        foreach (var slot in slotList) Refresh((ItemSlot)slot, inventory);
        if (IsEmptied(selected_slot) || IsEmptied(selected_right_slot)) CancelSelection();
    }

    /// <summary>Whether a slot with nothing in it belongs to the inventory.</summary>
    protected virtual bool ShowsEmpty(int index, InventoryData inventory) => index < inventory.size;

    private void Refresh(ItemSlot slot, InventoryData inventory)
    {
        if (inventory.GetItem(slot.index) is not { } entry || entry.GetItem() is not { } item)
        {
            if (Filter == null && ShowsEmpty(slot.index, inventory)) slot.SetSlot(null, 0, false);
            else slot.Hide();
        }
        else if (Filter == null || Filter(item))
        {
            var percent = item.GetDurabilityPercent(entry.durability);
            slot.SetSlot(item, entry.quantity, slot.index == selected_slot || slot.index == selected_right_slot);
            slot.SetDurability(percent, ShouldShowDurability(item, percent));
            slot.SetFilter(GetFilterLevel(item, percent));
        }
        else
        {
            slot.Hide();
        }
    }

    private bool IsEmptied(int index) => GetSlotByIndex(index).IsAlive(out var slot) && (slot.GetItem() == null || !slot.Object.IsActive);

    // Food is always a little older than a moment ago; that is news only from half way on.
    private static bool ShouldShowDurability(ItemData item, int percent) =>
        item.HasDurability() && percent < 100 && (item.durability_type != DurabilityType.Spoilage || percent <= 50);

    private static int GetFilterLevel(ItemData item, int percent) =>
        !item.HasDurability() || item.durability_type != DurabilityType.Spoilage || percent > 40 ? 0 : percent > 20 ? 1 : 2;
}
