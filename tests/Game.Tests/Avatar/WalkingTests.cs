/*
 * Checks how the avatar walks: by keys, by a click, by a held button, over slopes and kerbs, and
 * against or around obstacles. Each test starts a fresh AvatarWorld with the player at the origin,
 * builds blocks where needed, presses something and compares the position after a set time of
 * play. Many limits rest on two facts: W leads towards positive Z, and full speed is 4 units a
 * second. InputFeed.Press keeps a key down for the rest of the test, while world.Hold takes a
 * duration.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Avatar;

public class WalkingTests
{
    [Fact]
    public void Keys_walk_as_the_camera_sees_it_and_no_faster_at_an_angle()
    {
        using var world = new AvatarWorld();
        world.Tap(Key.E);
        world.Play(1.5f);

        InputFeed.Press(Key.D);
        InputFeed.Press(Key.W);
        world.Play(1);
        var way = Vector3.Normalize(new Vector3(-1, 0, 1));
        // Two keys added up without a limit would give 4 times the root of 2, about 5.66. The
        // expected move is (-2.83, 0, 2.83), whose length is 4.
        Assert.Equal(0, Vector3.Distance(way * 4, world.Player.GetMove()), 0.05f);
        Assert.Equal(0, Angles.Between(way, world.Player.Position), 3f);
        // The position in the player's data has to follow the one in the scene.
        Assert.Equal(world.Player.Position, (Vector3)world.Player.Data.position);
    }

    // Frames and physics steps meet again every six frames.
    [Theory]
    [InlineData(60)]
    [InlineData(30)]
    public void A_key_shows_within_two_frames_whenever_it_is_pressed(int framesASecond)
    {
        // Waits of 0 to 5 frames put the key press at each place within the cycle of six, and each
        // gets its own world so that the cycle starts anew.
        for (var wait = 0; wait < 6; wait++)
        {
            using var world = new AvatarWorld();
            for (var i = 0; i < wait; i++) world.Frame(1f / framesASecond);

            InputFeed.Press(Key.W);
            world.Frame(1f / framesASecond);
            world.Frame(1f / framesASecond);
            Assert.True(world.Player.Position.Z > 0.01f, $"after {wait} frames");
        }
    }

    [Fact]
    public void A_turn_is_seen_in_every_frame_and_is_over_in_half_a_second()
    {
        using var world = new AvatarWorld();
        InputFeed.Press(Key.S);
        for (var frame = 0; frame < 30; frame++)
        {
            var before = world.Player.Rotation;
            world.Frame();
            // S asks for a half turn. No frame may turn more than 13 degrees, so it takes at least
            // 14 frames, and frames 3 to 11 must each turn 8 or more, which rules out a picture
            // that stands still between jumps.
            Assert.InRange(Angles.Between(before, world.Player.Rotation), frame is > 2 and < 12 ? 8 : 0, 13);
        }

        Assert.Equal(-1, world.Player.Transform.Forward.Z, 0.001f);
    }

    [Theory]
    [InlineData(Key.W, 4)]
    [InlineData(Key.S, 12)]
    public void A_slope_is_walked_at_full_speed_with_the_feet_on_it(Key key, float startZ)
    {
        using var world = new AvatarWorld();
        world.AddBlock(Vector3.Zero, new Vector3(4, 0.02f, 40), Layers.Structure, turn: new Vector3(-30, 0, 0));
        var rise = MathF.Tan(30 * Angles.ToRadians);
        // With a rise of tan 30, about 0.577, the surface at Z = 4 is 2.31 high, and the player
        // starts 0.1 above it. Starting at 4 upwards and at 12 downwards keeps both walks on the
        // block.
        world.Player.Position = new Vector3(0, startZ * rise + 0.1f, startZ);
        world.Play(1);
        // Standing without a key, the player must not slide down.
        Assert.Equal(startZ, world.Player.Position.Z, 0.1f);

        InputFeed.Press(key);
        world.Play(0.5f);
        var from = world.Player.Position;
        world.Play(1);
        // Measured along the slope, not over the ground. If only the flat part counted as speed,
        // one second would cover about 4.6.
        Assert.Equal(4, Vector3.Distance(from, world.Player.Position), 0.1f);
        Assert.Equal(world.Player.Position.Z * rise + 0.05f, world.Player.Position.Y, 0.03f);
    }

    [Theory]
    [InlineData(0.04f)]
    [InlineData(0.08f)]
    public void A_kerb_is_stepped_on_and_off(float height)
    {
        using var world = new AvatarWorld();
        // Centred at half its height, the block stands on the ground with its top at the height
        // given. It reaches from Z = 1.5 to 4.5, so 0.9 s of walking ends on it and 1.7 s beyond
        // it.
        world.AddBlock(new Vector3(0, height / 2, 3), new Vector3(4, height, 3), Layers.Paths);
        InputFeed.Press(Key.W);
        world.Play(0.9f);
        Assert.Equal(height, world.Player.Position.Y, 0.02f);
        world.Play(0.8f);
        Assert.True(world.Player.Position.Z > 5.5f);
        Assert.Equal(0, world.Player.Position.Y, 0.02f);
    }

    [Fact]
    public void A_click_on_the_ground_walks_there_unless_a_key_takes_over()
    {
        using var world = new AvatarWorld();
        var goal = new Vector3(3, 0, 6);
        world.Click(goal);
        world.Play(2.5f);
        Assert.Equal(0, Vector3.Distance(goal, world.Player.Position), 0.2f);
        Assert.False(world.Player.IsAutoMove());

        world.Click(goal + new Vector3(0, 0, 10));
        world.Hold(Key.A, 0.2f);
        world.Play(2);
        // Had the clicked walk gone on after the key was released, two seconds would have led far
        // past 7 towards Z = 16.
        Assert.True(world.Player.Position.Z < 7);
    }

    [Fact]
    public void A_walk_against_a_wall_is_given_up_after_a_second()
    {
        using var world = new AvatarWorld();
        world.AddBlock(new Vector3(0, 0.25f, 2), new Vector3(20, 0.5f, 1));
        world.Click(new Vector3(0, 0, 8));
        world.Play(0.9f);
        // The wall is reached after about 0.3 s, so at 0.9 s the player is pushing against it but
        // has not yet given up.
        Assert.True(world.Player.IsAutoMove() && world.Player.IsFronted());

        world.Play(0.6f);
        Assert.False(world.Player.IsAutoMove() || world.Player.IsMoving());
        // The face of the wall is at Z = 1.5, so the player comes to rest 0.28 in front of it.
        Assert.Equal(1.22f, world.Player.Position.Z, 0.05f);
    }

    [Theory]
    [InlineData(0.03f)]
    [InlineData(-0.12f)]
    [InlineData(0.2f)]
    public void Who_catches_a_corner_with_a_shoulder_slips_past_it(float middleBesideCorner)
    {
        using var world = new AvatarWorld();
        var side = MathF.Sign(middleBesideCorner);
        // Puts the near edge of a block two units wide exactly at the given X. For 0.03 the centre
        // is 1.03 and the block spans 0.03 to 2.03; for -0.12 it spans -2.12 to -0.12.
        world.AddBlock(new Vector3(middleBesideCorner + side, 1, 2), new Vector3(2, 2, 1));
        InputFeed.Press(Key.W);
        world.Play(1.2f);
        Assert.True(world.Player.Position.Z > 3, $"{world.Player.Position}");
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(5, true)]
    [InlineData(61, false)]
    public void A_click_behind_a_chest_or_a_fence_leads_round_it_unless_it_is_endless(int pieces, bool arrives)
    {
        using var world = new AvatarWorld();
        for (var piece = 0; piece < pieces; piece++)
            world.AddBlock(new Vector3(piece - pieces / 2, 0.4f, 2), new Vector3(1, 0.8f, 0.7f), Layers.Structure);
        world.Player.MoveTo(new Vector3(0, 0, 5));
        world.Play(5);
        Assert.Equal(arrives, Vector3.Distance(new Vector3(0, 0, 5), world.Player.Position) < 0.4f);
        Assert.False(world.Player.IsAutoMove());
        // Holds in both outcomes: whoever arrives is back on the line, and whoever gives up has
        // not wandered off along the fence.
        Assert.InRange(world.Player.Position.X, -0.4f, 0.4f);
    }

    [Fact]
    public void With_baked_ways_a_walk_leads_round_the_wall()
    {
        using var world = new AvatarWorld();
        world.AddBlock(new Vector3(0, 1, 2), new Vector3(5, 2, 1));
        // The wall has to stand before the bake to be part of it. The mask leaves out the player's
        // layer, so that the player is not baked in as an obstacle.
        Navigation.Bake(Bounds.Around(Vector3.Zero, new Vector3(10)), ~(1 << Layers.Player));
        world.Player.use_navmesh = true;
        world.Player.MoveTo(new Vector3(0, 0, 5));
        world.Play(4);
        Assert.Equal(0, Vector3.Distance(new Vector3(0, 0, 5), world.Player.Position), 0.3f);
    }

    [Fact]
    public void A_held_button_leads_the_avatar_by_the_pointer()
    {
        using var world = new AvatarWorld();
        world.PointAt(new Vector3(0, 0, 2));
        InputFeed.Press(Key.Mouse0);
        world.Play(3);
        // The pointer rests on the screen while the view follows the player, so the spot under it
        // keeps moving ahead. A goal fixed at the press would end the walk at Z = 2.
        Assert.True(world.Player.Position.Z > 8);

        world.PointAt(world.Player.Position + new Vector3(4, 0, 0));
        world.Play(2);
        Assert.True(world.Player.Position.X > 6);
        Assert.False(PlayerControlsMouse.Get()!.IsJoystickActive());
    }

    [Fact]
    public void The_controls_are_back_when_nobody_holds_them()
    {
        using var world = new AvatarWorld();
        var player = world.Player;
        var panel = world.Add<UniqueID>(name: "Panel");
        player.DisableControls("chat");
        player.DisableControls(panel);
        player.DisableControls();
        // A second hold without a name. The one nameless EnableControls below must lift both, or
        // the player could not walk at the end.
        player.DisableControls();
        player.EnableControls("chat");
        player.EnableControls();
        world.Hold(Key.W, 0.3f);
        world.Click(new Vector3(0, 0, 5));
        world.Play(0.3f);
        // The panel is now the only holder left, and it alone must keep both the key and the click
        // from moving the player.
        Assert.Equal(0, player.Position.Z, 0.001f);

        // The panel never gives the controls back. Its destruction has to count as letting go.
        panel.DestroyNow();
        world.Hold(Key.W, 0.3f);
        Assert.True(player.Position.Z > 0.5f);
    }

    [Fact]
    public void A_pause_stops_the_walk_on_the_spot()
    {
        using var world = new AvatarWorld();
        InputFeed.Press(Key.W);
        world.Play(0.5f);
        world.Game.Pause();
        // A short time to come to rest before the place is noted. W stays pressed throughout, so
        // only the pause holds the player.
        world.Play(0.1f);
        var place = world.Player.Position;
        world.Play(1);
        Assert.Equal(0, Vector3.Distance(place, world.Player.Position), 0.001f);
    }

    [Fact]
    public void Sneakers_make_faster()
    {
        using var world = new AvatarWorld();
        world.Player.Inventory.GainItem(ItemData.Get("sneakers"), 1);
        world.Player.Inventory.EquipItem(0);
        world.Hold(Key.W, 1.5f);
        // Above the 4 units a second that the player walks without them.
        Assert.True(world.Player.GetMove().Z > 4.5f);
    }
}
