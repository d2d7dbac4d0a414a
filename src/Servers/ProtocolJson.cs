using System.Text.Json;

namespace Quorrin.Servers;

/// <summary>How the servers read and write the records of src/Protocol, whose data are public fields.</summary>
internal static class ProtocolJson
{
    public static JsonSerializerOptions Options { get; } = new() { IncludeFields = true };

    public static string Write<T>(T record) => JsonSerializer.Serialize(record, Options);

    public static T? Read<T>(string text) => JsonSerializer.Deserialize<T>(text, Options);
}
