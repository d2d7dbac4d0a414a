/*
 * Builds the shop window with its two lists and the card for the chosen thing, and turns the
 * camera to the keeper while the player trades. AddTo creates all widgets once, and ShowKeeper
 * fills them for one keeper through ShowShop. If the keeper has a view, ShowKeeper also takes the
 * camera over, and LookAway gives it back; _isLooking links the two, so that the camera is taken
 * and returned once for each visit.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

// The window, and the view of the keeper beside it.
public partial class ShopPanel
{
    public Label shop_title = null!;
    public Label gold_value = null!;
    public ShopSlot[] buy_slots = [];
    public ShopSlot[] sell_slots = [];

    // About the chosen thing.
    public Widget desc_group = null!;
    public Label title = null!;
    public Label desc = null!;
    public Label buy_cost = null!;
    public Button button = null!;

    private const int MaxGoods = 32;
    private const int MaxStacks = 100;
    private const float ListWidth = 578;
    /// <summary>
    /// The space left of the window is 624 wide, so its middle is 312. Measured from the middle of
    /// a stage 1920 wide, at 960, that is (624 - 1920) / 2 = -648.
    /// </summary>
    private const float WindowLeft = 624;

    // In the middle of what the window leaves free, where neither the keeper's face nor their words are.
    private static readonly Vector2 s_belowKeeper = new((WindowLeft - 1920) / 2, 740);

    // They stand or walk right between the camera and the keeper.
    private const int Customers = 1 << Layers.Player | 1 << Layers.Folk;

    private Image _picture = null!;
    private Label _buys = null!;
    private Label _invitation = null!;
    private Column _bubble = null!;
    /// <summary>
    /// True from the moment ShowKeeper takes the camera until LookAway returns it.
    /// </summary>
    private bool _isLooking;

    /// <summary>Beside the display, which makes room for it.</summary>
    public static ShopPanel AddTo(Widget screen) => Compose(() =>
    {
        var root = screen.AddWidget<Widget>("Shop").Fill();
        root.Accent = Accent.Goods;
        root.IsTarget = true;
        root.TakesKeys = true;
        var panel = root.Object.Add<ShopPanel>();

        var stage = root.AddStage();
        panel._bubble = stage.AddBubble("").At(Spot.BottomLeft, 200, 770);
        panel._bubble.Tail = new Tail(Spot.Bottom, 172);
        panel.AddWindow(stage);
        // Goods come first and the backpack after them: indices 0 to 31 are for sale, 32 to 131
        // are the player's.
        panel.slots = [.. panel.buy_slots, .. panel.sell_slots];
        return panel;
    });

    private void ShowKeeper(PlayerCharacter player, ShopNPC keeper)
    {
        // The bubble may still be hidden from a keeper without a greeting, so the label is
        // searched for among inactive objects too.
        _bubble.GetBelow<Label>(inactiveToo: true)!.Text = Languages.Translate(keeper.greeting);
        _bubble.Object.SetActive(keeper.greeting != "");
        if (CraftPanel.Get().IsAlive(out var crafting)) crafting.SetVisible(false);
        player.StopMove();
        ShowShop(player, keeper.title, [.. keeper.items], keeper.sell_group);
        PlayerUI.HideUI();
        // The shop is already usable here. Without a view or a camera only the look at the keeper
        // is left out, and a camera that is already turned is not taken again.
        if (_isLooking || keeper.view == null || !TheCamera.Get().IsAlive(out var camera)) return;

        _isLooking = true;
        // Clears just the two bits of Customers, so that the other layers stay visible.
        camera.GetCam()!.LayerMask &= ~Customers;
        KeepOpaque(keeper.Object);
        // Following stops before the new target is set; LookAway goes the opposite way and
        // restores the target before it follows again.
        camera.DisableFollow();
        camera.SetToTarget(keeper.view, true);
    }

    private void LookAway()
    {
        // Comes before the check of the camera, because ShowKeeper hides the player's interface
        // even when the camera stays where it is.
        if (_currentPlayer != null) PlayerUI.ShowUI();
        if (!_isLooking || !TheCamera.Get().IsAlive(out var camera)) return;

        _isLooking = false;
        camera.GetCam()!.LayerMask |= Customers;
        // Null takes back the exception that was made for the keeper.
        KeepOpaque(null);
        camera.RestoreDefaultTarget(true);
        camera.EnableFollow();
    }

    // With the player behind the stall, the keeper would be faded out like any obstacle in front of the camera.
    private static void KeepOpaque(SceneObject? keeper)
    {
        foreach (var effect in TransparentBehindFX.GetAll()) effect.shown = keeper;
    }

    private void AddWindow(Widget stage)
    {
        // The window ends at 624 + 1232 = 1856, which leaves 64 at the right of a stage 1920 wide,
        // as much as above it.
        var window = stage.AddCard(1232, 916, new Sides(40, 100, 32, 32)).At(WindowLeft, 64);
        window.TakesKeys = false;
        window.AddWidget<Awning>().Sized(1232, 84).At(0, 0);
        window.AddRow(16, head =>
        {
            shop_title = head.AddLabel("", TextStyle.Heading2).Growing();
            gold_value = head.AddMoney(Coins.Gold, "0");
            head.AddButton("", () => Hide(), icon: Icons.Close).Named("Close shop").Sized(48, 48);
        }).Tall(60);

        var lists = window.AddWidget<Widget>("Lists").Growing().After(18);
        buy_slots = AddList(lists, 0, "For sale", MaxGoods);
        sell_slots = AddList(lists, 610, "Your backpack", MaxStacks);
        lists.AddWidget<Panel>("Line").Sized(2, 560).At(576, 0).Look = new Look(Palette.Rim, default, 0);
        _buys = lists.AddNote("").At(Spot.TopRight, 8, 4);
        AddDetails(window);
    }

    private static ShopSlot[] AddList(Widget lists, float x, string name, int count)
    {
        lists.AddLabel(name, TextStyle.Label.WithWeight(Weight.Bold)).At(x, 0);
        var grid = SlotGrid.AddScrolling(lists.AddWidget<Widget>("Room").Sized(ListWidth - 8, 516).At(x, 46), name, 4, out _);
        grid.CellSize = new Vector2(ShopSlot.Size);
        grid.Gap = new Vector2(42, 56);
        grid.Padding = grid.Padding with { Bottom = 44 };
        // The slots are made in advance, so the number given here is the most that the list can
        // show.
        return [.. Enumerable.Range(0, count).Select(_ => ShopSlot.AddTo(grid))];
    }

    private void AddDetails(Column window)
    {
        var card = window.AddWidget<Panel>("Chosen").Tall(128).After(16);
        card.Look = Look.Card;
        card.Corner = 28;
        // The note lies in the middle of the same card that the row below fills, so the two are
        // meant to be seen in turn.
        _invitation = card.AddNote("Choose something to buy or to sell.", TextStyle.Body).At(Spot.Center);

        var row = card.AddRow(10).Fill(new Sides(20, 0, 28, 0));
        var plate = row.AddWidget<Panel>("Picture").Sized(96, 96);
        plate.Look = new Look(Accent.Goods.Tint, default, 0);
        plate.Corner = 20;
        _picture = plate.AddWidget<Image>().Fill(8);

        var words = row.AddColumn().Growing().After(24);
        title = words.AddLabel("", TextStyle.Heading3);
        desc = words.AddNote("", TextStyle.Body);
        desc.MaxLines = 2;

        row.AddWidget<Symbol>("Coin").Sized(36, 36).Artwork = Coins.Gold;
        buy_cost = row.AddLabel("", TextStyle.Label.WithSize(28).WithWeight(Weight.Bold));
        button = row.AddButton("", OnClickBuy, ButtonKind.Primary).Named("Deal").Sized(220, 76).After(24);
        // The whole row is the group, so switching it hides picture, words, price and button
        // together.
        desc_group = row;
    }
}
