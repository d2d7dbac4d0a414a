using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quorrin.Servers.Master;

/// <summary>Lists in requests, which may be missing, have holes, or be long enough to hold up everybody else.</summary>
internal static class RequestList
{
    // More than the island has cells. Each method asks for less.
    private const int Longest = 20_000;

    /// <summary>A list of millions of empty entries, each of which would become an object, is not read to its end.</summary>
    public static JsonSerializerOptions Options { get; } = new(ProtocolJson.Options) { Converters = { new LimitedLists() } };

    public static List<T> Check<T>(List<T>? list, int most) where T : class
    {
        if (list?.Count > most) throw new Refusal($"This is too much at once. Please send at most {most}.");
        if (list != null && list.Exists(entry => entry == null)) throw new Refusal("The request has an empty entry.");

        return list ?? [];
    }

    private sealed class LimitedLists : JsonConverterFactory
    {
        public override bool CanConvert(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(LimitedList<>).MakeGenericType(type.GetGenericArguments()))!;
    }

    private sealed class LimitedList<T> : JsonConverter<List<T?>>
    {
        public override List<T?> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.StartArray) throw new JsonException("This has to be a list.");

            List<T?> list = [];
            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            {
                if (list.Count == Longest) throw new JsonException("This list is too long.");

                list.Add(JsonSerializer.Deserialize<T>(ref reader, options));
            }
            return list;
        }

        public override void Write(Utf8JsonWriter writer, List<T?> list, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
