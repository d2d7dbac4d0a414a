using System.Numerics;

namespace Quorrin.Engine.Animation;

/// <summary>A recorded movement: for each bone its pose over time.</summary>
public sealed class Clip
{
    public string Name { get; init; } = "";
    public float Seconds { get; init; }
    public bool Loops { get; init; }

    /// <summary>Metres a second at which the feet do not slide; 0 for clips that stay on the spot.</summary>
    public float Speed { get; init; }

    /// <summary>The face that goes with it; null for the usual one.</summary>
    public string? Mood { get; init; }

    /// <summary>The hands hold on to something, so a tool in them would be in the way.</summary>
    public bool NeedsHands { get; init; }

    /// <summary>The feet carry nobody.</summary>
    public bool IsOffFeet { get; init; }

    /// <summary>Moments that the game listens for, in the order of time.</summary>
    public ClipMark[] Marks { get; init; } = [];

    public BoneTrack[] Tracks { get; init; } = [];
}

/// <summary>Something happens at this second of a clip: a foot touches the ground, an axe hits.</summary>
public readonly record struct ClipMark(float Second, string Name);

/// <summary>The movement of one bone in its parent's space. What it does not move stays at rest.</summary>
public sealed class BoneTrack
{
    public string Bone { get; init; } = "";
    public KeyTimes PositionTimes { get; init; }
    public Vector3[] Positions { get; init; } = [];
    public KeyTimes RotationTimes { get; init; }
    public Quaternion[] Rotations { get; init; } = [];
    public KeyTimes ScaleTimes { get; init; }
    public Vector3[] Scales { get; init; } = [];

    /// <summary>Changes those parts of a pose that the track moves.</summary>
    public void Sample(float second, ref BonePose pose)
    {
        if (Positions.Length > 0)
        {
            var (key, share) = PositionTimes.Find(second);
            pose.Position = share == 0 ? Positions[key] : Vector3.Lerp(Positions[key], Positions[key + 1], share);
        }
        if (Rotations.Length > 0)
        {
            var (key, share) = RotationTimes.Find(second);
            pose.Rotation = share == 0 ? Rotations[key] : BonePose.Turn(Rotations[key], Rotations[key + 1], share);
        }
        if (Scales.Length > 0)
        {
            var (key, share) = ScaleTimes.Find(second);
            pose.Scale = share == 0 ? Scales[key] : Vector3.Lerp(Scales[key], Scales[key + 1], share);
        }
    }
}

/// <summary>The seconds at which something was recorded, growing.</summary>
public readonly struct KeyTimes(float[] seconds)
{
    /// <summary>The last key at or before a moment, and how far it is to the next one; 0 before the first and from the last on.</summary>
    public (int Key, float Share) Find(float second)
    {
        if (second <= seconds[0]) return (0, 0);

        var (low, high) = (0, seconds.Length);
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (seconds[middle] <= second) low = middle;
            else high = middle;
        }
        return low == seconds.Length - 1 ? (low, 0) : (low, (second - seconds[low]) / (seconds[low + 1] - seconds[low]));
    }
}
