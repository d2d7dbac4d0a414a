using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Animation;
using Quorrin.Game.Tests.Avatar;

namespace Quorrin.Game.Tests.Hub;

public class PortraitTests
{
    [Theory]
    [InlineData("Wave")]
    [InlineData("Idle_00")]
    [InlineData("Idle_01")]
    public void A_portrait_is_taken_before_and_after_a_gesture_but_never_with_arms_stretched_out(string gesture)
    {
        const string chest = "Root/Hips/Spine/Chest";
        using var world = new AvatarWorld();
        world.Play(0.5f);
        Assert.True(Portrait.IsPosing(world.Player));

        var body = world.Player.GetBelow<AvatarFace>()!.Object;
        var left = body.FindChild($"{chest}/UpperArm.L/LowerArm.L/Hand.L")!;
        var right = body.FindChild($"{chest}/UpperArm.R/LowerArm.R/Hand.R")!;
        body.Get<Animator>()!.SetTrigger(gesture);
        for (var frame = 0; frame < 15 * 60; frame++)
        {
            world.Frame();
            if (Portrait.IsPosing(world.Player)) Assert.InRange(Vector3.Distance(left.Position, right.Position), 0, 0.5f);
        }
        world.PlayUntil(() => Portrait.IsPosing(world.Player), "a calm moment");
    }
}
