/*
 * Keeps flags and custom numbers and texts in the maps of the saved game, each under a string id.
 * The setters go through Store, while reads and removals use the maps directly, so a missing id
 * reads as 0, false or an empty text. Ids are shared within a map, so two users of one key
 * overwrite each other.
 */
namespace KorvelEngine;

// Small values that the things of the world keep under their own ids.
public partial class PlayerData
{
    /// <summary>Something that belongs to the scene is gone for good.</summary>
    public void RemoveObject(string uid) => Store(removed_objects, uid, 1);
    public void ClearRemovedObject(string uid) => removed_objects.Remove(uid);
    public bool IsObjectRemoved(string uid) => removed_objects.GetValueOrDefault(uid) > 0;

    public void HideObject(string uid) => Store(hidden_objects, uid, 1);
    /// <summary>
    /// Stores 0 instead of removing the entry, so HasHiddenState stays true after the object is
    /// shown again.
    /// </summary>
    public void ShowObject(string uid) => Store(hidden_objects, uid, 0);
    public bool IsObjectHidden(string uid) => hidden_objects.GetValueOrDefault(uid) > 0;

    /// <summary>Was it ever hidden or shown?</summary>
    public bool HasHiddenState(string uid) => hidden_objects.ContainsKey(uid);

    public void SetCustomInt(string key, int value) => Store(unique_ids, key, value);
    /// <summary>
    /// Gives 0 for a missing key; only HasCustomInt tells that from a stored 0.
    /// </summary>
    public int GetCustomInt(string key) => unique_ids.GetValueOrDefault(key);
    public bool HasCustomInt(string key) => unique_ids.ContainsKey(key);
    public void RemoveCustomInt(string key) => unique_ids.Remove(key);

    public void SetCustomFloat(string key, float value) => Store(unique_floats, key, value);
    public float GetCustomFloat(string key) => unique_floats.GetValueOrDefault(key);
    public bool HasCustomFloat(string key) => unique_floats.ContainsKey(key);
    public void RemoveCustomFloat(string key) => unique_floats.Remove(key);

    public void SetCustomString(string key, string value) => Store(unique_strings, key, value);
    public string GetCustomString(string key) => unique_strings.GetValueOrDefault(key, "");
    public bool HasCustomString(string key) => unique_strings.ContainsKey(key);
    public void RemoveCustomString(string key) => unique_strings.Remove(key);

    /// <summary>
    /// Skips a null or empty key silently, so a thing without an id leaves no entry in the save.
    /// </summary>
    private static void Store<T>(Dictionary<string, T> values, string key, T value)
    {
        if (!string.IsNullOrEmpty(key)) values[key] = value;
    }
}
