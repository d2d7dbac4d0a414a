using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Corvane.Addon;

/// <summary>A list that is the same everywhere. Every change sends the whole of it, so it is meant for short ones.</summary>
public sealed class SyncVarCollection<T>(SyncVarType<T> type)
    : SyncVarProperty<IReadOnlyList<T>>(new(4, reader => ReadList(reader, type), (writer, list) => WriteList(writer, list, type)))
{
    /// <summary>Binds an empty list to a component. The handlers hear of our own changes and of those that others made.</summary>
    public void SubscribeSync(
        NetworkComponent targetObject, Action<int>? onElementCountChanged, Action<T>? onElementAdded, Action<T>? onElementRemoved)
    {
        IReadOnlyList<T> known = [];
        SubscribeSync(targetObject, known, list =>
        {
            var gone = known.ToList();
            var countBefore = known.Count;
            var added = list.Where(item => !gone.Remove(item)).ToList();
            known = list;
            foreach (var item in gone) onElementRemoved?.Invoke(item);
            foreach (var item in added) onElementAdded?.Invoke(item);
            if (list.Count != countBefore) onElementCountChanged?.Invoke(list.Count);
        });
    }

    public void Add(T item) => Value = [.. Value, item];

    public bool Remove(T item)
    {
        var list = Value.ToList();
        if (!list.Remove(item)) return false;

        Value = list;
        return true;
    }

    private static List<T> ReadList(Reader reader, SyncVarType<T> type)
    {
        var list = new List<T>();
        for (var left = reader.ReadInt32(); left > 0; left--) list.Add(type.Read(reader));
        return list;
    }

    private static void WriteList(Writer writer, IReadOnlyList<T> list, SyncVarType<T> type)
    {
        writer.Write(list.Count);
        foreach (var item in list) type.Write(writer, item);
    }
}
