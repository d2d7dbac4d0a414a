/*
 * Checks who hears the pointer: widgets on one or more canvases, colliders in the world, or
 * nobody. Most tests put targets at known places, move and press through InterfaceWorld, and
 * compare a string or list that the targets append to, so order and repetition count as much as
 * the receiver. Time matters too, because a press soon after another may be taken as the second
 * half of a double click. Pauses made with Play keep separate clicks apart. Heard and Tile are the
 * scripts that record what reaches a widget or a collider.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests.Interface;

public class PointerTests
{
    [Fact]
    public void Only_the_topmost_button_answers()
    {
        using var world = new InterfaceWorld();
        var clicks = "";
        world.Canvas.AddButton("below", () => clicks += "below ").Sized(200, 100).At(0, 0);
        world.Canvas.AddButton("above", () => clicks += "above ").Sized(200, 100).At(100, 0);
        var front = world.Add<Canvas>();
        var menu = front.AddButton("menu", () => clicks += "menu ").Sized(50, 100).At(100, 0);

        // Below covers x from 0 to 200, above from 100 to 300, and menu from 100 to 150 on the
        // later canvas. So 50 meets only below, 120 goes to the menu, and 180 to above. With the
        // menu gone, 120 falls to above as well.
        world.Click(50, 50);
        world.Click(120, 50);
        world.Click(180, 50);
        menu.Object.SetActive(false);
        world.Click(120, 50);
        Assert.Equal("below menu above above ", clicks);
    }

    [Fact]
    public void A_finger_may_miss_a_small_button_by_a_little_but_a_mouse_may_not()
    {
        using var world = new InterfaceWorld();
        var clicks = "";
        var window = world.Canvas.AddWindow("Help", Icons.Help, 600, 300, () => { }).At(0, 0);
        window.AddButton("small", () => clicks += "small ").Sized(48, 48).At(100, 100).IsFree = true;
        window.AddButton("neighbour", () => clicks += "neighbour ").Sized(100, 48).At(152, 100).IsFree = true;

        // The small button begins at x 100, so this is 6 beside it. The mouse gets nothing, but
        // the same place counts for a finger.
        world.Click(94, 124);
        world.Play(1);
        App.IsMobile = true;
        world.Click(94, 124);
        // This lies 6 beyond the small button's edge at 148 but 2 inside the neighbour, and a true
        // hit comes before a near one.
        world.Click(154, 124);
        // At 20 units away even a finger misses.
        world.Click(80, 124);
        Assert.Equal("small neighbour ", clicks);
    }

    [Fact]
    public void A_touch_mode_makes_the_finger_the_right_button_beside_the_interface_until_its_plate_goes()
    {
        using var world = new InterfaceWorld();
        var plate = TouchKeys.AddTo(world.Canvas).AddMode("Remove", Icons.Trash, Key.Mouse1).At(0, 0);
        // A click on the plate switches the mode on and the next one switches it off.
        world.Click(100, 50);
        Assert.Equal(Key.Mouse1, ButtonOfATouch());

        world.Click(100, 50);
        Assert.Equal(Key.Mouse0, ButtonOfATouch());

        world.Click(100, 50);
        // The mode is on again at this point, so hiding the plate has to end it, or later touches
        // would stay right clicks.
        plate.Object.SetActive(false);
        Assert.Equal(Key.Mouse0, ButtonOfATouch());

        Key ButtonOfATouch()
        {
            // The middle of the window is clear of the plate, so the touch goes to the world. The
            // pointer moves a frame before the press.
            InputFeed.MovePointer(new Vector2(Window.Width, Window.Height) / 2);
            world.Frame();
            InputFeed.Press(Key.Mouse0);
            world.Frame();
            // Exactly one of the two buttons may be held: a translated touch must not press the
            // left one as well.
            var held = Assert.Single([Key.Mouse0, Key.Mouse1], Input.IsHeld);
            // The feed lets go of the left button even when the right one was reported, so the
            // release has to be translated too.
            InputFeed.Release(Key.Mouse0);
            world.Frame();
            Assert.False(Input.IsHeld(held));
            return held;
        }
    }

    [Fact]
    public void The_world_can_be_clicked_beside_and_through_what_only_decorates()
    {
        using var world = new InterfaceWorld();
        world.Canvas.AddPill("Marisol").At(0, 0);
        var button = world.Canvas.AddButton("Craft").Sized(200, 60).At(500, 500);
        button.Transform.LocalRotation = Quorrin.Maths.Angles.FromEuler(0, 0, 90);

        world.MoveTo(30, 20);
        Assert.False(Pointer.IsOverInterface);
        // It turned around its top left corner and stands upright to the right of it now.
        world.MoveTo(530, 350);
        Assert.True(Pointer.IsOverInterface);
        // The button would cover this point if it lay flat, from 500 to 700 and 500 to 560, so a
        // hit test that ignores the rotation fails here.
        world.MoveTo(600, 530);
        Assert.False(Pointer.IsOverInterface);
    }

    [Fact]
    public void The_wheel_over_a_slot_moves_the_list_by_one_step_however_fast_it_turns()
    {
        using var world = new InterfaceWorld();
        var list = world.Canvas.AddWidget<ScrollView>().Sized(300, 200).At(0, 0);
        list.Step = 50;
        // Heard does not handle the wheel, so the turn has to pass the slot and reach the list
        // around it.
        for (var i = 0; i < 10; i++) list.Content.AddWidget<Slot>().Object.Add<Heard>();

        world.MoveTo(40, 40);
        world.Turn(-3);
        Assert.Equal(50, list.Offset);
        // ScrollPosition is 1 at the top and 0 at the end. There are 680 units to scroll, so one
        // step of 50 gives about 0.926.
        Assert.Equal(1 - 50 / 680f, list.ScrollPosition, 0.001f);
        world.Turn(5);
        Assert.Equal(0, list.Offset);
    }

    [Fact]
    public void A_hold_outlasts_leaving_and_what_is_switched_off_hears_that_the_pointer_has_left()
    {
        using var world = new InterfaceWorld();
        var slot = world.Canvas.AddWidget<Slot>().At(0, 0);
        var heard = slot.Object.Add<Heard>();

        world.MoveTo(40, 40);
        world.Press(Key.Mouse1);
        // The slot hears Exit here, yet the release that follows outside still reaches it as Up,
        // because the press began on it.
        world.MoveTo(500, 500);
        world.Release(Key.Mouse1);
        world.MoveTo(40, 40);
        // Being switched off brings the last Exit. Moving away afterwards must not add another.
        slot.Object.SetActive(false);
        world.MoveTo(500, 500);
        Assert.Equal("Enter Down Exit Up Enter Exit ", heard.Acts);
    }

    [Fact]
    public void Over_the_screen_comes_before_the_camera_and_that_before_the_world()
    {
        using var world = new InterfaceWorld();
        var clicks = "";
        var camera = world.Add<Camera>(at: new Vector3(3, 2, -10));
        camera.IsMain = true;
        camera.FieldOfView = 60;
        camera.Transform.LookAt(Vector3.Zero);

        // A sign of 4 x 2 metres around the origin, which the camera sees in the middle of the picture.
        var sign = world.Add<Canvas>();
        sign.Kind = CanvasKind.InWorld;
        sign.Size = new Vector2(400, 200);
        sign.Transform.LocalScale = new Vector3(0.01f);
        // The button fills the canvas, which is 400 x 200 units at a scale of 0.01.
        sign.AddButton("sign", () => clicks += "sign ").Fill();
        var hud = world.Add<Canvas>();
        hud.Kind = CanvasKind.BeforeCamera;
        var plate = hud.AddButton("hud", () => clicks += "hud ").Sized(100, 100).At(Spot.Center);
        var over = world.Canvas.AddButton("over", () => clicks += "over ").Sized(50, 50).At(Spot.Center);

        // All three buttons cover the middle of the screen. Switching off the one that answered
        // uncovers the next, and the pause of half a second keeps the following press from being
        // dropped as half of a double click.
        world.Click(960, 540);
        over.Object.SetActive(false);
        world.Play(0.5f);
        world.Click(960, 540);
        // The canvas stands 10 units in front of the camera, measured along its view and not as a
        // straight distance.
        Assert.Equal(10, Vector3.Dot(plate.Position - camera.Position, camera.Transform.Forward), 0.01f);
        Assert.Equal(960, camera.ToScreen(plate.Position).X, 0.1f);
        plate.Object.SetActive(false);
        world.Play(0.5f);
        world.Click(960, 540);

        // The sign reaches 200 units to either side of its middle, so 195 still hits it and 205
        // does not. ToScreen counts from the bottom while Click counts from the top, hence the
        // 1080 - y.
        var corner = camera.ToScreen(sign.Transform.ToWorldPoint(new Vector3(195, 95, 0)));
        world.Click(corner.X, 1080 - corner.Y);
        var beside = camera.ToScreen(sign.Transform.ToWorldPoint(new Vector3(205, 95, 0)));
        world.Click(beside.X, 1080 - beside.Y);
        Assert.Equal("over hud sign sign ", clicks);
    }

    /// <summary>The second press is one of the world's, a button's, or nobody's.</summary>
    [Theory]
    [InlineData("button stays", 0.12f, 0, "first first")]
    [InlineData("button vanishes", 0.12f, 0, "first")]
    [InlineData("button vanishes", 0.5f, 0, "first world")]
    [InlineData("button vanishes", 0.12f, 40, "first world")]
    [InlineData("button is covered", 0.12f, 0, "first")]
    [InlineData("button is covered", 0.5f, 0, "first second")]
    [InlineData("button gives way to another", 0.12f, 0, "first")]
    [InlineData("dialog closes", 0.12f, 0, "first")]
    [InlineData("dialog closes", 0.12f, 40, "first")]
    [InlineData("dialog closes", 0.5f, 0, "first world")]
    [InlineData("button changes its text", 0.12f, 0, "first")]
    [InlineData("button changes its text", 0.5f, 0, "first first")]
    [InlineData("button opens a window", 0.12f, 0, "first")]
    [InlineData("button opens a window", 0.5f, 0, "first first")]
    [InlineData("scene changes", 0.12f, 0, "first")]
    [InlineData("row shows another file", 0.12f, 0, "row")]
    [InlineData("row shows another file", 0.5f, 0, "row row")]
    public void The_second_half_of_a_double_click_reaches_nothing_that_has_only_just_appeared(
        string change, float between, float aside, string expected)
    {
        using var world = new InterfaceWorld();
        Scenes.Add<Meadow>("Meadow");
        var heard = new List<string>();
        // The popup or plain widget holds the first button, so closing it removes the button and
        // what surrounds it together.
        var place = change == "dialog closes" ? Popup.Open(world.Canvas) : world.Canvas.AddWidget<Widget>().Fill();
        var first = place.AddButton("first", () => heard.Add("first")).Sized(100, 60).At(0, 0);
        // It lies exactly where the first button is and was added later, so it covers that button
        // once it is switched on.
        var second = world.Canvas.AddButton("second", () => heard.Add("second")).Sized(100, 60).At(0, 0);
        second.Object.SetActive(false);
        var row = world.Canvas.AddMenuRow("Photos", null, () => heard.Add("row")).Sized(100, 60).At(0, 0);
        row.Clicked.Add(() => row.Text = "Holidays");
        // The row shares the same place too and is on only in its own cases, where it takes the
        // clicks in place of the first button.
        row.Object.SetActive(change.StartsWith("row", StringComparison.Ordinal));
        world.Frame();

        // The change happens inside the first click, after "first" is noted, so the second press
        // meets a changed interface.
        first.Clicked.Add(() =>
        {
            if (place is Popup popup) popup.Close();
            if (change is "button vanishes" or "button gives way to another") first.Object.Destroy();
            if (change is "button is covered" or "button gives way to another") second.Object.SetActive(true);
            if (change == "button opens a window") world.Canvas.AddWidget<Panel>().At(500, 500).TakesKeys = true;
            if (change == "button changes its text") first.Text = "stop";
            if (change == "scene changes") Scenes.Load("Meadow");
        });
        world.Click(50, 30);
        world.Play(between);
        // No frame runs between this move and the press, so both arrive together. A shift of 40
        // ends at x 90, still within the 100 wide button but too far to belong to the first press.
        InputFeed.MovePointer(new Vector2(50 + aside, Window.Height - 30));
        world.Press();
        // The world gets the press only if the button counts as held and no widget is below the
        // pointer. A swallowed press fails this check, so nothing is noted.
        if (Input.IsHeld(Key.Mouse0) && !Pointer.IsOverInterface) heard.Add("world");
        world.Release();
        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Fact]
    public void A_slow_machine_makes_no_two_clicks_of_a_double_one()
    {
        using var world = new InterfaceWorld();
        var heard = "";
        var first = world.Canvas.AddButton("first").Sized(100, 60).At(0, 0);
        first.Clicked.Add(() =>
        {
            heard += "first ";
            first.Object.Destroy();
            world.Canvas.AddButton("second", () => heard += "second ").Sized(100, 60).At(0, 0);
        });
        world.MoveTo(50, 30);
        // Both clicks wait in the feed before a frame has run, as they would after a long stall.
        // Judged by frames of 0.25 seconds they could seem far apart, and the second button would
        // be clicked.
        for (var click = 0; click < 2; click++)
        {
            InputFeed.Press(Key.Mouse0);
            InputFeed.Release(Key.Mouse0);
        }

        for (var frame = 0; frame < 6; frame++) Loop.Frame(0.25f);
        Assert.Equal("first ", heard);
    }

    // Two slots of 80 pixels lie side by side.
    [Theory]
    [InlineData(false, 20, 70, "1 2")]
    [InlineData(false, 78, 82, "1 1")]
    [InlineData(true, 20, 70, "1 2")]
    public void Two_quick_presses_on_one_slot_are_a_double_click_also_beside_another_finger(
        bool isBesideFinger, float first, float second, string counts)
    {
        using var world = new InterfaceWorld();
        var heard = new List<int>();
        // Both slots write to one list, so it shows the counts in the order of the presses
        // whichever slot they hit.
        foreach (var x in (int[])[0, 80]) world.Canvas.AddWidget<Slot>().Sized(80, 80).At(x, 0).Object.Add<Heard>().Counts = heard;
        if (isBesideFinger) InputFeed.Touch(1, Window.Size / 2);
        world.Frame();
        // The fingers have different numbers and press 0.1 seconds apart. From 20 to 70 stays on
        // one slot and counts 2, while 78 and 82 are closer but lie on two slots, so each counts
        // 1.
        foreach (var (finger, x) in new[] { (2, first), (3, second) })
        {
            InputFeed.Touch(finger, new Vector2(x, Window.Height - 40));
            world.Play(0.05f);
            InputFeed.EndTouch(finger);
            world.Play(0.05f);
        }

        Assert.Equal(counts, string.Join(' ', heard));
    }

    private sealed class Meadow : Scene
    {
        protected override void Build() { }
    }

    /// <summary>
    /// Notes the acts it handles in order, each followed by a space, and the click count of Down
    /// alone.
    /// </summary>
    private sealed class Heard : Script, IPointerListener
    {
        public string Acts = "";
        public List<int> Counts = [];

        public bool Handles(PointerAct act) => act is PointerAct.Enter or PointerAct.Exit or PointerAct.Down or PointerAct.Up;

        public void OnPointer(PointerEvent happened)
        {
            Acts += happened.Act + " ";
            if (happened.Act == PointerAct.Down) Counts.Add(happened.ClickCount);
        }
    }

    [Fact]
    public void The_nearest_collider_hears_the_pointer_unless_a_widget_is_in_the_way()
    {
        using var world = new InterfaceWorld();
        world.Add<Camera>(at: new Vector3(0, 0, -10)).IsMain = true;
        var near = world.Add<BoxCollider>().Object.Add<Tile>();
        var far = world.Add<BoxCollider>(at: new Vector3(0, 0, 3)).Object.Add<Tile>();
        var cover = world.Canvas.AddButton("cover", () => { }).At(Spot.Center);

        world.Click(960, 540);
        cover.Object.SetActive(false);
        world.Play(0.5f);
        // The pointer already rests on the near tile, so what it heard until now is dropped and
        // the sequence starts empty.
        near.Heard = "";
        world.Press();
        world.MoveTo(10, 10);
        world.Release();
        world.Press();
        world.MoveTo(960, 540);
        world.Release();
        // The first press gives press and hover. The release reaches the tile although the pointer
        // is elsewhere. The second press begins beside it, so coming back and letting go bring
        // only a hover each.
        Assert.Equal(("press hover release hover hover ", ""), (near.Heard, far.Heard));
    }

    private sealed class Tile : Script, IColliderPointerListener
    {
        public string Heard = "";

        public void OnPress() => Heard += "press ";
        public void OnHover() => Heard += "hover ";
        public void OnRelease() => Heard += "release ";
    }
}
