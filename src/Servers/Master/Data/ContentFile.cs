using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quorrin.Servers.Master;

/// <summary>Reads the JSON files of the game's content, in which comments are welcome.</summary>
internal static class ContentFile
{
    private static readonly JsonReaderOptions s_relaxedReading = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    private static readonly JsonSerializerOptions s_relaxed = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        IncludeFields = true,
        Converters = { new JsonStringEnumConverter() },
    };

    // A misspelt name would count as nothing at all.
    private static readonly JsonSerializerOptions s_complete = new(s_relaxed)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        RespectRequiredConstructorParameters = true,
        RespectNullableAnnotations = true,
    };

    /// <summary>Null when the file does not exist.</summary>
    /// <param name="isComplete">The type has all fields of the file, so others are mistakes.</param>
    public static T? Read<T>(string path, bool isComplete = false) where T : class
    {
        if (!File.Exists(path)) return null;

        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), isComplete ? s_complete : s_relaxed);
        }
        catch (JsonException error)
        {
            throw new StartRefusedException($"{path}:{error.LineNumber + 1}: {error.Message}");
        }
    }

    /// <summary>The line on which an entry of a list begins, for a message about it.</summary>
    /// <param name="way">The names of the fields that lead to the list.</param>
    public static int LineOf(string path, int entry, params ReadOnlySpan<string> way)
    {
        var file = File.ReadAllBytes(path);
        var reader = new Utf8JsonReader(file, s_relaxedReading);
        reader.Read();
        foreach (var name in way)
        {
            while (reader.Read() && !(reader.TokenType == JsonTokenType.PropertyName && reader.ValueTextEquals(name))) reader.Skip();
            reader.Read();
        }

        reader.Read();
        for (var i = 0; i < entry; i++)
        {
            reader.Skip();
            reader.Read();
        }

        return file.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n') + 1;
    }
}
