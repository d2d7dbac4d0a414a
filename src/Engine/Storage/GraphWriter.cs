/*
 * Turns an object graph into a stream of binary records. Write puts out the header, gives the root
 * its id and then empties a queue: each object taken from it is written in the shape that
 * StoredTypes holds for its type, and the objects met in its members get an id, a reference in the
 * stream and a place in the queue. Plain values, texts and value types are written in place
 * instead. Ids, known texts and known layouts last as long as the writer, so a writer serves one
 * graph.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Quorrin.Engine.Storage;

/// <summary>Writes one graph: the root, then whatever was referred to, in the order in which it was met.</summary>
internal sealed class GraphWriter(Stream stream, StoredTypes types)
{
    private const int LibraryId = 2;

    private readonly BinaryWriter _out = new(stream, Encoding.UTF8, leaveOpen: true);
    /// <summary>
    /// Compared by identity: two equal but separate objects keep two ids, and one object met twice
    /// keeps one.
    /// </summary>
    private readonly Dictionary<object, int> _objects = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<string, int> _texts = [];
    /// <summary>
    /// The count of members belongs to the key because an empty map has a layout of its own with
    /// one member fewer.
    /// </summary>
    private readonly Dictionary<(StoredType, int members), int> _layouts = [];
    private readonly Queue<(int id, object value)> _waiting = [];
    /// <summary>
    /// The root has id 1 and the library 2, so the first id handed out is 3.
    /// </summary>
    private int _lastId = LibraryId;

    public void Write(object root)
    {
        WriteHeader();
        _objects[root] = 1;
        _waiting.Enqueue((1, root));
        while (_waiting.TryDequeue(out var next)) WriteObject(next.id, next.value, types.Of(next.value.GetType()));

        _out.Write((byte)RecordCode.End);
        _out.Flush();
    }

    private void WriteHeader()
    {
        _out.Write((byte)RecordCode.Header);
        foreach (var number in (ReadOnlySpan<int>)[1, -1, 1, 0]) _out.Write(number);   // root, no call, version 1.0

        _out.Write((byte)RecordCode.Library);
        _out.Write(LibraryId);
        _out.Write(types.Library);
    }

    private void WriteObject(int id, object value, StoredType type)
    {
        switch (type.Shape)
        {
            case StoredShape.Record: WriteRecord(id, value, type); break;
            case StoredShape.Array: WriteArray(id, (Array)value, type); break;
            case StoredShape.List: WriteList(id, type.Items!.ToArray(value), type); break;
            case StoredShape.Map: WriteMap(id, type.Items!.ToArray(value), type); break;
            case StoredShape.Text: WriteText(id, (string)value); break;
            default: WriteBoxed(id, value, type); break;
        }
    }

    // A plain value that stands alone has the fields of its class.
    private void WriteBoxed(int id, object value, StoredType type)
    {
        (string Name, object Number)[] fields = value switch
        {
            TimeSpan time => [("_ticks", time.Ticks)],
            DateTime date => [("ticks", date.Ticks), ("dateData", BitsOf(date))],
            decimal number => FieldsOf(decimal.GetBits(number)),
            _ => [("m_value", value)],
        };
        // The code is found by the .NET name of the field's type: the ticks of a TimeSpan are a
        // long, so Int64 gives 9.
        var codes = Array.ConvertAll(fields, field => Enum.Parse<PrimitiveCode>(field.Number.GetType().Name));

        _out.Write((byte)RecordCode.SystemClass);
        _out.Write(id);
        _out.Write(type.Name);
        _out.Write(fields.Length);
        foreach (var field in fields) _out.Write(field.Name);
        foreach (var _ in fields) _out.Write((byte)MemberKind.Primitive);
        foreach (var code in codes) _out.Write((byte)code);
        for (var i = 0; i < fields.Length; i++) WritePrimitive(fields[i].Number, codes[i]);
    }

    private static (string, object)[] FieldsOf(int[] bits) => [("flags", bits[3]), ("hi", bits[2]), ("lo", bits[0]), ("mid", bits[1])];

    private void WriteRecord(int id, object value, StoredType type)
    {
        WriteLayout(id, type, type.Members.Length);
        foreach (var member in type.Members) WriteMember(member.Field!.GetValue(value), member.Type);
    }

    private void WriteList(int id, Array items, StoredType type)
    {
        const int changes = 0;
        WriteLayout(id, type, type.Members.Length);
        // The values of _items, _size and _version, in this order. The array is an exact copy
        // without spare room, so its length is the size.
        WriteReference(items);
        _out.Write(items.Length);
        _out.Write(changes);
    }

    private void WriteMap(int id, Array pairs, StoredType type)
    {
        const int changes = 0;
        var isEmpty = pairs.Length == 0;
        // KeyValuePairs is the last member, so a count of 3 instead of 4 drops just that one.
        WriteLayout(id, type, isEmpty ? type.Members.Length - 1 : type.Members.Length);   // an empty map leaves out its pairs
        _out.Write(changes);
        // The comparer is a record without members, standing in place between Version and
        // HashSize, and it uses up an id.
        WriteLayout(++_lastId, type.Members[StoredTypes.Comparer].Type, 0);
        _out.Write(pairs.Length);
        if (!isEmpty) WriteReference(pairs);
    }

    /// <summary>The class name with its members. Later records of the same layout only name the first one.</summary>
    private void WriteLayout(int id, StoredType type, int members)
    {
        // The first record of a layout lends it its id. If record 5 described a class, record 9 of
        // that class is SameClass, 9, 5 and then its values.
        if (!_layouts.TryAdd((type, members), id))
        {
            _out.Write((byte)RecordCode.SameClass);
            _out.Write(id);
            _out.Write(_layouts[(type, members)]);
            return;
        }

        _out.Write((byte)(type.Library == null ? RecordCode.SystemClass : RecordCode.Class));
        _out.Write(id);
        _out.Write(type.Name);
        _out.Write(members);
        foreach (var member in type.Members.AsSpan(0, members)) _out.Write(member.Name);
        foreach (var member in type.Members.AsSpan(0, members)) _out.Write((byte)KindOf(member.Type));
        foreach (var member in type.Members.AsSpan(0, members)) WriteKindDetails(member.Type);
        if (type.Library != null) _out.Write(LibraryId);
    }

    private void WriteArray(int id, Array array, StoredType type)
    {
        var element = type.Element!;
        // One-dimensional arrays of plain values or texts have short records: an int[3] begins
        // with the record code, the id, 3 and the code 8 for Int32. Others need the general
        // header.
        if (array.Rank == 1 && element.Shape is StoredShape.Primitive)
        {
            _out.Write((byte)RecordCode.PrimitiveArray);
            _out.Write(id);
            _out.Write(array.Length);
            _out.Write((byte)element.Primitive);
        }
        else if (array.Rank == 1 && element.Shape is StoredShape.Text)
        {
            _out.Write((byte)RecordCode.TextArray);
            _out.Write(id);
            _out.Write(array.Length);
        }
        else WriteArrayHeader(id, array, element);

        // The type of the elements alone decides here, so an int[,] also goes out in one piece,
        // the last index running fastest as in memory.
        if (element.Shape is StoredShape.Primitive) WritePrimitives(array, element);
        else foreach (var item in array) WriteMember(item, element);
    }

    private void WriteArrayHeader(int id, Array array, StoredType element)
    {
        const byte single = 0, arrayOfArrays = 1, rectangular = 2;
        _out.Write((byte)RecordCode.Array);
        _out.Write(id);
        _out.Write(array.Rank > 1 ? rectangular : element.Shape is StoredShape.Array ? arrayOfArrays : single);
        _out.Write(array.Rank);
        for (var i = 0; i < array.Rank; i++) _out.Write(array.GetLength(i));
        _out.Write((byte)KindOf(element));
        WriteKindDetails(element);
    }

    // Straight from memory: a list of pictures has hundreds of megabytes.
    private void WritePrimitives(Array array, StoredType element)
    {
        // A char is encoded as UTF-8 and may take more than one byte, and decimal, TimeSpan and
        // DateTime are no primitives to the runtime, so these are written item by item through
        // their code.
        if (element.Type == typeof(char) || !element.Type.IsPrimitive)
        {
            foreach (var item in array) WritePrimitive(item, element.Primitive);
            return;
        }

        _out.Write(MemoryMarshal.CreateReadOnlySpan(ref MemoryMarshal.GetArrayDataReference(array), Buffer.ByteLength(array)));
    }

    private void WriteMember(object? value, StoredType type)
    {
        // Plain values stand bare, as the layout or the array header already tells their type. A
        // value type has no identity to refer to, so it is written in place under a fresh id;
        // other objects are referred to and wait their turn.
        if (type.Shape == StoredShape.Primitive) WritePrimitive(value!, type.Primitive);
        else if (value == null) _out.Write((byte)RecordCode.Null);
        else if (value is string text) WriteText(text);
        else if (type.Type.IsValueType) WriteRecord(++_lastId, value, type);
        else WriteReference(value);
    }

    private void WriteText(string text)
    {
        // Texts are matched by content, so equal strings share one id even when they are separate
        // objects.
        if (_texts.TryGetValue(text, out var known))
        {
            _out.Write((byte)RecordCode.Reference);
            _out.Write(known);
            return;
        }

        _texts[text] = ++_lastId;
        WriteText(_lastId, text);
    }

    private void WriteText(int id, string text)
    {
        _out.Write((byte)RecordCode.Text);
        _out.Write(id);
        _out.Write(text);
    }

    private void WriteReference(object value)
    {
        // The id is noted before the object is written, which ends cycles: a second meeting finds
        // it. The reference may stand in the stream ahead of its object.
        if (!_objects.TryGetValue(value, out var id))
        {
            id = ++_lastId;
            _objects[value] = id;
            _waiting.Enqueue((id, value));
        }

        _out.Write((byte)RecordCode.Reference);
        _out.Write(id);
    }

    private void WritePrimitive(object value, PrimitiveCode code)
    {
        switch (code)
        {
            case PrimitiveCode.Int32: _out.Write((int)value); break;
            case PrimitiveCode.Single: _out.Write((float)value); break;
            case PrimitiveCode.Boolean: _out.Write((bool)value); break;
            case PrimitiveCode.Byte: _out.Write((byte)value); break;
            case PrimitiveCode.SByte: _out.Write((sbyte)value); break;
            case PrimitiveCode.Char: _out.Write((char)value); break;
            case PrimitiveCode.Int16: _out.Write((short)value); break;
            case PrimitiveCode.UInt16: _out.Write((ushort)value); break;
            case PrimitiveCode.UInt32: _out.Write((uint)value); break;
            case PrimitiveCode.Int64: _out.Write((long)value); break;
            case PrimitiveCode.UInt64: _out.Write((ulong)value); break;
            case PrimitiveCode.Double: _out.Write((double)value); break;
            case PrimitiveCode.Decimal: _out.Write(((decimal)value).ToString(CultureInfo.InvariantCulture)); break;
            case PrimitiveCode.TimeSpan: _out.Write(((TimeSpan)value).Ticks); break;
            // For universal time, kind 1, bit 62 is set; for local time, kind 2, bit 63.
            case PrimitiveCode.DateTime: _out.Write(BitsOf((DateTime)value)); break;
            default: throw new ArgumentOutOfRangeException(nameof(code), code, "This plain value cannot be stored.");
        }
    }

    // The highest two bits tell universal time, local time or neither.
    private static ulong BitsOf(DateTime date) => (ulong)date.Ticks | (ulong)date.Kind << 62;

    /// <summary>
    /// The order of the arms matters. An int[] is a PrimitiveArray, but an int[,] falls through to
    /// SystemClass, having no library. Lists and maps are SystemClass too, whatever they hold,
    /// because their StoredType names no library.
    /// </summary>
    private static MemberKind KindOf(StoredType type) => type switch
    {
        { Shape: StoredShape.Primitive } => MemberKind.Primitive,
        { Shape: StoredShape.Text } => MemberKind.Text,
        { Shape: StoredShape.Array, Element.Shape: StoredShape.Primitive } when type.Type.IsSZArray => MemberKind.PrimitiveArray,
        { Shape: StoredShape.Array, Element.Shape: StoredShape.Text } when type.Type.IsSZArray => MemberKind.TextArray,
        { Library: null } => MemberKind.SystemClass,
        _ => MemberKind.Class,
    };

    private void WriteKindDetails(StoredType type)
    {
        // Must be called in the order in which the kinds were written. Text and TextArray add
        // nothing, since the kind says it all.
        switch (KindOf(type))
        {
            case MemberKind.Primitive: _out.Write((byte)type.Primitive); break;
            case MemberKind.PrimitiveArray: _out.Write((byte)type.Element!.Primitive); break;
            case MemberKind.SystemClass: _out.Write(type.Name); break;
            case MemberKind.Class:
                _out.Write(type.Name);
                _out.Write(LibraryId);
                break;
        }
    }
}
