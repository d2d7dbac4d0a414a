/*
 * Plays small physics scenes and checks where bodies end up: falling, walking, bouncing, being
 * carried, held to a plane or sent to impossible places. A test sets up solids and bodies in its
 * TestWorld, gives them speed or a way, lets time pass and compares places within a tolerance.
 * AddBlock makes things that stay where they are put, and AddBox makes bodies that fall. Both are
 * cubes of 1 unless a size is given, so a box on the floor has its centre at 0.5.
 */
using System.Numerics;

namespace Quorrin.Engine.Tests;

public class BodyTests
{
    [Fact]
    public void Boxes_fall_and_come_to_rest_on_each_other()
    {
        using var world = new TestWorld();
        world.AddFloor();
        var boxes = Enumerable.Range(0, 4).Select(i => world.AddBox(at: new Vector3(0.05f * i, 1 + 1.5f * i, 0))).ToArray();

        world.Play(seconds: 5);

        for (var i = 0; i < boxes.Length; i++) Assert.Equal(0.5f + i, boxes[i].Position.Y, 0.05f);
    }

    [Fact]
    public void A_walker_stays_upright_stops_at_a_wall_and_slides_along_it()
    {
        using var world = new TestWorld();
        world.AddFloor();
        world.AddBlock(at: new Vector3(3.5f, 1, 0), size: new Vector3(1, 2, 100));
        var walker = world.AddWalker(at: Vector3.Zero);

        walker.Way = new Vector3(4, 0, 1);
        world.Play(seconds: 3);

        // The wall's face is at X 3, and the walker is held 0.3 before it. Along Z nothing is in
        // the way, so 3 seconds at speed 1 give 3.
        Assert.Equal(new Vector3(2.7f, 0, 3), walker.Position, (a, b) => Vector3.Distance(a, b) < 0.15f);
        Assert.Equal(1f, walker.Transform.Up.Y, 0.0001f);
    }

    [Theory]
    [InlineData("box")]
    [InlineData("mesh")]
    public void A_walker_does_not_stumble_over_the_seams_of_a_floor(string tile)
    {
        using var world = new TestWorld();
        for (var x = 0; x < 9; x++)
            for (var z = -1; z <= 1; z++) world.AddSolid(tile, at: new Vector3(x, -0.5f, z));
        var walker = world.AddWalker(at: new Vector3(0, 0, 0.13f));
        walker.Way = new Vector3(4, 0, 0);
        // The walker gets up to speed first. With the 90 frames that follow it covers less than 7
        // units, so it is still on the tiles, which end at X 8.5.
        world.Play(seconds: 0.2f);

        for (var i = 0; i < 90; i++)
        {
            var before = walker.Position;
            world.Frame();
            // At speed 4 a frame of a 60th of a second gives 0.067. A seam that caught the walker
            // would show as a shorter step or a change of height.
            Assert.Equal(4 / 60f, walker.Position.X - before.X, 0.003f);
            Assert.Equal(before.Y, walker.Position.Y, 0.003f);
        }
    }

    [Fact]
    public void A_cannonball_does_not_fly_through_a_thin_wall()
    {
        using var world = new TestWorld();
        world.AddBlock(at: new Vector3(10, 0, 0), size: new Vector3(0.05f, 4, 4));
        var ball = world.Add<SphereCollider>().Object.Add<Body>();
        ball.UsesGravity = false;
        // At this speed the ball covers 1.5 in a 60th of a second, thirty times the thickness of
        // the wall, so testing its places alone could miss it. Unhindered it would be at 18 after
        // 0.2 seconds.
        ball.Velocity = new Vector3(90, 0, 0);
        ball.Bounciness = 1f;

        world.Play(seconds: 0.2f);

        Assert.True(ball.Position.X < 10 && ball.Velocity.X < -80, $"It is at {ball.Position} and flies {ball.Velocity}.");
    }

    [Fact]
    public void Whoever_rests_on_something_falls_when_it_goes()
    {
        using var world = new TestWorld();
        world.AddFloor();
        var table = world.AddBlock(at: new Vector3(0, 1.5f, 0));
        var cup = world.AddBox(at: new Vector3(0, 2.6f, 0));
        world.Play(seconds: 4);
        Assert.Equal(2.5f, cup.Position.Y, 0.05f);

        // The cup has come to rest by now and has to notice that its support is gone, although
        // nothing touches it.
        table.Enabled = false;
        world.Play(seconds: 2);

        Assert.Equal(0.5f, cup.Position.Y, 0.05f);
    }

    [Fact]
    public void A_body_is_drawn_between_its_steps_and_found_where_it_really_is()
    {
        using var world = new TestWorld();
        var sled = world.AddBox(at: Vector3.Zero);
        sled.UsesGravity = false;
        sled.Velocity = new Vector3(5, 0, 0);
        world.Play(seconds: 0.5f);

        for (var i = 0; i < 12; i++)
        {
            var before = sled.Position.X;
            world.Frame(seconds: 0.005f);
            // The frames are short, and each must still show 5 * 0.005 = 0.025 of movement, with
            // no standstill followed by a jump.
            Assert.Equal(0.025f, sled.Position.X - before, 0.001f);
        }

        Assert.True(Physics.Ray(new Vector3(-9, 0, 0), Vector3.UnitX, out var hit));
        // The ray meets the rear face, half a unit behind the centre, so adding 0.5 gives the
        // place that physics holds. It must be slightly ahead of the place shown, by 0.1 at most.
        Assert.InRange(hit.Point.X + 0.5f - sled.Position.X, 0.001f, 0.1f);
    }

    [Fact]
    public void What_a_script_writes_holds_at_once_and_turning_does_not_hold_up_a_moving_body()
    {
        using var world = new TestWorld();
        var sled = world.AddBox(at: Vector3.Zero);
        sled.UsesGravity = false;
        sled.Velocity = new Vector3(5, 0, 0);

        for (var i = 0; i < 60; i++)
        {
            sled.Transform.Euler = new Vector3(0, i, 0);
            world.Frame();
        }

        // One second at speed 5 gives 5, so writing the turn in each frame must not reset or slow
        // the movement.
        Assert.Equal(5f, sled.Position.X, 0.15f);
        Assert.Equal(59f, sled.Transform.Euler.Y, 0.1f);

        sled.Position = new Vector3(0, 7, 0);
        world.Frame(seconds: 0);
        Assert.Equal(new Vector3(0, 7, 0), sled.Position);
    }

    [Fact]
    public void A_lift_carries_whoever_stands_on_it()
    {
        using var world = new TestWorld();
        var lift = world.AddBlock(at: Vector3.Zero, new Vector3(3, 0.2f, 3)).Object.Add<Lift>();
        var crate = world.AddBox(at: new Vector3(0, 0.7f, 0));

        world.Play(seconds: 3);

        Assert.Equal(3f, lift.Position.Y, 0.1f);
        // The lift rises and moves sideways by 1 a second and is then at (3, 3, 0). Half its
        // thickness and half the crate put the crate 0.6 higher.
        Assert.Equal(new Vector3(3, 3.6f, 0), crate.Position, (a, b) => Vector3.Distance(a, b) < 0.2f);
        Assert.Equal(90f, lift.Transform.Euler.Y, 3f);
    }

    [Fact]
    public void A_flat_body_keeps_to_its_plane_and_falls_as_it_is_told()
    {
        using var world = new TestWorld();
        Body2D Add(Vector3 at, float gravity)
        {
            var body = world.AddBlock(at).Object.Add<Body2D>();
            body.GravityScale = gravity;
            return body;
        }

        var stone = Add(new Vector3(-9, 0, 5), gravity: 1);
        var feather = Add(new Vector3(-6, 0, 5), gravity: 0.25f);
        var wheel = Add(new Vector3(0, 0, 5), gravity: 0);
        wheel.Velocity = new Vector2(1, 2);
        wheel.AngularVelocity = 90;
        world.Play(seconds: 1);

        // Both fall from rest for the same time, so a quarter of the gravity gives a quarter of
        // the depth.
        Assert.Equal(stone.Position.Y / 4, feather.Position.Y, 0.05f);
        Assert.Equal(new Vector3(1, 2, 5), wheel.Position, (a, b) => Vector3.Distance(a, b) < 0.1f);
        Assert.Equal(90f, wheel.Transform.Euler.Z, 5f);   // turning wears off slowly

        var ball = world.Add<SphereCollider>(at: wheel.Position - new Vector3(0, 0, 3)).Object.Add<Body>();
        ball.UsesGravity = false;
        ball.Velocity = new Vector3(0, 0, 20);
        wheel.Velocity = default;
        world.Play(seconds: 0.5f);
        // The ball comes along Z from 3 units away. Its loss of speed proves the hit, without
        // which the next check would say nothing about the wheel keeping its plane.
        Assert.True(ball.Velocity.Z < 10, "The ball missed.");
        Assert.Equal(5f, wheel.Position.Z);

        wheel.IsKinematic = true;
        wheel.MoveTo(new Vector2(7, 8));
        wheel.TurnTo(30);
        world.Play(seconds: 0.1f);
        Assert.Equal(new Vector3(7, 8, 5), wheel.Position);
        Assert.Equal(30f, wheel.Transform.Euler.Z, 0.01f);
    }

    [Fact]
    public void Things_that_are_sent_nowhere_do_not_harm_the_others()
    {
        using var world = new TestWorld();
        world.AddFloor();
        var box = world.AddBox(at: new Vector3(0, 0.5f, 0));
        var block = world.AddBlock(at: new Vector3(3, 0.5f, 0));
        world.Frame();
        world.ExpectError("was sent to");
        world.ExpectError("has no place");

        box.Position = new Vector3(float.NaN, 0, 0);
        block.Position = new Vector3(float.PositiveInfinity, 0, 0);
        world.Play(seconds: 0.1f);

        Assert.Equal(0f, box.Position.X, 0.01f);
        // The ray goes down where the block stood and must meet the floor, so the block no longer
        // takes part in physics. The box, in contrast, stays at its old place.
        Assert.True(Physics.Ray(new Vector3(3, 9, 0), -Vector3.UnitY, out var hit));
        Assert.Equal("floor", hit.Object.Name);
        // A speed that is not a number is refused at once with an exception, whereas the places
        // above were accepted and reported in the log.
        Assert.Throws<ArgumentException>(() => box.Velocity = new Vector3(float.NaN));
    }

    private class Lift : Script
    {
        private Body _body = null!;

        protected override void OnCreate()
        {
            _body = Object.Add<Body>();
            _body.IsKinematic = true;
        }

        protected override void OnPhysicsStep()
        {
            // The target is reckoned anew from the current place in each physics step, and
            // Time.Step turns the speed of 1 a second into the share of that step.
            _body.MoveTo(Position + new Vector3(1, 1, 0) * Time.Step);
            // 0.5236 radians are 30 degrees per unit of height, so the lift has turned by 90 when
            // it reaches 3.
            _body.TurnTo(Quaternion.CreateFromYawPitchRoll(Position.Y * 0.5236f, 0, 0));
        }
    }
}
