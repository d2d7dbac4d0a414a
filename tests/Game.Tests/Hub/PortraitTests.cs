using System.Numerics;
using Quorrin.Engine.Animation;
using Quorrin.Game.Tests.Avatar;

namespace Quorrin.Game.Tests.Hub;

public class PortraitTests
{
    [Theory]
    [InlineData("Wave")]
    [InlineData("Idle_01")]
    public void For_a_portrait_the_arms_hang_down_in_the_middle_of_a_gesture(string gesture)
    {
        const string chest = "Root/Hips/Spine/Chest";
        using var world = new AvatarWorld();
        var animator = world.Player.GetBelow<Animator>()!;
        var left = animator.Object.FindChild($"{chest}/UpperArm.L/LowerArm.L/Hand.L")!;
        var right = animator.Object.FindChild($"{chest}/UpperArm.R/LowerArm.R/Hand.R")!;
        animator.SetTrigger(gesture);
        world.PlayUntil(() => Vector3.Distance(left.Position, right.Position) > 0.6f, "the gesture");

        var before = (left.Position, right.Position);
        var width = 0f;
        animator.RunAtRest(() => width = Vector3.Distance(left.Position, right.Position));
        Assert.InRange(width, 0.1f, 0.5f);
        Assert.Equal(before, (left.Position, right.Position));
    }
}
