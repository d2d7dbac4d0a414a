/*
 * Plays fingers into a canvas through a virtual touch screen and checks what the game then sees of
 * them: clicks, the mouse button, touches of the world and stick values. A test places its
 * widgets, reports fingers by number and place, and lets frames run before it looks. The places
 * fit a screen 1080 high on which Y grows upwards. So a button of 200 by 100 placed at (0, 0)
 * hangs in the top left corner, with its centre at (100, 1030).
 */
using System.Numerics;
using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests.Interface;

/// <summary>Fingers as the system tells of them, with the mouse that it makes from the first.</summary>
public sealed class TouchTests : IDisposable
{
    private readonly InterfaceWorld _world = new();
    private readonly VirtualTouchScreen _screen = new();
    private readonly Vector2 _meadow = new(1500, 200);

    /// <summary>
    /// xUnit makes a new instance for each case and disposes of it afterwards, so no case inherits
    /// the widgets of another.
    /// </summary>
    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tap_of_any_finger_is_one_click_however_short_it_is(bool isMobile)
    {
        App.IsMobile = isMobile;
        var clicks = 0;
        _world.Canvas.AddButton("Sell", () => clicks++).Sized(200, 100).At(0, 0);
        var button = new Vector2(100, 1030);

        for (var fingersElsewhere = 0; fingersElsewhere < 3; fingersElsewhere++)
        {
            clicks = 0;
            Tap(button, framesDown: 3);
            Assert.Equal(1, clicks);
            // Both taps come and go before a frame has run, so neither may be lost or merged with
            // the other: the count goes from 1 to 3 within 0.2 seconds.
            Tap(button, framesDown: 0);
            Tap(button, framesDown: 0);
            _world.Play(0.2f);
            Assert.Equal(3, clicks);

            // This finger stays down, so finger 1 taps as the first on the glass, then as the
            // second, then as the third.
            _screen.Touch(100 + fingersElsewhere, _meadow + Vector2.UnitX * 100 * fingersElsewhere);
            _world.Frame();
        }
    }

    [Fact]
    public void A_thumb_on_its_button_leaves_the_mouse_to_the_finger_that_steers()
    {
        var jump = _world.Canvas.AddWidget<TouchButton>().At(0, 0);
        var presses = 0;
        jump.FirstPressed.Add(() => presses++);
        // The thumb lands once before the steering finger and once a frame after it, because the
        // mouse must go to the finger in the world in either order.
        foreach (var thumbIsFirst in (bool[])[true, false])
        {
            if (thumbIsFirst) _screen.Touch(1, new(56, 1024));
            _screen.Touch(2, _meadow);
            _world.Frame();
            if (!thumbIsFirst) _screen.Touch(1, new(56, 1024));
            _screen.Touch(2, _meadow + Vector2.UnitX);
            _world.Play(0.1f);
            Assert.True(Input.IsHeld(Key.Mouse0) && !Pointer.IsOverInterface);
            Assert.Equal(_meadow.X + 1, Input.PointerPosition.X, 0.01f);
            Assert.Equal(2, Assert.Single(Pointer.WorldTouches.ToArray()).Finger);

            _screen.Lift(2);
            _screen.Lift(1);
            _world.Play(0.1f);
            Assert.False(Input.IsHeld(Key.Mouse0));
        }

        Assert.Equal(2, presses);
    }

    [Fact]
    public void A_finger_on_a_plate_is_not_in_the_world_unless_the_plate_lies_over_all_of_it()
    {
        var plate = _world.Canvas.AddWidget<Widget>().Sized(200, 100).At(0, 0);
        plate.IsTarget = true;
        _screen.Touch(1, _meadow);
        _screen.Touch(2, new(100, 1030));
        _world.Frame();
        Assert.Equal(1, Assert.Single(Pointer.WorldTouches.ToArray()).Finger);

        _screen.Lift(2);
        plate.Fill();
        _world.Frame();
        // Finger 2 lands anew on the filled plate, while finger 1 has been down since before it
        // was filled. Both must count as touches of the world.
        _screen.Touch(2, new(100, 1030));
        _world.Frame();
        Assert.Equal(2, Pointer.WorldTouches.Length);
    }

    [Fact]
    public void What_the_system_takes_from_the_player_clicks_nothing()
    {
        var clicks = 0;
        _world.Canvas.AddButton("Sell", () => clicks++).Sized(200, 100).At(0, 0);
        for (var finger = 1; finger <= 2; finger++)
        {
            _screen.Touch(finger, new(100, 1030));
            _world.Frame();
        }

        _screen.Lift(2, isCancelled: true);
        _screen.Lift(1, isCancelled: true);
        _world.Play(0.1f);

        _screen.Touch(3, new(100, 1030));
        _world.Frame();
        // From here on the press is over although the finger has not been lifted, so neither its
        // next move nor its lift may press or click.
        InputFeed.ReleaseAll();
        _world.Frame();
        // It is still on the glass, and moves.
        _screen.Touch(3, new(110, 1030));
        _world.Frame();
        Assert.False(Input.IsHeld(Key.Mouse0));
        _screen.Lift(3);
        _world.Frame();
        Assert.Equal(0, clicks);
    }

    [Fact]
    public void The_stick_begins_where_the_thumb_lands_and_rests_at_its_place()
    {
        var stick = _world.Canvas.AddWidget<TouchStick>().Sized(960, 1080).At(Spot.BottomLeft);
        stick.RestPlace = new(206);
        var face = stick.Object.FindChild("Stick")!.Get<Widget>()!;
        _world.Frame();
        Assert.Equal(new Vector2(206), face.ScreenArea.Center);

        _screen.Touch(1, new(600, 500));
        _world.Frame();
        Assert.Equal((Vector2.Zero, new Vector2(600, 500)), (stick.Value, face.ScreenArea.Center));

        // The value is measured from the landing point (600, 500): 33 up gives 0.5, and 300 up is
        // held at 1.
        _screen.Touch(1, new(600, 533));
        _world.Frame();
        Assert.Equal(new Vector2(0, 0.5f), stick.Value);
        _screen.Touch(1, new(600, 800));
        _world.Frame();
        Assert.Equal(new Vector2(0, 1), stick.Value);

        _screen.Lift(1);
        _world.Frame();
        Assert.Equal((Vector2.Zero, new Vector2(206)), (stick.Value, face.ScreenArea.Center));
    }

    /// <summary>
    /// With framesDown at 0 the finger is down and up again without a frame, and the caller has to
    /// run the frames in which the click arrives.
    /// </summary>
    private void Tap(Vector2 place, int framesDown)
    {
        _screen.Touch(1, place);
        for (var i = 0; i < framesDown; i++) _world.Frame();
        _screen.Lift(1);
        if (framesDown > 0) _world.Frame();
    }
}
