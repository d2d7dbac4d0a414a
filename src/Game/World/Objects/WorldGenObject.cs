using Quorrin.Engine;

namespace KorvelEngine.WorldGen;

/// <summary>Tells tools that lay out a landscape how much room a thing wants. The game itself does not read it.</summary>
public class WorldGenObject : Script
{
    public float size = 1f;
    public float size_group = 1f;
    public WorldGenObjectType type;
    public float edge_dist;
}

public enum WorldGenObjectType { Default = 0, AvoidEdge = 10, NearEdge = 12 }
