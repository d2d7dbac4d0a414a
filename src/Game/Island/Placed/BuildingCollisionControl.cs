using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>On a building: the ground under it cannot be changed while it stands.</summary>
public class BuildingCollisionControl : MapObjectControl
{
    private const float Headroom = 0.5f;

    /// <summary>For a building whose catalogue entry names no solid.</summary>
    public bool fitColliderToMesh;

    public List<CubeInfoHolder> cubeBelow = [];

    public bool IsDiagonal => Turn % 2 == 1;

    protected override void OnFirstFrame()
    {
        if (fitColliderToMesh) SetupCollider();
        cubeBelow = FindCellsBelow();
        foreach (var cell in cubeBelow) cell.canModify = false;
    }

    protected override void OnDestroy()
    {
        foreach (var cell in cubeBelow) cell.canModify = true;
    }

    /// <summary>Fits its box around all its meshes, eaves included.</summary>
    public void SetupCollider()
    {
        var around = Bounds.Empty;
        foreach (var renderer in look.GetAllBelow<MeshRenderer>())
            if (renderer.Mesh is { } mesh) around = around.With(mesh.Bounds);
        if (around.IsEmpty) return;

        var box = look.Get<BoxCollider>().IsAlive(out var own) ? own : look.Add<BoxCollider>();
        box.Size = around.Size + Vector3.UnitY * Headroom;
        box.Center = Vector3.UnitY * around.Size.Y / 2;
    }
}
