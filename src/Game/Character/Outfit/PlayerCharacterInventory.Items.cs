using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

// Taking, dropping, eating and using up. What the rules refuse changes nothing.
public partial class PlayerCharacterInventory
{
    private const float TakeSeconds = 0.4f;

    public void TakeItem(Item item)
    {
        if (item != null) TakeItem(PlaceFor(item.data, item.quantity), item);
    }

    /// <summary>Bends down for something that lies in the world.</summary>
    public void TakeItem(InventoryData inventory, Item item)
    {
        if (_character.IsDoingAction() || !Fits(inventory, item)) return;

        _character.FaceTorward(item.Position);
        onTakeItem.Raise(item);
        _character.TriggerAction(TakeSeconds, () => PickUp(inventory, item));
    }

    public void AutoTakeItem(Item item)
    {
        if (item != null) AutoTakeItem(PlaceFor(item.data, item.quantity), item);
    }

    /// <summary>Takes it in passing.</summary>
    public void AutoTakeItem(InventoryData inventory, Item item)
    {
        if (!_character.IsDoingAction()) PickUp(inventory, item);
    }

    private void PickUp(InventoryData inventory, Item item)
    {
        if (!Fits(inventory, item)) return;

        var data = item.data;
        var durability = PlayerData.LoadLast().GetDroppedItem(item.GetUID())?.durability ?? data.durability;

        // The id of a place is spent once it is emptied; a bag must keep its own, under which its contents lie.
        var slot = inventory.AddItem(data.id, item.quantity, durability, item.was_spawned ? item.GetUID() : UniqueID.GenerateUniqueID());
        EventBus.Raise(new ItemTaken(item.Position, data, inventory.type, slot));
        item.TakeItem();
        ShowGain(data, item.quantity);
    }

    private static bool Fits(InventoryData inventory, Item item) =>
        item != null && !item.IsPendingDestroy && inventory.CanTakeItem(item.data.id, item.quantity);

    private InventoryData PlaceFor(ItemData item, int quantity) => GetValidInventory(item, quantity) ?? InventoryData;

    /// <summary>Whether <see cref="GainItem(ItemData, int)"/> would give it. Ask before taking payment.</summary>
    public bool CanGainItem(ItemData? item, int quantity) =>
        item is { isNFT: false } && (item.item_prefab != "" || CanTakeItem(item, quantity));

    public void GainItem(ItemData? item, int quantity) => GainItem(item, quantity, Position);

    public void GainItem(ItemData? item, int quantity, Vector3 source_pos)
    {
        if (item != null) GainItem(PlaceFor(item, quantity), item, quantity, source_pos);
    }

    public void GainItem(InventoryData inventory, ItemData? item, int quantity) => GainItem(inventory, item, quantity, Position);

    /// <summary>Gives new items, which fly into their slot from a place in the world. Without room they fall to the ground.</summary>
    public void GainItem(InventoryData inventory, ItemData? item, int quantity, Vector3 source_pos)
    {
        if (item is not { isNFT: false }) return;

        var slot = inventory.type == InventoryType.Equipment ? EquipNew(item) : AddOrDrop(inventory, item, quantity);
        if (slot < 0) return;

        EventBus.Raise(new ItemTaken(source_pos, item, inventory.type, slot));
        ShowGain(item, quantity);
    }

    private int EquipNew(ItemData item)
    {
        EquipData.EquipItem(item.equip_slot, item.id, item.durability, UniqueID.GenerateUniqueID());
        return (int)item.equip_slot;
    }

    /// <summary>The slot that took them, or -1.</summary>
    private int AddOrDrop(InventoryData inventory, ItemData item, int quantity)
    {
        var slot = inventory.AddItem(item.id, quantity, item.durability, UniqueID.GenerateUniqueID());
        if (slot >= 0 || quantity <= 0) return slot;

        // Nobody could pick it up from the floor of a menu.
        if (TheGameplay.Get().isMenuScene)
            InventoryData.AddItemAt(item.id, InventoryData.GetSpareSlot(), quantity, item.durability, UniqueID.GenerateUniqueID());
        else if (item.item_prefab != "")
        {
            Item.Create(item, _character.GetPosition(), quantity);
            PlayerMessage.ShowBad("Your backpack is full. It lies at your feet.");
        }

        return -1;
    }

    /// <summary>Takes a stack out of a pot, as old as it is. False without room, and the player is told.</summary>
    public bool TryTakeFrom(InventoryData holder, int slot)
    {
        if (holder.GetItem(slot) is not { quantity: > 0 } entry || entry.GetItem() is not { } item) return false;
        if (GetValidInventory(item, entry.quantity, entry.IsKnownToServer()) is not { } place)
        {
            ShowBackpackFull();
            return false;
        }

        holder.items.Remove(slot);
        var taken = place.AddItem(
            entry.item_id, entry.quantity, entry.durability, entry.uid, entry.itemDefinitionId, entry.nftConvertible, entry.nftitem_id);
        EventBus.Raise(new ItemTaken(Position, item, place.type, taken));
        ShowGain(item, entry.quantity);
        return true;
    }

    public void DropItem(int slot) => DropItem(InventoryData, slot);

    /// <summary>Lays a whole stack on the ground. What cannot lie there is built, if it can be.</summary>
    public void DropItem(InventoryData inventory, int slot)
    {
        if (inventory.GetItem(slot) is not { quantity: > 0 } entry || entry.GetItem() is not { } data || entry.IsKnownToServer()) return;
        if (!data.CanBeDropped())
        {
            if (data.CanBeBuilt()) BuildItem(inventory, slot);
            return;
        }

        var dropped = Item.Create(data, _character.GetPosition(), entry.quantity, entry.durability, entry.uid);
        inventory.RemoveItemAt(slot, entry.quantity);

        // Who sows or builds would give that up, too.
        if (!_character.Crafting.HasWhatItBuilds) CancelSelection();
        onDropItem.Raise(dropped);
    }

    public void BuildItem(int slot) => BuildItem(InventoryData, slot);

    /// <summary>Puts the building, plant or animal of an item right in front of the avatar.</summary>
    public void BuildItem(InventoryData inventory, int slot)
    {
        if (!inventory.CanSpendAt(slot) || inventory.GetItem(slot) is not { } entry || entry.GetItem() is not { } data) return;

        if (Build(data).IsAlive(out var built))
        {
            inventory.RemoveItemAt(slot, 1);
            if (data.HasDurability() && PlayerData.LoadLast().GetConstructed(built.Get<UniqueID>()!.unique_id) is { } saved)
                saved.durability = entry.durability;
            if (built.Get<Buildable>().IsAlive(out var buildable)) TheAudio.SFX("craft", GameSounds.Get(buildable.build_audio));
        }

        CancelSelection();
    }

    /// <summary>What stands there now, or null.</summary>
    private Craftable? Build(ItemData item)
    {
        if ((item.construction_data ?? item.plant_data ?? (CraftData?)item.character_data) is not { } what) return null;

        var crafting = _character.Crafting;
        if (!crafting.HasRoomFor(what))
        {
            PlayerMessage.ShowBad("There is no room for it here");
            return null;
        }

        return what switch
        {
            ConstructionData construction => crafting.CraftConstruction(construction, pay_craft_cost: false),
            PlantData plant => crafting.CraftPlant(plant, 0, pay_craft_cost: false),
            _ => crafting.CraftCharacter((CharacterData)what, pay_craft_cost: false),
        };
    }

    private static void ShowGain(ItemData item, int quantity) =>
        PlayerMessage.Show($"+{quantity} {Languages.Translate(item.title)}", ItemIcons.Get(item));

    /// <summary>Says why nothing has happened.</summary>
    public static void ShowBackpackFull() => PlayerMessage.ShowBad("Your backpack is full");

    private static void CancelSelection() => EventBus.Raise(new SelectionSpent());

    public void EatItem(int slot) => EatItem(InventoryData, slot);

    public void EatItem(InventoryData inventory, int slot)
    {
        if (inventory.GetItemData(slot) is not { type: ItemType.Consumable, isNFT: false } food || !inventory.CanSpendAt(slot)) return;

        ShowMeal(food);
        inventory.RemoveItemAt(slot, 1);
        LeaveContainers(inventory, food, 1);
        _character.StopSleep();
        Nourish(AttributeType.Health, food.eat_hp);
        Nourish(AttributeType.Energy, food.eat_energy);
        Nourish(AttributeType.Hunger, food.eat_hunger);
        Nourish(AttributeType.Thirst, food.eat_thirst);
        Nourish(AttributeType.Happiness, food.eat_happiness);
        foreach (var bonus in food.eat_bonus) _character.Data.AddTimedBonus(bonus.type, bonus.value, food.eat_bonus_duration);
    }

    // Whoever is under way eats without stopping, and whoever is at it already goes on.
    private void ShowMeal(ItemData food)
    {
        var movement = food.container_data == null ? "Eat" : "Drink";
        var canStandStill = !_character.IsMoving() && _character.Readiness.Can(Deed.Meet);
        if (canStandStill && GetBelow<AvatarHands>().IsAlive(out var hands) && !hands.IsEating)
        {
            hands.Food = food;
            _character.TriggerAnim(movement);
        }
        else TheAudio.SFX("player", GameSounds.Get(movement.ToLowerInvariant()));
    }

    private void Nourish(AttributeType type, float value)
    {
        if (TheGameplay.Get().playerAttributesEnabled) Get<PlayerCharacterAttribute>()!.AddAttribute(type, value);
    }

    // An empty bowl is carried, not worn.
    private void LeaveContainers(InventoryData inventory, ItemData emptied, int quantity)
    {
        if (emptied.container_data is not { } container) return;

        AddOrDrop(inventory.type == InventoryType.Equipment ? PlaceFor(container, quantity) : inventory, container, quantity);
    }

    public void RemoveItem(ItemData? item, int quantity) => UseItem(item, quantity);

    /// <summary>Uses up as many as there are: carried ones first, then worn ones, then those in the bag. The account's stay.</summary>
    public void UseItem(ItemData? item, int quantity)
    {
        if (item == null) return;

        for (var i = 0; i < quantity; i++)
            if (FirstInventory(inventory => inventory.CountSpendable(other => other == item) > 0) is { } holder) UseItem(holder, item, 1);
    }

    public void UseItem(InventoryData inventory, ItemData? item, int quantity)
    {
        if (item == null) return;

        LeaveContainers(inventory, item, inventory.Spend(item, quantity));
    }

    /// <inheritdoc cref="UseItem(ItemData, int)"/>
    public void UseItemInGroup(GroupData? group, int quantity)
    {
        for (var i = 0; i < quantity; i++)
            if (FirstInventory(inventory => inventory.FindSpendableInGroup(group) != null) is { } holder) UseItemInGroup(holder, group, 1);
    }

    public void UseItemInGroup(InventoryData inventory, GroupData? group, int quantity)
    {
        // Chosen first, or an emptied bottle of the same group would be used up too.
        var chosen = inventory.items.Values.Where(entry => !entry.IsKnownToServer() && entry.GetItem()?.HasGroup(group) == true)
            .SelectMany(entry => Enumerable.Repeat(entry.GetItem()!, Math.Max(entry.quantity, 0))).Take(quantity)
            .CountBy(item => item).ToList();
        foreach (var (item, amount) in chosen) UseItem(inventory, item, amount);
    }

    private InventoryData? FirstInventory(Predicate<InventoryData> holds) =>
        holds(InventoryData) ? InventoryData : holds(EquipData) ? EquipData : BagData is { } bag && holds(bag) ? bag : null;

    /// <summary>Unwraps a gift here alone; the master server is not told.</summary>
    public void ItemGiftToInventory(ItemSlot slot)
    {
        if (GiftData.GetItem(slot.index) is not { } gift) return;

        var taken = InventoryData.AddItem(
            gift.item_id, gift.quantity, gift.durability, gift.uid, gift.itemDefinitionId, gift.nftConvertible, gift.nftitem_id);
        if (taken >= 0) GiftData.RemoveItemAt(slot.index, gift.quantity);
    }

    public void SwapItems(InventoryData inventory1, int slot1, InventoryData inventory2, int slot2) =>
        PlayerData.LoadLast().SwapInventoryItems(inventory1, slot1, inventory2, slot2);

    /// <summary>Lays the first stack onto the second, when both fit into one slot.</summary>
    public void CombineItems(InventoryData inventory1, int slot1, InventoryData inventory2, int slot2)
    {
        if (inventory1.GetItem(slot1) is not { } moved || inventory2.GetItem(slot2) is not { } target || moved.GetItem() is not { } data)
            return;

        if (moved.quantity + target.quantity <= data.inventory_max)
            PlayerData.LoadLast().CombineInventoryItems(inventory1, slot1, inventory2, slot2);
    }
}
