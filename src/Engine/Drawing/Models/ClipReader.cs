/*
 * Reads one glTF animation into a clip with a track for each bone it moves. Settings such as
 * looping, speed and mood come from the extras of the animation, looked up through ModelReader,
 * which calls this for each animation of a file. Positions and rotations are mirrored the way
 * ModelReader mirrors the nodes at rest, so that clips and bones stay in the same space.
 */
using System.Text.Json.Nodes;
using Quorrin.Engine.Animation;
using GltfAnimation = SharpGLTF.Schema2.Animation;

namespace Quorrin.Engine.Drawing;

/// <summary>Turns the animations of a model file into clips.</summary>
internal static class ClipReader
{
    /// <summary>
    /// A bone may have separate channels for position, rotation and scale; grouping them by node
    /// gives it one track instead of three.
    /// </summary>
    public static Clip Read(GltfAnimation animation) => new()
    {
        Name = animation.Name,
        Seconds = animation.Duration,
        Loops = ModelReader.Extra(animation, "loops")?.GetValue<bool>() ?? false,
        Speed = ModelReader.Extra(animation, "speed")?.GetValue<float>() ?? 0,
        Mood = ModelReader.Extra(animation, "mood")?.GetValue<string>(),
        NeedsHands = ModelReader.Extra(animation, "needs_hands")?.GetValue<bool>() ?? false,
        IsOffFeet = ModelReader.Extra(animation, "off_feet")?.GetValue<bool>() ?? false,
        Marks = MarksOf(ModelReader.Extra(animation, "marks") as JsonArray),
        Tracks = [.. animation.Channels.GroupBy(channel => channel.TargetNode).Select(bone => TrackOf(animation, bone.Key))],
    };

    private static ClipMark[] MarksOf(JsonArray? marks) =>
        marks == null ? [] : [.. marks.Select(mark => new ClipMark(mark!["second"]!.GetValue<float>(), mark["name"]!.GetValue<string>()))];

    private static BoneTrack TrackOf(GltfAnimation animation, SharpGLTF.Schema2.Node bone)
    {
        var positions = KeysOf(animation.FindTranslationChannel(bone)?.GetTranslationSampler());
        var rotations = KeysOf(animation.FindRotationChannel(bone)?.GetRotationSampler());
        var scales = KeysOf(animation.FindScaleChannel(bone)?.GetScaleSampler());
        // Scales are taken over as they are, since mirroring x doesn't change a stretch along an
        // axis.
        return new BoneTrack
        {
            Bone = bone.Name,
            PositionTimes = new KeyTimes(positions.Times),
            Positions = Array.ConvertAll(positions.Values, ModelReader.Mirrored),
            RotationTimes = new KeyTimes(rotations.Times),
            Rotations = Array.ConvertAll(rotations.Values, ModelReader.Mirrored),
            ScaleTimes = new KeyTimes(scales.Times),
            Scales = scales.Values,
        };
    }

    private static (float[] Times, T[] Values) KeysOf<T>(SharpGLTF.Schema2.IAnimationSampler<T>? sampler)
    {
        // When the animation has no such channel for the bone, both arrays stay empty and the
        // track has no keys of that kind.
        if (sampler == null) return ([], []);

        var keys = sampler.GetLinearKeys().ToArray();
        return (Array.ConvertAll(keys, key => key.Key), Array.ConvertAll(keys, key => key.Value));
    }
}
