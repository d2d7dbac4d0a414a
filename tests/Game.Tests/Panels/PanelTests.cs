/*
 * Checks how panels, slots, menus, prompts and tooltips behave over time and who receives clicks
 * and keys meanwhile. The first two tests build a bare canvas in a TestWorld; the others use
 * ItemWorld with its full interface. Input is fed in and game time is played in small measured
 * steps, so the durations in the code decide which state a check sees. Shortening one can move the
 * check into the middle of a fade or a walk.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Interface;

namespace Quorrin.Game.Tests.Panels;

public class PanelTests
{
    [Fact]
    public void A_panel_that_fades_answers_nothing_but_keeps_clicks_from_the_world_until_it_is_gone()
    {
        using var world = new TestWorld();
        var panel = world.Add<Canvas>().AddCard(400, 400).At(Spot.Center).Object.Add<UIPanel>();
        world.Frame();
        Assert.True(panel.IsFullyHidden());

        panel.Show();
        // Half the alpha after 0.125 s means a fade of about 0.25 s, so the next 0.15 s completes
        // it.
        world.Play(0.125f);
        Assert.Equal(0.5f, panel.GetAlpha(), 0.08f);
        world.Play(0.15f);
        Assert.True(panel.IsFullyVisible() && Focus.IsInWindow && Pointer.FindTarget(Window.Size / 2) != null);

        panel.Hide();
        world.Play(0.1f);
        // In mid-fade the pointer must find a target that is not part of the panel: its own
        // controls no longer answer, yet the click does not fall through to the world. Only after
        // the fade is there no target.
        Assert.False(panel.IsFullyHidden() || Focus.IsInWindow || panel.canvas_group!.Contains(Pointer.FindTarget(Window.Size / 2)));
        Assert.NotNull(Pointer.FindTarget(Window.Size / 2));
        world.Play(0.2f);
        Assert.True(panel.IsFullyHidden() && Pointer.FindTarget(Window.Size / 2) == null);
    }

    /// <summary>
    /// Presses 0.2 s apart turn the second into a double, and the third starts over as a plain
    /// click. At 0.5 s apart each is a click of its own. Holding for 0.6 s gives a click and then a
    /// long click each time.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 0.15f, "click double click")]
    [InlineData(0.05f, 0.45f, "click click click")]
    [InlineData(0.6f, 0.1f, "click long click long click long")]
    public void Three_presses_on_a_slot_mean_what_their_timing_says(float held, float between, string expected)
    {
        using var world = new TestWorld();
        var slot = world.Add<Canvas>().AddWidget<Slot>().At(Spot.Center).Object.Add<UISlot>();
        var heard = new List<string>();
        slot.onClick.Add(_ => heard.Add("click"));
        slot.onClickDouble.Add(_ => heard.Add("double"));
        slot.onClickLong.Add(_ => heard.Add("long"));

        InputFeed.MovePointer(Window.Size / 2);
        for (var i = 0; i < 3; i++)
        {
            InputFeed.Press(Key.Mouse0);
            world.Play(held);
            InputFeed.Release(Key.Mouse0);
            world.Play(between);
        }

        Assert.Equal(expected, string.Join(' ', heard));
    }

    /// <summary>
    /// Tint 0 stands for none, 1 for yellow and 2 for red. Food at 60 percent shows nothing yet, at
    /// 30 a yellow bar and at 15 a red one, while an axe at 15 shows its bar untinted.
    /// </summary>
    [Theory]
    [InlineData("carrot", 60, false, 0)]
    [InlineData("carrot", 30, true, 1)]
    [InlineData("carrot", 15, true, 2)]
    [InlineData("axe", 100, false, 0)]
    [InlineData("axe", 15, true, 0)]
    public void Wear_shows_on_tools_at_once_and_on_food_when_it_matters(string id, int percent, bool isShown, int tint)
    {
        using var world = new ItemWorld();
        world.Own.AddItem(id, 1, ItemData.Get(id)!.durability * percent / 100, "worn");
        world.Play(0.15f);

        var view = world.Bar.GetSlotByIndex(0)!.View;
        // A slot that shows no wear reports 1, so a carrot at 60 percent is expected as 1 and not
        // 0.6.
        Assert.Equal(isShown ? percent / 100f : 1, view.Durability);
        Assert.Equal(tint switch { 1 => Palette.SlotYellow, 2 => Palette.SlotRed, _ => null }, view.Tint);
    }

    [Fact]
    public void A_number_key_opens_one_menu_and_its_Return_reaches_nobody_else()
    {
        using var world = new ItemWorld();
        world.Fill(world.Own, "wood - carrot*2");
        var hasLeaked = false;
        world.Add<Listener>().Heard = () => hasLeaked = true;

        // Digits count from 1, so 3 means slot index 2. Its menu must replace the one opened for
        // the wood, leaving the carrot's rows alone in the list.
        world.Type(Key.Digit1, Key.Digit3);
        Assert.Equal("Eat, Split in half, Drop", world.Menu);
        // Return eats one carrot, and the listener must not see the key as pressed in any frame.
        world.Type(Key.Return);
        Assert.Equal("wood - carrot", ItemWorld.Read(world.Own));
        Assert.False(hasLeaked);

        // While a text field has the focus, a digit is text and must not open a menu.
        Focus.Set(world.Screen.AddField("Say something"));
        world.Type(Key.Digit1);
        Assert.Equal("", world.Menu);
    }

    /// <summary>
    /// Polls the key each frame as any script in the world could, which makes a Return that the
    /// menu failed to keep to itself noticeable.
    /// </summary>
    private class Listener : Script
    {
        public Action? Heard;

        protected override void OnFrame()
        {
            if (Input.IsPressed(Key.Return)) Heard?.Invoke();
        }
    }

    [Fact]
    public void A_menu_closes_by_a_second_click_a_click_beside_it_and_when_its_item_has_gone()
    {
        using var world = new ItemWorld();
        world.Fill(world.Own, "carrot*2");
        // UseUp has to stay last: it removes both carrots, so a way added after it would begin
        // with a click on an empty slot.
        Action[] ways = [() => world.ClickAt(ItemWorld.At(world.Bar, 0)), () => world.ClickAt(Window.Size * 0.9f), UseUp];

        foreach (var close in ways)
        {
            world.ClickAt(ItemWorld.At(world.Bar, 0));
            Assert.NotEqual("", world.Menu);
            close();
            Assert.Equal("", world.Menu);
            Assert.False(world.Bar.GetSlotByIndex(0)!.IsSelected());
        }

        void UseUp()
        {
            world.Own.RemoveItemAt(0, 2);
            world.Play(0.15f);
        }
    }

    [Fact]
    public void The_use_prompt_stands_clear_of_player_and_thing_and_gives_way_to_an_item_in_the_hand()
    {
        using var world = new ItemWorld();
        UsePrompt.AddTo(world.Screen);
        world.Fill(world.Own, "wood");
        var thing = world.AddThing(new Vector3(0, 0, 0.8f), new ActionSleep());
        world.Play(1);

        var prompt = Find.Object("Prompt")!.Get<Widget>()!;
        Assert.True(prompt.Object.IsActive);
        Assert.True(prompt.ScreenArea.Bottom < world.At(world.Player.Position).Y);

        // Losing the thing must hide the prompt almost at once, and a new thing must bring it
        // back, so hiding is not final.
        thing.Object.Destroy();
        world.Play(0.05f);
        Assert.False(prompt.Object.IsActive);

        thing = world.AddThing(new Vector3(0, 0, 0.8f), new ActionSleep());
        world.Play(0.5f);
        Assert.True(prompt.Object.IsActive);
        // The check runs while the button is still down over the thing, when the dragged wood
        // takes precedence over the prompt.
        world.Drag(ItemWorld.At(world.Bar, 0), world.At(thing.Position), () => Assert.False(prompt.Object.IsActive));
    }

    [Fact]
    public void The_use_prompt_greets_a_friend_who_is_busy_too()
    {
        using var world = new ItemWorld();
        UsePrompt.AddTo(world.Screen);
        SocialAction.AddTo(world.AddPlayer(new Vector3(0, 0, 0.8f), "ben").Object);
        world.Play(1);

        Assert.Contains(Find.Object("Prompt")!.GetAllBelow<Label>(), label => label.Text == "Greet");
    }

    [Fact]
    public void A_board_names_itself_under_a_resting_pointer_and_is_read_through_its_menu()
    {
        using var world = new ItemWorld();
        var board = Template.Get("island_news")!.Make(new Vector3(3, 0, 3));
        var face = board.Position + Vector3.UnitY;

        // The tooltip waits for the pointer to rest: absent at first, it is there after 0.4 s.
        world.PointAt(face);
        Assert.False(TooltipUI.Get()!.IsVisible());
        world.Play(0.4f);
        Assert.Same(board.Get<Selectable>(), TooltipUI.Get()!.GetTarget());

        world.Click(face);
        // The click sends the avatar to the board and the menu opens only on arrival, hence the
        // wait for a condition. Equality also proves that Read is the only row.
        world.PlayUntil(() => world.Menu == "Read", "the board's menu");
        world.Play(1);
        world.Choose("Read");
        Assert.StartsWith("Welcome to Whale Island!", ReadPanel.Get()!.desc.Text);
        Assert.True(TheUI.Get()!.IsBlockingPanelOpened());

        world.Type(Key.Return);
        Assert.False(ReadPanel.IsAnyVisible());

        world.Play(0.3f);
        world.Click(face);
        world.PlayUntil(() => world.Menu == "Read", "the menu to come back");
        // Walking away must close the board's menu without a choice being made.
        world.Hold(Key.S, 1);
        Assert.Equal("", world.Menu);
    }

    [Fact]
    public void After_a_letter_the_keys_are_where_they_were()
    {
        using var world = new ItemWorld();
        // Shows a storage of 20 slots by id alone, without a chest standing in the world.
        StoragePanel.Get()!.ShowStorage(world.Player, "the chest", 20);
        world.Play(0.5f);
        var slot = StoragePanel.Get()!.slots[7].GetRect();
        // Slot 7 is focused rather than the first, so a letter that hands the keys back to a
        // default slot would fail the last check.
        Focus.Set(slot);

        ReadPanel.Get()!.ShowPanel("A letter", "The kettle is on.");
        world.Play(0.5f);
        world.Type(Key.Return);
        Assert.False(ReadPanel.IsAnyVisible());
        Assert.True(slot.HasFocus);
    }
}
