using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Quorrin.Engine;

/// <summary>
/// Records as JSON, as the game's servers and files have it: public fields by their exact names in order of declaration, without spaces,
/// and whole floats as 100.0. Reading forgives: unknown keys are skipped, missing ones keep the record's default, and null gives the
/// default.
/// <c>[JsonIgnore]</c> leaves a field out.
/// </summary>
public static class Json
{
    private static readonly JsonWriterOptions s_writing = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        SkipValidation = true,
    };
    private static readonly JsonDocumentOptions s_reading = new() { CommentHandling = JsonCommentHandling.Skip };

    public static string Write(object? record) => Encoding.UTF8.GetString(WriteBytes(record));

    public static byte[] WriteBytes(object? record)
    {
        var stream = new MemoryStream();
        using (var writer = new Utf8JsonWriter(stream, s_writing)) JsonOutput.Write(writer, record);
        return stream.ToArray();
    }

    /// <summary>
    /// Null for empty text and for the text "null". Text that is no JSON, or does not fit the record, throws a <see cref="JsonException"/>
    /// that names the place.
    /// </summary>
    public static T? Read<T>(string text) => Read<T>(Encoding.UTF8.GetBytes(text));

    /// <inheritdoc cref="Read{T}(string)"/>
    public static T? Read<T>(ReadOnlyMemory<byte> text) => Read(typeof(T), text) is T record ? record : default;

    internal static object? Read(Type type, ReadOnlyMemory<byte> text)
    {
        if (text.Span.Trim(" \t\r\n"u8).IsEmpty) return null;

        using var document = JsonDocument.Parse(text, s_reading);
        return document.RootElement.ValueKind == JsonValueKind.Null ? null : JsonInput.Read(document.RootElement, type);
    }
}
