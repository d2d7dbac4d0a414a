/*
 * Builds objects from a stored graph, led by the declared type of each place and not by what the
 * file claims. The reader shares its position with the GraphFile, which already knows where each
 * numbered object begins: BuildObject jumps there, builds, and jumps back. Build chooses by the
 * record's code, then BuildClass and BuildArray by the declared shape, and these come back to
 * Build for members and entries. Finished and half-finished objects are remembered by number,
 * unless copies are wanted. Depth and entries are counted along the way, and going over either
 * limit throws.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quorrin.Engine.Storage;

/// <summary>
/// Builds the objects of one stored graph. The file chooses among listed classes only, and only where a field of that kind is declared.
/// </summary>
/// <param name="copies">What is referred to twice is built twice, and counts twice as entries.</param>
internal sealed class GraphReader(GraphFile file, StoredTypes types, int maxDepth, int maxEntries, bool copies)
{
    /// <summary>
    /// By object number. With copies only texts get in here.
    /// </summary>
    private readonly Dictionary<int, object> _built = [];
    private readonly GraphBytes _bytes = file.Bytes;
    private readonly object _int = 0;
    private readonly object _float = 0f;
    private int _depth;
    /// <summary>
    /// The sum over the whole life of the reader: lengths of arrays, bytes of skipped members and,
    /// with copies, each class or array built. It never goes down.
    /// </summary>
    private int _entries;

    /// <summary>None when the graph begins with another class.</summary>
    public object? Read(StoredType expected)
    {
        // This only looks at the root's class. BuildObject starts again from the root's place, so
        // nothing has to be put back. An unlisted class has no type, which is assignable to
        // nothing, and gives null.
        _bytes.Position = file.PlaceOf(file.Root);
        var code = file.ReadCode();
        return IsClass(code) && expected.Type.IsAssignableFrom(Identify(file.OpenClass(code, out _), expected).Type?.Type)
            ? BuildObject(file.Root, expected)
            : null;
    }

    /// <summary>The same for whatever may stand alone: an array, a text, a plain value.</summary>
    public object ReadValue(StoredType expected) => BuildObject(file.Root, expected);

    private object BuildObject(int id, StoredType declared)
    {
        // The file may refer to one object from fields of different types, so a known object is
        // checked against each of them.
        if (_built.TryGetValue(id, out var known)) return declared.Type.IsInstanceOfType(known) ? known : throw Wrong(declared, known);

        var place = _bytes.Position;
        _bytes.Position = file.PlaceOf(id);
        // Only classes, arrays and texts have a noted place, so neither null nor another reference
        // can stand here.
        var built = Build(declared)!;
        _bytes.Position = place;

        // However often a text is referred to, it is made once.
        if (built is string) _built[id] = built;
        return built;
    }

    /// <summary>
    /// Primitive members stand in the file as bare values. All others begin with a record code.
    /// </summary>
    private object? BuildMember(MemberKind kind, PrimitiveCode code, StoredType declared) =>
        kind == MemberKind.Primitive ? BuildPlain(code, declared) : Build(declared);

    private object BuildPlain(PrimitiveCode code, StoredType declared)
    {
        // Play time was a float in the first version.
        var isWidened = code == PrimitiveCode.Single && declared.Primitive == PrimitiveCode.Double;
        // The stored type must be the declared one, apart from a float for a double: an int for a
        // long is refused.
        if (declared.Shape != StoredShape.Primitive || declared.Primitive != code && !isWidened) throw Wrong(declared, code);

        if (code == PrimitiveCode.Int32) return Box(_int, _bytes.Read<int>());
        if (code != PrimitiveCode.Single) return _bytes.ReadPlain(code);

        // One NaN would spread through everything that it is added to.
        var number = _bytes.Read<float>();
        var finite = float.IsFinite(number) ? number : 0;
        return isWidened ? (double)finite : Box(_float, finite);
    }

    // Whoever gets a number copies it at once, so one box serves all of them. That saves a saved game a megabyte of garbage.
    private static object Box<T>(object box, T number) where T : struct
    {
        // This writes into the existing box, so the number read before is gone. T must be the very
        // type in the box.
        Unsafe.Unbox<T>(box) = number;
        return box;
    }

    private object? Build(StoredType declared)
    {
        var code = file.ReadCode();
        switch (code)
        {
            case RecordCode.Null: return declared.Type.IsValueType ? throw Wrong(declared, "nothing") : null;
            case RecordCode.Reference: return BuildObject(_bytes.Read<int>(), declared);
            case RecordCode.Plain: return BuildPlain((PrimitiveCode)_bytes.ReadByte(), declared);
            case RecordCode.Text:
                if (declared.Shape != StoredShape.Text) throw Wrong(declared, "a text");
                // The text's number is passed over. BuildObject remembers a text that is reached
                // by a reference.
                _bytes.Read<int>();
                return _bytes.ReadText();
        }

        // Without the memory of built objects a small file can grow huge: ten levels that each
        // refer twice to the next end in 1,024 objects.
        if (copies) Count(1);
        if (++_depth > maxDepth) throw new InvalidDataException($"The graph is nested deeper than {maxDepth} levels.");
        var built = IsClass(code) ? BuildClass(file.OpenClass(code, out var id), id, declared) : BuildArray(code, declared);
        _depth--;
        return built;
    }

    private static bool IsClass(RecordCode code) => code is RecordCode.SameClass or RecordCode.SystemClass or RecordCode.Class;

    private object BuildClass(GraphLayout layout, int id, StoredType declared) => declared.Shape switch
    {
        StoredShape.Record => BuildRecord(layout, id, declared),
        StoredShape.List or StoredShape.Map => BuildCollection(layout, id, declared),
        StoredShape.Primitive => BuildBoxed(layout, declared),
        _ => throw Wrong(declared, layout.ClassName),
    };

    private object BuildRecord(GraphLayout layout, int id, StoredType declared)
    {
        var type = Identify(layout, declared).Type;
        if (type == null || !declared.Type.IsAssignableFrom(type.Type)) throw Wrong(declared, layout.ClassName);

        // Kept before its members are read, so that a child that refers back to its parent finds
        // it, though only partly filled. Otherwise the circle would be built until the depth
        // limit.
        var built = Keep(id, type.Create(), type);
        for (var i = 0; i < layout.Names.Length; i++)
        {
            // Members stand one after another without an index, so one that fills no field must
            // still be read past.
            if (layout.Targets![i] is { } target) target.Field!.SetValue(built, BuildMember(layout.Kinds[i], layout.Codes[i], target.Type));
            else Skip(layout, i);
        }

        return built;
    }

    /// <summary>Finds the class that a layout means, and its members.</summary>
    private GraphLayout Identify(GraphLayout layout, StoredType declared)
    {
        if (layout.Targets != null) return layout;

        layout.Type = declared.Library == null ? declared : types.FindRecord(layout.ClassName);
        layout.Targets = Array.ConvertAll(layout.Names, name => FindMember(layout.Type, name));
        return layout;
    }

    private static StoredMember? FindMember(StoredType? type, string name)
    {
        foreach (var member in type?.Members ?? [])
            if (member.Name == name) return member;
        return null;
    }

    /// <summary>
    /// Goes over the members once to find the entries and the size, because the size may stand
    /// behind the entries. Only then does Fill go back. A map without entries stays empty, while a
    /// list without its array is refused.
    /// </summary>
    private object BuildCollection(GraphLayout layout, int id, StoredType declared)
    {
        var isList = declared.Shape == StoredShape.List;
        var collection = Keep(id, declared.Create(), declared);
        var entries = -1;
        var count = -1;
        for (var i = 0; i < layout.Names.Length; i++)
        {
            if (layout.Names[i] == (isList ? declared.Members[0] : declared.Members[^1]).Name) entries = _bytes.Position;
            if (!isList || layout.Names[i] != "_size") Skip(layout, i);
            else count = (int)_bytes.ReadPlain(layout.Codes[i]);   // a list keeps room for more than it holds
        }

        if (entries >= 0) Fill(collection, entries, count, declared);
        else if (isList) throw Wrong(declared, layout.ClassName);
        return collection;
    }

    private void Fill(object collection, int place, int count, StoredType declared)
    {
        // The position must end up behind the collection's last member, where the caller reads on.
        var end = _bytes.Position;
        _bytes.Position = place;
        var code = file.ReadCode();
        // The array stands either right here or elsewhere under its own number.
        if (code == RecordCode.Reference)
        {
            _bytes.Position = file.PlaceOf(_bytes.Read<int>());
            code = file.ReadCode();
        }

        var array = OpenArray(code, declared, out _);
        // A map, or a list without a size, takes the whole array. A list of 3 with room for 4 has
        // count 3, and its fourth entry is never read.
        if (count < 0) count = array.Length;
        if (count > array.Length) throw new InvalidDataException($"A list of {count} has only {array.Length} entries.");

        var nulls = 0;
        for (var i = 0; i < count; i++) declared.Items!.Add(collection, BuildEntry(array, declared.Element!, ref nulls));
        _bytes.Position = end;
    }

    private object BuildArray(RecordCode code, StoredType declared)
    {
        if (declared.Shape != StoredShape.Array) throw Wrong(declared, "an array");

        var stored = OpenArray(code, declared, out var id);
        if (stored.Sides.Length != declared.Type.GetArrayRank()) throw Wrong(declared, $"an array with {stored.Sides.Length} sides");

        var element = declared.Element!;
        // OpenArray has counted the length by now, so an array beyond the limit throws before
        // memory is taken for it.
        var array = (Array)Keep(id, Array.CreateInstance(element.Type, stored.Sides), declared);
        if (IsAsInMemory(stored, element))
        {
            var size = GraphBytes.SizeOf(stored.Code);
            // The span covers the array's raw bytes, which lie in one row whatever its rank: 2 by
            // 3 ints are 24 bytes.
            var target = MemoryMarshal.CreateSpan(ref MemoryMarshal.GetArrayDataReference(array), stored.Length * size);
            _bytes.Take(target.Length).CopyTo(target);
            return array;
        }

        var nulls = 0;
        for (var i = 0; i < stored.Length; i++) Put(array, i, BuildEntry(stored, element, ref nulls));
        return array;
    }

    private GraphArray OpenArray(RecordCode code, StoredType declared, out int id)
    {
        if (code is not (RecordCode.Array or RecordCode.PrimitiveArray or RecordCode.ObjectArray or RecordCode.TextArray))
            throw Wrong(declared, code);

        var array = file.OpenArray(code, out id);
        Count(array.Length);
        return array;
    }

    // Such an array is copied as a whole. The bytes of truth values and dates have to be looked at.
    private static bool IsAsInMemory(GraphArray stored, StoredType element) =>
        stored.Kind == MemberKind.Primitive && stored.Code == element.Primitive && GraphBytes.SizeOf(stored.Code) > 0
        && stored.Code is not (PrimitiveCode.Boolean or PrimitiveCode.DateTime);

    /// <summary>
    /// The caller keeps nulls between calls, because one record may stand for several entries.
    /// After a record of 3, this call and the next two give null, and the fourth looks at the file
    /// again.
    /// </summary>
    private object? BuildEntry(GraphArray array, StoredType declared, ref int nulls)
    {
        if (array.Kind == MemberKind.Primitive) return BuildPlain(array.Code, declared);
        if (nulls == 0) nulls = file.TakeNulls();
        if (nulls == 0) return Build(declared);

        nulls--;
        return declared.Type.IsValueType ? throw Wrong(declared, "nothing") : null;
    }

    private static void Put(Array array, int index, object? entry)
    {
        // Only rows of reference types match here. Arrays of values need SetValue to unbox the
        // entry.
        if (array is object?[] row) row[index] = entry;
        else if (array.Rank == 1) array.SetValue(entry, index);
        else array.SetValue(entry, PlaceIn(array, index));
    }

    private static int[] PlaceIn(Array array, int index)
    {
        var place = new int[array.Rank];
        // The last side runs fastest. In an array of 2 by 3, index 4 gives 1 remainder 1, then 0
        // remainder 1, so the place is [1, 1].
        for (var side = place.Length - 1; side >= 0; side--) (index, place[side]) = Math.DivRem(index, array.GetLength(side));
        return place;
    }

    // A plain value that stands alone has the fields of its class.
    private object BuildBoxed(GraphLayout layout, StoredType declared)
    {
        if (layout.ClassName != declared.Name) throw Wrong(declared, layout.ClassName);

        var fields = new Dictionary<string, object>();
        // ReadPlain makes a new box for each number. With the shared box of BuildPlain, the four
        // ints of a decimal would all show the last one read.
        for (var i = 0; i < layout.Names.Length; i++) fields[layout.Names[i]] = _bytes.ReadPlain(layout.Codes[i]);
        return declared.Primitive switch
        {
            PrimitiveCode.TimeSpan => new TimeSpan((long)fields["_ticks"]),
            PrimitiveCode.DateTime => GraphBytes.DateOf((ulong)fields["dateData"]),
            PrimitiveCode.Decimal => new decimal([(int)fields["lo"], (int)fields["mid"], (int)fields["hi"], (int)fields["flags"]]),
            _ => fields["m_value"].GetType() == declared.Type ? fields["m_value"] : throw Wrong(declared, fields["m_value"]),
        };
    }

    // Counted, or a short message could have the same long member skipped again and again.
    private void Skip(GraphLayout layout, int member)
    {
        var place = _bytes.Position;
        file.SkipMember(layout.Kinds[member], layout.Codes[member]);
        Count(_bytes.Position - place);
    }

    private void Count(int entries)
    {
        // Checked, because a sum that wrapped below 0 would pass the limit.
        _entries = checked(_entries + entries);
        if (_entries > maxEntries) throw new InvalidDataException($"The graph has more than {maxEntries} entries.");
    }

    private object Keep(int id, object built, StoredType type)
    {
        // Values are not kept, so each reference to one builds it anew.
        if (!copies && !type.Type.IsValueType) _built[id] = built;
        return built;
    }

    private static InvalidDataException Wrong(StoredType declared, object found) => new($"Where {declared.Name} belongs stands {found}.");
}
