/*
 * Shows one item with its quantity and price, for either side of a trade. AddTo builds the view
 * and hands its price label to the new slot. SetBuySlot and SetSellSlot both go through SetSlot,
 * which writes the numbers on each call but leaves the item, side and picture to Change. Whether a
 * trade is possible is decided by the caller and arrives as active.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Something for sale, or a stack of the player's, with its price below.</summary>
public class ShopSlot : UISlot
{
    public const float Size = 104;

    private Label _cost = null!;
    private ItemData? _item;
    private bool _isSell;

    /// <summary>Where a stack of the player's lies in the inventory.</summary>
    public int InventorySlot { get; set; } = -1;

    public Slot View => (Slot)GetRect();

    public ItemData? GetItem() => _item;
    public CraftData? GetCraftable() => _item;
    public bool IsSell() => _isSell;

    public static ShopSlot AddTo(Widget grid)
    {
        var view = grid.AddWidget<Slot>().Sized(Size, Size);
        view.IsReachable = true;
        view.HasCross = false;

        var price = view.AddRow(4).Named("Price").Tall(24).At(Spot.Bottom, 0, -38);
        price.AddWidget<Symbol>("Coin").Sized(22, 22).Artwork = Coins.Gold;
        // SetSlot writes to this label, so it is set while the slot is being added.
        return view.Object.Add<ShopSlot>(slot => slot._cost = price.AddLabel("", TextStyle.SmallButton.WithSize(19)));
    }

    /// <summary>
    /// Stays active even when the player can't pay, so the price remains visible.
    /// </summary>
    public void SetBuySlot(ItemData shown, int price) => SetSlot(shown, price, 1, sell: false, active: true);
    public void SetSellSlot(ItemData? shown, int price, int quantity, bool active) => SetSlot(shown, price, quantity, sell: true, active);

    /// <param name="active">False shows it grey and without a price.</param>
    public void SetSlot(ItemData? shown, int price, int quantity, bool sell, bool active)
    {
        // A stack that shrinks from 5 to 4 only gets a new number; the gain animation is kept for
        // a changed item or side.
        if (shown != _item || sell != _isSell) Change(shown, sell);
        View.Quantity = shown == null ? 0 : quantity;
        View.IsForbidden = !active;
        _cost.Text = $"{price}";
        _cost.Parent!.Object.SetActive(active && shown != null);
        Object.SetActive(true);
    }

    public override void SetSelected(bool selected)
    {
        base.SetSelected(selected);
        View.IsChosen = selected;
    }

    public void AnimateGain() => View.Gain();

    private void Change(ItemData? shown, bool sell)
    {
        _item = shown;
        _isSell = sell;
        View.Sprite = ItemIcons.Get(shown);
        Object.Name = $"{(sell ? "Sell" : "Buy")} {shown?.id}";
        if (shown != null) AnimateGain();
    }
}
