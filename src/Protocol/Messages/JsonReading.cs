/*
 * Reads one string and lets the caller's parser turn it into a record; a JsonException is
 * rewrapped with the text's length instead of its content.
 */
using System.Text.Json;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Messages;

/// <summary>Records that travel as one text of JSON.</summary>
public static class JsonReading
{
    public static T? ReadJson<T>(this Reader reader, Func<string, T?> parse)
    {
        var text = reader.ReadString() ?? "";
        try
        {
            return parse(text);
        }
        catch (JsonException error)
        {
            throw new DamagedMessageException($"A text of {text.Length} characters is no {typeof(T).Name}", error);
        }
    }
}
