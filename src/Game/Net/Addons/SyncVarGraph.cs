using Corvane.Netcode.Util;
using Quorrin.Engine.Storage;

namespace Corvane.Addon;

/// <summary>
/// Sends values of any type as object graphs, in the format of saved games. A message can fill nothing but that type and what its fields
/// are declared as.
/// </summary>
internal static class SyncVarGraph<T>
{
    private const int MaxBytes = 1 << 16;

    // The format's own mark for it; every graph begins with a 0.
    private const byte Null = 0x0A;

    private static SyncVarType<T>? s_type;

    /// <summary>An <see cref="ArgumentException"/> for what no graph can hold, like interfaces, delegates and scene objects.</summary>
    public static SyncVarType<T> Type => s_type ??= MakeType(ObjectGraph.ForMessages<T>("Quorrin", MaxBytes));

    private static SyncVarType<T> MakeType(ObjectGraph graph) =>
        new(1, reader => Read(reader, graph), (writer, value) => Write(writer, value, graph));

    private static T Read(Reader reader, ObjectGraph graph)
    {
        var bytes = new MemoryStream(reader.Buffer, reader.Position, reader.Available, writable: false);
        reader.Skip(reader.Available);
        if (default(T) == null && bytes.Length == 1 && bytes.ReadByte() == Null) return default!;

        try
        {
            return graph.ReadValue<T>(bytes);
        }
        catch (InvalidDataException error)
        {
            throw new DamagedMessageException($"{bytes.Length} bytes are no {typeof(T).Name}", error);
        }
    }

    private static void Write(Writer writer, T value, ObjectGraph graph)
    {
        if (value == null)
        {
            writer.Write(Null);
            return;
        }

        var bytes = graph.ToBytes(value);
        if (bytes.Length > MaxBytes)
            throw new ArgumentException($"A {typeof(T).Name} of {bytes.Length} bytes is too large for a message; {MaxBytes} is the most.");

        writer.WriteBytes(bytes);
    }
}
