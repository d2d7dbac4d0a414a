/*
 * Writes any value as JSON by its runtime type, in a form that JsonInput can read back. Write
 * picks the case; maps, lists and records call it again for each value they hold, so the values
 * have to form a tree. Whatever matches no earlier case is written as a record with the members
 * that JsonMembers lists.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;

namespace Quorrin.Engine;

internal static class JsonOutput
{
    public static void Write(Utf8JsonWriter writer, object? value)
    {
        switch (value)
        {
            case null:
                writer.WriteNullValue();
                break;
            case string text:
                writer.WriteStringValue(text);
                break;
            case bool yes:
                writer.WriteBooleanValue(yes);
                break;
            case float or double or decimal:
                WriteFraction(writer, (IFormattable)value);
                break;
            // A boxed enum doesn't match the integer types below, so without this case it would be
            // written as a record.
            case Enum number:
                writer.WriteRawValue(number.ToString("D"));
                break;
            case byte or sbyte or short or ushort or int or uint or long or ulong:
                writer.WriteRawValue(((IFormattable)value).ToString(null, CultureInfo.InvariantCulture));
                break;
            case DateTime or DateTimeOffset:
                // The F digits drop trailing zeros, and K adds Z, an offset or, for an unspecified
                // kind, nothing, which ReadDate tells apart again.
                writer.WriteStringValue(((IFormattable)value).ToString("yyyy-MM-ddTHH:mm:ss.FFFFFFFK", CultureInfo.InvariantCulture));
                break;
            case JsonElement element:
                element.WriteTo(writer);
                break;
            // Has to come before IEnumerable, or a map would become a list of its entries. Strings
            // stand above for the same reason.
            case IDictionary map:
                WriteMap(writer, map);
                break;
            case IEnumerable list:
                WriteList(writer, list);
                break;
            default:
                WriteRecord(writer, value);
                break;
        }
    }

    private static void WriteFraction(Utf8JsonWriter writer, IFormattable number)
    {
        var text = number.ToString(null, CultureInfo.InvariantCulture);
        // JSON has no literal for NaN and the infinities, so they go out as text. Otherwise 100
        // becomes 100.0, while 0.5 and 1E+20 stay.
        if (text.AsSpan().ContainsAny('N', 'I', '∞')) writer.WriteStringValue(text);
        else writer.WriteRawValue(text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0");
    }

    private static void WriteMap(Utf8JsonWriter writer, IDictionary map)
    {
        writer.WriteStartObject();
        foreach (DictionaryEntry entry in map)
        {
            // An enum key is written by its name, unlike an enum value; the reader takes both.
            writer.WritePropertyName(Convert.ToString(entry.Key, CultureInfo.InvariantCulture)!);
            Write(writer, entry.Value);
        }

        writer.WriteEndObject();
    }

    private static void WriteList(Utf8JsonWriter writer, IEnumerable list)
    {
        writer.WriteStartArray();
        foreach (var item in list) Write(writer, item);
        writer.WriteEndArray();
    }

    private static void WriteRecord(Utf8JsonWriter writer, object record)
    {
        writer.WriteStartObject();
        foreach (var member in JsonMembers.Of(record.GetType()).All)
        {
            writer.WritePropertyName(member.Name);
            Write(writer, member.Get(record));
        }

        writer.WriteEndObject();
    }
}
