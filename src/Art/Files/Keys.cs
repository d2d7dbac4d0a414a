namespace Quorrin.Art.Files;

/// <summary>Leaves out keys of a movement that straight lines between the others pass anyway.</summary>
internal static class Keys
{
    private const float Turned = 0.0015f;    // a tenth of a degree
    private const float Moved = 0.0003f;

    public static Dictionary<float, Quaternion> Thin(float[] times, Quaternion[] turns)
    {
        // A turn and its negative are the same; neighbours on one side blend the short way.
        for (var i = 1; i < turns.Length; i++)
            if (Quaternion.Dot(turns[i - 1], turns[i]) < 0) turns[i] = -turns[i];
        return Thin(times, turns, Quaternion.Slerp, (a, b) => (a - b).Length() < Turned);
    }

    public static Dictionary<float, Vector3> Thin(float[] times, Vector3[] places) =>
        Thin(times, places, Vector3.Lerp, (a, b) => Vector3.Distance(a, b) < Moved);

    private static Dictionary<float, T> Thin<T>(float[] times, T[] values, Func<T, T, float, T> blend, Func<T, T, bool> isSame)
    {
        var keys = new Dictionary<float, T> { [times[0]] = values[0] };
        var last = 0;
        for (var i = 2; i < times.Length; i++)
        {
            if (IsStraight(last, i)) continue;

            last = i - 1;
            keys[times[last]] = values[last];
        }

        keys[times[^1]] = values[^1];
        return keys;

        bool IsStraight(int from, int to)
        {
            for (var k = from + 1; k < to; k++)
            {
                var t = (times[k] - times[from]) / (times[to] - times[from]);
                if (!isSame(blend(values[from], values[to], t), values[k])) return false;
            }

            return true;
        }
    }
}
