/*
 * Builds the widgets of the backpack screen and the glide that moves the avatar aside. AddTo
 * creates the root and the script, and Compose fills the script's fields: the account row, the
 * equipment columns, then the window with its head, two pages and foot. Buttons, tabs and the
 * filter are wired to their handlers here, so Open, Close and ShowTab rely on Compose having run.
 */
using System.Numerics;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

public partial class Backpack
{
    // How far left of the middle of the stage the avatar is seen between the two columns.
    private const float AvatarShift = 500;
    private const float AsideSeconds = 0.32f;

    private Glide _aside = null!;
    private UIPanel _fade = null!;
    private WindowPanel _window = null!;
    private Tabs _tabs = null!;
    private Label _used = null!;
    private Widget _keyHint = null!;

    /// <summary>Closed at first.</summary>
    public static Backpack AddTo(Widget screen)
    {
        var root = screen.AddWidget<Widget>("Backpack screen").Fill();
        root.Accent = Accent.Goods;
        root.TakesKeys = true;
        return root.Object.Add<Backpack>(backpack => backpack.Compose(root));
    }

    private void Compose(Widget root)
    {
        _fade = root.Object.Add<UIPanel>();
        // The part goes to 1 when the screen opens and to 0 when it closes. On a canvas 2000 wide,
        // part 1 gives 500 / 2000 = 0.25 of the screen, so the shift in canvas units is the same
        // at any width.
        _aside = new Glide(root, part => ShiftLens(part * AvatarShift / root.Canvas!.Size.X));
        var stage = root.AddStage();
        AddAccount(stage);
        Equip = EquipPanel.AddColumns(stage);
        AddWindow(stage);
    }

    // The lens moves, not the camera, so the avatar goes on facing the player.
    private static void ShiftLens(float partOfScreen)
    {
        var camera = TheEquipCamera.GetCamera();
        if (camera != null) camera.LensShift = new Vector2(partOfScreen, 0);
    }

    private void AddAccount(Widget stage)
    {
        InventoryBack = stage.AddButton("", BackWanted.Raise, icon: Icons.ArrowLeft).Named("Back").At(32, 32);
        var row = stage.AddRow(12).At(104, 36);
        Account = row.Object.Add<AccountTexts>();

        var name = row.AddRow(10).Tall(52);
        name.Look = Look.Glass;
        name.Corner = 26;
        name.Padding = new Sides(5, 0, 22, 0);
        Portrait.AddTo(name, 42, rim: 0);
        Account.Username = name.AddLabel("", TextStyle.Label.WithWeight(Weight.Bold));
        Account.textUserWonPoint = row.AddMoney(Coins.Star, "", isOnGlass: true);
        var wallet = row.AddPill("", Icons.Wallet).Tall(52);
        wallet.Corner = 26;
        // AddPill makes the label itself, so it is fetched from below the pill.
        Account.WalletID = wallet.GetBelow<Label>()!;
    }

    private void AddWindow(Widget stage)
    {
        _window = stage.AddWindow("Backpack", Icons.Backpack, 928, 960, BackWanted.Raise).Named("Backpack window").At(960, 56);
        SyncButton = _window.AddTool(Icons.Reload, OnSyncButtonClick).Named("Sync");
        // The ring goes on to the worn things at the left, and the bar of the slots reaches further to the right than everything else.
        _window.TakesKeys = false;
        _window.Padding = new Sides(36, 96, 20, 26);

        _window.AddRow(0, AddHead).Padding = new Sides(0, 0, 16, 0);
        var pages = _window.AddWidget<Widget>("Pages").Growing().After(24);
        // Both grids share this place; ShowTab hides one before it shows the other.
        Inventory = InventoryPanel.AddGrid(pages);
        Gift = GiftPanel.AddGrid(pages);
        _window.AddRow(0, AddFoot).Tall(60).After(14).Padding = new Sides(0, 0, 16, 0);
    }

    private void AddHead(Row row)
    {
        _tabs = row.AddWidget<Tabs>();
        // The order of the two tabs matters: OnTabChosen gets an index, and 0 and 1 have to match
        // ItemsTab and GiftsTab.
        InventoryActiveButton = _tabs.AddTab("Items", Icons.Backpack);
        GiftActiveButton = _tabs.AddTab("Gifts", Icons.Gift);
        _tabs.Changed.Add(OnTabChosen);
        row.AddSpace();
        filterDropdown = row.AddWidget<DropDown>("Filter").WithOptions(s_listValueFilter).Sized(240, 56);
        filterDropdown.Icon = Icons.Filter;
        // FilterItem gets the index in s_listValueFilter and computes the slot from it, so the
        // options must keep that order.
        filterDropdown.Changed.Add(FilterItem);
    }

    private void AddFoot(Row row)
    {
        // Stays empty until OnFrame finds the first count after Open.
        _used = row.AddNote("");
        row.AddSpace();
        // ShowTab shows this on the items tab alone, and not on mobile.
        _keyHint = row.AddRow(6, hint =>
        {
            hint.AddKeyCap("1").GamepadText = "X";
            hint.AddNote("–").ForKeys();
            hint.AddKeyCap("0").ForKeys();
            hint.AddNote("open the first ten").ForKeys();
            hint.AddNote("lifts and drops").ForGamepad();
        });
        TakeAllButton = row.AddButton("Take all", OnTakeAllButtonClick, ButtonKind.Primary, Icons.Gift);
    }
}
