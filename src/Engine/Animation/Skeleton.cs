/*
 * Binds a plan's bones by name to the transforms of one figure and writes the blended layers to
 * them. The constructor records the rest pose and one mask per layer; Pose starts from rest, lays
 * each layer over the result so far and applies it once. Bones that the figure lacks stay null and
 * are skipped.
 */
namespace Quorrin.Engine.Animation;

/// <summary>The transforms that a plan moves on one figure, and how they stand at rest.</summary>
internal sealed class Skeleton
{
    /// <summary>
    /// Scratch space shared by all figures; its content counts only within one call of Pose, so
    /// calls must not overlap.
    /// </summary>
    private static BonePose[] s_pose = new BonePose[64];

    private readonly AnimationPlan _plan;
    private readonly Transform?[] _bones;
    private readonly BonePose[] _rest;
    private readonly bool[][] _masks;

    public Skeleton(AnimationPlan plan, Transform root)
    {
        _plan = plan;
        _bones = new Transform?[plan.Bones.Count];
        _rest = new BonePose[_bones.Length];
        Find(root.Object);
        // Must follow Find, because the masks are worked out from the bones found.
        _masks = [.. plan.Layers.Select(MaskOf)];
    }

    /// <summary>
    /// Layers must come in the order of the plan's layers, as the masks are matched by index.
    /// </summary>
    public void Pose(LayerPlayer[] layers)
    {
        if (s_pose.Length < _bones.Length) s_pose = new BonePose[_bones.Length];
        var pose = s_pose.AsSpan(0, _bones.Length);
        _rest.CopyTo(pose);

        for (var i = 0; i < layers.Length; i++)
        {
            // Sample comes first because it sets the Weight and Pose that BlendLayer reads. It
            // starts from rest, not from the layers below.
            layers[i].Sample(_rest);
            BlendLayer(pose, layers[i], _masks[i]);
        }
        Apply(pose);
    }

    public void Rest() => Apply(_rest);

    private static void BlendLayer(Span<BonePose> pose, LayerPlayer layer, bool[] mask)
    {
        if (layer.Weight <= 0) return;

        // A full weight replaces what lies below; 0.25 moves the bone a quarter of the way to this
        // layer.
        for (var bone = 0; bone < pose.Length; bone++)
            if (mask[bone]) pose[bone] = layer.Weight >= 1 ? layer.Pose[bone] : BonePose.Blend(pose[bone], layer.Pose[bone], layer.Weight);
    }

    private void Apply(ReadOnlySpan<BonePose> pose)
    {
        for (var i = 0; i < _bones.Length; i++)
        {
            if (_bones[i] is not { } bone) continue;

            bone.SetLocalPose(pose[i].Position, pose[i].Rotation);
            if (bone.LocalScale != pose[i].Scale) bone.LocalScale = pose[i].Scale;
        }
    }

    // Whoever wears something may carry bones of the same name in it; the figure's own come first.
    private void Find(SceneObject at)
    {
        // A parent is checked before its children, and a bone once found is never replaced, so the
        // first match in depth wins.
        for (var i = 0; i < _bones.Length; i++)
        {
            if (_bones[i] != null || _plan.Bones[i] != at.Name) continue;

            _bones[i] = at.Transform;
            _rest[i] = new BonePose(at.Transform.LocalPosition, at.Transform.LocalRotation, at.Transform.LocalScale);
        }
        for (var i = 0; i < at.ChildCount; i++) Find(at.GetChild(i));
    }

    /// <summary>
    /// Without names the layer moves every bone; otherwise a missing bone is masked out.
    /// </summary>
    private bool[] MaskOf(AnimationLayer layer) =>
        [.. _bones.Select(bone => layer.OnlyBelow.Length == 0 || bone != null && IsBelowAny(bone, layer.OnlyBelow))];

    private static bool IsBelowAny(Transform bone, string[] names)
    {
        // The climb begins at the bone itself, so a named bone belongs to its own mask.
        for (var at = bone; at != null; at = at.Parent)
            if (names.Contains(at.Object.Name)) return true;
        return false;
    }
}
