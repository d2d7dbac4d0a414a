using System.Numerics;

namespace Quorrin.Engine.Tests;

/// <summary>What the physics stories need again and again.</summary>
internal static class Props
{
    /// <summary>Its top is at height 0.</summary>
    public static BoxCollider AddFloor(this TestWorld world) => world.AddBlock(new Vector3(0, -0.5f, 0), new Vector3(100, 1, 100), "floor");

    public static BoxCollider AddBlock(this TestWorld world, Vector3 at, Vector3? size = null, string name = "block")
    {
        var block = world.Add<BoxCollider>(at, name);
        block.Size = size ?? Vector3.One;
        return block;
    }

    public static Body AddBox(this TestWorld world, Vector3 at) => world.AddBlock(at, name: "box").Object.Add<Body>();

    /// <summary>A walker with its feet at the given place, who goes where he is told and falls by himself.</summary>
    public static Walker AddWalker(this TestWorld world, Vector3 at)
    {
        var walker = world.Add<Walker>(at, "walker");
        var capsule = walker.Object.Add<CapsuleCollider>();
        (capsule.Radius, capsule.Height, capsule.Center) = (0.3f, 1.8f, new Vector3(0, 0.9f, 0));
        walker.Body = walker.Object.Add<Body>();
        (walker.Body.IsUpright, walker.Body.UsesGravity, walker.Body.Friction) = (true, false, 0f);
        return walker;
    }
}

public class Walker : Script
{
    public Vector3 Way;
    public Body Body = null!;
    private float _fall;

    protected override void OnPhysicsStep()
    {
        _fall = MathF.Min(_fall + 9.81f * Time.Step, 10f);
        if (Body.Velocity.Y > -_fall + 0.5f) _fall = 0.2f;
        Body.Velocity = Way - Vector3.UnitY * _fall;
    }
}
