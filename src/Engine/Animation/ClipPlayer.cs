using System.Numerics;

namespace Quorrin.Engine.Animation;

/// <summary>
/// Plays clips side by side on the bones below its object, each steered by hand through its <see cref="ClipState"/>. For doors and
/// mills; figures have an <see cref="Animator"/>.
/// </summary>
public sealed class ClipPlayer : Component
{
    private readonly List<ClipState> _states = [];
    private readonly List<Bone> _bones = [];

    public IReadOnlyList<ClipState> States => _states;

    /// <summary>It is off until it is enabled. The bones that it moves stand at rest now.</summary>
    public ClipState Add(Clip clip)
    {
        var state = new ClipState(clip, [.. clip.Tracks.Select(track => FindBone(track.Bone))]);
        _states.Add(state);
        return state;
    }

    protected internal override void OnFrame()
    {
        foreach (var state in _states)
            if (state.Enabled) state.Time += Time.Delta * state.Speed;
    }

    protected internal override void OnLateFrame()
    {
        foreach (var bone in _bones) bone.Pose = bone.Rest;
        for (var layer = NextLayer(long.MinValue); layer != long.MaxValue; layer = NextLayer(layer))
            foreach (var state in _states)
                if (state.Enabled && state.Layer == layer) state.Apply();

        foreach (var bone in _bones)
        {
            bone.Transform.SetLocalPose(bone.Pose.Position, bone.Pose.Rotation);
            bone.Transform.LocalScale = bone.Pose.Scale;
        }
    }

    private long NextLayer(long after)
    {
        var next = long.MaxValue;
        foreach (var state in _states)
            if (state.Layer > after) next = Math.Min(next, state.Layer);
        return next;
    }

    private Bone? FindBone(string name)
    {
        var found = Below(Object, name);
        if (found == null) return null;
        if (_bones.Find(bone => bone.Transform == found.Transform) is { } known) return known;

        _bones.Add(new(found.Transform));
        return _bones[^1];
    }

    private static SceneObject? Below(SceneObject at, string name)
    {
        var found = at.Name == name ? at : null;
        for (var i = 0; i < at.ChildCount && found == null; i++) found = Below(at.GetChild(i), name);
        return found;
    }

    internal sealed class Bone(Transform transform)
    {
        public readonly BonePose Rest = new(transform.LocalPosition, transform.LocalRotation, transform.LocalScale);
        public BonePose Pose;

        public Transform Transform => transform;
    }
}

/// <summary>How one clip of a <see cref="ClipPlayer"/> plays.</summary>
public sealed class ClipState
{
    private readonly Clip _clip;
    private readonly ClipPlayer.Bone?[] _bones;

    internal ClipState(Clip clip, ClipPlayer.Bone?[] bones)
    {
        _clip = clip;
        _bones = bones;
        Name = clip.Name;
        Wrap = clip.Loops ? ClipWrap.Loop : ClipWrap.Hold;
    }

    public string Name { get; set; }
    public bool Enabled { get; set; }

    /// <summary>How much it shows, from 0 to 1.</summary>
    public float Weight { get; set; } = 1;

    public ClipWrap Wrap { get; set; }

    /// <summary>Seconds; they count on behind the clip's end.</summary>
    public float Time { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>Higher ones cover lower ones.</summary>
    public int Layer { get; set; }

    public ClipBlend Blend { get; set; }

    private float Second => _clip.Seconds <= 0 ? 0 : Wrap switch
    {
        ClipWrap.Loop => Time - MathF.Floor(Time / _clip.Seconds) * _clip.Seconds,
        ClipWrap.PingPong => MathF.Abs(MathF.IEEERemainder(Time, 2 * _clip.Seconds)),
        _ => Time,
    };

    internal void Apply()
    {
        var second = Second;
        var weight = Math.Clamp(Weight, 0, 1);
        for (var i = 0; i < _bones.Length; i++)
        {
            if (_bones[i] is not { } bone) continue;

            var pose = Blend == ClipBlend.Additive ? bone.Rest : bone.Pose;
            _clip.Tracks[i].Sample(second, ref pose);
            if (Blend == ClipBlend.Additive) pose = Add(bone.Pose, pose, bone.Rest);
            bone.Pose = BonePose.Blend(bone.Pose, pose, weight);
        }
    }

    private static BonePose Add(in BonePose below, in BonePose pose, in BonePose rest) => new(
        below.Position + pose.Position - rest.Position,
        below.Rotation * Quaternion.Conjugate(rest.Rotation) * pose.Rotation,
        below.Scale + pose.Scale - rest.Scale);
}

/// <summary>What a clip does at its end. The numbers travel over the network.</summary>
public enum ClipWrap : byte { Hold = 0, Loop = 1, PingPong = 2 }

/// <summary>Whether a clip replaces the pose below it, or adds how far it is from rest. The numbers travel over the network.</summary>
public enum ClipBlend : byte { Blend = 0, Additive = 1 }
