/*
 * Draws the inventory window and the worn equipment with made-up contents. Build adds the account
 * bar, two columns of equipment slots and the window, then opens a context menu inside the window,
 * which is why AddWindow returns it. The menu and the tooltip are placed by number and not tied to
 * the slots they seem to belong to, so moving a slot means moving them too.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Samples;

/// <summary>Inventory and equipment over the world as the design has them, to compare with.</summary>
public class InterfaceGalleryInventory : Scene
{
    /// <summary>
    /// Counted from 0, so this is the twelfth slot. It has to stay below 44, as later slots are
    /// left empty and skip the marking.
    /// </summary>
    private const int Chosen = 11;

    protected override void Build()
    {
        var canvas = Add<Canvas>("Canvas");
        canvas.Accent = Accent.Goods;

        var stage = canvas.AddStage();
        AddAccount(stage);
        AddEquipment(stage);
        var window = AddWindow(stage);
        AddMenu(window);
    }

    private static void AddAccount(Widget stage)
    {
        stage.AddButton("", icon: Icons.ArrowLeft).At(32, 32);
        stage.AddRow(12, row =>
        {
            var account = row.AddPill("Fennimore").Tall(52);
            account.Corner = 26;
            // The note goes to the parent of the returned widget, to stand beside the amount.
            row.AddMoney(Coins.Star, "3,480", isOnGlass: true).Parent!.AddNote("Points", TextStyle.Chat);
            row.AddPill("0x3f...a81c9d", Icons.Wallet).Tall(52).Corner = 26;
        }).At(104, 36);
    }

    private static void AddEquipment(Widget stage)
    {
        AddWorn(stage, 40, Icons.Hat, Icons.Hair, Icons.Glasses, Icons.Mask, Icons.Shirt, Icons.Pants, Icons.Shoe);
        AddWorn(stage, 792, Icons.Hand, Icons.Shield, Icons.Backpack, Icons.Ring, Icons.Shirt, Icons.Paw, Icons.Scooter);
        stage.AddTooltip("Shield", "Nothing worn here").At(596, 266).Tail = new Tail(Spot.Right, 34, 0.5f);
    }

    /// <summary>
    /// Stacks one glass slot per icon, in the order given. The place with the Hand icon also gets a
    /// worn pickaxe, which happens in the right column alone, as the left one is given no such
    /// icon.
    /// </summary>
    private static void AddWorn(Widget stage, float x, params Icon[] places)
    {
        stage.AddColumn(20, column =>
        {
            foreach (var place in places)
            {
                var slot = column.AddWidget<Slot>();
                (slot.EmptyIcon, slot.IsOnGlass) = (place, true);
                if (place == Icons.Hand) (slot.Sprite, slot.Durability) = (InterfaceGalleryItems.Pickaxe, 0.82f);
            }
        }).At(x, 150);
    }

    private static WindowPanel AddWindow(Widget stage)
    {
        var window = stage.AddWindow("Backpack", Icons.Backpack, 928, 960, close: () => { }).At(960, 56);
        window.AddTool(Icons.Reload, () => { });
        // The bar of the slots reaches further to the right than everything else.
        window.Padding = window.Padding with { Right = 20 };
        // The window keeps 20 free on the right and this row adds 16, so its content ends 36 from
        // the edge while the slots' bar may go further. The foot adds the same 16.
        window.AddRow(0, row =>
        {
            var tabs = row.AddWidget<Tabs>();
            tabs.AddTab("Items", Icons.Backpack);
            tabs.AddTab("Gifts", Icons.Gift).Count = 3;
            row.AddSpace();
            row.AddWidget<DropDown>("Filter").WithOptions("All", "Hand", "Hat", "Shirt", "Pants", "Shoes").Sized(220, 56).Icon = Icons.Filter;
        }).After(4).Padding = new Sides(0, 0, 16, 0);

        // The view grows into the height left over, and the foot is added after it so that it
        // comes below.
        AddSlots(window.AddWidget<ScrollView>("Slots").Growing().After(32));
        AddFoot(window);
        return window;
    }

    private static void AddSlots(ScrollView view)
    {
        view.BarRoom = 36;
        // Nine cells of 84 with gaps of 10 take 836, and BarRoom asks for 36 more, out of a window
        // 928 wide.
        var grid = view.Content.AddGrid(9, 84, 10, 14);
        for (var i = 0; i < 100; i++)
        {
            var slot = grid.AddWidget<Slot>($"Slot {i}");
            // The first 44 slots are filled and 56 stay empty; the foot states the 44 as plain
            // text and doesn't count.
            if (i >= 44) continue;

            // Steps of five mix the items; if the number of items shared a factor with 5, some
            // would never come up. Quantities are scattered likewise: slot 3 gets 51 % 50 = 1,
            // slot 11 gets 187 % 50 = 37. Slots 5, 12, 19, 26, 33 and 40 are the worn, yellow
            // ones.
            slot.Sprite = InterfaceGalleryItems.All[i * 5 % InterfaceGalleryItems.All.Count];
            slot.Quantity = i * 17 % 50;
            slot.Durability = i % 7 == 5 ? 0.36f : 1;
            slot.Tint = i % 7 == 5 ? Palette.SlotYellow : null;
            slot.IsChosen = i == Chosen;
        }
    }

    private static void AddFoot(Widget window)
    {
        window.AddRow(6, row =>
        {
            row.AddLabel("44", TextStyle.Small.WithWeight(Weight.Bold));
            row.AddNote("of 100 slots used");
            row.AddSpace();
            row.AddKeyCap("1");
            row.AddNote("–");
            row.AddKeyCap("0");
            row.AddNote("open the first ten");
        }).Tall(32).After(28).Padding = new Sides(0, 0, 16, 0);
    }

    /// <summary>
    /// Added to the window, so its place counts from there and it moves with the window. Eat shows
    /// a toast but leaves the slots as they are.
    /// </summary>
    private static void AddMenu(WindowPanel window)
    {
        var menu = window.AddMenu().Wide(300).At(324, 296);
        menu.AddMenuTitle("Crusty loaf", "Fills 25 hunger. Best shared.");
        menu.AddMenuRow("Eat", Icons.Food, () => Toasts.Show("-1 Crusty loaf", InterfaceGalleryItems.Bread), "Enter");
        menu.AddMenuRow("Split in half", Icons.Split, () => { });
        menu.AddMenuRow("Drop", Icons.PutDown, () => { });
        menu.Tail = new Tail(Spot.Left, 60);
    }
}
