using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>On the fence of one cell.</summary>
public class RemoveFence : MapObjectControl, IToolFollower
{
    /// <summary>In the editor: triggers that make the thin piece easier to point at.</summary>
    public BoxCollider[] colliders = [];

    public FencePiece Piece { get; private set; }

    /// <summary>It cannot be painted while the fence stands.</summary>
    public CubeInfoHolder CubeBelow => Grid.GetCellAt(Position)!;

    protected override void OnEnable() => this.StartFollowing();
    protected override void OnDisable() => this.StopFollowing();

    public void FollowTool(BuildingTool? tool)
    {
        foreach (var box in colliders) box.Enabled = tool is { Kind: not State.Path };
    }

    public override void Remove() => Grid.RemoveFence(_id, Place.Position.X, Place.Position.Y, Place.Position.Z);

    public void Show(FenceEntry kind, FencePiece piece, int yaw)
    {
        Piece = piece;
        if (piece != FencePiece.Cross) Rotation = Angles.FromEuler(0, yaw, 0);
        if (kind.GetPart(piece) is not { Mesh: { } mesh, Material: { } material }) return;

        var renderer = look.Get<MeshRenderer>()!;
        renderer.Mesh = mesh;
        renderer.Material = material;
        look.Get<MeshCollider>()!.Mesh = Solids.AroundFence(mesh);
    }
}
