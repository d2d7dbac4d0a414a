using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>On a natural feature. No two look alike: each has its own turn and size, the same for everybody.</summary>
public class RemoveTree : MapObjectControl, IToolFollower
{
    /// <summary>In the editor, for trees, bushes and rocks: the model's own shape.</summary>
    public MeshCollider? mc;

    protected override void OnEnable()
    {
        if (mc != null) this.StartFollowing();
    }

    protected override void OnDisable() => this.StopFollowing();

    /// <summary>The whole shape counts only for the kind of tree that wants room.</summary>
    public void FollowTool(BuildingTool? tool) =>
        mc!.Enabled = tool == new BuildingTool(State.NaturalFeature, MakeGrid.SpacedTree);

    public override void Remove() => Grid.RemoveTree(_id, Place.Position.X, Place.Position.Y, Place.Position.Z);

    public override void SetUp(MakeGrid grid, SavedObject saved)
    {
        var place = saved.Place.Position;
        var off = new Vector3(PlaceDice.Roll(place, 0), 0.5f, PlaceDice.Roll(place, 1)) * 2 - Vector3.One;
        look.Transform.SetLocalPose(off * entry!.scatter, Angles.FromEuler(0, PlaceDice.Roll(place, 2) * 360, 0));
        look.Transform.LocalScale = new(float.Lerp(0.9f, 1.12f, PlaceDice.Roll(place, 3)));
        base.SetUp(grid, saved);
    }
}
