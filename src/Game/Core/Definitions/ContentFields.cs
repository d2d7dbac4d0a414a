/*
 * Copies the values of a content row into the public fields of a definition by reflection. Fill
 * goes through the row and has Read turn each value into the field's type, which may lead back to
 * Fill for a row within a row. Whatever cannot be read goes through Refuse, which notes the
 * mistake and returns null, and null tells the callers to leave the value out. One run can thus
 * gather many mistakes. Ids are looked up in the three tables given to the constructor.
 */
using System.Collections;
using System.Reflection;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Fills the fields of definitions from content files. What does not fit becomes a mistake, and the field keeps its default.
/// </summary>
internal sealed class ContentFields(List<ContentMistake> mistakes, ContentIds things, ContentIds groups, ContentIds bonuses)
{
    /// <summary>
    /// The row being filled, which Refuse needs to place a mistake. It changes while a nested row
    /// is read.
    /// </summary>
    private ContentRow _row = null!;

    /// <summary>The names of all templates; without them, names are not checked.</summary>
    public IReadOnlyCollection<string>? Templates { get; init; }

    public void Fill(object definition, ContentRow row)
    {
        _row = row;
        foreach (var (name, value) in row.Values)
        {
            if (definition.GetType().GetField(name) is not { IsStatic: false } field)
            {
                var names = definition.GetType().GetFields().Select(known => known.Name);
                Refuse(value, $"There is no field '{name}'{Suggest(ContentIds.Nearest(name, names))}");
                continue;
            }

            if (Read(value, field.FieldType, name) is not { } read) continue;

            // A list has its entries checked one by one, any other value as a whole.
            foreach (var one in value.Value as List<ContentValue> ?? [value]) CheckLimits(field, one);
            field.SetValue(definition, read);
        }
    }

    /// <summary>
    /// Notes mistakes without stopping anything: Fill sets the value even so.
    /// </summary>
    private void CheckLimits(FieldInfo field, ContentValue value)
    {
        // The limit is 0 unless the field carries another, so -5 is a mistake in an unmarked
        // field.
        if (value.Value is double number && (field.GetCustomAttribute<AtLeastAttribute>()?.Least ?? 0) is var least && number < least)
            Refuse(value, $"{field.Name} is {number}; it must be {least} or more.");

        if (Templates != null && value.Value is string { Length: > 0 } name && field.IsDefined(typeof(TemplateNameAttribute))
            && !Templates.Contains(name))
            Refuse(value, $"{field.Name} names '{name}', but there is no such template{Suggest(ContentIds.Nearest(name, Templates))}");
    }

    private object? Read(ContentValue value, Type type, string name)
    {
        // Has to come before the search by id: a definition can be written out in place as a row,
        // or be named by its id.
        if (value.Value is ContentRow nested && type is { IsClass: true, IsArray: false, IsGenericType: false } && type != typeof(string))
            return ReadNested(nested, type);
        if (typeof(SData).IsAssignableFrom(type)) return FindDefinition(value, type, name);
        if (type.IsArray) return ReadArray(value, type.GetElementType()!, name);
        // Needs exactly one slash: "menu/start" gives table "menu" and key "start", while "start"
        // alone is refused.
        if (type == typeof(TextKey) && (value.Value as string)?.Split('/') is [var table, var key]) return new TextKey(table, key);
        if (type.IsEnum) return ReadEnum(value, type, name);
        if (type.IsGenericType) return ReadList(value, type, name);
        if (type == typeof(float) && value.Value is double number) return (float)number;
        // Numbers arrive as doubles. 3.0 passes as 3; 3.5 and numbers too large for an int differ
        // from their cast and are refused.
        if (type == typeof(int) && value.Value is double whole && whole == (int)whole) return (int)whole;
        if (value.Value?.GetType() == type) return value.Value;

        var kind = type == typeof(float)
            ? "a number"
            : type == typeof(int) ? "a whole number" : type == typeof(bool) ? "true or false" : "a text";
        return Refuse(value, $"{name} must be {kind}.");
    }

    /// <summary>
    /// A refused entry is left out and the rest are kept, so three entries with one bad make a list
    /// of two and a mistake.
    /// </summary>
    private object? ReadList(ContentValue value, Type type, string name)
    {
        if (value.Value is not List<ContentValue> values) return Refuse(value, $"{name} must be a list, like [\"first\", \"second\"].");

        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var entry in values)
            if (Read(entry, type.GenericTypeArguments[0], name) is { } read) list.Add(read);

        return list;
    }

    private Array? ReadArray(ContentValue value, Type element, string name)
    {
        if (ReadList(value, typeof(List<>).MakeGenericType(element), name) is not IList list) return null;

        var array = Array.CreateInstance(element, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    private object? ReadEnum(ContentValue value, Type type, string name)
    {
        // Enum.Parse alone would also take a number in quotes, such as "2"; the look at the names
        // prevents that.
        if (value.Value is string word && Enum.GetNames(type).Contains(word)) return Enum.Parse(type, word);

        return Refuse(value, $"{name} is '{value.Value}'; it must be one of {string.Join(", ", Enum.GetNames(type))}.");
    }

    private object ReadNested(ContentRow nested, Type type)
    {
        // Fill sets _row to the nested row. Without putting the outer one back, later mistakes in
        // the outer row would be noted against the wrong row.
        var outer = _row;
        var definition = Activator.CreateInstance(type)!;
        Fill(definition, nested);
        _row = outer;
        return definition;
    }

    private object? FindDefinition(ContentValue value, Type type, string name)
    {
        var ids = type == typeof(GroupData) ? groups : type == typeof(BonusEffectData) ? bonuses : things;
        if (value.Value is not string id) return Refuse(value, $"{name} must be an id in quotes.");
        // The id must also lead to the right kind: that of an item does not fit a field for a
        // character.
        if (ids.Find(id) is { } found && type.IsInstanceOfType(found)) return found;

        return Refuse(value, $"{name} names '{id}', but there is no such {KindOf(type)}{Suggest(ids.Nearest(id, type))}");
    }

    /// <summary>
    /// Makes a word for messages from the class name: BonusEffectData becomes "bonus".
    /// </summary>
    private static string KindOf(Type type) => type.Name.Replace("Data", "").Replace("Effect", "").ToLowerInvariant();

    private static string Suggest(string? nearest) =>
        nearest == null ? "; write it down first, or take the name out." : $"; did you mean '{nearest}'?";

    private object? Refuse(ContentValue value, string text)
    {
        mistakes.Add(_row.Mistake(value.Line, text));
        return null;
    }
}
