/*
 * Keeps one JSON object in memory, read from disk at the first access, and answers every getter
 * from it. A change goes into that object first, then the whole object is written through
 * Files.Replace, so the cost of a change grows with all that is stored.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quorrin.Engine;

/// <summary>
/// Texts and whole numbers by key that outlive the program, in one small file of the player's data folder, written at once.
/// </summary>
public static class Settings
{
    private static JsonObject? s_values;

    private static string FilePath => Path.Combine(App.DataFolder, "settings.json");
    private static JsonObject Values => s_values ??= Load();

    /// <summary>
    /// After a reset the next access reads the file again.
    /// </summary>
    static Settings() => Statics.OnReset(() => s_values = null);

    /// <summary>Empty when it was never set.</summary>
    public static string GetText(string key) => Values[key] is JsonValue value && value.TryGetValue(out string? text) ? text : "";

    /// <summary>0 when it was never set.</summary>
    public static int GetNumber(string key) => Values[key] is JsonValue value && value.TryGetValue(out int number) ? number : 0;

    /// <summary>
    /// True for either kind of value: after Set("a", "5") this holds, yet GetNumber("a") gives 0,
    /// since nothing is converted.
    /// </summary>
    public static bool Has(string key) => Values.ContainsKey(key);

    public static void Set(string key, string text) => Set(key, JsonValue.Create(text));
    public static void Set(string key, int number) => Set(key, JsonValue.Create(number));

    public static void Remove(string key)
    {
        if (Values.Remove(key)) Save();
    }

    private static void Set(string key, JsonNode value)
    {
        // An equal value costs no disk write, so callers may set the same one repeatedly.
        if (JsonNode.DeepEquals(Values[key], value)) return;

        Values[key] = value;
        Save();
    }

    private static void Save()
    {
        try
        {
            Files.Replace(FilePath, Values.ToJsonString(new JsonSerializerOptions { WriteIndented = true }));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The new value stays in memory and goes out with the next change that is saved.
            Log.Error($"The settings are not saved: {error.Message}");
        }
    }

    private static JsonObject Load()
    {
        try
        {
            if (Files.Read(FilePath) is not { } bytes) return [];
            if (JsonNode.Parse(bytes) is JsonObject values) return values;
            // Valid JSON that is no object, such as [1] or null, ends here.
            Files.SetAside(FilePath, "it holds no settings");
        }
        catch (JsonException error)
        {
            Files.SetAside(FilePath, error.Message);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The settings can't be read: {error.Message}");
        }

        return [];
    }
}
