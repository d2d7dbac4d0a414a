namespace Quorrin.Art.Kit;

/// <summary>A movement: the pose of a body at every moment of some seconds.</summary>
public sealed class Clip
{
    public string Name { get; }
    public float Seconds { get; }

    /// <summary>Begins again at its end, where it has come back to its first pose.</summary>
    public bool Loops { get; private set; }

    /// <summary>Metres a second at which the feet do not slide; 0 on the spot.</summary>
    public float Speed { get; private set; }

    /// <summary>The face that goes with it, if it has one of its own.</summary>
    public string? Mood { get; private set; }

    /// <summary>The hands hold on to something, so the game puts the tool out of them.</summary>
    public bool NeedsHands { get; private set; }

    /// <summary>The feet carry nobody, so the game does not set them down on the ground.</summary>
    public bool IsOffFeet { get; private set; }

    /// <summary>Moments that the game listens for: a tool hits the ground, a foot comes down.</summary>
    public List<(float Second, string Name)> Marks { get; } = [];

    private readonly Func<float, Pose> _poseAt;

    /// <summary>A movement that is worked out for each moment, from 0 to the clip's seconds.</summary>
    public Clip(string name, float seconds, Func<float, Pose> poseAt)
    {
        Name = name;
        Seconds = seconds;
        _poseAt = poseAt;
    }

    public Pose PoseAt(float second) => _poseAt(second);

    public Clip Loop()
    {
        Loops = true;
        return this;
    }

    public Clip Travel(float speed)
    {
        Speed = speed;
        return this;
    }

    public Clip Feel(string mood)
    {
        Mood = mood;
        return this;
    }

    public Clip WithBothHands()
    {
        NeedsHands = true;
        return this;
    }

    public Clip OffFeet()
    {
        IsOffFeet = true;
        return this;
    }

    public Clip Mark(float second, string name)
    {
        Marks.Add((second, name));
        return this;
    }

    /// <summary>
    /// A movement through key poses. It eases in and out of each one, so that a pose is held for a blink and read by the
    /// eye; a clip that loops returns to its first pose at the end.
    /// </summary>
    public static Clip Through(string name, float seconds, bool loops, params (float Second, Pose Pose)[] keys)
    {
        if (loops && keys[^1].Second < seconds) keys = [.. keys, (seconds, keys[0].Pose)];
        var clip = new Clip(name, seconds, second => Between(keys, second));
        return loops ? clip.Loop() : clip;
    }

    private static Pose Between((float Second, Pose Pose)[] keys, float second)
    {
        var next = Array.FindIndex(keys, key => key.Second > second);
        if (next < 0) return keys[^1].Pose;
        if (next == 0) return keys[0].Pose;

        var before = keys[next - 1];
        var after = keys[next];
        return Pose.Between(before.Pose, after.Pose, Vectors.SmoothStep(before.Second, after.Second, second));
    }
}
