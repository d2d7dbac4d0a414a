namespace Quorrin.Engine.Drawing;

/// <summary>A surface of water. Its mesh is given in world space and waves by itself.</summary>
public sealed class Water(Mesh mesh, ShoreMap shore, float height)
{
    public Mesh Mesh => mesh;
    public ShoreMap Shore => shore;

    /// <summary>Where the water stands still. The first water of a scenery is the one that mirrors.</summary>
    public float Height => height;
}
