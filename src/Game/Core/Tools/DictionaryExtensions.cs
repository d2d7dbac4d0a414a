namespace KorvelEngine;

/// <summary>Looks into maps that may lack a key.</summary>
public static class DictionaryExtensions
{
    /// <summary>Null or zero for a key that is missing.</summary>
    public static TValue? Find<TKey, TValue>(this IDictionary<TKey, TValue> source, TKey key) =>
        source.TryGetValue(key, out var value) ? value : default;
}
