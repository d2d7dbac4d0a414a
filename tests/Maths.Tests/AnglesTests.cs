/*
 * Checks rotations and smooth following by their effect on vectors, with +Z as forward, +Y as up
 * and angles in degrees. Quaternions and floats are compared within a tolerance, since the
 * trigonometry behind them rounds.
 */
using System.Numerics;

namespace Quorrin.Maths.Tests;

public class AnglesTests
{
    /// <summary>
    /// A quarter turn about y takes forward from +Z to +X, and one about x takes it to -Y.
    /// </summary>
    [Theory]
    [InlineData(0, 90, 0, 1, 0, 0)]
    [InlineData(90, 0, 0, 0, -1, 0)]
    [InlineData(0, 180, 0, 0, 0, -1)]
    public void Yaw_turns_forward_to_the_right_and_pitch_turns_it_down(float x, float y, float z, float toX, float toY, float toZ)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(x, y, z));
        Assert.True(Vector3.Distance(forward, new Vector3(toX, toY, toZ)) < 0.0001f, forward.ToString());
    }

    [Fact]
    public void Euler_angles_read_back_give_the_same_rotation()
    {
        var chance = new Chance(7);
        for (var i = 0; i < 500; i++)
        {
            // Every tenth looks straight up or down, where two of the angles fall together.
            var pitch = i % 10 == 0 ? 90f : chance.Range(0f, 360f);
            var rotation = Angles.FromEuler(pitch, chance.Range(0f, 360f), chance.Range(0f, 360f));
            var again = Angles.FromEuler(Angles.ToEuler(rotation));
            // A quaternion and its negative are the same rotation, so the dot product may be near
            // 1 or near -1.
            Assert.True(MathF.Abs(Quaternion.Dot(rotation, again)) > 0.9999f, $"{rotation} came back as {again}");
        }
    }

    [Fact]
    public void Looking_along_a_direction_turns_forward_there_and_up_stays_up()
    {
        var direction = new Vector3(3, 1, -2);
        var look = Angles.Look(direction);
        Assert.True(Vector3.Distance(Vector3.Transform(Vector3.UnitZ, look), direction.Normalized()) < 0.0001f);
        Assert.True(Vector3.Transform(Vector3.UnitY, look).Y > 0);
        // A level right-hand axis means that the view doesn't roll.
        Assert.Equal(0, Vector3.Transform(Vector3.UnitX, look).Y, 0.0001f);
    }

    [Fact]
    public void Following_smoothly_arrives_without_overshooting()
    {
        var position = Vector3.Zero;
        var velocity = Vector3.Zero;
        // 300 steps of a sixtieth are five seconds, many times the smoothing time of 0.3. The
        // range is checked at each step because the final value alone would hide an overshoot.
        for (var i = 0; i < 300; i++)
        {
            position = Vectors.SmoothFollow(position, Vector3.UnitX, ref velocity, 0.3f, 1 / 60f);
            Assert.InRange(position.X, 0f, 1f);
        }

        Assert.Equal(1f, position.X, 0.001f);
    }
}
