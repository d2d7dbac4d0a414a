/*
 * Checks that taking a portrait lowers the avatar's arms for the picture alone, without disturbing
 * the gesture that is playing. The lowered pose is gone before the frame ends, so looking between
 * frames would miss it. Narrowest therefore listens to a hand's transform and keeps the smallest
 * distance between the hands.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Avatar;

namespace Quorrin.Game.Tests.Hub;

public class PortraitTests
{
    [Fact]
    public void For_a_portrait_the_arms_hang_down_in_the_middle_of_a_gesture()
    {
        const string chest = "Root/Hips/Spine/Chest";
        using var world = new AvatarWorld();
        var animator = world.Player.GetBelow<Animator>()!;
        var left = animator.Object.FindChild($"{chest}/UpperArm.L/LowerArm.L/Hand.L")!;
        var right = animator.Object.FindChild($"{chest}/UpperArm.R/LowerArm.R/Hand.R")!;

        // In other clothes than in any portrait of another test, which would be shown again.
        world.Player.EquipData.AddItem("hoodie", 1, 1, "portrait");
        animator.SetTrigger("Idle_01");
        world.PlayUntil(() => WidthOf(left, right) > 0.6f, "the gesture");

        // Must be listening before the portrait is made, and after the gesture has spread the
        // hands, so that the earlier, closer poses are not counted.
        var pose = new Narrowest(left, right);
        Portrait.AddTo(world.Add<Canvas>(), 100);
        world.Play(0.1f);
        Assert.InRange(pose.Width, 0.1f, 0.5f);
        // The hands are wide apart again after the picture, so the gesture was given back its
        // pose.
        Assert.True(WidthOf(left, right) > 0.5f);
    }

    private static float WidthOf(SceneObject left, SceneObject right) => Vector3.Distance(left.Position, right.Position);

    /// <summary>Notices a pose that lasts for less than a frame.</summary>
    private sealed class Narrowest : ITransformListener
    {
        private readonly SceneObject _left, _right;

        public Narrowest(SceneObject left, SceneObject right)
        {
            _left = left;
            _right = right;
            // Only the right hand reports changes. The distance is taken at that moment, with the
            // left hand wherever it is then.
            right.Transform.Listen(this);
        }

        /// <summary>
        /// Starts at infinity so that the first change always replaces it. If no change ever comes,
        /// it stays there and fails the range check.
        /// </summary>
        public float Width { get; private set; } = float.PositiveInfinity;

        public void TransformChanged() => Width = MathF.Min(Width, WidthOf(_left, _right));
    }
}
