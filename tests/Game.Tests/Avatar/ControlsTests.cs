/*
 * Feeds keys, mouse, touches and a gamepad into a simulated world and checks what the control
 * classes report and whether the avatar reacts. Input is only queued by the feed; a frame has to
 * be played before the controls can be asked about it. Several tests hang a failing handler on the
 * release event, so a release that reaches the world fails the test at once. Others compare
 * readings before and after a change of device or focus.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Interface;

namespace Quorrin.Game.Tests.Avatar;

public class ControlsTests
{
    [Theory]
    [InlineData(Key.UpArrow, 1, 1)]
    [InlineData(Key.W, 1, 0)]
    public void A_held_key_steps_through_a_menu_once(Key key, int menuSteps, int panelSteps)
    {
        using var world = new AvatarWorld();
        var keys = PlayerControls.Get()!;
        // The first number counts menu presses and the second panel presses, added up frame by
        // frame. A key that is held for ten frames may add no more than 1 to either; W adds to the
        // menu only.
        var counted = (0, 0);
        InputFeed.Press(key);
        for (var frame = 0; frame < 10; frame++)
        {
            world.Frame();
            counted = (counted.Item1 + (keys.IsMenuPressUp() ? 1 : 0), counted.Item2 + (keys.IsUIPressUp() ? 1 : 0));
        }

        Assert.Equal((menuSteps, panelSteps), counted);
    }

    [Fact]
    public void Typing_neither_walks_nor_turns_the_camera_nor_is_traced()
    {
        using var world = new AvatarWorld();
        var trace = world.Add<TheLogger>();
        // With the focus in a text field the keys belong to the text. W would otherwise move the
        // player along z and E would move the camera, which the two positions below would show.
        Focus.Set(world.Add<Canvas>().AddWidget<TextField>().Sized(300, 60));
        world.Hold(Key.W, 0.3f);
        world.Hold(Key.E, 0.3f);
        Assert.Equal(0, world.Player.Position.Z, 0.001f);
        Assert.Equal(0, world.Camera.Position.X, 0.001f);
        Assert.Empty(trace.logList);
    }

    [Fact]
    public void The_trace_of_a_long_walk_has_an_end()
    {
        using var world = new AvatarWorld();
        var trace = world.Add<TheLogger>();
        // The list starts full, so the walk has to push older lines out: the count stays within
        // MaxLines while the newest line still comes last.
        trace.logList.AddRange(Enumerable.Repeat("Press A", TheLogger.MaxLines));
        world.Hold(Key.W, 0.1f);
        Assert.InRange(trace.logList.Count, 6, TheLogger.MaxLines);
        Assert.Equal("Press W", trace.logList[^1]);
    }

    [Theory]
    [InlineData(0, 1, 0.7f)]
    [InlineData(6, 0, 0.2f)]
    public void A_still_press_becomes_a_long_click_before_it_is_a_hold(float dragPixels, int longClicks, float firstHold)
    {
        using var world = new AvatarWorld();
        var mouse = PlayerControlsMouse.Get()!;
        var longs = 0;
        var holds = new List<float>();
        mouse.onLongClick.Add(_ => longs++);
        mouse.onHold.Add(_ => holds.Add(mouse.GetMouseHoldDuration()));
        InputFeed.Press(Key.Mouse0);
        // The pointer moves right after the press. Without a drag one long click comes first and
        // holding starts at about 0.7 s; after 6 pixels there is no long click and holding starts
        // at about 0.2 s.
        InputFeed.MovePointer(new Vector2(dragPixels, 0));
        world.Play(1);
        Assert.Equal(longClicks, longs);
        Assert.Equal(firstHold, holds[0], 0.04f);
    }

    [Fact]
    public void A_click_on_the_interface_does_not_reach_the_world()
    {
        using var world = new AvatarWorld();
        // The button does nothing itself but covers the whole canvas, so wherever the click lands
        // on the screen it meets the interface first.
        world.Add<Canvas>().AddButton("Cover", () => { }).Fill();
        world.Click(new Vector3(0, 0, 5));
        Assert.False(world.Player.IsAutoMove());
    }

    [Fact]
    public void A_press_on_a_button_that_vanishes_is_not_released_into_the_world()
    {
        using var world = new AvatarWorld();
        PlayerControlsMouse.Get()!.onRelease.Add(_ => Assert.Fail("The world heard the release."));
        var button = world.Add<Canvas>().AddButton("Craft").Fill();
        // The button is gone by the time the click is over, so nothing under the pointer shows any
        // more that the press began on the interface.
        button.Clicked.Add(() => button.Object.SetActive(false));
        world.Frame();

        world.Click(new Vector3(0, 0, 3));
        Assert.False(button.Object.IsActive);
    }

    [Fact]
    public void Two_fingers_zoom_and_turn_from_their_second_frame_on()
    {
        using var world = new AvatarWorld();
        var mouse = PlayerControlsMouse.Get()!;
        InputFeed.Touch(1, new Vector2(100, 100));
        InputFeed.Touch(2, new Vector2(200, 100));
        world.Frame();
        // Zoom and turn are differences between two frames, so the first frame with both fingers
        // has nothing to compare with and gives zero.
        Assert.Equal((0f, 0f), (mouse.GetTouchZoom(), mouse.GetTouchRotate()));

        InputFeed.MoveTouch(2, new Vector2(100, 300));
        world.Frame();
        // The fingers were 100 pixels apart and are now 200, which gives a zoom of 100 divided by
        // the window height. The line between them went from pointing along x to pointing along y,
        // and this quarter turn is reported as 45.
        Assert.Equal((100f / Window.Height, 45f), (mouse.GetTouchZoom(), mouse.GetTouchRotate()));
    }

    [Fact]
    public void The_finger_that_is_left_of_a_pinch_does_not_build_and_steers_only_when_it_is_dragged_on()
    {
        App.IsMobile = true;
        using var world = new AvatarWorld();
        var mouse = PlayerControlsMouse.Get()!;
        mouse.onRelease.Add(_ => Assert.Fail("The world heard the release."));
        InputFeed.Touch(1, new Vector2(400, 400));
        InputFeed.Touch(2, new Vector2(500, 400));
        world.Frame();
        // This moves the finger while the pinch lasts. Steering must later start from (300, 400)
        // and not from where the finger first touched.
        InputFeed.MoveTouch(1, new Vector2(300, 400));
        world.Frame();
        InputFeed.EndTouch(2);
        world.Play(0.1f);
        Assert.False(mouse.IsJoystickActive());

        InputFeed.MoveTouch(1, new Vector2(300, 500));
        world.Frame();
        // From (300, 400) to (300, 500) is straight along y. Measured from the first touch at
        // (400, 400) the direction would be slanted.
        Assert.Equal(Vector2.UnitY, mouse.GetJoystickDir());

        // Who runs and touches something else meanwhile runs on.
        InputFeed.Touch(2, new Vector2(500, 400));
        world.Frame();
        InputFeed.EndTouch(2);
        world.Play(0.1f);
        Assert.True(mouse.IsJoystickActive());
        // The failing release handler is still attached, so lifting the last finger must stay
        // unheard too, and the frame gives it the chance to be heard.
        InputFeed.EndTouch(1);
        world.Frame();
    }

    [Fact]
    public void The_mouse_points_at_nothing_while_it_rests_beside_a_gamepad()
    {
        using var world = new AvatarWorld();
        var thing = world.AddThing(new Vector3(2, 0, 2));
        using var pad = new TestGamepad(world);
        world.PointAt(thing.Position);
        Assert.Same(thing, PlayerControlsMouse.Get()!.GetPointedThing());
        // A button on the pad makes it the device in use, and the resting mouse loses its target
        // although it has not moved. One pixel of movement below brings the target back.
        pad.Tap(GamepadButton.LeftShoulder);
        Assert.Null(PlayerControlsMouse.Get()!.GetPointedThing());

        InputFeed.ShiftPointer(Vector2.UnitX);
        world.Frame();
        Assert.Same(thing, PlayerControlsMouse.Get()!.GetPointedThing());
    }

    [Fact]
    public void A_gamepad_walks_in_the_world_and_answers_dialogs_without_doing_both()
    {
        using var world = new AvatarWorld();
        var controls = PlayerControls.Get()!;
        using (var pad = new TestGamepad(world))
        {
            pad.TipLeftStick(0, 1);
            world.Play(0.5f);
            Assert.True(world.Player.Position.Z > 0.5f);
            pad.TipLeftStick(0, 0);
            pad.Tap(GamepadButton.South, () => Assert.True(controls.IsPressAction()));

            var canvas = world.Add<Canvas>();
            var answers = 0;
            // Both buttons have to close the dialog, but the count ends at 1 for two dialogs, so
            // only one of them may answer yes.
            foreach (var button in new[] { GamepadButton.East, GamepadButton.South })
            {
                Dialog.Ask(canvas, "Tea?", "", "Yes", () => answers++);
                world.Play(0.5f);
                pad.Tap(button, () => Assert.False(controls.IsPressAction()));
                world.Play(0.5f);
                Assert.False(Focus.IsInWindow);
            }

            Assert.Equal(1, answers);
            // The stick is still tipped when the pad goes at the end of the block, so the last
            // check shows that no movement is left over from it.
            pad.TipLeftStick(1, 0);
        }

        Assert.False(controls.IsMoving() || controls.IsGamePad());
    }
}
