/*
 * Checks where the follow camera stands, how it reacts to input, and what it fades so that the
 * player stays in sight. Each test makes an AvatarWorld with the player at the origin facing
 * positive z, where the camera rests at (0, 3.9, -9.6) and looks the same way. Positions of
 * houses, trees and islanders are chosen relative to that line of sight. Tests play a second or
 * more before they measure, as the camera glides and opacity changes over time. AddWalls and
 * AddIslander build the obstacles, and AssertWholeAvatarIsSeen checks the framing.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Avatar;

public class CameraTests
{
    /// <summary>
    /// The player is at the origin, so the expected positions are also the camera's offsets. One E
    /// is a quarter turn to positive x and one Q to the other side; four E's come back to the start
    /// and two end up opposite. Tab changes the height and leaves the distance of 9.6 alone.
    /// </summary>
    [Theory]
    [InlineData("E", 9.6f, 3.9f, 0)]
    [InlineData("Q", -9.6f, 3.9f, 0)]
    [InlineData("E E E E", 0, 3.9f, -9.6f)]
    [InlineData("Tab", 0, 2.45f, -9.6f)]
    [InlineData("Tab Tab Tab E E", 0, 5.35f, 9.6f)]
    public void Keys_choose_side_and_height(string keys, float x, float y, float z)
    {
        using var world = new AvatarWorld();
        foreach (var key in keys.Split(' '))
        {
            world.Tap(Enum.Parse<Key>(key));
            // Each turn gets time to finish before the next key.
            world.Play(0.6f);
        }

        world.Play(1);
        Assert.Equal(0, Vector3.Distance(new Vector3(x, y, z), world.Camera.Position), 0.02f);
        AssertWholeAvatarIsSeen(world);
    }

    /// <summary>
    /// Thirty notches either way run into the limits: half the usual offset, which is (4.8, 1.95,
    /// 0) after the turn, or double, (19.2, 7.8, 0).
    /// </summary>
    [Theory]
    [InlineData(30, 0.5f)]
    [InlineData(-30, 2f)]
    public void The_wheel_zooms_up_to_a_limit_that_outlasts_turns(float notches, float scale)
    {
        using var world = new AvatarWorld();
        InputFeed.TurnWheel(new Vector2(0, notches));
        world.Play(1);
        // The turn comes after the zoom, to show that a new side does not bring the old distance
        // back.
        world.Tap(Key.E);
        world.Play(2);
        Assert.Equal(0, Vector3.Distance(new Vector3(9.6f, 3.9f, 0) * scale, world.Camera.Position), 0.02f);
        AssertWholeAvatarIsSeen(world);
    }

    [Fact]
    public void A_shake_dies_away()
    {
        using var world = new AvatarWorld();
        world.Play(1);
        var rest = world.Camera.Position;
        world.Camera.Shake(2, 0.5f);
        var swings = new List<float>();
        for (var frame = 0; frame < 45; frame++)
        {
            world.Frame(1 / 60f);
            swings.Add(Vector3.Distance(rest, world.Camera.Position));
        }

        Assert.True(swings.Max() > 0.06f && swings[^1] < 0.01f);
        // Compares neighbouring frames in the tail of the 45, from index 25 on. A shake that is
        // stopped short would show as a jump from one frame to the next, even if the last swing is
        // small.
        Assert.True(swings[25..].Zip(swings[26..], (before, now) => MathF.Abs(now - before)).Max() < 0.01f, "It is cut off.");
    }

    [Theory]
    [InlineData(60)]
    [InlineData(30)]
    public void A_running_avatar_stands_still_in_the_picture(int framesASecond)
    {
        using var world = new AvatarWorld();
        InputFeed.Press(Key.D);
        var pixels = new List<float>();
        for (var frame = 0; frame < 3 * framesASecond; frame++)
        {
            world.Frame(1f / framesASecond);
            // Samples the third second, when the run has reached its pace and the camera has
            // caught up: 59 frames at 60 a second, 29 at 30. Any jitter between avatar and camera
            // would spread these pixels by more than 0.2.
            if (frame > 2 * framesASecond) pixels.Add(world.Camera.GetCam()!.ToScreen(world.Player.Position).X);
        }

        Assert.Equal(pixels.Min(), pixels.Max(), 0.2f);
    }

    /// <summary>
    /// Along z the two stand one behind the other as the camera sees them, so it goes 9.6 aside and
    /// later returns to 0. A Tab in between counts as the player's own choice and keeps it there.
    /// Along x they are side by side already and it stays.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "", 9.6f, 0)]
    [InlineData(0, 1, "Tab", 9.6f, 9.6f)]
    [InlineData(1, 0, "", 0, 0)]
    public void It_looks_from_the_side_at_two_who_would_hide_each_other(float x, float z, string key, float aside, float later)
    {
        using var world = new AvatarWorld();
        world.Play(0.5f);
        world.Camera.LookAcross(new Vector3(x, 0, z), 2);
        world.Play(1.5f);
        // The absolute value accepts either side, as both show the two equally well.
        Assert.Equal(aside, MathF.Abs(world.Camera.Position.X), 0.05f);

        if (key != "") world.Tap(Enum.Parse<Key>(key));
        world.Play(2);
        Assert.Equal(later, MathF.Abs(world.Camera.Position.X), 0.05f);
    }

    [Fact]
    public void After_the_equipment_view_it_is_where_it_was()
    {
        using var world = new AvatarWorld();
        var camera = world.Camera;
        var spot = world.Player.equipment_camera!;
        var place = camera.Position;
        var turn = camera.Rotation;
        camera.DisableFollow();
        camera.SetToTarget(spot, true);
        // Wheel and key are used while the camera is at the equipment spot. They must neither move
        // it there nor be made up for later, as the test ends by expecting the very first place
        // and rotation.
        InputFeed.TurnWheel(new Vector2(0, 2));
        world.Tap(Key.E);
        world.Play(1.5f);
        Assert.Equal(0, Vector3.Distance(spot.Position, camera.Position), 0.02f);

        camera.RestoreDefaultTarget(true);
        camera.EnableFollow();

        // Opened again while the camera is still on its way back.
        world.Play(0.05f);
        // Opening again on the way back must not make this passing place the one to return to, or
        // the comparison with the first place would fail.
        camera.DisableFollow();
        camera.SetToTarget(spot, true);
        world.Play(0.5f);
        camera.RestoreDefaultTarget(true);
        camera.EnableFollow();
        world.Play(2);
        Assert.Equal(0, Vector3.Distance(place, camera.Position), 0.02f);
        Assert.Equal(0, Angles.Between(turn, camera.Rotation), 0.2f);
    }

    [Fact]
    public void It_keeps_its_distance_when_the_equipment_view_opens_on_the_run()
    {
        using var world = new AvatarWorld();
        var camera = world.Camera;
        // The offset is kept and not the place, as the player runs on after the view has opened. A
        // camera that went back to where it stood at the opening would end up too far behind.
        var offset = camera.Position - world.Player.Position;
        InputFeed.Press(Key.W);
        world.Play(0.5f);
        camera.DisableFollow();
        camera.SetToTarget(world.Player.equipment_camera, true);
        world.Play(0.2f);
        InputFeed.Release(Key.W);
        world.Play(1);

        camera.RestoreDefaultTarget(true);
        camera.EnableFollow();
        world.Play(2);
        Assert.Equal(0, Vector3.Distance(offset, camera.Position - world.Player.Position), 0.02f);
    }

    [Fact]
    public void Free_look_lasts_while_the_button_is_held_and_never_tips_over()
    {
        using var world = new AvatarWorld();
        world.Camera.freelook_mode = FreelookMode.Hold;
        InputFeed.Press(Key.Mouse1);
        for (var frame = 0; frame < 90; frame++)
        {
            // Adds up to 360 pixels across and 900 down in 90 frames. At the rate by which the
            // sideways part turns the camera, the downward part would take it well past upright if
            // nothing held it.
            InputFeed.ShiftPointer(new Vector2(4, -10));
            world.Frame();
        }

        Assert.True(Cursor.IsLocked);
        // The height of the up vector is the cosine of the tilt, so 0.2 to 0.3 means that the
        // camera stops between about 72 and 79 degrees.
        Assert.InRange(world.Camera.Transform.Up.Y, 0.2f, 0.3f);
        Assert.InRange(world.Camera.Transform.Euler.Y, 70, 95);

        InputFeed.Release(Key.Mouse1);
        world.Frame();
        Assert.False(Cursor.IsLocked);
    }

    [Fact]
    public void The_right_stick_looks_around_and_leaves_the_avatar_as_it_stands()
    {
        using var world = new AvatarWorld();
        using var pad = new TestGamepad(world);
        var height = world.Camera.Position.Y;
        pad.TipRightStick(0.5f, 1);
        world.Play(0.9f);
        pad.TipRightStick(0, 0);
        world.Play(1);
        Assert.InRange(world.Camera.Transform.Euler.Y, 45, 89);
        Assert.InRange(world.Camera.Position.Y, 0.9f, height - 1);
        // Looking around with the stick must not turn the avatar, so it still faces exactly where
        // it did at the start.
        Assert.Equal(Vector3.UnitZ, world.Player.GetFacing());
        AssertWholeAvatarIsSeen(world);

        // The pad goes on from there, by a quarter.
        pad.Tap(GamepadButton.Right);
        world.Play(1);
        // The stick left some angle between 45 and 89 degrees, and the button leads to a whole
        // quarter, not to 90 less than that angle. The difference is measured because an angle
        // just below 0 may be read as nearly 360.
        Assert.Equal(0, Angles.Difference(0, world.Camera.Transform.Euler.Y), 0.5f);
    }

    [Fact]
    public void It_rises_over_a_hill_behind_the_player()
    {
        using var world = new AvatarWorld();
        // The hill reaches from z -15.1 to -4.1 and up to 4.5, so the camera's resting place at
        // height 3.9 and z -9.6 lies inside it.
        world.AddBlock(new Vector3(0, 0, -9.6f), new Vector3(10, 9, 11), Layers.Cells);
        world.Play(2);
        // The ray runs from 1.4 above the player's feet towards the camera and can hit nothing but
        // the layer of the hill.
        Assert.False(Physics.Ray(Vector3.UnitY * 1.4f, world.Camera.Position - Vector3.UnitY * 1.4f, out _, 20, 1 << Layers.Cells));
        AssertWholeAvatarIsSeen(world);
    }

    /// <summary>
    /// From the chest at 0.6, looking over the edge takes about 72 degrees in the first case (0.9
    /// up over 0.3), 31 in the second (0.9 over 1.5) and 78 in the third (2.4 over 0.5). The camera
    /// may tilt by 45 at most, so the second is seen over the cliff and the others through it.
    /// </summary>
    [Theory]
    [InlineData(1.5f, 0.3f, true)]
    [InlineData(1.5f, 1.5f, false)]
    [InlineData(3f, 0.5f, true)]
    public void Who_stands_below_a_cliff_is_seen_over_it_or_through_it(float height, float away, bool isThrough)
    {
        using var world = new AvatarWorld();
        var look = world.Player.GetBelow<SkinnedRenderer>()!;
        // The block is 40 deep and its centre lies 20 behind the edge, so its front face is
        // exactly the given distance behind the player.
        var cliff = world.AddBlock(new Vector3(0, height / 2, -away - 20), new Vector3(40, height, 40), Layers.Cells);
        world.Play(2);
        var chest = Vector3.UnitY * 0.6f;
        Assert.Equal(isThrough, Physics.Ray(chest, world.Camera.Position - chest, out _, 20, 1 << Layers.Cells));
        Assert.Equal(isThrough, look.ShowsThrough);
        Assert.InRange(world.Camera.Transform.Euler.X, 0, 45);
        AssertWholeAvatarIsSeen(world);

        cliff.Destroy();
        world.Play(1);
        Assert.False(look.ShowsThrough);
    }

    [Theory]
    [InlineData(-3)]
    [InlineData(-5)]
    public void The_unseen_wall_at_the_end_of_the_island_is_no_hill(float z)
    {
        using var world = new AvatarWorld();
        var rest = world.Camera.Position;
        // The border stands between the player and the camera at z -9.6, where a hill would lift
        // the camera or make the avatar show through.
        CellTemplates.Border.Make(new Vector3(0, -0.75f, z), CubeInfoHolder.TurnedBy(0));
        world.Play(1);
        Assert.Equal(rest.Y, world.Camera.Position.Y, 0.01f);
        Assert.False(world.Player.GetBelow<SkinnedRenderer>()!.ShowsThrough);
    }

    [Fact]
    public void A_house_fades_and_lets_clicks_through_for_as_long_as_it_hides_the_player()
    {
        using var world = new AvatarWorld();
        var hiding = AddHouse(new Vector3(0, 0, -3));
        var aside = AddHouse(new Vector3(4, 0, -3));
        // This box reaches from z -10.5 to -7.5 and from -0.5 to 6.5 in height, so the lens is
        // inside it. That is why it must vanish altogether, while the house before the player
        // stays faintly visible.
        var atLens = AddHouse(new Vector3(0, 3, -9));
        var leaves = new SceneObject("Leaves", hiding.Object);
        leaves.Add<BoxCollider>(crown => crown.IsTrigger = true).Size = new Vector3(3, 7, 3);
        // The crown is as large as the walls and sits on a child of the faded house. If it were
        // hit by the click, its handler would fail the test.
        leaves.Add<Selectable>().onUse.Add(_ => Assert.Fail("A faded thing took the click."));
        world.Play(1);
        Assert.Equal(0, atLens.Opacity);
        Assert.InRange(hiding.Opacity, 0.1f, 0.4f);
        Assert.Equal(1, aside.Opacity);

        // The line from the lens to this point passes the house at a height of about 2.7, below
        // its top at 3.5, so the click has to go through it. The walk then takes the player far
        // enough for the house to return to full opacity.
        world.Click(new Vector3(0, 0, 11));
        world.Play(4.5f);
        Assert.Equal(11, world.Player.Position.Z, 0.3f);
        Assert.Equal(1, hiding.Opacity);

        Renderer AddHouse(Vector3 at) => AddWalls(world, at);
    }

    [Fact]
    public void A_room_fades_for_who_has_just_come_in_from_behind_its_house()
    {
        using var world = new AvatarWorld();
        var house = AddWalls(world, new Vector3(0, 0, -3));
        var room = AddWalls(world, new Vector3(30, 0, -3));
        // The room is 30 units away but belongs to the house, so it fades with it at first. Once
        // the player stands before the room itself, the house has to recover while the room stays
        // faded for its own reason.
        room.Object.SetParent(house.Object);
        world.Play(1);
        Assert.True(room.Opacity < 1);

        world.Player.Position = new Vector3(30, 0, 0);
        world.Camera.MoveToTarget(world.Player.Position);
        world.Play(2);
        Assert.Equal(1, house.Opacity);
        Assert.InRange(room.Opacity, 0, 0.4f);
    }

    [Fact]
    public void A_roof_fades_that_hides_half_of_who_stands_at_the_wall()
    {
        using var world = new AvatarWorld();
        // The box begins at x 0.57, so a line from the lens to the player's middle misses it. What
        // hides half of him is the roof of the model, which is why the test needs the cottage's
        // look and not just a block.
        var house = world.AddBlock(new Vector3(2.27f, 1.5f, -1.3f), new Vector3(3.4f, 3, 5), Layers.Structure);
        var look = GameModels.Get("cottage")!.AddTo(house);
        look.Transform.SetPose(new Vector3(2.27f, 0, -1.3f), Angles.FromEuler(0, 90, 0));
        world.Play(1);
        Assert.InRange(look.GetBelow<Renderer>()!.Opacity, 0.1f, 0.4f);
    }

    [Fact]
    public void The_ghost_of_a_building_keeps_its_own_opacity_before_the_player()
    {
        using var world = new AvatarWorld();
        var house = world.AddBlock(new Vector3(2.27f, 1.5f, -1.3f), new Vector3(3.4f, 3, 5), Layers.Structure);
        var look = GameModels.Get("cottage")!.AddTo(house);
        look.Transform.SetPose(new Vector3(2.27f, 0, -1.3f), Angles.FromEuler(0, 90, 0));
        var place = house.Transform.Position;
        // House and place are the same as where the roof fades, so what differs is that it is
        // being placed as a building. Its own 0.7 has to win over the fading.
        var ghost = house.Add<Buildable>();
        ghost.StartBuild(world.Player);
        ghost.SetBuildPosition(place);
        house.Transform.Position = place;
        world.Play(1);
        Assert.Equal(0.7f, look.GetBelow<Renderer>()!.Opacity);
    }

    /// <summary>
    /// None of these trees stands before the player. Both the distance to the lens and the distance
    /// aside count: at 5.6 ahead of the lens a tree 1.2 aside fades and one 1.9 aside does not,
    /// while the latter does fade at 2.6 ahead.
    /// </summary>
    [Theory]
    [InlineData(1.9f, -7f, true)]
    [InlineData(1.9f, -4f, false)]
    [InlineData(1.2f, -4f, true)]
    [InlineData(1.2f, -2.5f, false)]
    public void A_crown_right_before_the_lens_fades_though_it_hides_nobody(float x, float z, bool fades)
    {
        using var world = new AvatarWorld();
        var tree = Catalogues.Get().NaturalFeature.Single(entry => entry.name == "apple_tree").prefab.Make(new Vector3(x, 0, z));
        world.Play(1);
        Assert.Equal(fades, tree.GetBelow<MeshRenderer>()!.Opacity < 1);
    }

    [Fact]
    public void An_islander_whose_head_fills_the_lower_edge_is_not_drawn_but_a_friend_is_and_so_is_everybody_in_photos()
    {
        using var world = new AvatarWorld();
        var passer = AddIslander(world, new Vector3(-1, 0, -5));
        var ahead = AddIslander(world, new Vector3(1, 0, -2.5f));
        var friend = world.AddPlayer(new Vector3(0, 0, -5), "ben").GetBelow<Renderer>()!;
        world.Play(1);
        // The islander 4.6 ahead of the lens is left out and the one 7.1 ahead is drawn. The
        // friend is as near as the first, but is a player and stays.
        Assert.Equal((0, 1, 1), (passer.Opacity, ahead.Opacity, friend.Opacity));

        world.Camera.Get<CameraTakePhoto>()!.EnableTakePhotoFunction();
        world.Play(1);
        Assert.Equal(1, passer.Opacity);
    }

    [Fact]
    public void An_islander_right_before_the_lens_is_left_out_also_when_the_last_thing_near_was_felled()
    {
        using var world = new AvatarWorld();
        var house = AddWalls(world, new Vector3(0, 0, -3));
        world.Play(1);
        // The house had faded, so it was among the things the camera dealt with. After it is gone
        // no other structure is near, and the islander who comes then must be noticed all the
        // same.
        house.Object.Destroy();
        var passer = AddIslander(world, new Vector3(-1, 0, -5));
        world.Play(1);
        Assert.Equal(0, passer.Opacity);
    }

    [Theory]
    [InlineData("fir", true)]
    [InlineData("tree", false)]
    public void Who_stands_behind_a_trunk_sees_and_clicks_through_a_fir(string tree, bool fades)
    {
        using var world = new AvatarWorld();
        var trunk = world.AddBlock(new Vector3(0.4f, 0.5f, -0.25f), new Vector3(0.3f, 1, 0.1f), Layers.Structure);
        trunk.Add<Selectable>();
        trunk.Add<Destructible>();
        // The trunk's box is the same in both cases and the model alone differs. Opacity and the
        // answer for clicks have to agree, so that a player can click what he sees.
        var look = GameModels.Get(tree)!.AddTo(trunk);
        look.Transform.Position = new Vector3(0.4f, 0, -0.25f);
        world.Play(1);
        Assert.Equal(fades, look.GetBelow<Renderer>()!.Opacity < 1);
        Assert.Equal(fades, TransparentBehindFX.FindSeenBehind(trunk) != SeenBehind.Nothing);
    }

    [Theory]
    [InlineData(-2.4f, true)]
    [InlineData(-6f, false)]
    [InlineData(-2.4f, false, true)]
    public void A_crown_lets_eyes_and_clicks_through_to_the_chest_behind_it_that_is_near_the_player(
        float x, bool fades, bool isBuilt = false)
    {
        using var world = new AvatarWorld();
        var chest = world.AddThing(new Vector3(x, 0, 1), new ActionSleep());
        chest.Object.Layer = Layers.Structure;
        // Puts the tree on the line from the lens to the chest: it is 7 units ahead of the lens
        // and the chest 10.6, which makes 0.66 of the way. With the chest six units aside the tree
        // hides it just as well, but the chest is then too far from the player to matter.
        var tree = world.AddBlock(new Vector3(x * 0.65f, 0.5f, -2.6f), new Vector3(0.3f, 1, 0.3f), Layers.Structure);
        tree.Add<SphereCollider>(crown => crown.Center = new Vector3(0, 1.6f, 0)).IsTrigger = true;
        tree.Get<SphereCollider>()!.Radius = 1;
        tree.Add<Selectable>();
        tree.Add<Destructible>();
        // These parts make it something that was built, and such a thing keeps its opacity and
        // takes the click even with a chest behind it.
        if (isBuilt)
        {
            tree.Add<UniqueID>();
            tree.Add<Buildable>();
            tree.Add<Construction>();
        }
        var look = GameModels.Get("tree")!.AddTo(tree);
        look.Transform.Position = tree.Position with { Y = 0 };
        world.Play(1);
        Assert.Equal(fades, look.GetBelow<Renderer>()!.Opacity < 1);

        world.PointAt(chest.Position + Vector3.UnitY * 0.7f);
        Assert.Same(fades ? chest : tree.Get<Selectable>(), PlayerControlsMouse.Get()!.GetPointedThing());
        // This point is 0.6 aside and 0.2 above the centre of the crown, inside its radius of 1
        // but off the chest. There the tree can be picked even while it is faded.
        world.PointAt(tree.Position + new Vector3(0.6f, 1.8f, 0));
        Assert.Same(tree.Get<Selectable>(), PlayerControlsMouse.Get()!.GetPointedThing());
    }

    /// <summary>
    /// Gives a block a visible box of the same size, so that what hides the player and what stops a
    /// ray agree. The position is the centre: at height 0 the walls end at 3.5.
    /// </summary>
    private static MeshRenderer AddWalls(AvatarWorld world, Vector3 at)
    {
        var size = new Vector3(3, 7, 3);
        return world.AddBlock(at, size, Layers.Structure)
            .Add<MeshRenderer>(walls => walls.Mesh = KorvelEngine.Samples.Shapes.Box(size, 0.1f));
    }

    private static Renderer AddIslander(AvatarWorld world, Vector3 at)
    {
        var islander = world.Add<CharacterOptimization>(at, "Islander").Object;
        Villager.Stranger(1).AddTo(islander);
        // The layer is set after the figure has been added, so that its parts get it too.
        islander.SetLayerOfAll(Layers.Folk);
        return islander.GetBelow<Renderer>()!;
    }

    /// <summary>
    /// Takes the feet and a point 1.5 above them. Both must be in the middle of the picture's
    /// width, within a hundredth, and at least a twentieth of its height from the upper and lower
    /// edge.
    /// </summary>
    private static void AssertWholeAvatarIsSeen(AvatarWorld world)
    {
        foreach (var height in (float[])[0, 1.5f])
        {
            var seen = world.Camera.GetCam()!.ToViewport(world.Player.Position + Vector3.UnitY * height);
            Assert.Equal(0.5f, seen.X, 0.01f);
            Assert.InRange(seen.Y, 0.05f, 0.95f);
        }
    }
}
