namespace Quorrin.Engine;

/// <summary>
/// Static fields outlive scenes, and tests too. Whoever keeps one registers here how it becomes new again, in the field's own initialiser:
/// <c>private static readonly List&lt;Geyser&gt; s_all = Statics.List&lt;Geyser&gt;();</c>
/// </summary>
public static class Statics
{
    private static readonly List<Action> s_resets = [];
    private static readonly List<Action> s_sceneEnds = [];
    private static readonly List<Action> s_undrawn = [];

    public static void OnReset(Action reset)
    {
        lock (s_resets) s_resets.Add(reset);
    }

    /// <summary>For what would keep a finished scene in memory.</summary>
    public static void OnSceneEnd(Action forget)
    {
        lock (s_resets) s_sceneEnds.Add(forget);
        OnReset(forget);
    }

    /// <summary>Room for the results of queries, emptied when the scene ends.</summary>
    public static List<T> SceneList<T>()
    {
        var list = new List<T>();
        OnSceneEnd(list.Clear);
        return list;
    }

    /// <summary>When a scene ends, what was destroyed with it leaves the list.</summary>
    public static List<T> List<T>()
    {
        var list = new List<T>();
        OnReset(list.Clear);
        if (typeof(T).IsAssignableTo(typeof(SceneThing)))
            OnSceneEnd(() => list.RemoveAll(static thing => thing is SceneThing { IsDestroyed: true }));
        return list;
    }

    /// <summary>For what drawing takes off the list. Without a window <see cref="ForgetUndrawn"/> does.</summary>
    /// <param name="tryEnd">Whether it is over; called once when it is.</param>
    public static List<T> DrawnList<T>(Predicate<T> tryEnd)
    {
        var list = new List<T>();
        lock (s_resets) s_undrawn.Add(() => list.RemoveAll(tryEnd));
        OnReset(list.Clear);
        return list;
    }

    public static Dictionary<TKey, T> Map<TKey, T>() where TKey : notnull
    {
        var map = new Dictionary<TKey, T>();
        OnReset(map.Clear);
        return map;
    }

    /// <summary>One reference to anything of a scene is enough to hold all of it, and the island weighs 55 MB.</summary>
    internal static void EndScene()
    {
        ForgetUndrawn();
        Subscription.ReleaseEnded();
        ComponentClass.ForgetDestroyed();
        lock (s_resets)
            foreach (var forget in s_sceneEnds) forget();
    }

    /// <summary>Also from time to time in a server, whose scene never ends while people come and go.</summary>
    internal static void ForgetUndrawn()
    {
        lock (s_resets)
            foreach (var forget in s_undrawn) forget();
    }

    internal static void Reset()
    {
        lock (s_resets)
            foreach (var reset in s_resets) reset();
    }
}
