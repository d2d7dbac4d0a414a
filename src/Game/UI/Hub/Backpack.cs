/*
 * Runs the backpack screen: the worn equipment beside a window with two tabs, items and gifts, one
 * of them shown at a time. Open binds a player and has to come first; ShowTab switches the tabs,
 * and OnFrame updates the counts when they change. Requests go to ServerInventory, through
 * SendRequest with a message and a sound, through Sync silently. The screen does not close itself:
 * a key or a button raises BackWanted, and its opener is expected to call Close.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The screen on which a player looks through their things and dresses. The hub and the world show the same one.</summary>
public partial class Backpack : Script, IKeyListener
{
    private const int ItemsTab = 0, GiftsTab = 1;

    public EquipPanel Equip = null!;
    public InventoryPanel Inventory = null!;
    public GiftPanel Gift = null!;
    public AccountTexts Account = null!;
    public Tab InventoryActiveButton = null!, GiftActiveButton = null!;
    public Button InventoryBack = null!, SyncButton = null!, TakeAllButton = null!;
    public DropDown filterDropdown = null!;

    /// <summary>The filter that the screen opens with. One that the list lacks shows all.</summary>
    public string filterType = "None";

    /// <summary>The player wants out; whoever opened the screen closes it.</summary>
    public Signal BackWanted { get; } = new();

    // From the second on, each names the equipment slot with ten times its place as its number.
    private static readonly string[] s_listValueFilter =
        ["All", "Hand", "Hat", "Shirt", "Shoes", "Backpack", "Accessory", "Shield", "Pants", "Hair", "Face", "Set", "Glasses",
            "Pet", "Vehicle"];

    private PlayerCharacter? _player;
    private BackpackCount? _count;
    private int _tab;

    public bool IsOpen { get; private set; }

    /// <summary>Null while the screen is closed.</summary>
    public ItemSlotPanel? currentActivePanel => !IsOpen ? null : _tab == GiftsTab ? Gift : Inventory;

    protected override void OnFrame()
    {
        if (_count != null && _count.TryRefresh()) Show(_count);
    }

    public bool OnKey(Key key)
    {
        if (key is not (Key.Escape or Key.Backspace or Key.I)) return false;

        BackWanted.Raise();
        return true;
    }

    public void Open(PlayerCharacter player)
    {
        _player = player;
        // A new counter reports a change at its first check, so the next frame fills the labels
        // even if the counts equal those of the last opening.
        _count = new BackpackCount(player);
        // ShowTab needs this: currentActivePanel is null while IsOpen is false.
        IsOpen = true;
        _fade.Show();
        Equip.InitPanel(player);
        Inventory.InitPanel(player);
        Gift.InitPanel(player);
        // An unknown filter gives -1, which becomes 0, the entry All. The default None takes this
        // way too.
        filterDropdown.Value = Math.Max(0, Array.LastIndexOf(s_listValueFilter, filterType));
        ShowTab(ItemsTab);

        ScreenMoves.Pop(_window, from: default);
        _aside.GoTo(1, AsideSeconds, Curve.Move);
        Focus.Set(Inventory.slots[0].GetRect());
        TheAudio.SFX("UI", GameSounds.Get("open"));
        Account.FetchPoints();
        Sync();
    }

    public void Close()
    {
        // A second call must not start the sound and the glide again.
        if (!IsOpen) return;

        IsOpen = false;
        CloseMenus();
        Inventory.Hide();
        _fade.Hide();
        _aside.GoTo(0, AsideSeconds, Curve.Move);
        TheAudio.SFX("UI", GameSounds.Get("close"));
    }

    /// <summary>Hides what is worn elsewhere; nothing moves and nothing is lost.</summary>
    public void FilterItem(int index)
    {
        CloseMenus();
        // Index 0 is All and lifts the filter. Shoes, at index 4, lets through equipment whose
        // slot number is 40; things of other types are hidden.
        Gift.Filter = index == 0 ? null : item => item.type == ItemType.Equipment && (int)item.equip_slot == index * 10;
        Inventory.Filter = Gift.Filter;
    }

    public void OnInventoryActiveButtonClick()
    {
        // Does nothing when the items are showing already, or when the screen is closed and the
        // panel is null.
        if (currentActivePanel != Gift) return;

        ShowTab(ItemsTab);
        Sync();
    }

    public void OnGiftActiveButtonClick()
    {
        if (currentActivePanel == Inventory) ShowTab(GiftsTab);
    }

    public void OnSyncButtonClick() => SendRequest(SyncButton, ServerInventory.Sync, "Everything is up to date");

    public void OnTakeAllButtonClick() => SendRequest(TakeAllButton, TakeAllGifts, "Your gifts are in the backpack");

    /// <summary>
    /// Null means that no gift stayed behind. If 2 are left without an error, they are turned into
    /// an exception with the 2 in its message, so SendRequest reports it like a failure.
    /// </summary>
    private static async Task<Exception?> TakeAllGifts(string player_id)
    {
        var (left, error) = await ServerInventory.TakeAllGifts(player_id);
        if (error != null || left == 0) return error;

        return new InvalidOperationException(string.Format(
            Languages.Translate("Your backpack is full. Gifts that stay here: {0}"), left));
    }

    // The player has not requested this, so a failure shows no message.
    private void Sync()
    {
        if (_player != null) StartRoutine(() => ServerInventory.Sync(_player.player_id));
    }

    private void SendRequest(Button button, Func<string, Task<Exception?>> errand, string success) => StartRoutine(async () =>
    {
        if (_player == null) return;

        CloseMenus();
        button.IsWaiting = true;
        // The errand has to return its failure, not throw it: an exception would skip the next
        // line and leave the button waiting.
        var error = await errand(_player.player_id);
        button.IsWaiting = false;
        if (error == null) Toasts.ShowGood(success);
        else Toasts.ShowBad(MasterServerError.Explain(error));
        TheAudio.SFX("UI", GameSounds.Get(error == null ? "success" : "failure"));
    });

    private void OnTabChosen(int tab)
    {
        if (tab == ItemsTab) OnInventoryActiveButtonClick();
        else OnGiftActiveButtonClick();
    }

    private void ShowTab(int tab)
    {
        // Set before _tabs.Value, so if that raises Changed, the click handlers find this tab
        // current and stop.
        _tab = tab;
        _tabs.Value = tab;
        CloseMenus();
        var isGifts = tab == GiftsTab;
        if (isGifts) Inventory.Hide(instant: true);
        else Gift.Hide(instant: true);
        currentActivePanel!.Show(instant: true);
        TakeAllButton.Object.SetActive(isGifts);
        _keyHint.Object.SetActive(tab == ItemsTab && !TheGame.IsMobile());
    }

    private void Show(BackpackCount count)
    {
        _used.Text = string.Format(Languages.Translate("{0} of {1} slots used"), count.Items, count.Slots);
        GiftActiveButton.Count = count.Gifts;
        TakeAllButton.IsInteractable = count.Gifts > 0;
    }

    private static void CloseMenus()
    {
        var display = PlayerUI.Get();
        if (display != null) display.CancelSelection();
    }
}
