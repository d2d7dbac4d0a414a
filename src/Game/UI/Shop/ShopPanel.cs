/*
 * Trades items for gold between a player and a shopkeeper, one piece at a time. ShowShop stores
 * the player, the goods and the wanted group, and RefreshPanel draws both grids and the details
 * from that state. A click only moves the choice in _selected, while OnClickBuy checks it again,
 * trades and redraws. _stacks ties sell slots to inventory places until the next ShowShop, so
 * stacks do not move under the pointer. Hide drops the player, after which refreshing and trading
 * return early.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>The trade with a shopkeeper: the goods on the left, the player's backpack on the right, and the chosen thing below.</summary>
public partial class ShopPanel : UISlotPanel, IKeyListener
{
    public string buy_sell_audio = "coin";

    private static ShopPanel? s_instance;

    private PlayerCharacter? _currentPlayer;
    private List<ItemData> _buyItems = [];
    private GroupData? _sellGroup;
    private ShopSlot? _selected;

    // The places in the inventory, in the order of the grid.
    private readonly List<int> _stacks = [];

    public static ShopPanel? Get() => s_instance == null ? null : s_instance;
    public static bool IsAnyVisible() => s_instance != null && s_instance.visible;

    public PlayerCharacter? GetPlayer() => _currentPlayer;
    public bool CanSell(ItemData item) => _sellGroup == null || item.HasGroup(_sellGroup);

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
        foreach (var slot in slots) slot.Hide();
        onClickSlot.Add(OnClickSlot);
        onPressAccept.Add(OnAccept);
        onPressCancel.Add(_ => OnCancel());
        EventBus.Listen<ShopOpened>(this, opened => ShowKeeper(opened.Player, opened.Keeper));
    }

    public bool OnKey(Key key)
    {
        if (key is not (Key.Backspace or Key.Escape)) return false;

        Hide();
        return true;
    }

    /// <summary>Escape always closes the shop; the gamepad's cancel lets go of the chosen thing first.</summary>
    public override bool CanCancel() => _selected != null && Gamepad.IsInUse;

    /// <param name="sell_items">What the keeper buys; null for anything.</param>
    public void ShowShop(PlayerCharacter player, string name, List<ItemData> items, GroupData? sell_items)
    {
        _currentPlayer = player;
        _buyItems = items;
        _sellGroup = sell_items;
        // AddNewStacks only appends, so without this the places of the last visit would stay in
        // front.
        _stacks.Clear();
        shop_title.Text = Languages.Translate(name);
        _buys.Text = sell_items == null ? "" : $"{Languages.Translate("Wanted")}: {Languages.Translate(sell_items.title)}";
        Select(null);
        Show();
        Toasts.Place = s_belowKeeper;
        RefreshPanel();
        Keys.Set(buy_slots[0].GetRect());
        TheAudio.SFX("UI", GameSounds.Get("open"));
    }

    public override void Hide(bool instant = false)
    {
        // Asked before the base hides the panel, so closing one that is already hidden makes no
        // sound.
        if (visible) TheAudio.SFX("UI", GameSounds.Get("close"));
        base.Hide(instant);
        Toasts.Place = Toasts.UsualPlace;
        LookAway();
        _currentPlayer = null;
    }

    public override void RefreshPanel()
    {
        if (_currentPlayer == null) return;

        gold_value.Text = $"{_currentPlayer.Data.gold}";
        for (var i = 0; i < buy_slots.Length; i++)
        {
            if (i < _buyItems.Count) buy_slots[i].SetBuySlot(_buyItems[i], _buyItems[i].buy_cost);
            else buy_slots[i].Hide();
        }

        // Comes before the details, because it may drop the choice that they describe.
        ShowBackpack(_currentPlayer.InventoryData);
        ShowDetails();
    }

    /// <summary>Buys or sells one of the chosen thing.</summary>
    public void OnClickBuy()
    {
        // The backpack may have changed since it was drawn; this drops a choice whose stack is
        // gone or replaced before it can be traded.
        RefreshPanel();
        if (_currentPlayer == null || _selected == null || !CanTrade(_selected)) return;

        var item = _selected.GetItem()!;
        // CanTrade has compared gold and price, so a purchase can't take gold below zero: with 50
        // gold and a price of 20, buying leaves 30 and selling makes 70.
        _currentPlayer.Data.gold += _selected.IsSell() ? item.sell_cost : -item.buy_cost;
        if (_selected.IsSell()) _currentPlayer.InventoryData.RemoveItemAt(_selected.InventorySlot, 1);
        else _currentPlayer.Inventory.GainItem(item, 1);

        TheAudio.SFX("shop", GameSounds.Get(buy_sell_audio));
        RefreshPanel();
    }

    private bool CanTrade(ShopSlot slot) => slot.GetItem() is { } item && _currentPlayer != null && (slot.IsSell()
        ? IsWanted(item, slot.InventorySlot)
        : CanAfford(item) && _currentPlayer.Inventory.CanGainItem(item, 1));

    private bool CanAfford(ItemData item) => _currentPlayer!.Data.gold >= item.buy_cost;

    // A bag with something in it would take that along.
    private bool IsWanted(ItemData item, int slot)
    {
        var backpack = _currentPlayer!.InventoryData;
        if (item.sell_cost <= 0 || !CanSell(item) || !backpack.CanSpendAt(slot, item)) return false;

        var uid = backpack.GetItem(slot)!.uid;
        // Anything but a bag passes. A bag passes when no inventory exists under its uid, or when
        // that inventory is empty.
        return !item.IsBag() || !InventoryData.Exists(uid) || InventoryData.Get(InventoryType.Bag, uid)!.items.Count == 0;
    }

    // Everything keeps its place while the shop is open, or a quick second click would meet the neighbour of what was sold out.
    private void ShowBackpack(InventoryData backpack)
    {
        AddNewStacks(backpack);
        for (var place = 0; place < sell_slots.Length; place++)
        {
            var slot = sell_slots[place];
            var index = place < _stacks.Count ? _stacks[place] : -1;
            var entry = index < 0 ? null : backpack.GetItem(index);
            var item = entry?.GetItem();
            // The slot still holds the item drawn last time, so this comparison has to come before
            // SetSellSlot overwrites it.
            if (slot == _selected && (item == null || slot.GetItem() != item)) Select(null);

            slot.InventorySlot = index;
            // A place whose stack is sold out keeps its slot, drawn empty with price and quantity
            // 0 and not forbidden; only slots beyond _stacks are hidden.
            if (index < 0) slot.Hide();
            else slot.SetSellSlot(item, item?.sell_cost ?? 0, entry?.quantity ?? 0, item == null || IsWanted(item, index));
        }
    }

    // What the keeper takes comes first.
    private void AddNewStacks(InventoryData backpack)
    {
        // Two passes over the inventory: with place 0 unwanted and 1 and 2 wanted, a fresh _stacks
        // becomes 1, 2, 0. Places already listed are skipped, so a stack in a new place goes to
        // the end even when it is wanted, and a refilled place returns to its old slot. Adding
        // stops once there are as many places as sell slots.
        foreach (var wanted in (ReadOnlySpan<bool>)[true, false])
            for (var index = 0; index < backpack.size && _stacks.Count < sell_slots.Length; index++)
                if (!_stacks.Contains(index) && backpack.GetItem(index)?.GetItem() is { } item && IsWanted(item, index) == wanted)
                    _stacks.Add(index);
    }

    private void ShowDetails()
    {
        var item = _selected == null ? null : _selected.GetItem();
        desc_group.Object.SetActive(item != null);
        _invitation.Object.SetActive(item == null);
        if (item == null) return;

        var isSell = _selected!.IsSell();
        var isPossible = CanTrade(_selected);
        _picture.Sprite = ItemIcons.Get(item);
        title.Text = item.GetTitle();
        desc.Text = Languages.Translate(isPossible ? item.desc : ExplainRefusal(_selected));
        buy_cost.Text = $"{(isSell ? item.sell_cost : item.buy_cost)}";
        buy_cost.Color = isSell || CanAfford(item) ? Palette.Ink : Palette.Bad;
        button.Text = Languages.Translate(isSell ? "SELL" : "BUY");
        button.IsInteractable = isPossible;
    }

    /// <summary>
    /// Expects an open shop and a filled slot that CanTrade has refused.
    /// </summary>
    private string ExplainRefusal(ShopSlot slot)
    {
        var player = _currentPlayer!;
        if (slot.IsSell())
        {
            return player.InventoryData.CanSpendAt(slot.InventorySlot)
                ? "This is not bought here."
                : "This belongs to your account and stays with you";
        }

        // With a price of 50 and 30 gold, 20 are missing. At 0 or less the gold suffices, which
        // leaves the lack of room as the reason.
        var missing = slot.GetItem()!.buy_cost - player.Data.gold;
        return missing <= 0 ? "Your backpack is full" : string.Format(Languages.Translate("You need {0} more gold"), missing);
    }

    private void OnClickSlot(UISlot slot)
    {
        // A second click on the chosen slot lets go of it. The cast needs the clicked slot to be a
        // ShopSlot.
        Select(slot == _selected ? null : (ShopSlot)slot);
        Keys.Set(slot.GetRect());
        RefreshPanel();
    }

    private void OnAccept(UISlot slot)
    {
        if (slot == _selected) OnClickBuy();
        else OnClickSlot(slot);
    }

    private void OnCancel()
    {
        if (_selected == null) Hide();
        else Select(null);
    }

    private void Select(ShopSlot? slot)
    {
        if (_selected != null) _selected.UnselectSlot();
        _selected = slot;
        if (_selected != null) _selected.SelectSlot();
    }
}
