/*
 * Plays the mobile interface the way fingers would and checks what the player, the widgets and the
 * camera make of it. Input comes in two ways: Tap moves the InputFeed pointer and presses Mouse0,
 * while _fingers puts down numbered touches that can overlap. Neither has an effect by itself; the
 * tests let the world run with Frame or Play before they assert. The constructor turns on
 * App.IsMobile and then enters the world, so every test starts inside it.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Hub;

namespace Quorrin.Game.Tests.Together;

public sealed class FingerTests : IDisposable
{
    private readonly SignedIn _game = new();
    /// <summary>
    /// A touch is known by its number: Touch with the number of a finger that is already down moves
    /// it, and Lift ends it.
    /// </summary>
    private readonly VirtualTouchScreen _fingers = new();

    public FingerTests()
    {
        // Must come before EnterWorld, so that the world is entered with the mobile flag already
        // set.
        App.IsMobile = true;
        _game.EnterWorld();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_tap_beside_the_faces_closes_them_and_a_tap_on_one_plays_it()
    {
        var faces = Find.First<UIEmotionCanvas>()!.emotionSelector;
        _game.Click("Emote button");
        Assert.True(faces.Object.IsActive);

        Tap(new Vector2(Window.Width * 0.4f, Window.Height * 0.4f));
        // The tap outside may only close the selector; had it also reached the ground, the player
        // would now be walking by himself.
        Assert.False(faces.Object.IsActive || SignedIn.Player.IsAutoMove());

        _game.Click("Emote button");
        Tap(Find.Object("Happy"));
        Assert.Equal(NameHash.Of("Happy"), SignedIn.Player.GetBelow<Animator>()!.GetNextState(0).Hash);
    }

    [Fact]
    public void The_button_that_shoots_shows_with_bow_and_arrows_only()
    {
        var player = SignedIn.Player;
        Assert.Null(Find.Object("Touch LeftShift"));

        player.Inventory.GainItem(ItemData.Get("bow")!, 1);
        // EquipItem wants the key of the inventory slot, not the item's id, hence the search by
        // item_id.
        player.Inventory.EquipItem(player.InventoryData.items.First(entry => entry.Value.item_id == "bow").Key);
        _game.World.Frame();
        Assert.Null(Find.Object("Touch LeftShift"));

        // Two arrows, so that the count of 1 below means exactly one shot.
        player.Inventory.GainItem(ItemData.Get("arrow")!, 2);
        _game.World.Frame();
        Tap(Find.Object("Touch LeftShift"));
        _game.World.PlayUntil(() => player.InventoryData.CountItem("arrow") == 1, "the shot");
    }

    [Fact]
    public void A_finger_that_steers_clicks_nothing_where_it_came_down()
    {
        var clicks = 0;
        PlayerControlsMouse.Get()!.onClick.Add(_ => clicks++);
        var meadow = Window.Size * 0.4f;
        InputFeed.MovePointer(meadow);
        InputFeed.Press(Key.Mouse0);
        _game.World.Frame();
        InputFeed.MovePointer(meadow + Vector2.UnitY * 60);
        _game.World.Play(0.8f);
        Assert.True(SignedIn.Player.IsMoving());
        InputFeed.Release(Key.Mouse0);
        _game.World.Frame();
        Assert.Equal(0, clicks);

        // The same spot tapped without dragging does click, which shows that the zero above came
        // from steering and not from a deaf callback.
        Tap(meadow);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_finger_that_rests_while_the_island_loads_leads_nobody_away()
    {
        _fingers.Touch(1, Window.Size * 0.4f);
        _game.World.Frame();
        _game.EnterWorld();
        _fingers.Touch(1, Window.Size * 0.5f);
        _game.World.Play(0.5f);
        Assert.False(SignedIn.Player.IsMoving());

        // The finger has to leave for a frame; otherwise the next Touch would go on with the old
        // touch instead of starting a new one.
        _fingers.Lift(1);
        _game.World.Frame();
        _fingers.Touch(1, Window.Size * 0.4f);
        _game.World.Frame();
        _fingers.Touch(1, Window.Size * 0.5f);
        _game.World.Play(0.5f);
        Assert.True(SignedIn.Player.IsMoving());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void One_thumb_runs_while_the_other_jumps_and_shoots(bool isRunFirst)
    {
        const long runner = 1, other = 2;
        var player = SignedIn.Player;
        player.Inventory.GainItem(ItemData.Get("bow")!, 1);
        player.Inventory.EquipItem(player.InventoryData.items.First(entry => entry.Value.item_id == "bow").Key);
        player.Inventory.GainItem(ItemData.Get("arrow")!, 2);
        _game.World.Play(0.1f);

        // Two fingers down at once could also be read as a pinch, so the zoom must be unchanged
        // afterwards.
        var zoom = TheCamera.Get()!.current_zoom;
        var start = Window.Size * 0.4f;
        if (!isRunFirst) Press("Touch Space");
        _fingers.Touch(runner, start);
        _game.World.Frame();
        _fingers.Touch(runner, start + Vector2.UnitY * 100);
        _game.World.Play(0.3f);
        if (isRunFirst) Press("Touch Space");
        _game.World.Play(0.1f);
        Assert.True(player.IsMoving());
        Assert.True(Input.IsHeld(Key.Space));
        Assert.Equal(zoom, TheCamera.Get()!.current_zoom);

        _fingers.Lift(other);
        _game.World.Play(1);
        Press("Touch LeftShift");
        _game.World.PlayUntil(() => player.InventoryData.CountItem("arrow") == 1, "the shot");
        Assert.True(PlayerControlsMouse.Get()!.IsJoystickActive());

        // Only puts the finger down. The button stays held until Lift(other), which is why Space
        // is still held when it is checked.
        void Press(string button) => _fingers.Touch(other, Find.Object(button)!.Get<Widget>()!.ScreenArea.Center);
    }

    [Fact]
    public void Two_fingers_zoom_in_the_photo_mode()
    {
        _game.Click("Photo");
        var photo = Find.First<CameraTakePhoto>()!;
        var distance = photo.distance;
        _fingers.Touch(1, Window.Size * 0.4f);
        _fingers.Touch(2, Window.Size * 0.5f);
        _game.World.Play(0.1f);
        // The gap between the fingers grows from 0.1 to 0.3 of the window, and spreading them has
        // to bring the camera nearer.
        _fingers.Touch(2, Window.Size * 0.7f);
        _game.World.Play(0.1f);
        Assert.True(photo.distance < distance - 0.1f);
    }

    [Fact]
    public void A_tap_opens_the_backpack_and_leaves_it_open()
    {
        _fingers.Touch(1, Find.Object("Backpack")!.Get<Widget>()!.ScreenArea.Center);
        _game.World.Play(0.1f);
        _fingers.Lift(1);
        // Half a second more, so that a release that closed the panel again would be noticed.
        _game.World.Play(0.5f);
        Assert.True(Find.First<KorvelEngine.UI.EquipmentPanel>()!.IsOpen);
    }

    private void Tap(SceneObject? widget) => Tap(widget!.Get<Widget>()!.ScreenArea.Center);

    private void Tap(Vector2 pixel)
    {
        // The pointer moves first, so the press lands on the pixel, and a frame runs between press
        // and release so that the two are seen one after the other.
        InputFeed.MovePointer(pixel);
        InputFeed.Press(Key.Mouse0);
        _game.World.Frame();
        InputFeed.Release(Key.Mouse0);
        _game.World.Play(0.3f);
    }
}
