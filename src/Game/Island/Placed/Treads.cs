using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Says where the steps of stairs are, whose collider is a smooth slope. They lead up from its front.</summary>
public class Treads : Script
{
    public int count = 1;
    public float depth, height;

    public float GetHeightAt(Vector3 place)
    {
        var way = depth / 2 - Transform.ToLocalPoint(place).Z;
        return Position.Y + height * Math.Clamp(MathF.Ceiling(way * count / depth), 0, count) / count;
    }
}
