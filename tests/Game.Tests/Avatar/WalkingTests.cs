using System.Numerics;

namespace Quorrin.Game.Tests.Avatar;

public class WalkingTests
{
    [Fact]
    public void Keys_walk_as_the_camera_sees_it()
    {
        using var world = new AvatarWorld();
        world.Hold(Key.W, 1);
        Assert.Equal(3.7f, world.Player.Position.Z, 0.2f);
        world.Click(new Vector3(3, 0, 6));
        world.Play(2);
        Assert.Equal(3, world.Player.Position.X, 0.2f);
    }
}
