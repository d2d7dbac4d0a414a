using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>A flat piece of lawn that makes the mesh for the renderer beside it.</summary>
public abstract class FlatGrass : Script
{
    /// <summary>Between two rings or lines of vertices.</summary>
    public float spacing = 1f;

    /// <summary>Any length below this gives an empty mesh.</summary>
    protected const float Smallest = 0.01f;

    protected override void OnCreate() => RefreshMesh();

    /// <summary>After a field has changed.</summary>
    public void RefreshMesh()
    {
        var points = new List<Vector3>();
        var spots = new List<Vector2>();
        var indices = new List<int>();
        if (spacing >= Smallest) Fill(points, spots, indices);

        Get<MeshRenderer>()!.Mesh = new Mesh
        {
            Name = "GrassMesh",
            Points = [.. points],
            TextureSpots = [.. spots],
            Indices = [.. indices],
            Normals = [.. points.Select(_ => Vector3.UnitY)],
            Tangents = [.. points.Select(_ => new Vector4(-1, 0, 0, -1))],
        };
    }

    protected abstract void Fill(List<Vector3> points, List<Vector2> spots, List<int> indices);
}
