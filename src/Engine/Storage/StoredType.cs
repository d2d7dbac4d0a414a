using System.Reflection;
using System.Runtime.CompilerServices;

namespace Quorrin.Engine.Storage;

internal enum StoredShape { Primitive, Text, Record, List, Map, Array }

/// <summary>How one type stands in a stored graph. Enumerations and pairs are records with one and two members.</summary>
internal sealed class StoredType
{
    public required Type Type { get; init; }
    public required StoredShape Shape { get; init; }
    public required string Name { get; init; }

    /// <summary>The library whose class this is; none for the platform's own.</summary>
    public string? Library { get; init; }

    public PrimitiveCode Primitive { get; init; }

    /// <summary>In the order in which they are written.</summary>
    public StoredMember[] Members { get; set; } = [];

    /// <summary>What an array, a list or a map holds; of a map these are pairs.</summary>
    public StoredType? Element { get; set; }

    /// <summary>Of lists and maps.</summary>
    public StoredItems? Items { get; set; }

    /// <summary>The name inside the brackets of a generic class.</summary>
    public string FullName => $"[{Name}, {Library ?? "mscorlib"}]";

    private ConstructorInvoker? _constructor;
    private volatile bool _isConstructorKnown;   // messages are read on several threads

    /// <summary>A record without a constructor of its own, or one that wants arguments, begins with zeros.</summary>
    public object Create()
    {
        if (!_isConstructorKnown)
        {
            const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
            var constructor = Type.IsValueType ? null : Type.GetConstructor(own, Type.EmptyTypes);
            _constructor = constructor == null ? null : ConstructorInvoker.Create(constructor);
            _isConstructorKnown = true;
        }

        return _constructor == null ? RuntimeHelpers.GetUninitializedObject(Type) : _constructor.Invoke();
    }
}

/// <summary>One named value of a record. Those of lists and maps have no field: the codec fills them in.</summary>
internal readonly record struct StoredMember(string Name, StoredType Type, FieldInfo? Field = null);
