namespace Quorrin.Engine;

/// <summary>
/// Static fields outlive scenes, and tests too. Whoever keeps one registers here how it becomes new again, in the field's own initialiser:
/// <c>private static readonly List&lt;Geyser&gt; s_all = Statics.List&lt;Geyser&gt;();</c>
/// </summary>
public static class Statics
{
    private static readonly List<Action> s_resets = [];

    public static void OnReset(Action reset)
    {
        lock (s_resets) s_resets.Add(reset);
    }

    public static List<T> List<T>()
    {
        var list = new List<T>();
        OnReset(list.Clear);
        return list;
    }

    public static Dictionary<TKey, T> Map<TKey, T>() where TKey : notnull
    {
        var map = new Dictionary<TKey, T>();
        OnReset(map.Clear);
        return map;
    }

    internal static void Reset()
    {
        lock (s_resets)
            foreach (var reset in s_resets) reset();
    }
}
