/*
 * Plays through the emote wheel and photo mode with real input on the island. Swing makes one
 * gesture with the wheel, from press to release, and AssertPlays reads from the player's animator
 * which face came of it. The tests cover choosing by pointer, click and arrow keys, places where
 * nothing may play, and what photo mode blocks and gives back. Each case gets a fresh world from
 * the field initializer, which Dispose ends.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.UI;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Game.Tests.Hub;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Together;

public sealed class EmoteAndPhotoTests : IDisposable
{
    private readonly SignedIn _game = new SignedIn().EnterWorld().AddGround();

    /// <summary>
    /// Worked out anew at each use, so it follows a change of the window's size within a test.
    /// </summary>
    private static Vector2 Middle => new Vector2(Window.Width, Window.Height) / 2;

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(Key.Mouse1, 0, 1, "Angry")]
    [InlineData(Key.Mouse1, 0.7f, -0.7f, "Happy")]
    [InlineData(Key.G, -0.7f, 0.7f, "Like")]
    [InlineData(Key.Mouse1, 0.2f, 0, "Idle")]
    public void Letting_go_plays_the_face_under_the_pointer_and_a_later_click_plays_nothing(Key key, float x, float y, string state)
    {
        // The offset grows with the window's height: in a window 720 high, 206 becomes about 137
        // pixels. The case with 0.2 ends some 27 pixels from the middle, too near for any face, so
        // the player stays idle.
        Swing(key, Middle, Middle + new Vector2(x, y) * 206 * Window.Height / 1080);
        AssertPlays(state);

        // Lets the first face run out, so that a face seen after the second gesture could only
        // come from that gesture.
        _game.World.Play(3);
        Swing(key, Middle, Middle);
        AssertPlays("Idle");
    }

    [Theory]
    [InlineData(1, "Angry")]
    [InlineData(0, "Idle")]
    public void The_wheel_that_a_button_opens_plays_the_face_that_is_clicked(float up, string state)
    {
        var start = SignedIn.Player.Position;
        InputFeed.MovePointer(Middle);
        _game.World.Frame();
        // Opened by a call and not by a held key, so the choice is made with a click. A click in
        // the middle plays nothing but still closes the wheel, and neither click may make the
        // player walk.
        SignedIn.Player.ShowEmotionSelector();
        _game.World.Play(0.4f);
        var face = Middle + new Vector2(0, up) * 206 * Window.Height / 1080;
        Swing(Key.Mouse0, face, face);
        AssertPlays(state);
        Assert.False(EmotionSelector.Get()!.Object.IsActive);
        Assert.Equal(start, SignedIn.Player.Position);
    }

    [Fact]
    public void The_arrow_keys_choose_a_face_too()
    {
        // The key stays down while the arrows choose, and letting go plays the face, without any
        // movement of the pointer.
        InputFeed.Press(Key.G);
        _game.World.Play(0.4f);
        _game.Press(Key.RightArrow);
        _game.Press(Key.RightArrow);
        InputFeed.Release(Key.G);
        _game.World.Play(0.2f);
        AssertPlays("Clap");
    }

    [Fact]
    public void Who_shows_a_face_on_a_walk_away_from_the_camera_turns_round_to_it()
    {
        var player = SignedIn.Player;
        // A function and not a value, because the direction has to be measured again after the
        // player has walked and turned. Height is left out of it.
        Vector3 ToCamera() => (TheCamera.Get()!.Position - player.Position).Flat().Normalized();
        player.MoveTo(player.Position - ToCamera() * 8);
        _game.World.Play(0.8f);

        Swing(Key.G, Middle, Middle + new Vector2(0, Window.Height / 5f));
        _game.World.Play(1);
        // Above 0.9 means that the player faces within about 26 degrees of the camera.
        Assert.True(Vector3.Dot(player.Transform.Forward, ToCamera()) > 0.9f);
    }

    [Fact]
    public void A_click_near_the_edge_plays_nothing_although_a_face_opens_under_it()
    {
        // In a window 720 high this is 40 pixels from the left edge.
        var edge = Middle with { X = 60 * Window.Height / 1080f };
        Swing(Key.Mouse1, edge, edge);
        AssertPlays("Idle");
    }

    [Fact]
    public void The_hint_beside_a_wheel_at_the_edge_can_be_read()
    {
        Window.SetSize(640, 360);
        // Ten pixels from the right edge of a small window, where a hint placed to the right of
        // the wheel would run out of view.
        InputFeed.MovePointer(Middle with { X = Window.Width - 10 });
        InputFeed.Press(Key.G);
        _game.World.Play(0.4f);
        var hint = Find.All<Label>().Find(label => label.Text.StartsWith("Choose with", StringComparison.Ordinal));
        Assert.InRange(hint!.Parent!.ScreenArea.Right, 1, Window.Width);
    }

    [Fact]
    public void Photo_mode_holds_the_player_and_takes_Escape_without_pausing()
    {
        // The expected angle is noted before the turn. Two seconds let the turn finish, and
        // entering photo mode must then leave the camera where it is.
        var yaw = TheCamera.Get()!.Transform.Euler.Y + 90;
        TheCamera.Get()!.ChangeRotation(toRight: false);
        _game.World.Play(2);
        _game.Press(Key.P);
        Assert.False(SignedIn.Player.IsControlsEnabled());
        Assert.False(TheUI.Get()!.Object.IsActive);
        Assert.Equal(yaw, TheCamera.Get()!.Transform.Euler.Y, 1f);

        _game.Press(Key.Escape);
        Assert.True(SignedIn.Player.IsControlsEnabled() && SignedIn.Player.IsMovementEnabled() && TheCamera.Get()!.Enabled);
        Assert.False(TheGame.Get()!.IsPaused());

        // Dying in photo mode must bring the interface back within a frame, without an Escape.
        _game.Press(Key.P);
        SignedIn.Player.Kill();
        _game.World.Frame();
        Assert.True(TheUI.Get()!.Object.IsActive);
    }

    [Fact]
    public void A_photo_never_replaces_another_and_a_folder_that_cannot_be_written_is_told()
    {
        // The same moment twice forces the names to clash. They run hour, minute, second, day,
        // month and year together without padding, and the second gets "-2".
        var moment = new DateTime(2024, 2, 3, 9, 5, 7);
        var names = Enumerable.Range(0, 2).Select(_ => Path.GetFileName(PhotoAlbum.Save(PhotoAlbum.Folder, new Picture(4, 4), moment)));
        Assert.Equal(["957322024.jpg", "957322024-2.jpg"], names);

        Directory.Delete(PhotoAlbum.Folder, recursive: true);
        // A file where the folder should be makes the save fail, and the player has to be told.
        File.WriteAllText(PhotoAlbum.Folder, "in the way");
        _game.Press(Key.P);
        _game.Click("Shutter");
        _game.WaitFor("Unexpected error occurred while saving photo.");
    }

    /// <summary>
    /// Compares the state that the animator is heading for, not the one it is in, by the hash of
    /// its name.
    /// </summary>
    private static void AssertPlays(string state) =>
        Assert.Equal(NameHash.Of(state), SignedIn.Player.GetBelow<Animator>()!.GetNextState(0).Hash);

    private void Swing(Key key, Vector2 from, Vector2 to)
    {
        // The pointer is in place before the press, so the gesture begins at from. After the move
        // one frame passes before the release, or the wheel would not have seen the new position
        // yet.
        InputFeed.MovePointer(from);
        InputFeed.Press(key);
        _game.World.Play(0.4f);
        InputFeed.MovePointer(to);
        _game.World.Frame();
        InputFeed.Release(key);
        _game.World.Play(0.2f);
    }
}
