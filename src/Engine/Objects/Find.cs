namespace Quorrin.Engine;

/// <summary>Searches over the active scene and everything that outlives scenes. Inactive things are skipped unless asked for.</summary>
public static class Find
{
    /// <summary>The oldest component of a class, base class or interface, or null.</summary>
    public static T? First<T>(bool inactiveToo = false) where T : class
    {
        Component? first = null;
        foreach (var kind in ComponentClass.Matching<T>.Get())
        {
            for (var i = 0; i < kind.Live.Length; i++)
            {
                if (kind.Live[i] is not { } component || !Counts(component, inactiveToo)) continue;
                if (first is null || component.Number < first.Number) first = component;
                break;
            }
        }

        return first as T;
    }

    /// <summary>All components of a class, base class or interface, oldest first.</summary>
    public static List<T> All<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        All(found, inactiveToo);
        return found;
    }

    /// <inheritdoc cref="All{T}(bool)"/>
    public static void All<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        into.Clear();
        var kinds = 0;
        foreach (var kind in ComponentClass.Matching<T>.Get())
        {
            var before = into.Count;
            for (var i = 0; i < kind.Live.Length; i++)
                if (kind.Live[i] is { } component && Counts(component, inactiveToo)) into.Add((component as T)!);
            if (into.Count > before) kinds++;
        }

        if (kinds > 1) into.Sort(static (a, b) => ((SceneThing)(object)a).Number.CompareTo(((SceneThing)(object)b).Number));
    }

    /// <summary>The oldest active object with this name, or null.</summary>
    public static SceneObject? Object(string name) => FirstActive(Names.WithName(name));

    public static List<SceneObject> AllWithTag(string tag)
    {
        var found = new List<SceneObject>();
        if (Names.WithTag(tag) is not { } list) return found;
        foreach (var tagged in list)
            if (tagged.IsActiveInHierarchy) found.Add(tagged);
        return found;
    }

    private static bool Counts(Component component, bool inactiveToo) => inactiveToo || component.Object.IsActiveInHierarchy;

    private static SceneObject? FirstActive(LinkedList<SceneObject>? list)
    {
        for (var node = list?.First; node != null; node = node.Next)
            if (node.Value.IsActiveInHierarchy) return node.Value;
        return null;
    }
}
