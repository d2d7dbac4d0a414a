/*
 * Turns a parsed JSON element into an object of a wanted type, by recursion over the type. The
 * public Read first goes through everything with a null place, which builds no names; if a
 * JsonException comes, it starts again from "" so that the message can name the spot. The private
 * Read picks a reader by type, and the readers for records, maps, lists and arrays call it again
 * for what they hold. Records get their members from JsonMembers.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;

namespace Quorrin.Engine;

internal static class JsonInput
{
    /// <summary>
    /// Boxed once, so that reading a bool into an object allocates nothing.
    /// </summary>
    private static readonly object s_true = true, s_false = false;

    /// <summary>Naming the place of every value costs more than reading it, so only what does not fit is read again with names.</summary>
    public static object? Read(JsonElement element, Type type)
    {
        try
        {
            return Read(element, type, null);
        }
        catch (JsonException)
        {
            // Begins anew with fresh objects; what the first pass had built is dropped.
            return Read(element, type, "");
        }
    }

    /// <summary>
    /// The order of these tests matters, as several types would fit a later one too. A null place
    /// means that no names are kept, and it has to stay null all the way down.
    /// </summary>
    private static object? Read(JsonElement element, Type type, string? place)
    {
        // The quick way for plain whole numbers. 5.0, or a number beyond the range of int, fails
        // TryGetInt32 and goes on to ReadNumber.
        if (type == typeof(int) && element.ValueKind == JsonValueKind.Number && element.TryGetInt32(out var whole)) return whole;
        if (type == typeof(bool) && element.ValueKind is JsonValueKind.True or JsonValueKind.False)
            return element.GetBoolean() ? s_true : s_false;
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return element.ValueKind == JsonValueKind.Null ? null : Read(element, inner, place);
        // The clone outlives the JsonDocument, which Json.Read disposes before it returns.
        // Standing before the test for null, this keeps a null as an element too.
        if (type == typeof(JsonElement)) return element.Clone();
        // In a record this replaces what the field's initialiser had set, whereas a missing key
        // leaves that alone.
        if (element.ValueKind == JsonValueKind.Null) return type.IsValueType ? Activator.CreateInstance(type) : null;
        if (type == typeof(object)) return ReadAnything(element, place);
        // Other kinds are kept as their JSON text, so 12 becomes "12".
        if (type == typeof(string)) return element.ValueKind == JsonValueKind.String ? element.GetString() : element.GetRawText();
        if (type == typeof(DateTime) || type == typeof(DateTimeOffset)) return ReadDate(element, type, place);
        if (type.IsPrimitive || type.IsEnum || type == typeof(decimal)) return ReadNumber(element, type, place);
        // Has to come before the test for IList, which arrays pass as well.
        if (type.IsArray) return ReadArray(element, type.GetElementType()!, place);
        if (typeof(IDictionary).IsAssignableFrom(type)) return ReadMap(element, type, place);
        if (typeof(IList).IsAssignableFrom(type)) return ReadList(element, type, place);
        return ReadRecord(element, type, place);
    }

    private static object ReadRecord(JsonElement element, Type type, string? place)
    {
        Demand(element, JsonValueKind.Object, place, type.Name);
        // Needs a constructor without parameters, except for structs. A struct stays in this one
        // box, so the setters change the object that is returned.
        var record = Activator.CreateInstance(type)!;
        var members = JsonMembers.Of(type);
        // The field expected next; it moves on only when a key matches it. With fields A, B, C and
        // keys A, C, B, C is looked up by Find while B stays expected and matches at once.
        var next = 0;
        foreach (var entry in element.EnumerateObject())
        {
            // Keys mostly come in the order of the fields.
            var member = next < members.All.Count && entry.NameEquals(members.All[next].Name)
                ? members.All[next++]
                : members.Find(entry.Name);
            // The value under an unknown key isn't read, so it can't fail either. Of duplicate
            // keys the last one wins.
            if (member != null) member.Set(record, Read(entry.Value, member.Type, place == null ? null : $"{place}.{entry.Name}"));
        }

        return record;
    }

    private static object ReadMap(JsonElement element, Type type, string? place)
    {
        Demand(element, JsonValueKind.Object, place, "a map");
        var map = (IDictionary)Activator.CreateInstance(type)!;
        var keyType = type.GetGenericArguments()[0];
        var valueType = type.GetGenericArguments()[1];
        foreach (var entry in element.EnumerateObject())
        {
            // Keys are always text in JSON, so 7 as a key comes as "7" and is parsed like a number
            // in quotes.
            var key = keyType == typeof(string) ? entry.Name : Parse(entry.Name, keyType, place);
            map[key] = Read(entry.Value, valueType, place == null ? null : $"{place}.{entry.Name}");
        }

        return map;
    }

    private static IList ReadList(JsonElement element, Type type, string? place)
    {
        Demand(element, JsonValueKind.Array, place, "a list");
        var list = (IList)Activator.CreateInstance(type)!;
        var itemType = type.GetGenericArguments()[0];
        // The count before adding is the index of this item.
        foreach (var item in element.EnumerateArray()) list.Add(Read(item, itemType, place == null ? null : $"{place}[{list.Count}]"));
        return list;
    }

    private static Array ReadArray(JsonElement element, Type itemType, string? place)
    {
        Demand(element, JsonValueKind.Array, place, "a list");
        var array = Array.CreateInstance(itemType, element.GetArrayLength());
        for (var i = 0; i < array.Length; i++) array.SetValue(Read(element[i], itemType, place == null ? null : $"{place}[{i}]"), i);
        return array;
    }

    /// <summary>
    /// For the type object: lists and maps are made with object as their item type, so what they
    /// hold comes back here.
    /// </summary>
    private static object? ReadAnything(JsonElement element, string? place) => element.ValueKind switch
    {
        JsonValueKind.String => element.GetString(),
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        JsonValueKind.Number => element.TryGetInt64(out var whole) ? whole : element.GetDouble(),
        JsonValueKind.Array => ReadList(element, typeof(List<object>), place),
        _ => ReadMap(element, typeof(Dictionary<string, object>), place),
    };

    private static object ReadDate(JsonElement element, Type type, string? place)
    {
        if (element.ValueKind != JsonValueKind.String
            || !DateTimeOffset.TryParse(element.GetString(), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var date))
            throw WrongKind(element, place, "a date");
        if (type == typeof(DateTimeOffset)) return date;

        // With an offset it is a moment, and all moments are kept in universal time; without one it is what a clock on some wall shows.
        var parsed = DateTime.Parse(element.GetString()!, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind);
        // RoundtripKind leaves the kind unspecified only without an offset. So 12:00+02:00 becomes
        // 10:00 in universal time, while a bare 12:00 stays as it is.
        return parsed.Kind == DateTimeKind.Unspecified ? parsed : date.UtcDateTime;
    }

    private static object ReadNumber(JsonElement element, Type type, string? place)
    {
        if (element.ValueKind is not (JsonValueKind.Number or JsonValueKind.String)) throw WrongKind(element, place, type.Name);
        return Parse(element.ValueKind == JsonValueKind.String ? element.GetString()! : element.GetRawText(), type, place);
    }

    private static object Parse(string text, Type type, string? place)
    {
        try
        {
            // Takes names in any case as well as numbers, which is how JsonOutput writes enum
            // values.
            if (type.IsEnum) return Enum.Parse(type, text, ignoreCase: true);
            // These don't go through decimal, which has no NaN and ends near 7.9E+28.
            if (type == typeof(float) || type == typeof(double) || type == typeof(bool) || type == typeof(char))
                return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);

            // Some servers write whole numbers as 5.0.
            return Convert.ChangeType(
                decimal.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture), type, CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is FormatException or OverflowException or ArgumentException)
        {
            // Only a JsonException starts the second, naming pass, so misfits such as 300 for a
            // byte are turned into one.
            throw new JsonException($"'{text}' at {Name(place)} is no {type.Name}.", error);
        }
    }

    private static void Demand(JsonElement element, JsonValueKind kind, string? place, string wanted)
    {
        if (element.ValueKind != kind) throw WrongKind(element, place, wanted);
    }

    private static JsonException WrongKind(JsonElement element, string? place, string wanted) =>
        new($"{element.ValueKind} at {Name(place)} is not {wanted}.");

    /// <summary>
    /// Places grow as ".Hero.Items[2]", and the leading dot is cut off here.
    /// </summary>
    private static string Name(string? place) => place is null or "" ? "the top" : $"'{place.TrimStart('.')}'";
}
