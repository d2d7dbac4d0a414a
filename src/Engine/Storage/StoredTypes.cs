using System.Reflection;

namespace Quorrin.Engine.Storage;

/// <summary>Every type that can stand in a graph: the listed classes, and what their fields are declared as.</summary>
internal sealed class StoredTypes
{
    /// <summary>The place of a map's comparer among its members.</summary>
    public const int Comparer = 1;

    public readonly string Library;

    private readonly HashSet<Type> _listed;
    private readonly bool _takesDeclared;
    private readonly Dictionary<Type, StoredType> _types = [];
    private readonly Dictionary<string, StoredType> _records = [];

    /// <param name="takesDeclared">Records that a field is declared as need not be listed.</param>
    public StoredTypes(string library, Type[] listed, bool takesDeclared)
    {
        Library = library;
        _listed = [.. listed];
        _takesDeclared = takesDeclared;
        foreach (var type in listed) Describe(type);
    }

    /// <summary>How a type is stored. An error when it is neither listed nor declared in a listed class.</summary>
    public StoredType Of(Type type) => _types.TryGetValue(type, out var known) ? known : throw NotListed(type);

    /// <summary>The record of that name in a file; none when it is not listed.</summary>
    public StoredType? FindRecord(string name) => _records.GetValueOrDefault(name);

    private StoredType Describe(Type type)
    {
        if (_types.TryGetValue(type, out var known)) return known;

        if (type == typeof(string)) return Keep(new() { Type = type, Shape = StoredShape.Text, Name = "System.String" });
        if (Enum.TryParse<PrimitiveCode>(type.Name, out var code) && type.Namespace == "System")
            return Keep(new() { Type = type, Shape = StoredShape.Primitive, Name = $"System.{type.Name}", Primitive = code });

        if (type.IsArray) return DescribeArray(type, Describe(type.GetElementType()!));
        if (IsGeneric(type, typeof(List<>))) return DescribeList(type, Describe(type.GetGenericArguments()[0]));
        if (FindInterface(type, typeof(IDictionary<,>)) is { } map) return DescribeMap(type, map.GetGenericArguments());
        if (type.IsEnum || IsGeneric(type, typeof(KeyValuePair<,>))) return DescribeRecord(type);
        if (_takesDeclared ? IsRecord(type) : _listed.Contains(type)) return DescribeRecord(type);

        throw NotListed(type);
    }

    // Small values of the platform are as good as our own. Its classes may hold files, tasks and the like.
    private static bool IsRecord(Type type) => type.IsValueType
        ? !type.IsPrimitive && Nullable.GetUnderlyingType(type) == null
        : !type.IsAbstract && !type.IsPointer && !IsOfPlatform(type);

    private static bool IsOfPlatform(Type type) => type.Namespace is { } name && (name == "System" || name.StartsWith("System."));

    private StoredType Keep(StoredType type) => _types[type.Type] = type;

    private StoredType DescribeArray(Type type, StoredType element) => Keep(new()
    {
        Type = type,
        Shape = StoredShape.Array,
        Name = $"{element.Name}[{new string(',', type.GetArrayRank() - 1)}]",
        Library = element.Library,
        Element = element,
    });

    private StoredType DescribeList(Type type, StoredType element)
    {
        var count = Describe(typeof(int));
        return Keep(new()
        {
            Type = type,
            Shape = StoredShape.List,
            Name = $"System.Collections.Generic.List`1[{element.FullName}]",
            Element = element,
            Items = StoredItems.Of(element.Type),
            Members = [new("_items", DescribeArray(element.Type.MakeArrayType(), element)), new("_size", count), new("_version", count)],
        });
    }

    private StoredType DescribeMap(Type type, Type[] keyAndValue)
    {
        var count = Describe(typeof(int));
        var pair = Describe(typeof(KeyValuePair<,>).MakeGenericType(keyAndValue));
        return Keep(new()
        {
            Type = type,
            Shape = StoredShape.Map,
            Name = GenericName(typeof(Dictionary<,>), keyAndValue),
            Element = pair,
            Items = StoredItems.Of(pair.Type),
            Members =
            [
                new("Version", count),
                new("Comparer", DescribeComparer(Describe(keyAndValue[0]))),
                new("HashSize", count),
                new("KeyValuePairs", DescribeArray(pair.Type.MakeArrayType(), pair)),
            ],
        });
    }

    private static StoredType DescribeComparer(StoredType key) => new()
    {
        Type = typeof(object),
        Shape = StoredShape.Record,
        Name = $"System.Collections.Generic.{(key.Type.IsEnum ? "Enum" : "Generic")}EqualityComparer`1[{key.FullName}]",
    };

    private StoredType DescribeRecord(Type type)
    {
        var record = Keep(new()
        {
            Type = type,
            Shape = StoredShape.Record,
            Name = type.IsGenericType ? GenericName(type.GetGenericTypeDefinition(), type.GetGenericArguments()) : type.FullName!,
            Library = IsOfPlatform(type) ? null : Library,
        });
        _records[record.Name] = record;

        // After the record is known: a class may hold others of its own kind.
        record.Members = MembersOf(type);
        return record;
    }

    private string GenericName(Type definition, Type[] arguments) =>
        $"{definition.FullName}[{string.Join(',', arguments.Select(argument => Describe(argument).FullName))}]";

    // A class names its own fields first, then those that it inherits; private inherited ones carry the name of their class.
    private StoredMember[] MembersOf(Type type)
    {
        const BindingFlags declared = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        var members = new List<StoredMember>();
        for (var owner = type; owner != null && owner != typeof(object); owner = owner.BaseType)
        {
            var prefix = owner == type ? "" : owner.Name + "+";
            foreach (var field in owner.GetFields(declared).OrderBy(f => f.MetadataToken))
                members.Add(new(field.IsPrivate ? prefix + field.Name : field.Name, Describe(field.FieldType), field));
        }

        return [.. members];
    }

    private static bool IsGeneric(Type type, Type definition) => type.IsGenericType && type.GetGenericTypeDefinition() == definition;

    private static Type? FindInterface(Type type, Type definition) => type.GetInterfaces().FirstOrDefault(i => IsGeneric(i, definition));

    private static ArgumentException NotListed(Type type) =>
        new($"{type} is not among the classes that this graph may hold. Add it to the list, or keep it out of the stored fields.");
}
