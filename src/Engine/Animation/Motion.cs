using System.Numerics;

namespace Quorrin.Engine.Animation;

/// <summary>What a state plays: one clip, or several that flow into each other.</summary>
public abstract class Motion
{
    /// <summary>Finds the bones and parameters that it needs.</summary>
    internal abstract void Join(AnimationPlan plan);

    /// <summary>The clip that counts most at the moment; its length, loop and marks are those of the motion.</summary>
    internal abstract Clip FindMainClip(AnimatorValues values);

    internal virtual float Seconds(AnimatorValues values) => FindMainClip(values).Seconds;

    /// <summary>Changes those bones that it moves. Time runs from 0 to 1 over the whole motion.</summary>
    internal abstract void Sample(AnimatorValues values, float time, Span<BonePose> pose);
}

/// <summary>Plays one clip.</summary>
public sealed class ClipMotion(Clip clip) : Motion
{
    private (int Bone, BoneTrack Track)[] _tracks = [];

    internal override void Join(AnimationPlan plan) => _tracks = [.. clip.Tracks.Select(track => (plan.IndexOfBone(track.Bone), track))];

    internal override Clip FindMainClip(AnimatorValues values) => clip;

    internal override void Sample(AnimatorValues values, float time, Span<BonePose> pose)
    {
        var second = time * clip.Seconds;
        foreach (var (bone, track) in _tracks) track.Sample(second, ref pose[bone]);
    }
}

/// <summary>
/// Blends clips by two parameters, such as the movement to the side and ahead. Each clip has a place; near it, it counts most.
/// Steps stay in time, and quicken when the parameters ask for more speed than the clips have.
/// </summary>
public sealed class WalkBlend(string sideways, string ahead) : Motion
{
    private const float SlowestPace = 0.5f, QuickestPace = 2f;

    private readonly List<(Vector2 Place, ClipMotion Motion, Clip Clip)> _clips = [];
    private int _x, _y;

    public WalkBlend Add(float x, float y, Clip clip)
    {
        _clips.Add((new Vector2(x, y), new ClipMotion(clip), clip));
        return this;
    }

    internal override void Join(AnimationPlan plan)
    {
        _x = plan.DemandParameter(sideways);
        _y = plan.DemandParameter(ahead);
        foreach (var (_, motion, _) in _clips) motion.Join(plan);
    }

    internal override Clip FindMainClip(AnimatorValues values)
    {
        Span<float> weights = stackalloc float[_clips.Count];
        ComputeWeights(values, weights);
        var lead = 0;
        for (var i = 1; i < weights.Length; i++)
            if (weights[i] > weights[lead]) lead = i;
        return _clips[lead].Clip;
    }

    internal override float Seconds(AnimatorValues values)
    {
        Span<float> weights = stackalloc float[_clips.Count];
        ComputeWeights(values, weights);
        var seconds = 0f;
        var speed = 0f;
        for (var i = 0; i < weights.Length; i++)
        {
            seconds += weights[i] * _clips[i].Clip.Seconds;
            speed += weights[i] * _clips[i].Place.Length();
        }

        var asked = new Vector2(values[_x], values[_y]).Length();
        return speed == 0 ? seconds : seconds / Math.Clamp(asked / speed, SlowestPace, QuickestPace);
    }

    internal override void Sample(AnimatorValues values, float time, Span<BonePose> pose)
    {
        Span<float> weights = stackalloc float[_clips.Count];
        ComputeWeights(values, weights);

        Span<BonePose> rest = stackalloc BonePose[pose.Length];
        Span<BonePose> one = stackalloc BonePose[pose.Length];
        pose.CopyTo(rest);
        var sum = 0f;
        for (var i = 0; i < weights.Length; i++)
        {
            if (weights[i] < 0.001f) continue;

            sum += weights[i];
            rest.CopyTo(one);
            _clips[i].Motion.Sample(values, time, one);
            for (var bone = 0; bone < pose.Length; bone++) pose[bone] = BonePose.Blend(pose[bone], one[bone], weights[i] / sum);
        }
    }

    // A clip counts fully at its own place and nothing at that of another one; the weights add up to 1.
    private void ComputeWeights(AnimatorValues values, Span<float> weights)
    {
        var at = new Vector2(values[_x], values[_y]);
        var sum = 0f;
        for (var i = 0; i < weights.Length; i++)
        {
            weights[i] = 1f;
            for (var other = 0; other < weights.Length; other++)
            {
                if (other == i) continue;

                var own = _clips[i].Place;
                var there = _clips[other].Place;
                var way = Way(own, there, own.Length() + there.Length());
                weights[i] = MathF.Min(weights[i],
                    Math.Clamp(1f - Vector2.Dot(Way(own, at, own.Length() + there.Length()), way) / way.LengthSquared(), 0f, 1f));
            }
            sum += weights[i];
        }
        for (var i = 0; i < weights.Length; i++) weights[i] /= sum;
    }

    // Speed and direction count apart, or somebody who walks at an angle would half stand still.
    private static Vector2 Way(Vector2 from, Vector2 to, float size)
    {
        var turn = from == Vector2.Zero || to == Vector2.Zero
            ? 0f
            : MathF.Atan2(from.X * to.Y - from.Y * to.X, Vector2.Dot(from, to));
        return new Vector2((to.Length() - from.Length()) / size, turn);
    }
}
