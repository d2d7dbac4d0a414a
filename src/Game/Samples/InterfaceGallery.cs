/*
 * Lays out one page of interface components with their states forced by hand, so that they can be
 * looked at without playing. Build creates the canvas and its stage, asks Section for a titled
 * column at a fixed place, and passes that column to the method that fills it. Note and Put are
 * the shared helpers for captioned cells and filled slots. Dialogs and toasts are the exception to
 * the still picture, as they appear when their button is clicked.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.Samples;

/// <summary>Every component of the interface in every state, on one page.</summary>
[Scene("Interface Gallery")]
public class InterfaceGallery : Scene
{
    protected override void Build()
    {
        var canvas = Add<Canvas>("Canvas");
        canvas.Accent = Accent.Goods;
        canvas.AddWidget<Panel>("Background").Fill().Look = new Look(Palette.Shell, default, 0);

        var stage = canvas.AddStage();
        AddButtons(Section(stage, "Buttons", 56, 44));
        AddFields(Section(stage, "Text fields", 56, 352));
        AddChoices(Section(stage, "Choices", 520, 352));
        AddSlots(Section(stage, "Item slot", 56, 808));
        AddErrorCard(Section(stage, "Dialog, and how errors look", 976, 44));
        AddMenu(Section(stage, "Action menu and tooltip", 1460, 44));
        AddToasts(Section(stage, "Toasts", 976, 442));
        AddRows(Section(stage, "Money and list rows", 1460, 442));
        AddWorld(stage);
    }

    /// <summary>
    /// Sections are placed by fixed coordinates and don't push one another away. Buttons start at y
    /// 44 and Text fields at y 352 in the same column, so whatever goes into the first has 308 to
    /// fit in, title included.
    /// </summary>
    private static Column Section(Widget stage, string title, float x, float y)
    {
        var section = stage.AddColumn(12).Named(title).At(x, y);
        section.Across = Align.Start;
        section.AddLabel(title, TextStyle.Body.WithWeight(Weight.Bold)).Color = section.Accent.Base;
        return section;
    }

    /// <summary>
    /// Fills two rows of captioned buttons. The states are reached in two ways: by properties such
    /// as IsWaiting, or by handing the button a pointer event as if it came from a real pointer.
    /// </summary>
    private static void AddButtons(Column section)
    {
        section.AddRow(22, row =>
        {
            Note(row, "Primary", cell => cell.AddButton("Craft", kind: ButtonKind.Primary));
            // Enter is sent without a matching leave, and Down below without a release, so that
            // the button stays in that state for the page.
            Note(row, "Pointer over", cell =>
                cell.AddButton("Craft", kind: ButtonKind.Primary).OnPointer(new PointerEvent(PointerAct.Enter)));
            Note(row, "Pressed", cell => cell.AddButton("Craft", kind: ButtonKind.Primary).OnPointer(new PointerEvent(PointerAct.Down)));
            Note(row, "Not now", cell => cell.AddButton("Craft", kind: ButtonKind.Primary).IsInteractable = false);
            Note(row, "Waiting", cell => cell.AddButton("Craft", kind: ButtonKind.Primary).IsWaiting = true);
        });
        section.AddRow(22, row =>
        {
            Note(row, "Quiet", cell => cell.AddButton("Cancel"));
            Note(row, "Chosen", cell => cell.AddButton("Gifts", kind: ButtonKind.Chosen, icon: Icons.Gift));
            Note(row, "Danger", cell => cell.AddButton("Delete", kind: ButtonKind.Danger, icon: Icons.Trash));
            Note(row, "Icon", cell => cell.AddButton("", icon: Icons.Gear));
            Note(row, "Small", cell => cell.AddButton("", icon: Icons.Close).Sized(Button.SmallHeight, Button.SmallHeight));
            Note(row, "On the world", cell => cell.AddButton("", kind: ButtonKind.Glass, icon: Icons.Pause));
        }).After(8);
    }

    private static void AddFields(Column section)
    {
        section.AddField("User name", hint: "At least 2 letters").Wide(420);
        var used = section.AddField("").Wide(420).After(8);
        used.Text = "Fennimo";
        // Focus goes to the field that already has text, which shows a field in use between an
        // empty one and a wrong one.
        Focus.Set(used);
        var wrong = section.AddField("").Wide(420).After(8);
        wrong.Text = "Fen nimore";
        // The message is written here by hand and not worked out from the text, so the two have to
        // be changed together.
        wrong.Error = "That name has a space in it";
    }

    private static void AddChoices(Column section)
    {
        section.AddRow(20, row =>
        {
            row.AddWidget<Toggle>().Value = true;
            row.AddWidget<Toggle>();
            row.AddWidget<Toggle>().IsInteractable = false;
            row.AddNote("On, off, not now");
        });
        section.AddWidget<Slider>().Wide(396).Value = 0.62f;
        var tabs = section.AddWidget<Tabs>();
        tabs.AddTab("Items", Icons.Backpack);
        tabs.AddTab("Gifts", Icons.Gift).Count = 3;
        var kinds = section.AddWidget<DropDown>().Wide(396).After(4);
        // The options go in before Value, which picks one of them.
        kinds.AddOptions(["All", "Hand", "Hat", "Shirt", "Pants", "Shoes", "Backpack", "Pet"]);
        kinds.Value = 2;
    }

    /// <summary>
    /// Shows the states of a slot in one row. Durability and Tint are set side by side: 0.74 goes
    /// without a tint, 0.36 with yellow and 0.18 with red, so a changed durability may need another
    /// tint as well.
    /// </summary>
    private static void AddSlots(Column section)
    {
        section.AddRow(19, row =>
        {
            Note(row, "Empty", cell => cell.AddWidget<Slot>());
            Note(row, "Reserved", cell => cell.AddWidget<Slot>().EmptyIcon = Icons.Hat);
            Note(row, "Filled", cell => Put(cell, InterfaceGalleryItems.Carrot, 27));
            Note(row, "Used", cell => Put(cell, InterfaceGalleryItems.Pickaxe, 1).Durability = 0.74f);
            Note(row, "Spoiling", cell =>
            {
                var slot = Put(cell, InterfaceGalleryItems.Strawberry, 18);
                slot.Durability = 0.36f;
                slot.Tint = Palette.SlotYellow;
            });
            Note(row, "Almost gone", cell =>
            {
                var slot = Put(cell, InterfaceGalleryItems.Milk, 2);
                slot.Durability = 0.18f;
                slot.Tint = Palette.SlotRed;
            });
            Note(row, "Chosen", cell => Put(cell, InterfaceGalleryItems.Bread, 4).IsChosen = true);
            Note(row, "Forbidden", cell => Put(cell, InterfaceGalleryItems.Sword, 1).IsForbidden = true);
        });
    }

    /// <summary>
    /// Returns the new slot so that the caller can go on to set its state, as in Put(...).IsChosen
    /// = true.
    /// </summary>
    private static Slot Put(Widget cell, Sprite item, int quantity)
    {
        var slot = cell.AddWidget<Slot>();
        slot.Sprite = item;
        slot.Quantity = quantity;
        return slot;
    }

    /// <summary>
    /// Adds just the two buttons; the dialogs open on a click. Confirming the first one leads to a
    /// toast and nothing is deleted, so it can be tried again and again.
    /// </summary>
    private static void AddErrorCard(Column section)
    {
        section.AddButton("Delete island", () => Dialog.Ask(
            section, "Delete this island?", "Everything on it goes with it.", "Delete", () => Toasts.ShowGood("Deleted"), isDanger: true));
        section.AddButton("Insert password", () => Dialog.ShowError(section, "Please insert password !"), ButtonKind.Chosen);
    }

    /// <summary>
    /// Builds the menu straight into the section, so it is open from the start. Eat answers with a
    /// toast, while the other two rows have empty actions and are there for their looks.
    /// </summary>
    private static void AddMenu(Column section)
    {
        var menu = section.AddMenu().Wide(300);
        menu.AddMenuRow("Eat", Icons.Food, () => Toasts.Show("-1 Bread", InterfaceGalleryItems.Bread), "Enter").IsChosen = false;
        menu.AddMenuRow("Split in half", Icons.Split, () => { });
        menu.AddMenuRow("Drop", Icons.PutDown, () => { });
        section.AddTooltip("Pumpkin patch", "Ripe in two days", InterfaceGalleryItems.Pumpkin).Wide(300)
            .After(12).Tail = new Tail(Spot.Bottom, 52, 0.6f);
    }

    /// <summary>
    /// Raises the three kinds of toast, neutral with a picture, good and bad, from one button
    /// apiece, since a toast isn't part of the page's layout.
    /// </summary>
    private static void AddToasts(Column section)
    {
        section.AddButton("+3 Carrot", () => Toasts.Show("+3 Carrot", InterfaceGalleryItems.Carrot));
        section.AddButton("Bought turn successfully", () => Toasts.ShowGood("Bought turn successfully"));
        section.AddButton("too close to water!", () => Toasts.ShowBad("too close to water!"));
    }

    private static void AddRows(Column section)
    {
        section.AddRow(12, row =>
        {
            row.AddMoney(Coins.Gold, "1,240");
            row.AddMoney(Coins.Star, "3,480");
        });
        section.AddColumn(6, rows =>
        {
            // Rank 2 is marked as the player's own row, so Fennimore gets the highlight. Points
            // are ready-made text, commas included, and are not formatted here.
            foreach (var (rank, name, points) in ((int, string, string)[])[(1, "Marisol", "4,120"), (2, "Fennimore", "3,480"),
                (3, "Bramble", "2,975")])
            {
                var row = rows.AddListRow(isOwn: rank == 2).Wide(404);
                row.AddRank(rank);
                row.AddLabel(name, TextStyle.Body.WithWeight(Weight.Bold));
                // The space takes up the spare width of the 404, which pushes the star and the
                // points to the right end whatever the length of the name.
                row.AddSpace();
                row.AddWidget<Symbol>().Artwork = Coins.Star;
                row.AddLabel(points, TextStyle.Body.WithWeight(Weight.Bold));
            }
        });
    }

    /// <summary>
    /// Shows what normally floats over the game on a sea-coloured panel. The parts are children of
    /// that panel, so their coordinates count from it and moving the panel takes them along.
    /// </summary>
    private static void AddWorld(Widget stage)
    {
        var world = stage.AddWidget<Panel>("World").Sized(888, 258).At(976, 782);
        world.Look = new Look(Palette.Sea, default, 0);
        world.Corner = 30;

        world.AddBubble("Swap you a pumpkin?").At(28, 12);
        world.AddPill("Marisol").Tall(32).At(64, 102);
        AddChat(world);
        AddPlate(world);

        var hunger = world.AddWidget<Ring>().Sized(68, 68).At(Spot.TopRight, 92, 34);
        hunger.Icon = Icons.Food;
        hunger.Color = Palette.Hunger;
        hunger.FillAmount = 0.62f;
        // Same size and height as the hunger ring but 80 nearer the corner; at a width of 68 that
        // leaves a gap of 12 between the two.
        var thirst = world.AddWidget<Ring>().Sized(68, 68).At(Spot.TopRight, 12, 34);
        thirst.Icon = Icons.WaterDrop;
        thirst.Color = Palette.Thirst;
        thirst.FillAmount = 0.38f;
        var skill = world.AddWidget<Ring>().Sized(86, 86).At(Spot.BottomRight, 68, 36);
        skill.Text = "3";
        skill.FillAmount = 0.52f;
    }

    private static void AddChat(Widget world)
    {
        var chat = world.AddColumn().Wide(400).At(28, 158);
        chat.Look = Look.Glass;
        chat.Corner = 20;
        chat.Padding = new Sides(18, 12);
        chat.AddRow(10, line =>
        {
            // The name is given twice, as the text and as the key for its colour, so both have to
            // change together.
            line.AddLabel("Ottoline", TextStyle.Chat.WithWeight(Weight.Bold)).Color = Palette.OfName("Ottoline");
            line.AddLabel("The tomatoes are finally red!", TextStyle.Chat);
        });
        chat.AddLabel("[Server Announcement]: Market day!", TextStyle.Chat).Color = Palette.ServerLine;
    }

    private static void AddPlate(Widget world)
    {
        var plate = world.AddColumn(10).Wide(230).At(470, 140);
        plate.Look = Look.Glass;
        plate.Corner = 20;
        plate.Padding = 16;
        // One tuple makes one row, and its colour serves both the symbol and the bar.
        foreach (var (icon, color, value) in ((Icon, Quorrin.Maths.Color, int)[])[(Icons.Heart, Palette.Health, 78),
            (Icons.Energy, Palette.Energy, 54)])
        {
            plate.AddRow(10, row =>
            {
                row.AddSymbol(icon, 20).Color = color;
                var bar = row.AddWidget<Bar>().Growing();
                bar.Color = color;
                // The f makes this a float division: 78 becomes 0.78, where whole numbers would
                // give 0.
                bar.FillAmount = value / 100f;
                bar.Text = $"{value}";
            });
        }
    }

    /// <summary>
    /// Makes a centred cell with a component above its caption. The content callback runs first
    /// because children are stacked in the order they are added; it may also set the component's
    /// state, which is why it is a callback and not a finished widget.
    /// </summary>
    private static void Note(Row row, string text, Action<Column> content)
    {
        var cell = row.AddColumn(12);
        cell.Across = Align.Center;
        content(cell);
        cell.AddNote(text, TextStyle.Note);
    }
}
