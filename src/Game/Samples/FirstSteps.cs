/*
 * Builds a small scene from code alone: fixed blocks, falling boxes, a walker and a camera aimed
 * at them. AddBlock and AddWalker each make an object with a collider and leave its look to Show;
 * only the boxes get a Body in addition, from Build.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>A ground, a wall, boxes that fall, and somebody who walks by the arrow keys.</summary>
[Scene("First Steps")]
public class FirstSteps : Scene
{
    private static readonly string[] s_boxColors = ["#E8705A", "#F2B84B", "#6FB7A8", "#F4E3C1", "#7C8FD0"];

    protected override void Build()
    {
        // Positions are centres: 1 high and centred at -0.5, the ground has its top at 0, and the
        // wall, 1.2 high at 0.6, stands on it.
        AddBlock("Ground", new(0, -0.5f, 0), new(14, 1, 10), "#9CC27B");
        AddBlock("Wall", new(-1, 0.6f, 4), new(9, 1.2f, 0.6f), "#F4E3C1");
        // Each box starts 1.5 above the last, which leaves a gap of 0.5, and x goes 2, 2.4, 2.8,
        // 2, 2.4, so that they don't land in a straight pile.
        for (var i = 0; i < s_boxColors.Length; i++)
            AddBlock("Box", new(2 + 0.4f * (i % 3), 2 + 1.5f * i, 0.5f), Vector3.One, s_boxColors[i]).Add<Body>();

        AddWalker();
        var camera = Add<Camera>("Camera");
        camera.IsMain = true;
        camera.FieldOfView = 32;
        camera.Position = new(-4, 12, -20);
        camera.Transform.LookAt(new(0.2f, 0.3f, 0));
    }

    private static SceneObject AddBlock(string name, Vector3 position, Vector3 size, string color)
    {
        var block = Add<BoxCollider>(name);
        block.Position = position;
        block.Size = size;
        Show(block.Object, Shapes.Box(size, 0.08f), color);
        return block.Object;
    }

    private static void AddWalker()
    {
        var walker = Add<Walker>("Walker");
        walker.Position = new(-2, 1, -2);
        walker.Object.Add<CapsuleCollider>();
        Show(walker.Object, Shapes.Box(new(1, 2, 1), 0.5f), "#E8705A");
    }

    private static void Show(SceneObject shown, Mesh mesh, string color)
    {
        var renderer = shown.Add<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.Tint = Color.Parse(color);
    }
}
