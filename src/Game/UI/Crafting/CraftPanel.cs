/*
 * Runs the crafting screen: a bar of category slots that opens and closes the recipe page held in
 * _recipes, which in turn drives the details card. A click, an accept press or a key hover on a
 * category ends in OnClick, which marks the slot and shows or hides its page. RefreshCategories
 * fills the bar from the player's craft groups and runs again when the craft station in reach
 * changes. StepAside runs in each OnFrame and makes the screen give way while the player places a
 * building. AddTo must build the widgets before anything else is called, since the other methods
 * use the fields it sets.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>
/// The crafting screen and its bar of categories. The recipes and the chosen one stand beside it; the world stays playable.
/// </summary>
public class CraftPanel : UISlotPanel, IKeyListener
{
    internal const float Top = 96;
    internal const float Height = 788;

    /// <summary>
    /// The slots are made once and then only filled or hidden, so a ninth category would get no
    /// slot.
    /// </summary>
    private const int MaxCategories = 8;
    private const float BarLeft = 40;

    // Without a page the bar moves below the player's plate, which then shows again.
    private const float BareTop = 228;

    private static readonly List<CraftPanel> s_panelList = Statics.List<CraftPanel>();

    private CraftSubPanel _recipes = null!;
    private Widget _content = null!, _bar = null!, _hints = null!;
    private Label _acceptHint = null!;
    /// <summary>
    /// True while the screen is in front with a recipe page open. StepAside keeps it up to date and
    /// IsPageOver reads it.
    /// </summary>
    private bool _isCovering;
    /// <summary>
    /// The station the bar was last filled for, or null for none. RefreshPanel compares it with the
    /// present one to see when the categories must be rebuilt.
    /// </summary>
    private CraftStation? _currentStaton;
    private UISlot? _prevSlot;
    /// <summary>
    /// Outlives Hide, so the next Show can come back to the same page.
    /// </summary>
    private GroupData? _lastCategory;
    /// <summary>
    /// The index of the marked category, or -1 for none.
    /// </summary>
    private int _selectedSlot = -1;

    public static CraftPanel? Get() => s_panelList.Count > 0 ? s_panelList[0] : null;
    public static new List<CraftPanel> GetAll() => s_panelList;

    /// <summary>
    /// OnCreate reads _recipes, which is set only after the component is added, so OnCreate must
    /// not run before this function has finished building.
    /// </summary>
    public static CraftPanel AddTo(Widget display) => Compose(() =>
    {
        var root = display.AddWidget<Widget>("Crafting").Fill();
        root.Accent = Accent.Goods;
        var panel = root.Object.Add<CraftPanel>();
        panel._content = root.AddWidget<Widget>("Content").Fill();

        var stage = panel._content.AddStage();
        panel.AddBar(stage);
        panel._recipes = CraftSubPanel.AddTo(stage, CraftInfoPanel.AddTo(stage));
        panel.AddKeyHints(stage);
        return panel;
    });

    /// <summary>The keys move through this screen, which leaves the buttons beside it in reach.</summary>
    public static bool HasKeys => Get().IsAlive(out var panel) && Keys.IsIn(panel.canvas_group!);

    /// <summary>A page of recipes lies over a part of the display. High windows have room for both.</summary>
    public static bool IsPageOver(Widget part) => Get().IsAlive(out var panel) && panel._isCovering
        && panel._hints.ScreenArea.With(panel._recipes.Get<Widget>()!.ScreenArea).Overlaps(part.ScreenArea);

    public PlayerCharacter? GetPlayer() => PlayerUI.FindLocalPlayer();
    public string? GetPlayerID() => GetPlayer().IsAlive(out var player) ? player.player_id : null;
    public int GetSelected() => _selectedSlot;

    private bool IsBuilding => GetPlayer().IsAlive(out var player) && player.IsBuildMode();

    /// <summary>
    /// Accept on a category moves the focus into its page, and cancel in the page brings it back to
    /// the bar. Only a cancel on the bar itself closes the screen.
    /// </summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        s_panelList.Add(this);
        onClickSlot.Add(OnClick);
        onPressAccept.Add(EnterPage);
        onPressCancel.Add(_ => Hide());
        _recipes.onPressCancel.Add(this, _ => Focus());
        EventBus.Listen<CraftStationUsed>(this, _ => SetVisible(true));
    }

    // Slots forget their mark while the backpack or a photo hides the display.
    protected override void OnEnable()
    {
        if (_selectedSlot >= 0) Mark(slots[_selectedSlot]);
    }

    protected override void OnFirstFrame()
    {
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onClick.Add(this, _ => CancelSubSelection());
    }

    /// <summary>
    /// A press of action or attack on the keyboard drops the chosen recipe but leaves the page
    /// open. A gamepad is left out of this.
    /// </summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        StepAside(IsBuilding);
        if (PlayerControls.Get().IsAlive(out var keys) && !keys.IsGamePad() && (keys.IsPressAction() || keys.IsPressAttack()))
            CancelSubSelection();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_panelList.Remove(this);
    }

    /// <summary>
    /// Returns true for the keys it has used up and false for the others.
    /// </summary>
    public bool OnKey(Key key)
    {
        if (key is not (Key.Escape or Key.Backspace)) return false;

        Hide();
        return true;
    }

    /// <summary>
    /// Building is cancelled first, so that RefreshCategories finds IsBuilding false and may take
    /// the key focus. base.Show comes before StepAside and RefreshCategories because both read
    /// visible.
    /// </summary>
    public override void Show(bool instant = false)
    {
        if (GetPlayer().IsAlive(out var player)) player.Crafting.CancelBuilding();
        base.Show(instant);
        StepAside(false);
        RefreshCategories();
        TheAudio.SFX("UI", GameSounds.Get("open"));
    }

    public override void Hide(bool instant = false)
    {
        // Asked before base.Hide changes visible, so hiding a closed screen makes no sound.
        if (visible) TheAudio.SFX("UI", GameSounds.Get("close"));
        base.Hide(instant);
        StepAside(false);
        // Has to follow base.Hide: CancelSelection clears the category mark only once visible is
        // false.
        CancelSelection();
        _recipes.Hide(instant);
    }

    public override void RefreshPanel()
    {
        if (!GetPlayer().IsAlive(out var player)) return;
        if (player.Crafting.GetCraftStation() != _currentStaton) RefreshCategories();
        _acceptHint.Text = Languages.Translate(_recipes.IsReadyToCraft ? "Craft" : "Choose");

        // Keys and gamepad open a page by moving onto it.
        var hovered = Array.Find(slots, static slot => slot.key_hover);
        // Acts only when the hover reaches a new slot. The IsSelected test matters because OnClick
        // on the open category would close it.
        if (hovered != null && hovered != _prevSlot && !hovered.IsSelected()) OnClick(hovered);
        _prevSlot = hovered;
    }

    /// <summary>Opens the page that was open last, or the first.</summary>
    public void RefreshCategories()
    {
        // Hiding the recipes also clears their current category. Without that, the OnClick below
        // could meet the category that is already open and close it instead of showing it.
        foreach (var slot in slots) slot.Hide();
        _recipes.Hide(instant: true);
        if (!GetPlayer().IsAlive(out var player)) return;

        _currentStaton = player.Crafting.GetCraftStation();
        // Groups in which the player has nothing craftable get no slot.
        var groups = player.Crafting.GetCraftGroups().FindAll(group => CraftData.GetAllCraftableInGroup(player, group).Count > 0);
        foreach (var (slot, group) in slots.Zip(groups)) ((CategorySlot)slot).SetSlot(group);
        // A hidden screen gets its slots filled but opens no page and takes no focus.
        if (groups.Count == 0 || !visible) return;

        // IndexOf gives -1 when there is no last category or it is not on offer now, and the clamp
        // turns that into 0, the first slot. An index of 9 would become 7, the last slot.
        var first = slots[Math.Clamp(groups.IndexOf(_lastCategory!), 0, slots.Length - 1)];
        OnClick(first);
        if (!IsBuilding) Keys.Set(first.GetRect());
    }

    /// <summary>The page that is open stays marked.</summary>
    public void CancelSelection()
    {
        if (!visible) Mark(null);
        CancelSubSelection();
    }

    public void CancelSubSelection() => _recipes.CancelSelection();

    /// <summary>
    /// Works as a switch: a click on the open category closes its page and clears the mark, a click
    /// on another one shows that page. Both the old state and the group are read before anything
    /// changes.
    /// </summary>
    private void OnClick(UISlot slot)
    {
        var group = ((CategorySlot)slot).group!;
        var isOpen = group == _recipes.GetCurrentCategory();
        Mark(isOpen ? null : slot);
        _lastCategory = group;
        if (isOpen) _recipes.Hide();
        else _recipes.ShowCategory(group);
    }

    /// <summary>
    /// OnClick is skipped when the page is already open, since it would close the page that is
    /// about to get the focus.
    /// </summary>
    private void EnterPage(UISlot slot)
    {
        if (((CategorySlot)slot).group != _recipes.GetCurrentCategory()) OnClick(slot);
        _recipes.Focus();
    }

    /// <summary>
    /// Null clears the mark from each slot. _selectedSlot then holds -1, while selection_index
    /// stays at 0 so that it remains a valid slot index.
    /// </summary>
    private void Mark(UISlot? chosen)
    {
        _selectedSlot = chosen == null ? -1 : chosen.index;
        selection_index = Math.Max(_selectedSlot, 0);
        foreach (var slot in slots) slot.SetSelected(slot == chosen);
    }

    // While a building is placed, the whole picture and the keys belong to that.
    private void StepAside(bool isAside)
    {
        var isInFront = visible && !isAside;
        var isCovering = isInFront && _recipes.IsVisible();
        // Called each frame, so it stops here unless the key handling, the inert state or the
        // covering has changed.
        if (canvas_group!.TakesKeys == isInFront && _content.IsInert == isAside && _isCovering == isCovering) return;

        _isCovering = isCovering;
        _hints.Object.SetActive(isCovering && !TheGame.IsMobile());
        // The bar moves only while the screen is in front. When it steps aside or closes, the bar
        // stays where it was.
        if (isInFront) _bar.At(BarLeft, isCovering ? Top : BareTop);
        canvas_group.TakesKeys = isInFront;
        _content.IsInert = isAside;
        _content.Alpha = isAside ? 0 : 1;
    }

    private void AddBar(Widget stage)
    {
        var bar = stage.AddCard(112, padding: new Sides(16, 20, 16, 24)).Named("Categories").At(BarLeft, Top);
        _bar = bar;
        bar.Gap = 12;
        bar.TakesKeys = false;
        slots = [.. Enumerable.Range(0, MaxCategories).Select(_ => CategorySlot.AddTo(bar))];
    }

    /// <summary>
    /// The text of the accept hint is left empty here; RefreshPanel sets it to Craft or Choose. The
    /// row starts hidden until StepAside finds a page open, and on mobile it stays hidden.
    /// </summary>
    private void AddKeyHints(Widget stage)
    {
        var hints = stage.AddRow(8).Tall(52).At(Spot.BottomLeft, 40, 32);
        hints.Look = Look.Glass;
        hints.Corner = 26;
        hints.Padding = new Sides(20, 0);
        hints.AddKeyCap("C").GamepadText = "Y";
        hints.AddLabel("Close", TextStyle.FieldLabel);
        hints.AddKeyCap("←").After(12);
        hints.AddKeyCap("→");
        hints.AddLabel("Panel", TextStyle.FieldLabel);
        hints.AddKeyCap("Enter").After(12).GamepadText = "A";
        _acceptHint = hints.AddLabel("", TextStyle.FieldLabel);
        hints.Object.SetActive(false);
        _hints = hints;
    }
}
