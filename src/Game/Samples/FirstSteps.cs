using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Samples;

/// <summary>A ground, a wall, boxes that fall, and somebody who walks by the arrow keys.</summary>
public class FirstSteps : Scene
{
    protected override void Build()
    {
        AddBlock("Ground", new(0, -0.5f, 0), new(20, 1, 20));
        AddBlock("Wall", new(0, 1, 5), new(8, 2, 0.5f));
        for (var i = 0; i < 5; i++) AddBlock("Box", new(2 + 0.3f * i, 2 + 1.5f * i, 1), Vector3.One).Add<Body>();

        var walker = Add<Walker>("Walker");
        walker.Object.Add<CapsuleCollider>().Center = new(0, 1, 0);
    }

    private static SceneObject AddBlock(string name, Vector3 position, Vector3 size)
    {
        var block = Add<BoxCollider>(name);
        block.Position = position;
        block.Size = size;
        return block.Object;
    }
}
