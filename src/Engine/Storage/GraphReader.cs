using System.Formats.Nrbf;
using System.Reflection.Metadata;

namespace Quorrin.Engine.Storage;

/// <summary>
/// Builds the objects of one graph from its records. The file chooses among listed classes only, and only where a field of that kind is
/// declared.
/// </summary>
/// <param name="copies">What is referred to twice is built twice, and counts twice as entries.</param>
internal sealed class GraphReader(StoredTypes types, int maxDepth, int maxEntries, bool copies)
{
    private readonly Dictionary<SerializationRecordId, object> _built = [];

    // All records of one layout share one name object, so what the first one teaches saves looking everything up again.
    private readonly Dictionary<TypeName, (StoredType? type, StoredMember[] members)> _layouts = new(ReferenceEqualityComparer.Instance);

    private int _depth;
    private int _entries;

    /// <summary>None when the graph begins with another class.</summary>
    public object? Read(SerializationRecord root, StoredType expected) =>
        root is ClassRecord record && expected.Type.IsAssignableFrom(LayoutOf(record, expected).type?.Type) ? Build(root, expected) : null;

    /// <summary>The same for whatever may stand alone: an array, a text, a plain value.</summary>
    public object ReadValue(SerializationRecord root, StoredType expected) =>
        Build(root is PrimitiveTypeRecord plain ? plain.Value : root, expected)!;

    /// <summary>The listed class that a record names, with those of its members that the file has.</summary>
    private (StoredType? type, StoredMember[] members) LayoutOf(ClassRecord record, StoredType declared)
    {
        if (_layouts.TryGetValue(record.TypeName, out var known)) return known;

        var type = declared.Library == null ? declared : types.FindRecord(record.TypeName.FullName);
        return _layouts[record.TypeName] = (type, type == null ? [] : Array.FindAll(type.Members, member => record.HasMember(member.Name)));
    }

    private object? Build(object? stored, StoredType declared)
    {
        if (stored == null) return declared.Type.IsValueType ? throw Wrong(declared, "nothing") : null;
        if (declared.Shape is StoredShape.Primitive or StoredShape.Text)
        {
            if (stored.GetType() != declared.Type) throw Wrong(declared, stored);

            // One NaN would spread through everything that it is added to.
            return stored is float number && !float.IsFinite(number) ? 0f : stored;
        }

        if (stored is not SerializationRecord record) throw Wrong(declared, stored);
        if (_built.TryGetValue(record.Id, out var known))
            return declared.Type.IsInstanceOfType(known) ? known : throw Wrong(declared, known);

        if (copies) Count(1);
        if (++_depth > maxDepth) throw new InvalidDataException($"The graph is nested deeper than {maxDepth} levels.");
        var built = declared.Shape switch
        {
            StoredShape.Record => BuildRecord(record, declared),
            StoredShape.Array => BuildArray(record, declared),
            _ => BuildCollection(record, declared),
        };
        _depth--;
        return built;
    }

    private object BuildRecord(SerializationRecord stored, StoredType declared)
    {
        if (stored is not ClassRecord record) throw Wrong(declared, stored);

        var (type, members) = LayoutOf(record, declared);
        if (type == null || !declared.Type.IsAssignableFrom(type.Type)) throw Wrong(declared, record.TypeName.FullName);

        var built = Keep(record, type.Create(), type);
        foreach (var member in members) member.Field!.SetValue(built, Build(record.GetRawValue(member.Name), member.Type));
        return built;
    }

    private object BuildCollection(SerializationRecord stored, StoredType declared)
    {
        if (stored is not ClassRecord record) throw Wrong(declared, stored);
        var isList = declared.Shape == StoredShape.List;
        var items = isList ? declared.Members[0] : declared.Members[^1];
        var collection = Keep(record, declared.Create(), declared);
        if (!record.HasMember(items.Name)) return isList ? throw Wrong(declared, record.TypeName.FullName) : collection;

        var entries = EntriesOf(record.GetArrayRecord(items.Name), items.Type);
        var count = isList ? record.GetInt32("_size") : entries.Length;   // a list keeps room for more than it holds
        for (var i = 0; i < count; i++) declared.Items!.Add(collection, Build(entries.GetValue(i), declared.Element!));
        return collection;
    }

    private object BuildArray(SerializationRecord stored, StoredType declared)
    {
        if (stored is not ArrayRecord record) throw Wrong(declared, stored);
        var entries = EntriesOf(record, declared);
        if (declared.Type.IsInstanceOfType(entries)) return Keep(record, entries, declared);

        var array = (Array)Keep(record, Array.CreateInstance(declared.Element!.Type, entries.Length), declared);
        for (var i = 0; i < array.Length; i++) array.SetValue(Build(entries.GetValue(i), declared.Element!), i);
        return array;
    }

    // Plain values and texts come ready to use, everything else as records.
    private Array EntriesOf(ArrayRecord? record, StoredType declared)
    {
        if (record == null) throw Wrong(declared, "nothing");
        var length = 1;
        foreach (var side in record.Lengths) length = checked(length * side);
        Count(length);

        return record switch
        {
            SZArrayRecord<SerializationRecord> records => records.GetArray(),
            SZArrayRecord<string> texts => texts.GetArray(),
            _ => record.GetArray(declared.Type),
        };
    }

    private void Count(int entries)
    {
        _entries = checked(_entries + entries);
        if (_entries > maxEntries) throw new InvalidDataException($"The graph has more than {maxEntries} entries.");
    }

    private object Keep(SerializationRecord record, object built, StoredType type)
    {
        if (!copies && !type.Type.IsValueType) _built[record.Id] = built;
        return built;
    }

    private static InvalidDataException Wrong(StoredType declared, object found) => new($"Where {declared.Name} belongs stands {found}.");
}
