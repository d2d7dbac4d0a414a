/*
 * Checks which widget gets the keys, the gamepad and the clicks, and where the ring that marks it
 * goes. Each test builds cards, windows or dialogs in an InterfaceWorld, feeds it input and then
 * looks at Focus.Current or at what the buttons have done. Changes to the interface are followed
 * by a frame or two before the next check, in which the focus can settle. Painter is the scene
 * that the tests about scene changes open, and it reports through a static field.
 */
using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests.Interface;

public class FocusTests
{
    [Theory]
    [InlineData("A", 0.1f, false)]
    [InlineData("A", 0.5f, true)]
    [InlineData("Return", 0.1f, false)]
    [InlineData("Return", 0.5f, true)]
    public void The_second_of_two_quick_presses_presses_nothing_in_the_scene_that_the_first_has_opened(
        string key, float between, bool saves)
    {
        using var world = new InterfaceWorld();
        using var pad = new TestGamepad(world);
        Scenes.Add<Painter>("Painter");
        var models = world.Canvas.AddWindow("Models", Icons.Brush, 600, 300, () => { });
        // Show puts the ring on the button, so the first press already opens the scene instead of
        // only revealing the ring.
        Focus.Show(models.AddButton("Paint", () => Scenes.Load("Painter"), ButtonKind.Primary));
        // Static, so it still holds the result of the case before.
        Painter.HasSaved = false;
        Press();
        world.Play(between);
        Press();
        Assert.Equal(saves, Painter.HasSaved);

        void Press()
        {
            if (key == "A") pad.Tap(GamepadButton.South);
            else world.Type(Key.Return);
        }
    }

    // The first picture of the new scene takes half a second, and each one after that a fifth.
    [Theory]
    [InlineData("Return", "Return", 0, false)]
    [InlineData("Return", "Return", 2, true)]
    [InlineData("nothing", "Return", 1, true)]
    [InlineData("Mouse", "Mouse", 0, false)]
    [InlineData("Mouse", "Mouse", 2, true)]
    public void On_a_slow_machine_a_press_counts_in_a_new_scene_as_soon_as_one_has_seen_it(
        string opens, string key, int picturesBefore, bool saves)
    {
        using var world = new InterfaceWorld();
        Scenes.Add<Painter>("Painter");
        var models = world.Canvas.AddWindow("Models", Icons.Brush, 600, 300, () => { });
        var paint = models.AddButton("Paint", () => Scenes.Load("Painter"), ButtonKind.Primary);
        Focus.Show(paint);
        // The pointer stays here. Painter's window has the same size and kind of button, so Save
        // comes to lie where Paint was and the second click can hit it.
        if (opens == "Mouse") InputFeed.MovePointer(paint.ScreenArea.Center);
        Painter.HasSaved = false;
        // Without a press that opened the scene there is none to mistake for a second one, and a
        // single picture is enough.
        if (opens == "nothing") Scenes.Load("Painter");
        else Press(opens, 0.02f);
        world.Frame();
        for (var picture = 0; picture < picturesBefore; picture++) world.Frame(picture == 0 ? 0.5f : 0.2f);
        // The press is fed in before the frame runs. With no picture before it, it falls into the
        // first, slow one, and must not count although that lasts half a second.
        Press(key, picturesBefore == 0 ? 0.5f : 0.2f);
        Assert.Equal(saves, Painter.HasSaved);

        void Press(string key, float frame)
        {
            if (key == "Return") InputFeed.Type(new Typed(TypedKind.Key, Key.Return, KeyModifiers.None));
            else InputFeed.Press(Key.Mouse0);
            world.Frame(frame);
            // A typed key is a single event, while a click is complete only when the button is
            // released.
            if (key == "Return") return;

            InputFeed.Release(Key.Mouse0);
            world.Frame();
        }
    }

    [Fact]
    public void Keys_alone_get_through_a_form()
    {
        using var world = new InterfaceWorld();
        var clicked = "";
        var card = world.Canvas.AddCard(500).At(0, 0);
        var name = card.AddField("Name");
        card.AddRow(10, row =>
        {
            row.AddButton("Back", () => clicked += "back ").Growing();
            row.AddButton("Go", () => clicked += "go ", ButtonKind.Primary).Growing();
        });
        world.Frame();

        // Nothing has the focus yet, and the first arrow lands on Go, the primary button, not on
        // the field above. From there Left leads to Back and Up to the field, which takes text at
        // once.
        world.Type(Key.DownArrow);
        world.Type(Key.Return);
        world.Type(Key.LeftArrow);
        world.Type(Key.Space);
        world.Type(Key.UpArrow);
        world.Type("Ana");
        Assert.Equal("go back ", clicked);
        Assert.Equal("Ana", name.Text);
    }

    [Fact]
    public void A_button_over_the_world_leaves_the_keys_to_the_world_after_a_click()
    {
        using var world = new InterfaceWorld();
        var presses = 0;
        world.Canvas.AddButton("Wave", () => presses++).At(0, 0);
        world.Frame();

        world.Click(30, 30);
        // The click has pressed the button once. If it had kept the focus, Space would press it
        // again and make it 2.
        world.Type(Key.Space);
        Assert.Equal(1, presses);
    }

    [Fact]
    public void A_key_that_is_held_turns_a_switch_once()
    {
        using var world = new InterfaceWorld();
        var toggle = world.Canvas.AddWidget<Toggle>();
        world.Frame();
        Focus.Set(toggle);

        world.Type(Key.Space);
        // If the repeat counted as well, the switch would be turned twice and be off again.
        InputFeed.Type(new Typed(TypedKind.Key, Key.Space, KeyModifiers.None, IsRepeat: true));
        world.Frame();
        Assert.True(toggle.Value);
    }

    [Fact]
    public void A_dialog_keeps_the_keys_to_itself_and_gives_the_focus_back()
    {
        using var world = new InterfaceWorld();
        var answers = "";
        var card = world.Canvas.AddCard(500).At(0, 0);
        var leave = card.AddButton("Leave", () => answers += "behind ");
        world.Frame();
        Focus.Set(leave);

        Dialog.Ask(leave, "Leave?", "The tide is coming in.", "Leave", () => answers += "yes ");
        world.Play(0.3f);
        // Aimed at the middle of the 500 wide card, at the button behind the dialog. If it got
        // through, the answers would hold "behind ".
        world.Click(250, 74);
        world.Type(Key.Return);
        // Gives the dialog time to go away, so that its label is gone and the focus is back.
        world.Play(0.4f);
        Assert.Equal("yes ", answers);
        Assert.DoesNotContain(Find.All<Label>(), label => label.Text == "Leave?");
        Assert.True(leave.HasFocus);
    }

    [Fact]
    public void A_window_that_opens_over_the_focus_has_the_keys_until_it_is_gone()
    {
        using var world = new InterfaceWorld();
        var presses = 0;
        Focus.Set(world.Canvas.AddCard(500).At(0, 0).AddButton("Dig", () => presses++));

        // This card has nothing in it that could take the focus, and still Return must not reach
        // Dig below it.
        var window = world.Canvas.AddCard(300).At(0, 0);
        world.Frame();
        world.Type(Key.Return);
        Assert.Equal(0, presses);

        window.Object.SetActive(false);
        world.Frame();
        world.Type(Key.Return);
        Assert.Equal(1, presses);
    }

    [Fact]
    public void Each_window_remembers_who_had_its_keys_until_it_closes()
    {
        using var world = new InterfaceWorld();
        var below = world.Canvas.AddCard(500).At(0, 0);
        var dig = below.AddButton("Dig");
        var sow = below.AddButton("Sow");
        var above = world.Canvas.AddCard(500).At(600, 0);
        var buy = above.AddButton("Buy");
        var sell = above.AddButton("Sell");
        // Hidden for now, so the two arrows go to the lower card: the first starts at Dig and the
        // second goes on to Sow.
        above.Object.SetActive(false);
        world.Frame();
        world.Type(Key.DownArrow);
        world.Type(Key.DownArrow);
        Assert.Same(sow, Focus.Current);

        // The second visit shows that closing forgets: the ring starts at Buy again, although it
        // was on Sell when the window closed.
        for (var visit = 0; visit < 2; visit++)
        {
            above.Object.SetActive(true);
            world.Frame();
            world.Frame();
            Assert.Same(buy, Focus.Current);

            world.Type(Key.DownArrow);
            var question = Dialog.Ask(above, "Sell the cow?", "", "Sell", static () => { });
            world.Frame();
            // The question keeps the keys in spite of this. The lower card remembers it all the
            // same, so the round ends with Dig focused and not with Sow.
            Focus.Set(dig);
            world.Frame();
            Assert.True(question.Contains(Focus.Current));

            question.Close();
            world.Frame();
            Assert.Same(sell, Focus.Current);

            above.Object.SetActive(false);
            world.Frame();
            world.Frame();
            Assert.Same(dig, Focus.Current);
        }
    }

    [Fact]
    public void What_opens_behind_a_window_gets_no_keys_until_that_is_gone()
    {
        using var world = new InterfaceWorld();
        var presses = "";
        var above = world.Add<Canvas>();
        // Lies above the world's own canvas, on which the message opens, so the message comes up
        // behind the window.
        above.Order = 1;
        var window = above.AddCard(500).At(0, 0);
        window.AddButton("Spin", () => presses += "spin ");
        world.Frame();

        Dialog.ShowMessage(world.Canvas, "A parcel", "It waits at the pier.", "OK", () => presses += "ok ");
        world.Frame();
        // Two presses for one "spin ": the first only shows the ring, and the second presses the
        // button.
        world.Type(Key.Return);
        world.Type(Key.Return);
        Assert.Equal("spin ", presses);

        window.Object.SetActive(false);
        world.Frame();
        world.Type(Key.Return);
        world.Type(Key.Return);
        Assert.Equal("spin ok ", presses);
    }

    [Theory]
    [InlineData(false, "yes ")]
    [InlineData(true, "no ")]
    public void Return_says_yes_to_a_question_unless_that_cannot_be_undone(bool isDanger, string expected)
    {
        using var world = new InterfaceWorld();
        var answer = "";
        Dialog.Ask(world.Canvas, "Sell the cow?", "", "Sell", () => answer += "yes ", isDanger: isDanger, declined: () => answer += "no ");
        world.Frame();
        // The first press may only show the ring, so there are two. For a dangerous question the
        // ring starts on the button that declines.
        world.Type(Key.Return);
        world.Type(Key.Return);
        Assert.Equal(expected, answer);
    }

    [Fact]
    public void A_late_answer_moves_the_ring_only_until_the_player_has()
    {
        using var world = new InterfaceWorld();
        var days = world.Canvas.AddCard(500).At(0, 0);
        var monday = days.AddButton("Monday");
        var tuesday = days.AddButton("Tuesday");
        var buy = days.AddButton("Buy", kind: ButtonKind.Primary);
        // A primary button would be where the ring starts, as Go is in the form above. This flag
        // prevents it, so the first arrow lands on Monday.
        buy.CannotBeUndone = true;
        world.Frame();
        world.Type(Key.DownArrow);
        Assert.True(monday.HasFocus);

        // The arrow before this has only brought the ring out, which does not count as a move. The
        // next one goes from Tuesday to Buy, and after that StartAt changes nothing.
        Focus.StartAt(tuesday);
        Assert.True(tuesday.HasFocus);
        world.Type(Key.DownArrow);
        Focus.StartAt(tuesday);
        Assert.True(buy.HasFocus);
    }

    [Theory]
    [InlineData(Key.UpArrow, "Above")]
    [InlineData(Key.LeftArrow, "Left")]
    [InlineData(Key.RightArrow, "Right")]
    [InlineData(Key.DownArrow, "Below")]
    public void An_arrow_leads_to_what_lies_straight_ahead_before_what_is_only_less_far(Key arrow, string expected)
    {
        using var world = new InterfaceWorld();
        var window = world.Canvas.AddWindow("Shop", null, 1900, 1000, static () => { }).At(0, 0);
        var stage = window.AddWidget<Widget>("Stage").Fill();
        void Add(string name, float x, float y) => stage.AddButton(name).Sized(200, 100).At(x, y);
        // Here covers x 1400 to 1600 and y 300 to 400. Far above is just 20 higher but 1100 to the
        // side, so Above wins with a gap of 100. Nearly left is only 100 away but begins below y
        // 400, so Left wins, which shares y 360 to 400 with Here.
        Add("Here", 1400, 300);
        Add("Above", 1450, 100);
        Add("Far above", 100, 180);
        Add("Left", 100, 360);
        Add("Nearly left", 1100, 420);
        // Nothing lies straight to the right, so this one is taken although it is 300 lower.
        Add("Right", 1680, 700);
        Add("Below", 1350, 480);
        world.Frame();

        Focus.Set(Find.All<Button>().Find(button => button.Text == "Here"));
        world.Type(arrow);
        Assert.Equal(expected, ((Button)Focus.Current!).Text);
    }

    [Fact]
    public void The_ring_starts_on_the_first_choice_as_soon_as_it_is_there()
    {
        using var world = new InterfaceWorld();
        var opener = world.Canvas.AddCard(500).At(0, 0).AddButton("Open");
        world.Frame();
        Focus.Show(opener);

        var window = world.Canvas.AddWindow("Whom do you visit?", null, 600, 400, static () => { }).At(0, 0);
        world.Frame();
        world.Frame();
        // The window has no choices yet, so the ring is on its only button, which has no text.
        Assert.Equal("", ((Button)Focus.Current!).Text);

        var first = window.AddButton("Ben");
        window.AddButton("Cleo");
        world.Frame();
        world.Frame();
        Assert.True(first.HasFocus);

        // The ring must go on to the next choice and not back to the button without text.
        first.Object.Destroy();
        world.Frame();
        world.Frame();
        Assert.Equal("Cleo", ((Button)Focus.Current!).Text);
    }

    [Fact]
    public void The_first_press_shows_where_the_ring_is_before_it_does_anything()
    {
        using var world = new InterfaceWorld();
        var visits = 0;
        var window = world.Canvas.AddCard(1600).At(0, 0);
        var stage = window.AddWidget<Widget>("Stage").Tall(900);
        stage.AddButton("Language").Sized(120, 40).At(0, 830);
        var visit = stage.AddButton("Go to the island", () => visits++).Sized(300, 80).At(800, 800);
        // Being primary makes this the start, although Language comes first in the stage.
        visit.Kind = ButtonKind.Primary;
        world.Frame();

        world.Type(Key.Return);
        Assert.Same(visit, Focus.Current);
        Assert.Equal(0, visits);
        world.Type(Key.Return);
        Assert.Equal(1, visits);

        // Moving the mouse hides the ring but keeps the focus, so the next arrow shows it in the
        // same place and does not move on.
        world.MoveTo(10, 10);
        Assert.False(Focus.ShowsRing);
        world.Type(Key.DownArrow);
        Assert.Same(visit, Focus.Current);
        Assert.True(Focus.ShowsRing);
    }

    [Fact]
    public void Left_and_right_do_not_lead_up_or_down_to_something_smaller()
    {
        using var world = new InterfaceWorld();
        var stage = world.Canvas.AddCard(1600).At(0, 0).AddWidget<Widget>("Stage").Tall(900);
        // The middle of Help is at x 670 and that of Language at 360, to the right and left of the
        // tile's at 500. Both lie within its width of 300 to 700, though, so they are above and
        // below it and not beside it.
        stage.AddButton("Help").Sized(60, 60).At(640, 0);
        var tile = stage.AddButton("Item maker").Sized(400, 150).At(300, 400);
        stage.AddButton("Language").Sized(120, 40).At(300, 800);
        world.Frame();

        Focus.Set(tile);
        world.Type(Key.LeftArrow);
        Assert.Same(tile, Focus.Current);
        world.Type(Key.RightArrow);
        Assert.Same(tile, Focus.Current);
    }

    [Fact]
    public void Arrows_reach_a_button_that_lies_on_another_and_leave_a_card_that_covers_nothing()
    {
        using var world = new InterfaceWorld();
        var corner = world.Canvas.AddButton("Language").At(0, 900);
        var card = world.Canvas.AddCard(600).At(600, 0);
        // Lets the arrows leave the card, so that Down from the picture can reach the button in
        // the corner.
        card.LetsKeysOut = true;
        var picture = card.AddButton("Read more").Sized(500, 300);
        // A child of the picture that lies within its area, so neither is wholly beside the other.
        // Left and Down must still lead out to the picture, and Up back in.
        var close = picture.AddButton("", icon: Icons.Close).At(Spot.TopRight, 20, 20);
        world.Frame();
        Focus.Show(close);

        Walk(Key.LeftArrow, picture);
        Walk(Key.UpArrow, close);
        Walk(Key.DownArrow, picture);
        Walk(Key.DownArrow, corner);
        Walk(Key.RightArrow, picture);

        // Each step starts where the one before has ended, so the order of the calls is part of
        // the test.
        void Walk(Key arrow, Widget expected)
        {
            world.Type(arrow);
            Assert.Same(expected, Focus.Current);
        }
    }

    private sealed class Painter : Scene
    {
        /// <summary>
        /// Static because Scenes is given only the type, so the tests have no instance to ask. They
        /// reset it before they open the scene.
        /// </summary>
        public static bool HasSaved;

        protected override void Build() =>
            Add<Canvas>("Screen").AddWindow("Painter", Icons.Brush, 600, 300, () => { })
                .AddButton("Save", () => HasSaved = true, ButtonKind.Primary);
    }
}
