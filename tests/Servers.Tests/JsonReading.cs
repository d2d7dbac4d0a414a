using System.Text.Json.Nodes;

namespace Quorrin.Servers.Tests;

/// <summary>Short words to read replies with. A key that is missing fails the test.</summary>
internal static class JsonReading
{
    public static string Text(this JsonNode reply, string key) => (string)reply[key]!;

    public static int Number(this JsonNode reply, string key) => (int)reply[key]!;

    public static bool Is(this JsonNode reply, string key) => (bool)reply[key]!;

    public static List<JsonNode> List(this JsonNode reply, string key) => [.. reply[key]!.AsArray().OfType<JsonNode>()];

    /// <summary>Several fields at a glance, parted by blanks.</summary>
    public static string Show(this JsonNode reply, params string[] keys) => string.Join(' ', keys.Select(key => reply[key]));
}
