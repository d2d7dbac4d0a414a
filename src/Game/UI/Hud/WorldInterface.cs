/*
 * Builds the interface of a playing scene in one call and returns its TheUI. AddTo makes the
 * canvas and the display, hangs buttons and gauges on the display's edges, then adds the panels
 * and last the pause, game over, loading and black covers. The order of the calls is also the
 * stacking order, so moving a call can put a widget under another. The helpers pass their widgets
 * on through the fields of PlayerUI and TheUI, which must therefore exist first. Whether the
 * layout is for fingers is asked while building, not again later.
 */
using KorvelEngine.Game;
using KorvelEngine.UI;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Puts together everything that lies over the world, from the bottom to the top. For fingers the buttons are larger and name no keys.
/// </summary>
public static class WorldInterface
{
    private const float Margin = 32;

    /// <param name="addChat">Gets the display, below the panels that open over it.</param>
    public static TheUI AddTo(SceneObject root, Action<Widget>? addChat = null)
    {
        var ui = TheUI.AddCanvas(root);

        var display = PlayerUI.AddTo(ui.gameplay_ui);
        var edges = AddDisplay(display, ui);
        AddBackpack(ui.gameplay_ui, display, edges);
        AddPhotoButton(edges);
        // These two stand 176 above the bottom, clear of the row of large buttons, which ends at
        // 32 + 112 = 144.
        if (TheGame.IsMobile()) ThumbButtons.AddTo(edges, Margin);
        // Must come before MakeRoom, which looks for a widget named "Chat" among those already on
        // the display.
        addChat?.Invoke(display.canvas_group!);
        UIEmotionCanvas.AddTo(display.canvas_group!);
        ui.MenuLayer = WorldPanels.AddToDisplay(display.canvas_group!);
        AddCrafting(display, edges);
        // Walks the widgets that exist at this moment. Whatever is put on the display after this
        // call will not give way to the panels.
        MakeRoom(display);
        ShopPanel.AddTo(ui.gameplay_ui);
        WorldPanels.AddOnTop(ui.gameplay_ui);

        ui.pause_panel = PausePanel.AddTo(ui.canvas);
        ui.game_over_panel = GameOverPanel.AddTo(ui.canvas);
        var cover = LoadingCover.AddTo(ui.canvas);
        cover.Object.Add<ArrivalCover>();
        var black = BlackPanel.AddTo(ui.canvas);
        TheGame.onCurtainFall.Add(black, () => black.Show());
        TheGame.onCurtainRise.Add(black, () =>
        {
            // A curtain that rises while the loading cover is still up leaves the black panel as
            // it is.
            if (!cover.IsShown) black.FadeOut();
        });
        return ui;
    }

    private static Widget AddDisplay(PlayerUI display, TheUI ui)
    {
        var screen = display.canvas_group!;
        // Added first, so the display's other parts lie over the frame that fills the screen.
        display.damage_fx = screen.AddWidget<HurtFrame>("Hurt").Fill().Object.Add<UIPanel>();
        display.tps_cursor = AddCrosshair(screen);
        if (TheGame.IsMobile()) JoystickMobile.AddTo(screen);
        else UsePrompt.AddTo(screen);

        var edges = screen.AddEdges();
        var plates = new[]
        {
            edges.AddRow(16, AddPlayer).Named("Own state").At(Margin, Margin),
            edges.AddRow(12, row => AddPurseAndClock(row, display, ui)).At(Spot.TopRight, Margin, Margin),
        };
        foreach (var plate in plates)
        {
            plate.IsTarget = true;
            plate.IsSign = true;
        }
        // The map starts 24 below the pause button of the row above it: 32 + 88 + 24 = 144 for
        // fingers, 32 + 60 + 24 = 116 otherwise. These numbers must change together with the
        // button's size in AddPurseAndClock.
        edges.AddWidget<Minimap>().At(Spot.TopRight, Margin, TheGame.IsMobile() ? 144 : 116).Object.Add<MinimapControl>();
        ui.gameplay_ui.Object.Add<KeyControlsUI>().default_down = InventoryPanel.AddBar(edges);
        return edges;
    }

    private static Widget AddCrosshair(Widget screen)
    {
        var ring = screen.AddWidget<Ring>("Crosshair").Sized(18, 18).At(Spot.Center);
        ring.Color = Color.White;
        ring.Thickness = 3;
        ring.HasGlass = false;
        // Starts switched off. The display holds the ring as tps_cursor.
        ring.Enabled = false;
        return ring;
    }

    private static void AddPlayer(Row row)
    {
        var plate = row.AddRow(16).Named("Player plate").Sized(420, 112);
        plate.Look = Look.Glass;
        // Half the height, which makes the ends round. The portrait of 92 leaves 10 above and
        // below in a plate of 112, the same as the padding beside it.
        plate.Corner = 56;
        plate.Padding = new Sides(10, 0, 32, 0);
        Portrait.AddTo(plate, 92);
        var lines = plate.AddColumn(4).Growing();
        lines.AddLabel("", TextStyle.Body.WithWeight(Weight.Bold)).Named("Own name").Object.Add<OwnName>();
        var bars = lines.AddColumn(8).Named("AttributeBar1");
        AddBar(bars, AttributeType.Health, Icons.Heart, Palette.Health).HasTrail = true;
        AddBar(bars, AttributeType.Energy, Icons.Energy, Palette.Energy);

        var rings = row.AddRow(12).Named("AttributeBar2");
        AddRing(rings, AttributeType.Hunger, Icons.Food, Palette.Hunger);
        AddRing(rings, AttributeType.Thirst, Icons.WaterDrop, Palette.Thirst);
        AddRing(rings, AttributeType.Happiness, Icons.Smile, Palette.Happiness);
    }

    private static Bar AddBar(Widget bars, AttributeType need, Icon icon, Color color)
    {
        var line = bars.AddRow(8);
        line.AddSymbol(icon, 22).Color = color;
        var bar = line.AddWidget<Bar>($"{need}").Sized(240, 22);
        bar.Color = color;
        Watch(bar, need).bar_fill = bar;
        return bar;
    }

    private static void AddRing(Widget rings, AttributeType need, Icon icon, Color color)
    {
        var ring = rings.AddWidget<Ring>($"{need}").Sized(76, 76);
        ring.Icon = icon;
        ring.Color = color;
        Watch(ring, need).ring_fill = ring;
    }

    /// <summary>
    /// Puts both scripts on the gauge's own object: one names the need, the other drives the fill.
    /// The caller must still set bar_fill or ring_fill, whichever suits its gauge.
    /// </summary>
    private static ProgressBar Watch(Widget gauge, AttributeType need)
    {
        gauge.Object.Add<AttributeBar>().attribute = need;
        return gauge.Object.Add<ProgressBar>();
    }

    private static void AddPurseAndClock(Row row, PlayerUI display, TheUI ui)
    {
        display.gold_value = row.AddMoney(Coins.Gold, "", isOnGlass: true);
        // The field holds the label with the amount, so the name goes to the parent that holds it.
        display.gold_value.Parent!.Named("Gold");
        TimeClockUI.AddTo(row);
        var size = TheGame.IsMobile() ? 88 : 60;
        row.AddButton("", ui.OnClickPause, ButtonKind.Glass, Icons.Pause).Named("Pause").Sized(size, size);
    }

    private static void AddPhotoButton(Widget edges)
    {
        var size = TheGame.IsMobile() ? 112 : 72;
        // Third from the right, after the backpack and crafting: 32 + 2 * (72 + 16) = 208 from the
        // edge, or 32 + 2 * (112 + 16) = 288 for fingers.
        OpenTakePhotoFunction.AddTo(edges, UITakePhoto.Add()).Sized(size, size).At(Spot.BottomRight, Margin + 2 * (size + 16), Margin);
    }

    private static void AddCrafting(PlayerUI display, Widget edges)
    {
        var size = TheGame.IsMobile() ? 112 : 72;
        var button = edges.AddButton("", display.OnClickCraft, icon: Icons.Hammer).Named("ButtonCraft").Sized(size, size);
        // One button and a gap of 16 to the left of the backpack: 120 from the edge, or 160 for
        // fingers.
        button.At(Spot.BottomRight, Margin + size + 16, Margin);
        if (!TheGame.IsMobile()) button.AddKeyCap("C").At(Spot.TopRight, -8, -10).GamepadText = "Y";

        var hint = TheGame.IsMobile() ? "Touch to place" : "Click to place, right click to stop, R to turn";
        display.build_mode_text = edges.AddPill(hint, Icons.Hammer).Named("Build mode").At(Spot.Top, 0, 120);
        // Marked before the gamepad's label joins the pill, so that the search cannot find that
        // one instead. Keys and gamepad then each have their own words in the same pill.
        display.build_mode_text.GetBelow<Label>()!.ForKeys();
        display.build_mode_text.AddLabel("A to place, B to stop, X to turn", TextStyle.SmallStrong).ForGamepad();
        // The buttons are children of the pill, so they come and go with it.
        if (TheGame.IsMobile()) AddBuildButtons(display.build_mode_text, display);
    }

    private static void MakeRoom(PlayerUI display)
    {
        foreach (var part in display.Object.GetAllBelow<Widget>(inactiveToo: true))
        {
            // Parts are recognised by their names, so renaming one where it is built silently ends
            // its giving way. The own plate yields only to a crafting page that lies over it; the
            // chat yields to storage and mixing as well. For the last three names the part must
            // also be a Button.
            if (part.Name == "Own state") GivesWay.AddTo(part, () => CraftPanel.IsPageOver(part));
            else if (part.Name == "Chat")
                GivesWay.AddTo(part, () => CraftPanel.IsPageOver(part), StoragePanel.IsAnyVisible, MixingPanel.IsAnyVisible);
            else if (part is Minimap) GivesWay.AddTo(part, StoragePanel.IsAnyVisible, MixingPanel.IsAnyVisible);
            else if (part.Name is "Photo" or "ButtonCraft" or "Backpack" && part is Button)
                GivesWay.AddTo(part, StoragePanel.IsAnyVisible, MixingPanel.IsAnyVisible);
        }
    }

    private static void AddBuildButtons(Widget pill, PlayerUI display)
    {
        var buttons = pill.AddRow(16).At(Spot.Top, 0, 64);
        buttons.IsFree = true;
        TouchKeys.AddKey(buttons, Icons.TurnRight, Key.R);
        buttons.AddButton("", display.CancelSelection, icon: Icons.Close).Named("Stop building").Sized(76, 76).Corner = 38;
    }

    private static void AddBackpack(Widget screen, PlayerUI display, Widget edges)
    {
        var size = TheGame.IsMobile() ? 112 : 72;
        // Made without a click action, unlike the crafting button: OpenEquipmentMenu, added below,
        // is given both this button and the panel to open.
        var button = edges.AddButton("", kind: ButtonKind.Primary, icon: Icons.Backpack).Named("Backpack").Sized(size, size);
        button.At(Spot.BottomRight, Margin, Margin);
        if (!TheGame.IsMobile()) button.AddKeyCap("I").At(Spot.TopRight, -8, -10).GamepadText = "Back";

        // Built before the opener that refers to it. The panel lies on the whole gameplay layer,
        // not on the display's edges, and so over the display.
        var equipment = screen.Object.Add<EquipmentPanel>(panel =>
        {
            panel.Screen = Backpack.AddTo(screen);
            panel.OuterMenu = display;
        });
        button.Object.Add<OpenEquipmentMenu>(opener =>
        {
            opener.EquipPanel = equipment;
            opener.OpenEquipment = button;
        });
    }
}
