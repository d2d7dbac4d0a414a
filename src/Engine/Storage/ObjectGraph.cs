using System.Text;

namespace Quorrin.Engine.Storage;

/// <summary>
/// Keeps whole object graphs in the MS-NRBF format: records with all their fields, lists, maps, arrays and plain values.
/// It writes and builds only the classes that it is made for, together with what their fields are declared as.
/// </summary>
public sealed class ObjectGraph
{
    private readonly StoredTypes _types;

    // Lists may have so much empty room at their ends, however short the file is.
    private readonly int _emptyEntries = 1 << 16;

    // What stands once and is referred to twice is read as two copies, so nothing can lead back to itself.
    private readonly bool _readsCopies;

    /// <param name="library">Written beside the class names. Files are read whatever library they name.</param>
    /// <param name="classes">Every class of record that a file may hold, subclasses too.</param>
    public ObjectGraph(string library, params Type[] classes) : this(new StoredTypes(library, classes, takesDeclared: false)) { }

    private ObjectGraph(StoredTypes types) => _types = types;

    private ObjectGraph(Type message, string library) : this(new StoredTypes(library, [message], takesDeclared: true))
    {
        _emptyEntries = 0;
        _readsCopies = true;
    }

    /// <summary>Larger files are refused before anything of them is read.</summary>
    public long MaxBytes { get; init; } = 64 << 20;

    /// <summary>How deep records may stand inside each other.</summary>
    public int MaxDepth { get; init; } = 64;

    /// <summary>Of all lists, maps and arrays together. A few bytes can claim billions of empty entries.</summary>
    public int MaxEntries { get; init; } = 16 << 20;

    /// <summary>
    /// For messages from strangers: one value of a type, with records of all classes that its fields are declared as. How much can be
    /// made of a message depends on its length.
    /// </summary>
    public static ObjectGraph ForMessages<T>(string library, int maxBytes) => new(typeof(T), library) { MaxBytes = maxBytes };

    /// <param name="stream">Written as it goes: a graph may be larger than what fits twice into memory.</param>
    /// <param name="root">A record of a listed class.</param>
    public void Write(Stream stream, object root) => new GraphWriter(stream, _types).Write(root);

    public byte[] ToBytes(object root)
    {
        var stream = new MemoryStream();
        Write(stream, root);
        return stream.ToArray();
    }

    /// <summary>
    /// Reads one graph and ignores what stands behind it. None when the file begins with another class;
    /// <see cref="InvalidDataException"/> when it is damaged, too large or holds something that it may not.
    /// </summary>
    public T? Read<T>(byte[] bytes) where T : class
    {
        var expected = _types.Of(typeof(T));
        return (T?)Read(bytes, reader => reader.Read(expected));
    }

    public T? Read<T>(Stream stream) where T : class => Read<T>(TakeAll(stream));

    /// <summary>The same for what is no record: a list, an array, a text or a plain value. Another class counts as damage.</summary>
    public T ReadValue<T>(Stream stream)
    {
        var expected = _types.Of(typeof(T));
        return (T)Read(TakeAll(stream), reader => reader.ReadValue(expected))!;
    }

    private byte[] TakeAll(Stream stream)
    {
        var length = stream.Length - stream.Position;
        Check(length);
        var bytes = new byte[length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    private void Check(long length)
    {
        if (length > MaxBytes) throw new InvalidDataException($"The file has {length} bytes, more than the {MaxBytes} that it may have.");
    }

    private object? Read(byte[] bytes, Func<GraphReader, object?> build)
    {
        Check(bytes.Length);

        // Every entry takes a byte at least, but for the empty room at the end of lists.
        var mostEntries = (int)Math.Min(MaxEntries, _emptyEntries + 2L * bytes.Length);
        try
        {
            return build(new GraphReader(new GraphFile(bytes, MaxDepth), _types, MaxDepth, mostEntries, _readsCopies));
        }
        catch (Exception error) when (IsDamage(error))
        {
            throw new InvalidDataException($"The file is damaged: {error.Message}", error);
        }
    }

    // What an early end, a wrong member type, a repeated key or a senseless number throw.
    private static bool IsDamage(Exception error) => error is EndOfStreamException or DecoderFallbackException or FormatException
        or NotSupportedException or InvalidOperationException or InvalidCastException or ArgumentException or OverflowException
        or IndexOutOfRangeException or KeyNotFoundException;
}
