using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quorrin.Servers.Master;

/// <summary>Reads the JSON files of the game's content, in which comments are welcome.</summary>
internal static class ContentFile
{
    private static readonly JsonSerializerOptions s_relaxed = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        IncludeFields = true,
        Converters = { new JsonStringEnumConverter() },
    };

    /// <summary>Null when the file does not exist.</summary>
    public static T? Read<T>(string path) where T : class
    {
        if (!File.Exists(path)) return null;

        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), s_relaxed);
        }
        catch (JsonException error)
        {
            throw new StartRefusedException($"{path}:{error.LineNumber + 1}: {error.Message}");
        }
    }
}
