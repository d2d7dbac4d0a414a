/*
 * Shows one recipe at a time and starts crafting it. AddTo builds the card and its widgets,
 * ShowData picks the recipe, and RefreshPanel copies names, costs and the button's state from
 * recipe and player. OnFrame repeats that about twice a second, since the backpack can change
 * meanwhile. _data links it all: it is null while nothing is chosen, and Hide clears it. OnCreate
 * and OnDestroy keep the shared list that Get searches.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The chosen recipe: what it makes, what it costs, what of that is missing, and the button.</summary>
public class CraftInfoPanel : UIPanel
{
    public ItemSlot slot = null!;
    public Label title = null!;
    public Label desc = null!;
    public Button craft_btn = null!;
    public CostSlot[] craft_slots = [];

    private const int MaxCosts = 6;
    private const float RefreshSeconds = 0.5f;

    private static readonly List<CraftInfoPanel> s_panelList = Statics.List<CraftInfoPanel>();

    private Label _makes = null!;
    private Label _missing = null!;
    private CraftData? _data;
    private float _updateTimer;

    /// <summary>
    /// Each panel asks for the same local player, so another player's id finds nothing.
    /// </summary>
    public static CraftInfoPanel? Get(string player_id) =>
        s_panelList.Find(panel => panel.GetPlayer().IsAlive(out var player) && player.player_id == player_id);

    public static List<CraftInfoPanel> GetAll() => s_panelList;

    public static CraftInfoPanel AddTo(Widget stage)
    {
        var card = stage.AddCard(456, CraftPanel.Height, new Sides(32, 28, 32, 30)).Named("Recipe details").At(716, CraftPanel.Top);
        card.TakesKeys = false;
        var panel = card.Object.Add<CraftInfoPanel>();
        panel.AddPicture(card);
        panel.AddWords(card);
        panel.AddCosts(card);
        panel.AddButton(card);
        return panel;
    }

    public CraftData? GetData() => _data;
    public PlayerUI? GetParentUI() => GetAbove<PlayerUI>(inactiveToo: true);
    public PlayerCharacter? GetPlayer() => PlayerUI.FindLocalPlayer();

    protected override void OnCreate()
    {
        base.OnCreate();
        s_panelList.Add(this);
        if (GetParentUI() == null) Log.Error($"Warning: Missing PlayerUI script as parent of {Name}");
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Unscaled time keeps the refresh going when the game's time is slowed or stopped.
        _updateTimer += Time.UnscaledDelta;
        if (_updateTimer > RefreshSeconds) RefreshPanel();
    }

    protected override void OnDestroy() => s_panelList.Remove(this);

    public void ShowData(CraftData item)
    {
        // Has to be set before RefreshPanel, which fills in nothing without a recipe.
        _data = item;
        Show();
        RefreshPanel();
        slot.AnimateGain();
    }

    public override void Hide(bool instant = false)
    {
        base.Hide(instant);
        // Without a recipe, a later refresh leaves the hidden panel alone.
        _data = null;
    }

    public void OnClickCraft()
    {
        if (_data == null || !GetPlayer().IsAlive(out var player)) return;
        // Checked again because the button's state can be about half a second old, and things may
        // have been spent since.
        if (!player.Crafting.CanCraft(_data) || player.Crafting.IsCrafting()) return;

        player.Crafting.StartCraftingOrBuilding(_data);
        craft_btn.IsInteractable = false;
        if (CraftSubPanel.Get(player.player_id).IsAlive(out var recipes)) recipes.CancelSelection();
        // Comes last, since Hide clears _data, which the crafting call needs.
        Hide();
    }

    public void RefreshPanel()
    {
        _updateTimer = 0;
        if (_data == null || !GetPlayer().IsAlive(out var player)) return;

        slot.SetSlot(_data, 1, false);
        title.Text = _data.GetTitle();
        desc.Text = Languages.Translate(_data.desc);
        _makes.Text = string.Format(Languages.Translate("Makes {0}"), _data.craft_quantity);

        // Made into a list at once, so that the rows and the missing text work from the same
        // counts.
        var costs = ListCosts(_data.GetCraftCost(), player).ToList();
        // With three costs, rows 0 to 2 are filled and rows 3 to 5 get null, which hides them.
        for (var i = 0; i < craft_slots.Length; i++) craft_slots[i].ShowCost(i < costs.Count ? costs[i] : null);

        var canCraft = player.Crafting.CanCraft(_data);
        craft_btn.IsInteractable = canCraft && !player.Crafting.IsCrafting();
        // Names only the first cost that falls short, in the order of ListCosts: items, groups,
        // requirements, place. If all are met and crafting is still refused, ExplainRefusal looks
        // at the player instead.
        _missing.Text = canCraft ? "" : costs.Find(cost => !cost.IsMet)?.MissingText ?? ExplainRefusal(player);
    }

    private static IEnumerable<Cost> ListCosts(CraftCostData cost, PlayerCharacter player)
    {
        foreach (var (item, quantity) in cost.craft_items)
            yield return new(ItemIcons.Get(item), item.title, player.Inventory.CountSpendable(other => other == item), quantity);
        foreach (var (group, quantity) in cost.craft_fillers)
            yield return new(ItemIcons.Get(group.icon), group.title, cost.CountLeftFor(group, player.Inventory.CountSpendable), quantity);
        foreach (var (needed, quantity) in cost.craft_requirements)
            yield return new(ItemIcons.Get(needed), needed.title, player.Crafting.CountRequirements(needed), quantity);
        if (cost.craft_near is { } place)
            yield return new(ItemIcons.Get(place.icon), place.title, player.Crafting.IsNear(place) ? 1 : 0, 1, IsPlace: true);
    }

    /// <summary>
    /// Called only when the listed costs are met but crafting is refused. It tells the two reasons
    /// apart by energy alone: with energy left, it reports a full backpack.
    /// </summary>
    private static string ExplainRefusal(PlayerCharacter player) =>
        Languages.Translate(player.Crafting.HasEnergy() ? "Your backpack is full" : "You are too tired. Rest a moment.");

    private void AddPicture(Column card)
    {
        var plate = card.AddWidget<Panel>("Result").Tall(176);
        plate.Look = new Look(Accent.Goods.Tint, default, 0);
        plate.Corner = 24;
        slot = ItemSlot.AddBare<ItemSlot>(plate, 196, "Picture");
        slot.View.At(Spot.Center);

        var pill = plate.AddRow().Tall(38).At(Spot.BottomRight, 14, 14);
        pill.Look = new Look(Palette.Milk, default, 0);
        pill.Corner = 19;
        pill.Padding = new Sides(14, 0);
        _makes = pill.AddLabel("", TextStyle.SmallButton);
    }

    private void AddWords(Column card)
    {
        title = card.AddLabel("", TextStyle.Heading2).After(18);
        desc = card.AddNote("", TextStyle.Body).Tall(56).After(4);
        desc.MaxLines = 2;
    }

    private void AddCosts(Column card)
    {
        // The view reaches 20 beyond its room, and BarRoom sets the same 20 aside for the bar.
        var view = card.AddWidget<Widget>("Room").Growing().After(14).AddWidget<ScrollView>("Costs").Fill(new Sides(0, 0, -20, 0));
        view.BarRoom = 20;
        var rows = view.Content.AddColumn(14);
        rows.Padding = new Sides(0, 0, 0, 6);
        // The rows are made once and reused for each recipe.
        craft_slots = [.. Enumerable.Range(0, MaxCosts).Select(_ => CostSlot.AddRow(rows))];
    }

    private void AddButton(Column card)
    {
        _missing = card.AddLabel("", TextStyle.SmallStrong).Named("Missing").Tall(24).After(8);
        _missing.Color = Palette.Bad;
        _missing.TextAlign = TextAlign.Center;
        craft_btn = card.AddButton("Craft", OnClickCraft, ButtonKind.Primary, Icons.Hammer).Named("Craft it").Tall(72).After(12);
    }
}
