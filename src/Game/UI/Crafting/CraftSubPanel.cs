/*
 * Shows the recipes of one category as a grid of slots and passes the chosen one to the details
 * card. CraftPanel calls ShowCategory, which stores the category and then runs Show and
 * RefreshCraftPanel to fill the slots. A click or key hover on a slot opens its recipe in
 * _details, and an accept press on the recipe already open there crafts it. _currentCategory is
 * null while no page is open, and CraftPanel relies on that to decide whether a click opens or
 * closes a page.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>The recipes of one category.</summary>
public class CraftSubPanel : UISlotPanel
{
    public Label title = null!;

    private const int MaxRecipes = 48;
    private const float SlotSize = 100;

    private static readonly List<CraftSubPanel> s_panelList = Statics.List<CraftSubPanel>();

    private CraftInfoPanel _details = null!;
    private Label _count = null!;
    private Label _hint = null!;
    /// <summary>
    /// The slot hovered at the last refresh, kept so that RefreshPanel reacts to a move and not to
    /// a hover that rests.
    /// </summary>
    private UISlot? _prevSlot;
    private GroupData? _currentCategory;

    /// <summary>
    /// Each panel answers with the id of the local player, so the id of another player finds
    /// nothing.
    /// </summary>
    public static CraftSubPanel? Get(string player_id) => s_panelList.Find(panel => panel.GetPlayerID() == player_id);
    public static new List<CraftSubPanel> GetAll() => s_panelList;

    public static CraftSubPanel AddTo(Widget stage, CraftInfoPanel details)
    {
        var card = stage.AddCard(516, CraftPanel.Height, new Sides(32, 24, 12, 30)).Named("Recipes").At(176, CraftPanel.Top);
        card.TakesKeys = false;
        var panel = card.Object.Add<CraftSubPanel>();
        panel._details = details;
        panel.AddHead(card);
        panel.AddRecipes(card);
        panel.AddHint(card);
        return panel;
    }

    public PlayerCharacter? GetPlayer() => PlayerUI.FindLocalPlayer();
    public string? GetPlayerID() => GetPlayer().IsAlive(out var player) ? player.player_id : null;
    public GroupData? GetCurrentCategory() => _currentCategory;

    /// <summary>Return makes the chosen recipe.</summary>
    public bool IsReadyToCraft => focused && _details.IsVisible();

    /// <summary>With nothing chosen, the key closes the whole screen.</summary>
    public override bool CanCancel() => _details.IsVisible();

    /// <summary>
    /// Double click and accept share OnAccept, while a single click only opens or closes a recipe.
    /// Newly learnt recipes refill the page at once.
    /// </summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        s_panelList.Add(this);
        onClickSlot.Add(OnClick);
        onDoubleClickSlot.Add(OnAccept);
        onPressAccept.Add(OnAccept);
        onPressCancel.Add(_ => CancelSelection());
        EventBus.Listen<RecipesLearnt>(this, _ => RefreshCraftPanel());
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_panelList.Remove(this);
    }

    /// <summary>
    /// The category must be stored before Show, which fills the slots from it. Cancelling first
    /// closes the details of a recipe from the page before.
    /// </summary>
    public void ShowCategory(GroupData group)
    {
        CancelSelection();
        _currentCategory = group;
        selection_index = 0;
        title.Text = Languages.Translate(group.title);
        Show();
    }

    /// <summary>
    /// base.Show goes first because RefreshCraftPanel fills nothing while visible is false.
    /// </summary>
    public override void Show(bool instant = false)
    {
        base.Show(instant);
        RefreshCraftPanel();
    }

    /// <summary>
    /// Clearing the category lets the next click on it in the bar open the page again instead of
    /// counting as a click on an open one.
    /// </summary>
    public override void Hide(bool instant = false)
    {
        base.Hide(instant);
        _currentCategory = null;
        CancelSelection();
    }

    public void ShowAnim(bool isVisible) => SetVisible(isVisible);

    // Keys and gamepad open a recipe by moving onto it.
    public override void RefreshPanel()
    {
        var hovered = Array.Find(slots, static slot => slot.key_hover);
        // A recipe closed while the keys still rest on its slot stays closed, because the hover
        // has not changed. A selected slot is passed over, since OnClick would close it.
        if (hovered != null && hovered != _prevSlot && !hovered.IsSelected()) OnClick(hovered);
        _prevSlot = hovered;
    }

    public void RefreshCraftPanel()
    {
        // All slots are hidden before the early return and the refill, so a shorter list leaves no
        // recipes from the last one behind.
        foreach (var slot in slots) slot.Hide();
        if (_currentCategory == null || !visible || !GetPlayer().IsAlive(out var player)) return;

        // Recipes with the same craft_sort_order go by title, compared in the invariant culture so
        // that the machine's language does not change the order.
        var recipes = CraftData.GetAllCraftableInGroup(player, _currentCategory)
            .OrderBy(recipe => recipe.craft_sort_order).ThenBy(recipe => recipe.title, StringComparer.InvariantCulture).ToList();
        // Zip ends with the shorter list: 5 recipes fill 5 slots and the other 43 stay hidden, and
        // no more than 48 recipes are shown.
        foreach (var (slot, recipe) in slots.Cast<ItemSlot>().Zip(recipes))
        {
            slot.SetSlot(recipe, 1, false);
            slot.AnimateGain();
            slot.Object.Name = $"Recipe {recipe.id}";
        }

        _count.Text = recipes.Count == 1
            ? Languages.Translate("1 recipe")
            : string.Format(Languages.Translate("{0} recipes"), recipes.Count);
        _hint.Text = Languages.Translate(player.Crafting.GetCraftStation() == null
            ? "Stand at a workbench for more pages of recipes."
            : "Workbench in reach. Walk away and only hand recipes stay.");
    }

    public void CancelSelection()
    {
        foreach (var slot in slots) slot.UnselectSlot();
        _details.Hide();
    }

    /// <summary>
    /// A second click on the open recipe closes it. An empty slot only clears the selection.
    /// </summary>
    private void OnClick(UISlot slot)
    {
        var recipe = ((ItemSlot)slot).GetCraftable();
        // Must be read before CancelSelection, which hides the details it is compared with.
        var isOpen = recipe == _details.GetData();
        CancelSelection();
        if (isOpen || recipe == null) return;

        // A selection made in the player's own display is dropped, so that the recipe is the one
        // thing chosen.
        if (PlayerUI.Get().IsAlive(out var display)) display.CancelSelection();
        slot.SelectSlot();
        selection_index = slot.index;
        Keys.Set(slot.GetRect());
        _details.ShowData(recipe);
    }

    /// <summary>
    /// The first accept on a slot chooses its recipe and the second crafts it, because by then the
    /// details show the same recipe.
    /// </summary>
    private void OnAccept(UISlot slot)
    {
        if (((ItemSlot)slot).GetCraftable() == _details.GetData()) _details.OnClickCraft();
        else OnClick(slot);
    }

    private void AddHead(Column card) => card.AddRow(12, head =>
    {
        head.Padding = new Sides(0, 0, 20, 0);
        title = head.AddLabel("", TextStyle.Heading2).Growing();
        _count = head.AddNote("");
    });

    private void AddRecipes(Column card)
    {
        var grid = SlotGrid.AddScrolling(card.AddWidget<Widget>("Room").Growing().After(40), "List", 4, out _);
        grid.CellSize = new(SlotSize);
        grid.Gap = new(17, 18);
        // Made once, in grid order. RefreshCraftPanel casts them to ItemSlot, so no other kind of
        // slot may be put in here.
        slots = [.. Enumerable.Range(0, MaxRecipes).Select(index => ItemSlot.AddTo<ItemSlot>(grid, SlotSize, "Recipe"))];
    }

    private void AddHint(Column card)
    {
        var plate = card.AddRow(16).Sized(452, 76).After(12).Aligned(Align.Start);
        plate.Look = new Look(Accent.Goods.Tint, default, 0);
        plate.Corner = 20;
        plate.Padding = new Sides(20, 0);
        plate.AddSymbol(Icons.Hammer, 24).Color = Accent.Goods.Lip;
        _hint = plate.AddLabel("", TextStyle.SmallStrong).Growing();
        _hint.Color = Accent.Goods.Lip;
        _hint.MaxLines = 2;
    }
}
