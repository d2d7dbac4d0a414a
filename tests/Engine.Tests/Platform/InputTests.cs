/*
 * Feeds raw key, pointer and touch events to InputFeed and checks what the game sees of them frame
 * by frame. Events wait in order until a frame takes them, and a frame stops before one that would
 * hide an earlier event, such as the release of a key just pressed. Input then shows the state of
 * that frame, and Axes derives its values from it.
 */
using System.Numerics;

namespace Quorrin.Engine.Tests;

public class InputTests
{
    [Fact]
    public void A_tap_that_is_shorter_than_a_frame_is_pressed_in_one_and_released_in_the_next()
    {
        using var world = new TestWorld();
        // Both taps arrive before any frame runs, so they have to be spread over four frames:
        // press, release, press, release.
        for (var tap = 0; tap < 2; tap++)
        {
            InputFeed.Press(Key.Digit1);
            InputFeed.Release(Key.Digit1);
        }

        for (var tap = 0; tap < 2; tap++)
        {
            world.Frame();
            Assert.True(Input.IsPressed("1") && Input.IsHeld(Key.Digit1) && !Input.IsReleased(Key.Digit1));
            world.Frame();
            Assert.True(!Input.IsPressed("1") && !Input.IsHeld(Key.Digit1) && Input.IsReleased(Key.Digit1));
        }

        world.Frame();
        Assert.False(Input.IsReleased(Key.Digit1));
    }

    [Fact]
    public void A_second_stroke_in_a_slow_frame_is_typed_and_pressed_together()
    {
        using var world = new TestWorld();
        for (var tap = 0; tap < 2; tap++)
        {
            InputFeed.Type(new Typed(TypedKind.Key, Key.Escape, KeyModifiers.None));
            InputFeed.Press(Key.Escape);
            InputFeed.Release(Key.Escape);
        }

        // The typed stroke must wait together with its key press. If both were handed out in the
        // first frame, the second press would come with no text.
        foreach (var isStroke in (bool[])[true, false, true, false])
        {
            world.Frame();
            Assert.Equal((isStroke, isStroke ? 1 : 0), (Input.IsPressed(Key.Escape), Input.Typed.Length));
        }
    }

    [Fact]
    public void The_pointer_stays_where_a_click_was_until_the_frame_has_seen_it()
    {
        using var world = new TestWorld();
        InputFeed.MovePointer(new(10, 20));
        InputFeed.Press(Key.Mouse0);
        // This move comes after the press, so it is held back a frame; otherwise the click would
        // land at the wrong place.
        InputFeed.MovePointer(new(500, 600));
        world.Frame();
        Assert.True(Input.IsPressed(Key.Mouse0));
        Assert.Equal(new Vector2(10, 20), Input.PointerPosition);

        world.Frame();
        Assert.Equal(new Vector2(500, 600), Input.PointerPosition);
        // The pointer went 490 to the right, and the axis gives a tenth of that.
        Assert.Equal(49, Axes.Get("Mouse X"), 0.001f);
    }

    [Fact]
    public void Axes_follow_keys_at_once_or_smoothly_and_turn_round_from_rest()
    {
        using var world = new TestWorld();
        InputFeed.Press(Key.D);
        world.Frame();
        Assert.Equal(1, Axes.GetRaw("Horizontal"));
        Assert.InRange(Axes.Get("Horizontal"), 0.01f, 0.1f);
        world.Play(0.4f);
        // The smooth value climbs in small steps and must reach exactly 1, not merely come near
        // it.
        Assert.Equal(1, Axes.Get("Horizontal"));

        InputFeed.Release(Key.D);
        InputFeed.Press(Key.LeftArrow);
        world.Frame();
        Assert.Equal(-1, Axes.GetRaw("Horizontal"));
        // The smooth value stood at 1. Turning round drops it to zero first, so after a single
        // frame it is already slightly negative.
        Assert.InRange(Axes.Get("Horizontal"), -0.1f, -0.01f);
    }

    [Fact]
    public void While_a_file_dialog_is_open_the_game_hears_nothing_and_holds_no_key()
    {
        using var world = new TestWorld();
        InputFeed.Press(Key.W);
        InputFeed.Touch(1, new(5, 5));
        world.Frame();
        Assert.Equal(1, Input.Touches.Length);

        // W is never released here, so blocking itself must let go of held keys and touches.
        InputFeed.IsBlocked = true;
        InputFeed.Press(Key.Return);
        world.Frame();
        Assert.False(Input.IsHeld(Key.W) || Input.IsPressed(Key.Return));
        Assert.Equal(0, Input.Touches.Length);
    }
}
