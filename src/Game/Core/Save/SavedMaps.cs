namespace KorvelEngine;

/// <summary>Mends the maps of a saved game that came from a file.</summary>
internal static class SavedMaps
{
    public static Dictionary<TKey, TValue> WithoutNulls<TKey, TValue>(this Dictionary<TKey, TValue>? map)
        where TKey : notnull
        where TValue : class
    {
        map ??= [];
        foreach (var (key, value) in map)
            if (value == null) map.Remove(key);
        return map;
    }
}
