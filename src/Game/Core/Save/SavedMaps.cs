/*
 * FixData uses this to repair maps after loading, and DeepCopy gives a copy whose records can
 * change independently.
 */
namespace KorvelEngine;

/// <summary>Mends and copies the maps of a saved game.</summary>
internal static class SavedMaps
{
    public static Dictionary<TKey, TValue> WithoutNulls<TKey, TValue>(this Dictionary<TKey, TValue>? map)
        where TKey : notnull
        where TValue : class
    {
        map ??= [];
        // Removing during the loop is allowed, since Dictionary.Remove leaves its enumerator
        // valid.
        foreach (var (key, value) in map)
            if (value == null) map.Remove(key);
        return map;
    }

    public static Dictionary<TKey, TValue> DeepCopy<TKey, TValue>(this Dictionary<TKey, TValue> map)
        where TKey : notnull
        where TValue : SavedRecord
    {
        var copy = new Dictionary<TKey, TValue>(map.Count);
        // Copy is virtual, so records with nested maps copy those too.
        foreach (var (key, record) in map) copy[key] = (TValue)record.Copy();
        return copy;
    }
}
