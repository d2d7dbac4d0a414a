using Corvane.Netcode.Util;

namespace Corvane.Addon;

/// <summary>A list that is the same everywhere. Every change sends the whole of it, so it is meant for short ones.</summary>
public sealed class SyncVarCollection<T>(SyncVarType<T> type) : SyncVarProperty<IReadOnlyList<T>>(new(4, r => Read(r, type), (w, v) => Write(w, v, type)))
{
    public void Add(T item) => Value = [.. Value, item];

    public bool Remove(T item)
    {
        var list = Value.ToList();
        if (!list.Remove(item)) return false;

        Value = list;
        return true;
    }

    private static List<T> Read(Reader reader, SyncVarType<T> type)
    {
        var list = new List<T>();
        for (var left = reader.ReadInt32(); left > 0; left--) list.Add(type.Read(reader));
        return list;
    }

    private static void Write(Writer writer, IReadOnlyList<T> list, SyncVarType<T> type)
    {
        writer.Write(list.Count);
        foreach (var item in list) type.Write(writer, item);
    }
}
