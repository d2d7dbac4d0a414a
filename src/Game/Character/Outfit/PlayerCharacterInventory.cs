using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What a player carries and wears. The items lie in the saved game; this part knows the rules for moving them.</summary>
public partial class PlayerCharacterInventory : Outfit
{
    public int inventory_size = 100;

    /// <summary>The avatar bends down for something.</summary>
    public Signal<Item> onTakeItem = new();

    public Signal<Item> onDropItem = new();

    private PlayerCharacter _character = null!;
    private string? _openedFor;
    private InventoryData? _worn;
    private PlayerData? _openedIn;

    public override InventoryData InventoryData => InventoryData.Get(InventoryType.Inventory, _character.player_id)!;
    public override InventoryData EquipData => IsOpen ? _worn! : InventoryData.GetEquip(InventoryType.Equipment, _character.player_id);
    public InventoryData GiftData => InventoryData.GetGift(InventoryType.Gift, _character.player_id);

    /// <summary>What is in the best bag that is worn, or null. It stays in that bag when the bag is taken off.</summary>
    public override InventoryData? BagData
    {
        get
        {
            if (GetBestEquippedBag() is not { } bag) return null;

            var inside = InventoryData.Get(InventoryType.Bag, bag.uid)!;
            inside.size = bag.GetItem()!.bag_size;
            return inside;
        }
    }

    private bool IsOpen => _openedFor == _character.player_id && _openedIn == PlayerData.Get();

    protected override void OnCreate()
    {
        base.OnCreate();
        _character = Get<PlayerCharacter>()!;
    }

    protected override void OnFirstFrame() => OpenInventories();

    protected override void OnFrame()
    {
        OpenInventories();
        if (_worn != null) ShowWorn(_worn);
    }

    // The account's id arrives after the avatar, and signing in may bring another saved game.
    private void OpenInventories()
    {
        if (!_character.HasAccount || IsOpen) return;

        _worn = EquipData;
        _openedFor = _character.player_id;
        _openedIn = PlayerData.Get();
        InventoryData.size = inventory_size;
        _worn.size = EquipmentSize;
        GiftData.size = GiftData.items.Keys.DefaultIfEmpty(-1).Max() + 1;
    }

    public PlayerCharacter GetCharacter() => _character;

    public bool HasItem(ItemData item, int quantity = 1) => CountItem(item) >= quantity;
    public int CountItem(ItemData item) =>
        InventoryData.CountItem(item.id) + EquipData.CountItem(item.id) + (BagData?.CountItem(item.id) ?? 0);

    public bool HasItemInGroup(GroupData? group, int quantity = 1) => CountItemInGroup(group) >= quantity;

    public int CountItemInGroup(GroupData? group) =>
        InventoryData.CountItemInGroup(group) + EquipData.CountItemInGroup(group) + (BagData?.CountItemInGroup(group) ?? 0);

    public InventoryItemData? GetFirstItemInGroup(GroupData? group) =>
        InventoryData.GetFirstItemInGroup(group) ?? EquipData.GetFirstItemInGroup(group) ?? BagData?.GetFirstItemInGroup(group);

    /// <summary>How many there are to pay with; pieces of the account do not count.</summary>
    public int CountSpendable(Predicate<ItemData> counts) =>
        InventoryData.CountSpendable(counts) + EquipData.CountSpendable(counts) + (BagData?.CountSpendable(counts) ?? 0);

    /// <summary>The first kind of a group that can be used up, or null.</summary>
    public ItemData? FindSpendableInGroup(GroupData? group) =>
        InventoryData.FindSpendableInGroup(group) ?? EquipData.FindSpendableInGroup(group) ?? BagData?.FindSpendableInGroup(group);

    public bool HasEmptySlot() => InventoryData.HasEmptySlot() || BagData?.HasEmptySlot() == true;

    public bool CanTakeItem(ItemData? item, int quantity) => item != null && GetValidInventory(item, quantity) != null;

    /// <summary>The main inventory when all of it fits there, else the bag, else null. A bag never goes into a bag.</summary>
    public InventoryData? GetValidInventory(ItemData item, int quantity, bool isAccountPiece = false)
    {
        if (InventoryData.CanTakeItem(item.id, quantity, isAccountPiece)) return InventoryData;

        return BagData is { } bag && !bag.Refuses(item) && bag.CanTakeItem(item.id, quantity, isAccountPiece) ? bag : null;
    }

    /// <summary>The largest one; of equal ones the first. Null when none is worn.</summary>
    public InventoryItemData? GetBestEquippedBag()
    {
        InventoryItemData? best = null;
        var bestSize = 0;
        foreach (var (_, entry) in EquipData.items)
            if (entry.GetItem() is { } item && item.bag_size > bestSize && !string.IsNullOrEmpty(entry.uid))
            {
                best = entry;
                bestSize = item.bag_size;
            }

        return best;
    }

    public List<InventoryItemData> GetAllEquippedBags() =>
        [.. EquipData.items.Values.Where(entry => entry.GetItem()?.IsBag() == true && !string.IsNullOrEmpty(entry.uid))];
}
