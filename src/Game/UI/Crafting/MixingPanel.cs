/*
 * Runs the cooking pot screen, where ingredients from the backpack are mixed into one result. A
 * MixingPotUsed event leads to ShowMixing, which ties the panel to the pot's stored inventory
 * until Hide lets go of it. The mix button goes through CanMix and MixItems, which picks a recipe,
 * spends its cost through Spend and puts the result at ResultIndex. OnClickResult then moves it to
 * the player. Count and Spend work on the inventory and not on the slots, and RefreshPanel brings
 * the view up to date and closes the screen when the player walks away.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>An open cooking pot on the left and the player's backpack on the right.</summary>
public class MixingPanel : ItemSlotPanel, IKeyListener
{
    public ItemSlot result_slot = null!;
    public Button mix_button = null!;

    /// <summary>
    /// Ingredients use the indexes 0 to 5 at most, which leaves index 6 free for the result.
    /// </summary>
    private const int MaxSlots = 6;

    // What was mixed waits in the pot's inventory too, behind the ingredients, so it is saved with them.
    private const int ResultIndex = MaxSlots;

    private const float Width = 600;
    /// <summary>
    /// The screen closes only beyond 1.2 times the pot's use range, so a small step back from the
    /// edge of reach does not end the mixing. A range of 2 gives 2.4.
    /// </summary>
    private const float Leeway = 1.2f;

    private static MixingPanel? s_instance;

    private Column _recipes = null!;
    private BagPanel _bag = null!;
    private MixingPot? _mixingPot;

    /// <summary>
    /// Null both when no inventory is set and when nothing mixed is waiting.
    /// </summary>
    private InventoryItemData? Result => GetInventory()?.GetItem(ResultIndex);

    public static MixingPanel? Get() => s_instance == null ? null : s_instance;
    public static bool IsAnyVisible() => s_instance != null && s_instance.visible;

    public static MixingPanel AddTo(Widget canvas) => Compose(() =>
    {
        var stage = canvas.AddStage("Mixing");
        stage.Accent = Accent.Goods;
        stage.TakesKeys = true;
        var panel = stage.Object.Add<MixingPanel>();
        panel.limit_one_item = true;
        panel.pops_from = stage.Size / 2;
        panel.AddPot(stage);
        InventoryPanel.AddWindow(stage, () => panel.Hide());
        panel._bag = BagPanel.AddBelowInventory(stage);
        return panel;
    });

    public string GetStorageUID() => inventory_uid;
    public override bool CanCancel() => true;
    /// <summary>
    /// A finished result blocks the next mix until it is taken, so MixItems can count on a free
    /// result place.
    /// </summary>
    public bool CanMix() => _mixingPot != null && Result == null && Count(static _ => true) > 0;
    public bool HasItem(ItemData item, int quantity) => Count(other => other == item) >= quantity;
    public bool HasItemInGroup(GroupData group, int quantity) => Count(item => item.HasGroup(group)) >= quantity;

    /// <summary>By the ingredients alone; the pot is its own fire.</summary>
    public bool CanCraft(CraftData? item) => item != null && item.GetCraftCost().IsCoveredBy(Count);

    /// <summary>
    /// The result slot is not one of the panel's slots, so it needs its own listeners for click,
    /// accept and cancel.
    /// </summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
        onPressCancel.Add(this, _ => Hide());
        result_slot.onClick.Add(this, OnClickResult);
        result_slot.onPressAccept.Add(this, OnClickResult);
        result_slot.onPressCancel.Add(this, _ => Hide());
        EventBus.Listen<MixingPotUsed>(this, used => ShowMixing(used.Player, used.Pot, used.Uid));
    }

    public bool OnKey(Key key)
    {
        if (key is not (Key.Backspace or Key.Escape)) return false;

        Hide();
        return true;
    }

    /// <summary>
    /// An empty uid is ignored and leaves the panel as it was. The pot, inventory and player must
    /// be set before Show, because RefreshPanel hides a visible panel that has no pot or player.
    /// </summary>
    public void ShowMixing(PlayerCharacter player, MixingPot pot, string uid)
    {
        if (string.IsNullOrEmpty(uid)) return;

        _mixingPot = pot;
        // The pot may offer fewer places than the panel but not more: max_items of 4 gives 4, and
        // 9 gives 6.
        SetInventory(InventoryType.Storage, uid, Math.Min(pot.max_items, MaxSlots));
        SetPlayer(player);
        ListRecipes(pot);
        if (CraftPanel.Get().IsAlive(out var crafting)) crafting.SetVisible(false);
        Show();
        _bag.ShowWornBy(player);
        Keys.Set(slots[0].GetRect());
        TheAudio.SFX("UI", GameSounds.Get("open"));
    }

    /// <summary>
    /// The selection and the bag are cleared while the inventory is still set. Only after the panel
    /// is hidden are the inventory and the pot released, and from then on CanMix is false.
    /// </summary>
    public override void Hide(bool instant = false)
    {
        if (visible) TheAudio.SFX("UI", GameSounds.Get("close"));
        CancelSelectionAll();
        _bag.HideBag();
        base.Hide(instant);
        SetInventory(InventoryType.Storage, "", 0);
        _mixingPot = null;
    }

    public override void RefreshPanel()
    {
        base.RefreshPanel();
        result_slot.SetSlot(Result?.GetItem(), Result?.quantity ?? 0, false);
        mix_button.IsInteractable = CanMix();
        if (visible && IsLeftBehind()) Hide();
    }

    public void OnClickMix()
    {
        if (CanMix()) MixItems();
    }

    public void OnClickResult(UISlot slot)
    {
        if (GetInventory() is not { } pot || !GetPlayer().IsAlive(out var player)) return;
        // When the item cannot be taken, the result stays in the pot and no sound is played.
        if (!player.Inventory.TryTakeFrom(pot, ResultIndex)) return;

        RefreshPanel();
        TheAudio.SFX("item", GameSounds.Get("take"));
    }

    /// <summary>
    /// Named ingredients are paid before the group fillers. Take a cost of one apple and one of any
    /// fruit, with an apple and a pear in the pot: paid the other way round, the filler could use
    /// up the apple and leave nothing to pay the named part.
    /// </summary>
    public void PayCraftingCost(CraftData item)
    {
        var cost = item.GetCraftCost();
        foreach (var (ingredient, quantity) in cost.craft_items) RemoveItem(ingredient, quantity);
        foreach (var (group, quantity) in cost.craft_fillers) RemoveItemInGroup(group, quantity);
    }

    public void RemoveItem(ItemData item, int quantity) => Spend(other => other == item, quantity);
    public void RemoveItemInGroup(GroupData group, int quantity) => Spend(item => item.HasGroup(group), quantity);
    /// <summary>
    /// The huge quantity never runs out, so the loop in Spend ends with the last slot instead.
    /// </summary>
    public void RemoveAll() => Spend(_ => true, int.MaxValue);

    /// <summary>
    /// Adds up the quantities of the matching stacks and not the number of slots: stacks of 3 and 2
    /// count as 5. Places the inventory does not allow to be spent are passed over, and without an
    /// inventory the count is 0.
    /// </summary>
    private int Count(Predicate<ItemData> counts)
    {
        var count = 0;
        if (GetInventory() is not { } pot) return count;

        for (var index = 0; index < pot.size; index++)
            if (pot.CanSpendAt(index) && pot.GetItemData(index) is { } item && counts(item)) count += pot.GetItem(index)!.quantity;
        return count;
    }

    // It asks the inventory: the slots still show what was just used up.
    private void Spend(Predicate<ItemData> fits, int quantity)
    {
        if (GetInventory() is not { } pot) return;

        for (var index = 0; index < pot.size && quantity > 0; index++)
        {
            if (!pot.CanSpendAt(index) || pot.GetItemData(index) is not { } item || !fits(item)) continue;

            // A cost may be spread over several stacks: for 5 with stacks of 3 and 4, the first
            // gives 3, the second gives 2, and the loop ends.
            var spent = Math.Min(quantity, pot.GetItem(index)!.quantity);
            pot.RemoveItemAt(index, spent);
            quantity -= spent;
            // An item that comes in a container gives one back for each unit spent, to the player
            // and not to the pot.
            if (item.container_data != null && GetPlayer().IsAlive(out var player)) player.Inventory.GainItem(item.container_data, spent);
        }
    }

    private void MixItems()
    {
        // The first recipe in the pot's list that the ingredients cover is made, so the order of
        // that list decides when several would fit. Without a match nothing is spent.
        if (_mixingPot!.recipes.Find(CanCraft) is not { } recipe)
        {
            Toasts.ShowBad("Nothing comes of these ingredients");
            return;
        }

        PayCraftingCost(recipe);
        // Such a pot also uses up the ingredients the recipe did not need. Their containers still
        // go back to the player, as this runs through Spend too.
        if (_mixingPot.clear_on_mix) RemoveAll();
        GetInventory()!.AddItemAt(recipe.id, ResultIndex, 1, recipe.durability, UniqueID.GenerateUniqueID());
        RefreshPanel();
        TheAudio.SFX("craft", GameSounds.Get("success"));
    }

    /// <summary>
    /// Also true when the pot or the player is gone, so that RefreshPanel closes a screen with
    /// nothing left to work on.
    /// </summary>
    private bool IsLeftBehind()
    {
        if (_mixingPot == null || !GetPlayer().IsAlive(out var player)) return true;

        var pot = _mixingPot.GetSelectable();
        return Vector3.Distance(player.Position, pot.GetClosestInteractPoint(player.Position)) > pot.use_range * Leeway;
    }

    private void AddPot(Widget stage)
    {
        var window = stage.AddWindow("Cooking pot", Icons.Food, Width, 730, close: () => Hide()).At(180, InventoryPanel.WindowTop);
        window.TakesKeys = false;

        var arc = window.AddWidget<Widget>("Ingredients").Tall(290);
        slots = [.. Enumerable.Range(0, MaxSlots).Select(index => AddIngredient(arc, index))];
        result_slot = ItemSlot.AddTo<ItemSlot>(arc, 104, "Mixed");
        result_slot.View.At(Spot.Bottom, 0, 8).EmptyIcon = Icons.Spark;

        mix_button = window.AddButton("Mix", OnClickMix, ButtonKind.Primary).Named("Mix").After(16);
        _recipes = window.AddColumn(6).After(16);
    }

    /// <summary>
    /// Places the slots on an arc that is highest in the middle. The index is mapped to -0.5 to 0.5
    /// of the sweep: index 0 gives -1.35 radians, about 209 to the left and 180 down, and index 5
    /// mirrors it on the right. The factor 1.1 stretches the arc downwards.
    /// </summary>
    private static ItemSlot AddIngredient(Widget arc, int index)
    {
        const float Radius = 214, Sweep = 2.7f;

        var (sin, cos) = MathF.SinCos(Sweep * (index / (MaxSlots - 1f) - 0.5f));
        var slot = ItemSlot.AddTo<ItemSlot>(arc, SlotGrid.SlotSize, $"Pot slot {index}");
        slot.View.At(Spot.Top, sin * Radius, (1 - cos) * Radius * 1.1f - 4);
        return slot;
    }

    /// <summary>
    /// The rows are rebuilt for each pot that is opened. The old ones must be destroyed at once,
    /// because the loop runs until the child count reaches 0.
    /// </summary>
    private void ListRecipes(MixingPot pot)
    {
        while (_recipes.Object.ChildCount > 0) _recipes.Object.GetChild(0).DestroyNow();
        foreach (var recipe in pot.recipes)
        {
            var row = _recipes.AddListRow(height: 68);
            row.AddWidget<Image>().Sized(52, 52).Sprite = ItemIcons.Get(recipe);
            var words = row.AddColumn().Growing();
            words.AddLabel(recipe.GetTitle(), TextStyle.FieldLabel);
            words.AddNote(Describe(recipe.GetCraftCost()), TextStyle.Note);
        }
    }

    /// <summary>
    /// Lists the named items first and the group fillers after them, for example "2 × Egg, 1 ×
    /// Fruit", with each title translated.
    /// </summary>
    private static string Describe(CraftCostData cost) => string.Join(", ",
        cost.craft_items.Select(item => (item.Key.title, item.Value))
            .Concat(cost.craft_fillers.Select(filler => (filler.Key.title, filler.Value)))
            .Select(part => $"{part.Value} × {Languages.Translate(part.title)}"));
}
