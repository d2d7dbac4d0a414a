using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>Shows one stack of an inventory, or a recipe, on the <see cref="Slot"/> of its object.</summary>
public class ItemSlot : UISlot
{
    /// <summary>Names what it shows while it is selected, or when its panel says so. Most slots have none.</summary>
    public Label? title;

    private CraftData? _item;
    private int _quantity;
    private int _durability;
    private string _title = "";
    private bool _hasShown;

    public Slot View => (Slot)GetRect();

    public CraftData? GetCraftable() => _item;
    public ItemData? GetItem() => _item as ItemData;
    public string GetTitle() => _title;

    /// <summary>As it was last shown; <see cref="GetInventoryItem"/> gives the present value.</summary>
    public int GetQuantity() => _quantity;

    /// <summary>In percent.</summary>
    public float GetDurability() => _durability;

    public InventoryData? GetInventory() => GetParent() is ItemSlotPanel panel ? panel.GetInventory() : null;
    public string? GetInventoryUID() => GetParent() is ItemSlotPanel panel ? panel.GetInventoryUID() : null;
    public InventoryItemData? GetInventoryItem() => GetInventory()?.GetItem(index);

    /// <summary>Makes a slot that the keys can reach.</summary>
    public static T AddTo<T>(Widget parent, float size, string name) where T : ItemSlot, new()
    {
        var view = parent.AddWidget<Slot>(name).Sized(size, size);
        view.IsReachable = true;
        return view.Object.Add<T>();
    }

    /// <summary>Makes a picture that neither keys nor pointer reach.</summary>
    public static T AddBare<T>(Widget parent, float size, string name) where T : ItemSlot, new()
    {
        var view = parent.AddWidget<Slot>(name).Sized(size, size);
        view.IsBare = true;
        view.IsTarget = false;
        return view.Object.Add<T>();
    }

    // Pulling an empty slot scrolls the list that it lies in.
    public override bool Handles(PointerAct act) =>
        base.Handles(act)
        || (act is PointerAct.DragBegin or PointerAct.Drag or PointerAct.DragEnd && (View.IsDragged || GetInventoryItem() != null));

    public override void OnPointer(PointerEvent happened)
    {
        base.OnPointer(happened);
        if (GetParent() is not ItemSlotPanel panel || happened.Button != PointerButton.Left) return;

        if (happened.Act == PointerAct.DragEnd) panel.EndDrag(this, happened.Target);
        if (happened.Act != PointerAct.DragBegin) return;

        EndHolding();
        panel.BeginDrag(this);
    }

    /// <summary>Space is the keyboard's hand: it lifts a stack, and puts it down on another slot.</summary>
    public override bool OnKey(Key key)
    {
        if (key != Key.Space || GetParent() is not ItemSlotPanel panel) return base.OnKey(key);

        if (ItemSlotPanel.GetSelectedSlotInAllPanels() != null) KeyPressAccept();
        else panel.Select(this);
        return true;
    }

    /// <summary>Null shows an empty slot.</summary>
    public void SetSlot(CraftData? item, int quantity, bool selected)
    {
        var hasChanged = item != _item || quantity != _quantity;
        if (hasChanged && item != null && _hasShown) AnimateGain();
        Show(item, item == _item && item != null ? View.Sprite : ItemIcons.Get(item), item?.title ?? "", item == null ? 0 : quantity);
        SetSelected(selected && item != null);
        if (hasChanged || item == null) ClearWear();
    }

    /// <summary>Shows something that is no item, such as a group of recipes.</summary>
    public void SetSlotCustom(Sprite? picture, string name, int quantity, bool selected)
    {
        Show(null, picture, name, quantity);
        SetSelected(selected);
        ClearWear();
    }

    /// <param name="durability">In percent.</param>
    public void SetDurability(int durability, bool show_value)
    {
        _durability = durability;
        View.Durability = show_value ? durability / 100f : 1;
    }

    /// <summary>0 leaves the slot as it is, 1 makes it yellow, more makes it red.</summary>
    public void SetFilter(int filter_level) =>
        View.Tint = filter_level <= 0 || !TheUI.Get().IsAlive(out var ui) ? null : filter_level == 1 ? ui.filter_yellow : ui.filter_red;

    public void Select() => SetSelected(true);
    public void Unselect() => SetSelected(false);
    public override void HideHighlight() => View.IsChosen = false;

    public override void SetSelected(bool selected)
    {
        base.SetSelected(selected);
        View.IsChosen = selected && !View.IsDragged;
        if (selected) ShowTitle();
        else if (title != null) title.Enabled = false;
    }

    public void ShowTitle()
    {
        if (title == null) return;

        title.Text = Languages.Translate(_title);
        title.Enabled = true;
    }

    public void AnimateGain() => View.Gain();

    /// <summary>What it shows next has not just come in: its panel was closed meanwhile, or shows another chest now.</summary>
    internal void ResetShown() => _hasShown = false;

    private void Show(CraftData? item, Sprite? picture, string name, int quantity)
    {
        _item = item;
        _title = name;
        _quantity = quantity;
        _hasShown = true;
        View.Sprite = picture;
        View.Quantity = quantity;
        Object.SetActive(true);
    }

    private void ClearWear()
    {
        SetDurability(0, false);
        SetFilter(0);
    }
}
