using System.Text.Json;

namespace KorvelEngine;

/// <summary>
/// A value in a content file that knows its line. It is a text, a number, true, false, a list or a <see cref="ContentRow"/>.
/// </summary>
internal readonly record struct ContentValue(object? Value, int Line);

/// <summary>An object in a content file: its values by name, in their order.</summary>
internal sealed record ContentRow(string File, int Line, Dictionary<string, ContentValue> Values)
{
    /// <summary>Something wrong with this object, which is named by the first of its values.</summary>
    public ContentMistake Mistake(int line, string text) =>
        new(File, line, Values.FirstOrDefault().Value.Value is string name ? $"'{name}': {text}" : text);
}

/// <summary>Reads JSON and remembers the lines, which the platform's own reader forgets.</summary>
internal ref struct ContentFile
{
    private readonly string _name;
    private readonly ReadOnlySpan<byte> _text;
    private Utf8JsonReader _json;
    private int _line = 1;
    private long _counted;

    private ContentFile(string name, ReadOnlySpan<byte> text)
    {
        _name = name;
        _text = text;
        _json = new Utf8JsonReader(text, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
    }

    /// <summary>The objects of a file. A <see cref="JsonException"/> knows the line where it stops being JSON.</summary>
    public static List<ContentRow> ReadRows(string name, byte[] text)
    {
        if (ReadAnything(name, text).Value is not List<ContentValue> values || values.Exists(value => value.Value is not ContentRow))
            throw new JsonException("A content file is a list of objects: [ { ... }, { ... } ].", null, 0, null);

        return values.ConvertAll(value => (ContentRow)value.Value!);
    }

    public static ContentValue ReadAnything(string name, byte[] text)
    {
        var file = new ContentFile(name, text);
        file._json.Read();
        return file.ReadValue();
    }

    /// <summary>A file that gives each of its lists a name.</summary>
    public static ContentRow ReadObject(string name, byte[] text) => ReadAnything(name, text).Value as ContentRow
        ?? throw new JsonException("This file is an object of lists: { \"Prop\": [ { ... } ] }.", null, 0, null);

    /// <summary>The objects in all lists of such a file.</summary>
    public static List<ContentRow> ReadNamedLists(string name, byte[] text) =>
        [.. ReadObject(name, text).Values.Values.SelectMany(RowsOf)];

    /// <summary>What a thing is called that has a name but no title: "Flower pot" for "flower_pot".</summary>
    public static string TitleFrom(string name) => char.ToUpperInvariant(name[0]) + name[1..].Replace('_', ' ');

    public static IEnumerable<ContentRow> RowsOf(ContentValue list) =>
        (list.Value as List<ContentValue> ?? []).Select(value => value.Value).OfType<ContentRow>();

    private ContentValue ReadValue()
    {
        var line = GetCurrentLine();
        return new(_json.TokenType switch
        {
            JsonTokenType.StartObject => ReadRow(line),
            JsonTokenType.StartArray => ReadList(),
            JsonTokenType.String => _json.GetString(),
            JsonTokenType.Number => _json.GetDouble(),
            JsonTokenType.True => true,
            JsonTokenType.False => false,
            _ => null,
        }, line);
    }

    private ContentRow ReadRow(int line)
    {
        var values = new Dictionary<string, ContentValue>();
        while (_json.Read() && _json.TokenType != JsonTokenType.EndObject)
        {
            var name = _json.GetString()!;
            var nameLine = GetCurrentLine();
            _json.Read();
            if (!values.TryAdd(name, ReadValue()))
                throw new JsonException($"'{name}' stands here twice; keep one.", null, nameLine - 1, null);
        }

        return new(_name, line, values);
    }

    private List<ContentValue> ReadList()
    {
        var values = new List<ContentValue>();
        while (_json.Read() && _json.TokenType != JsonTokenType.EndArray) values.Add(ReadValue());
        return values;
    }

    private int GetCurrentLine()
    {
        for (; _counted < _json.TokenStartIndex; _counted++)
            if (_text[(int)_counted] == '\n') _line++;

        return _line;
    }
}
