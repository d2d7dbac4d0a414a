using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>On a piece of path in the editor: its plate gives way to the cell below while the terrain is painted.</summary>
public class PathCollisionControl : Script, IToolFollower
{
    public BoxCollider col = null!;

    protected override void OnCreate() => col = Get<BoxCollider>()!;
    protected override void OnEnable() => this.StartFollowing();
    protected override void OnDisable() => this.StopFollowing();

    public void FollowTool(BuildingTool? tool) => col.Enabled = tool is not { IsForTerrain: true };
}
