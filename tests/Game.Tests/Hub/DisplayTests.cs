/*
 * Checks what the screen shows and what a press on it does to the avatar. Tests of a single widget
 * run in a bare TestWorld or GameWorld, while those that need panels or an avatar enter the world
 * through SignedIn, which also supplies Player. They change a value or press a key, let time run
 * where the display needs it, and then read texts, visibility or the state of the walk. The click
 * tests share PressBesideName, which sets up the signs and leaves the button down, and PlaceOf,
 * which turns a name into a screen point.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using KorvelEngine.UI;
using KorvelEngine.UsernameSystem;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Core;
using static Quorrin.Game.Tests.Hub.SignedIn;

namespace Quorrin.Game.Tests.Hub;

public class DisplayTests
{
    [Fact]
    public void The_clock_shows_every_minute_and_its_ring_turns_round_at_noon()
    {
        using var world = new GameWorld().Enter();
        var clock = TimeClockUI.AddTo(world.Add<Canvas>());
        var midnight = world.Clock.Now.Date;
        // Runs through all 1440 minutes of one day. Minute 65 must read 1:05, with no leading zero
        // for the hour but two digits for the minutes.
        for (var minute = 0; minute < 24 * 60; minute++)
        {
            world.Clock.Now = midnight.AddMinutes(minute);
            world.Frame();
            Assert.Equal($"{minute / 60}:{minute % 60:00}", clock.time_txt.Text);
            // The ring is half full at 6:00 and at 18:00 alike. Only its direction tells the two
            // apart, and it is anticlockwise after minute 720.
            if (minute is 6 * 60 or 18 * 60)
                Assert.Equal((0.5f, minute > 12 * 60), (clock.clock_fill.FillAmount, clock.clock_fill.IsAnticlockwise));
        }

        // The last minute set was 23:59, so the date must still be that of the starting day.
        Assert.Equal("01/06/2030", clock.day_txt.Text);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Every_name_and_description_fits_its_menu_and_its_recipe(int language)
    {
        using var game = new SignedIn();
        GameContent.OpenLanguages();
        Languages.Selected = Languages.All[language];
        // The size is fixed because whether a text is cut depends on the room it gets.
        Window.SetSize(1280, 720);
        game.EnterWorld();
        CraftPanel.Get()!.Show();
        var slot = (ItemSlot)Find.First<InventoryPanel>()!.slots[0];
        var menu = ActionSelectorUI.Get()!;
        // Gathers the cut texts over all items, so that a failure lists each of them once instead
        // of stopping at the first.
        HashSet<string> cut = [];

        // Of a letter the menu shows only how it begins.
        foreach (var data in CraftData.GetAll().Where(data => data is not ItemData item || !item.actions.OfType<ActionRead>().Any()))
        {
            if (data.craftable) CraftInfoPanel.Get("ana")!.ShowData(data);
            slot.SetSlot(data, 1, false);
            // The same slot and menu serve every item, so the menu is closed before it opens for
            // the next.
            menu.Hide();
            menu.Show(slot);
            // Lays the texts out at once. IsCut would otherwise still speak of the item before, as
            // no frame runs in this loop.
            slot.View.LayOutNow();
            cut.UnionWith(Find.All<Label>().Where(label => label.IsCut).Select(label => label.Text));
        }

        Assert.Empty(cut);
    }

    [Fact]
    public void The_backpack_key_works_beside_the_crafting_screen_whose_page_stays_marked()
    {
        using var game = new SignedIn().EnterWorld();
        var backpack = Find.First<EquipmentPanel>()!;
        CraftPanel.Get()!.Show();
        game.World.Play(0.5f);
        // The first press has to open the backpack and the second to close it, both with the
        // crafting screen open.
        foreach (var isOpen in (bool[])[true, false])
        {
            game.Press(Key.I);
            game.World.Play(1);
            Assert.Equal(isOpen, backpack.IsOpen);
        }

        // Exactly one slot may be marked, so this fails if the key clears the page as well as if
        // it marks a second one.
        Assert.Single(CraftPanel.Get()!.slots, slot => slot.IsSelected());
    }

    [Theory]
    [InlineData("Chat", false)]
    [InlineData("Player plate", false)]
    [InlineData("Clock", false)]
    [InlineData("Name tag", false)]
    [InlineData("Bubble", false)]
    [InlineData("Own name", true)]
    [InlineData("Lawn", true)]
    public void A_click_on_something_to_read_does_not_send_the_avatar_off(string pressed, bool walks)
    {
        // The signs must swallow the press. The avatar's own name must let it through like the
        // lawn, while the same tag on a friend does not.
        using var game = new SignedIn().EnterWorld().AddGround();
        PressBesideName(game, pressed);
        Assert.Equal(walks, Player.Walk.IsUnderWay);
    }

    [Fact]
    public void A_button_held_down_on_the_chat_does_not_lead_the_avatar()
    {
        using var game = new SignedIn().EnterWorld().AddGround();
        PressBesideName(game, "Chat");
        // The button is still down from PressBesideName, so this second is a hold and not a click.
        game.World.Play(1);
        Assert.False(Player.Walk.IsUnderWay);
    }

    // What is pressed, and what the pointer is then drawn over.
    [Theory]
    [InlineData("Lawn", "Name tag", false)]
    [InlineData("Lawn", "Chat", false)]
    [InlineData("Chat", "Lawn", true)]
    public void A_sign_in_the_way_does_not_end_a_hold_nor_does_the_chat_take_the_thumb(string pressed, string drawnOver, bool isThumb)
    {
        // Set in every case, also to false, so that no case inherits the value from the one
        // before.
        App.IsMobile = isThumb;
        using var game = new SignedIn().EnterWorld().AddGround();
        PressBesideName(game, pressed);
        game.World.Play(0.3f);
        var goal = Player.Walk.Target;
        InputFeed.MovePointer(PlaceOf(drawnOver));
        game.World.Play(0.2f);
        // On the lawn the hold must go on although the pointer is now over a sign, so the goal has
        // to move with it. With the thumb there is no goal to compare.
        Assert.True(isThumb || Vector3.Distance(goal, Player.Walk.Target) > 1, "The avatar follows the pointer.");
        // Exactly one way of steering may be active: the joystick for the thumb, the walk to the
        // pointer for the mouse.
        Assert.Equal((isThumb, !isThumb), (PlayerControlsMouse.Get()!.IsJoystickActive(), Player.Walk.IsUnderWay));
        Assert.True(isThumb || PlayerControlsMouse.Get()!.IsMouseHold());
    }

    [Fact]
    public void Who_leads_the_avatar_over_a_button_leads_it_on_behind()
    {
        using var game = new SignedIn().EnterWorld().AddGround();
        PressBesideName(game, "Lawn");
        game.World.Play(0.3f);
        // Drags across the pause button without letting go. The button must not end the hold,
        // which shows only when the pointer moves on behind it.
        InputFeed.MovePointer(Find.Object("Pause")!.Get<Widget>()!.ScreenArea.Center);
        game.World.Play(0.3f);
        var goal = Player.Walk.Target;
        InputFeed.MovePointer(PlaceOf("Lawn") + new Vector2(150, 0));
        game.World.Play(0.3f);
        Assert.True(Vector3.Distance(goal, Player.Walk.Target) > 1);
    }

    [Fact]
    public void News_are_in_their_usual_place_again_after_the_island_was_left_with_a_shop_open()
    {
        using var game = new SignedIn().EnterWorld();
        ShopPanel.Get()!.ShowShop(SignedIn.Player, "Stall", [], null);
        // Makes sure that the shop did move the news, or the check after leaving would prove
        // nothing.
        Assert.NotEqual(Toasts.UsualPlace, Toasts.Place);

        game.EnterHub();
        Assert.Equal(Toasts.UsualPlace, Toasts.Place);
    }

    [Fact]
    public void Whoever_closes_the_backpack_looks_where_they_looked_before()
    {
        using var game = new SignedIn().EnterWorld();
        var facing = SignedIn.Player.GetFacing();
        game.Press(Key.I);
        // Opening the backpack turns the avatar. Without this check the last line would also pass
        // if it had not turned at all.
        Assert.NotEqual(facing, SignedIn.Player.GetFacing());
        game.Press(Key.I);
        Assert.Equal(0, Vector3.Distance(facing, SignedIn.Player.GetFacing()), 0.01f);
    }

    [Fact]
    public void A_repeated_message_takes_the_place_of_the_first()
    {
        using var world = new TestWorld();
        var first = Toasts.ShowBad("No room");
        var second = Toasts.ShowBad("No room");
        // The first one is on its way out as soon as the second is shown, with no frame in
        // between, so the same text does not pile up.
        Assert.Equal((true, false), (first.IsLeaving, second.IsLeaving));
    }

    [Theory]
    [InlineData(5, 5, true)]
    [InlineData(5, 5.5f, false)]
    [InlineData(0, 30, true)]
    public void A_message_stands_for_the_time_that_it_is_given(float seconds, float later, bool isThere)
    {
        using var world = new TestWorld();
        Toasts.ShowBad("No room").Seconds = seconds;
        world.Play(later);
        // The pattern is false for no toast as well as for one that is leaving. The cases show
        // that 5 seconds still hold at 5 and are over at 5.5, and that 0 means no end.
        Assert.Equal(isThere, Find.First<Toast>() is { IsLeaving: false });
    }

    [Fact]
    public void The_nearest_slot_is_one_that_is_shown_and_in_range()
    {
        using var game = new SignedIn().EnterWorld();
        var bar = Find.First<InventoryPanel>()!.slots;
        // Ten to the right of the middle of slot 3. A range of 200 therefore finds it and a range
        // of 5 does not, and once it is hidden slot 4 is nearer than slot 2.
        var point = TheUI.Get()!.ScreenPointToCanvasPos(bar[3].GetRect().ScreenArea.Center) + new Vector2(10, 0);
        Assert.Same(bar[3], UISlot.GetNearestActive(point, 200));
        Assert.Null(UISlot.GetNearestActive(point, 5));

        bar[3].Hide();
        Assert.Same(bar[4], UISlot.GetNearestActive(point, 200));
    }

    [Fact]
    public void A_hit_always_flashes_and_hunger_only_every_three_seconds()
    {
        using var game = new SignedIn().EnterWorld();
        var flashes = 0;
        PlayerUI.Get()!.damage_fx!.onShow.Add(() => flashes++);
        Player.Get<PlayerCharacterAttribute>()!.AddAttribute(AttributeType.Hunger, -100);
        game.World.Play(4);
        // Hunger at its lowest flashes at once and again after three seconds. A third flash would
        // be due at six, past the four played.
        Assert.Equal(2, flashes);

        // Sets health back to full, whatever hunger has taken by now, so that 100 less 22 gives
        // the 78 expected below.
        Player.Attributes!.SetAttribute(AttributeType.Health, 100);
        Player.Get<PlayerCharacterCombat>()!.TakeDamage(22);
        game.World.Play(0.1f);
        Assert.Equal((3, "78"), (flashes, Find.Object("Health")!.Get<Bar>()!.Text));
    }

    [Fact]
    public void A_bar_counts_to_its_new_value_in_two_seconds()
    {
        using var world = new TestWorld();
        var bar = world.Add<ProgressBar>();
        bar.bar_fill = world.Add<Canvas>().AddWidget<Bar>();
        bar.SetValueRoll(50);
        // Half of the two seconds gives half of 50. The later look comes after three seconds and
        // shows that the count stops at its goal.
        world.Play(1);
        Assert.Equal("25", bar.bar_fill.Text);
        world.Play(2);
        Assert.Equal("50", bar.bar_fill.Text);
    }

    [Fact]
    public void A_health_bar_hides_when_its_thing_is_whole_and_goes_with_it()
    {
        using var world = new TestWorld();
        var tree = world.Add<Destructible>();
        var bar = HPBar.Template.Make().Get<HPBar>()!;
        bar.target = tree;
        // Gives -1 once the bar is gone. Nothing here sets the variable to null, so this rests on
        // the engine's comparison counting a destroyed bar as null.
        float AlphaAt(int hp)
        {
            tree.hp = hp;
            if (hp == 0) tree.Kill();
            world.Frame();
            return bar == null ? -1 : bar.Get<Canvas>()!.Alpha;
        }

        // The calls run from left to right, and killing has to come last because it takes the bar
        // along with the tree.
        Assert.Equal((1, 0, -1), (AlphaAt(40), AlphaAt(100), AlphaAt(0)));
    }

    [Fact]
    public void A_screen_without_a_controller_keeps_no_other_from_opening()
    {
        using var world = new TestWorld();
        world.ExpectError("[UI] Screen has no controller, skipped: Poster");
        var frame = world.Add<ScreenFrame>();
        var lobby = world.Add<Lobby>().Object;
        frame.Object.Add<UIFrameScreenSettings>(settings =>
        {
            settings.autoRegisterScreensOnAwake = true;
            // The poster without a controller comes first, so the lobby is registered only if
            // skipping one screen does not end the rest.
            settings.screensToRegister = [new("Poster"), lobby];
            settings.initialShowingWindow = lobby;
        });

        Assert.True(frame.IsVisible("waiting room"));
    }

    private static void PressBesideName(SignedIn game, string pressed)
    {
        // The friend stands where the avatar stands, so their tags come up in the same place and
        // only the owner differs.
        var owner = pressed == "Own name" ? Player.Object : new SceneObject("Friend") { Position = Player.Position };
        Find.First<UIPlayerUsernameDisplayManager>()!.Take(owner).textUsername.Text = "ana";
        Find.First<UIChatBubbleManager>()!.Take(Player.Object).ShowMessage("Hello");
        // The signs need a frame to get their place on the screen before PlaceOf can read it. The
        // button is pressed and not released, so callers can go on holding it.
        game.World.Frame();
        InputFeed.MovePointer(PlaceOf(pressed));
        InputFeed.Press(Key.Mouse0);
        game.World.Frame();
    }

    // At the rim of a plate, beside the buttons on it.
    private static Vector2 PlaceOf(string pressed)
    {
        if (pressed == "Lawn") return new Vector2(400, 400);

        // Both name cases look for the same widget, since only its owner is different. First
        // throws if nothing of that name is shown.
        var area = Find.All<Widget>().First(one => one.Name == (pressed == "Own name" ? "Name tag" : pressed)).ScreenArea;
        return new Vector2(area.Center.X, area.Y + 3);
    }

    /// <summary>
    /// The least that a screen needs to be registered and opened: a controller with an ID, by which
    /// the test asks whether it is visible.
    /// </summary>
    private sealed class Lobby : ScreenController, IScreenIDProvider
    {
        public string ScreenID => "waiting room";
        public override bool IsWindow => true;
    }
}
