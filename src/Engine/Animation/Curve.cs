namespace Quorrin.Engine.Animation;

/// <summary>A value over time, drawn smoothly through keys. Between them it may pass below 0 and above 1.</summary>
public sealed class Curve
{
    public static readonly Curve Straight = new(new CurveKey(0, 0, 1), new CurveKey(1, 1, 1));

    /// <summary>Slow at both ends.</summary>
    public static readonly Curve Soft = new(new CurveKey(0, 0), new CurveKey(1, 1));

    private readonly CurveKey[] _keys;

    /// <summary>Keys in the order of time, at least one.</summary>
    public Curve(params CurveKey[] keys)
    {
        if (keys.Length == 0) throw new ArgumentException("A curve needs at least one key.");

        _keys = keys;
        for (var i = 1; i < keys.Length; i++)
            if (keys[i].Time <= keys[i - 1].Time)
                throw new ArgumentException($"Key {i} of a curve must come after {keys[i - 1].Time}, not at {keys[i].Time}.");
    }

    /// <summary>Before the first and after the last key the value stays theirs.</summary>
    public float At(float time)
    {
        if (time <= _keys[0].Time) return _keys[0].Value;
        if (time >= _keys[^1].Time) return _keys[^1].Value;

        var next = 1;
        while (_keys[next].Time < time) next++;
        return Between(_keys[next - 1], _keys[next], time);
    }

    private static float Between(in CurveKey a, in CurveKey b, float time)
    {
        var length = b.Time - a.Time;
        var t = (time - a.Time) / length;
        var t2 = t * t;
        var t3 = t * t * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.Slope
            + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * b.Slope;
    }
}

/// <summary>A point that a curve passes, and how steeply.</summary>
public readonly record struct CurveKey(float Time, float Value, float Slope = 0);
