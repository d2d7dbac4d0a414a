/*
 * Builds the objects that the physics tests share, as extensions of TestWorld, so that their
 * measures are the same everywhere. Blocks are the base: the floor and the falling box are made
 * from them, and a thing stands still unless a Body is added. AddSolid picks a shape by name for
 * tests that run over several kinds. The Walker at the end steers its own body in every physics
 * step, falling included.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Tests;

/// <summary>What the physics stories need again and again.</summary>
internal static class Props
{
    /// <summary>Its top is at height 0.</summary>
    public static BoxCollider AddFloor(this TestWorld world) => world.AddBlock(new Vector3(0, -0.5f, 0), new Vector3(100, 1, 100), "floor");

    /// <summary>
    /// The place is the middle of the block, so a block of the default size at height 1 has its top
    /// at 1.5.
    /// </summary>
    public static BoxCollider AddBlock(this TestWorld world, Vector3 at, Vector3? size = null, string name = "block")
    {
        var block = world.Add<BoxCollider>(at, name);
        block.Size = size ?? Vector3.One;
        return block;
    }

    public static Body AddBox(this TestWorld world, Vector3 at) => world.AddBlock(at, name: "box").Object.Add<Body>();

    /// <summary>One of each kind, a metre wide.</summary>
    public static Collider AddSolid(this TestWorld world, string kind, Vector3 at)
    {
        // Sphere and capsule keep their default measures, on which the expected heights in the ray
        // tests rest. Every name without a case of its own becomes a mesh.
        switch (kind)
        {
            case "box": return world.AddBlock(at);
            case "turned box":
                var box = world.AddBlock(at);
                box.Transform.Euler = new Vector3(45, 0, 0);
                return box;
            case "sphere": return world.Add<SphereCollider>(at);
            case "capsule": return world.Add<CapsuleCollider>(at);
            default:
                var mesh = world.Add<MeshCollider>(at);
                mesh.Mesh = Cube;
                mesh.IsConvex = kind == "convex mesh";
                return mesh;
        }
    }

    /// <summary>A cube with a side of a metre; its top shows the whole texture.</summary>
    public static readonly CollisionMesh Cube = MakeCube();

    /// <summary>A walker with its feet at the given place, who goes where he is told and falls by himself.</summary>
    public static Walker AddWalker(this TestWorld world, Vector3 at)
    {
        var walker = world.Add<Walker>(at, "walker");
        var capsule = walker.Object.Add<CapsuleCollider>();
        capsule.Radius = 0.3f;
        capsule.Height = 1.8f;
        // Half the height, so that the capsule reaches from 0 to 1.8 and the object's position is
        // at the feet.
        capsule.Center = new Vector3(0, 0.9f, 0);
        // The script uses this field in each step without a null check, so it must be set before
        // the world plays.
        walker.Body = walker.Object.Add<Body>();
        walker.Body.IsUpright = true;
        // The script works out the fall itself; gravity would add to it.
        walker.Body.UsesGravity = false;
        walker.Body.Friction = 0f;
        return walker;
    }

    private static CollisionMesh MakeCube()
    {
        var points = new List<Vector3>();
        var corners = new List<int>();
        var texture = new List<Vector2>();
        // Each turn brings the top face to another of the six sides. The sides share no points,
        // because each needs its own texture coordinates: 24 points and 36 indices in all.
        foreach (var turn in new[] { (0, 0), (90, 0), (180, 0), (270, 0), (0, 90), (0, 270) })
        {
            var first = points.Count;
            // The order fixes which way a side faces: for the top, (0, 0, 1) × (1, 0, 1) = (0, 1,
            // 0) points outwards. Reversing it would turn the cube inside out.
            foreach (var (x, z) in new[] { (0, 0), (0, 1), (1, 1), (1, 0) })
            {
                points.Add(Vector3.Transform(new Vector3(x - 0.5f, 0.5f, z - 0.5f), Angles.FromEuler(turn.Item1, 0, turn.Item2)));
                texture.Add(new Vector2(x, z));
            }

            foreach (var corner in new[] { 0, 1, 2, 0, 2, 3 }) corners.Add(first + corner);
        }

        return new CollisionMesh([.. points], [.. corners], [.. texture]);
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
        // A body that sinks over 0.5 m/s slower than told is being held up, so the fall starts
        // anew with a light push downwards. Standing still with _fall at 0.6, 0 > -0.1 holds and
        // it drops to 0.2. In free fall the gap is one step's gain, which must stay below 0.5.
        if (Body.Velocity.Y > -_fall + 0.5f) _fall = 0.2f;
        Body.Velocity = Way - Vector3.UnitY * _fall;
    }
}
