using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Corvane.Addon;

/// <summary>
/// A list that is the same everywhere. Every change sends the whole of it, so it is meant for short ones; what comes from others replaces
/// ours. Elements should be records or plain values, or those that come anew count as others.
/// </summary>
public sealed class SyncVarCollection<T>() : SyncVarProperty<IReadOnlyList<T>>(TypeOf(SyncVarGraph<List<T>>.Type))
{
    // Finding out what is new takes the square of it.
    private const int MaxElements = 1000;

    private static readonly string s_limit = $"A shared list has up to {MaxElements} elements.";

    /// <summary>
    /// Binds an empty list to a component. It is sent with its first change; the handlers are called for our own changes and for those of
    /// others.
    /// </summary>
    public void SubscribeSync(
        NetworkComponent targetObject, Action<int>? onElementCountChanged, Action<T>? onElementAdded, Action<T>? onElementRemoved)
    {
        IReadOnlyList<T> known = [];
        Bind(targetObject, known, list =>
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

    private static SyncVarType<IReadOnlyList<T>> TypeOf(SyncVarType<List<T>> lists) => new(
        lists.MinBytes,
        reader => lists.Read(reader) is { Count: <= MaxElements } list ? list : throw new DamagedMessageException(s_limit),
        (writer, list) => lists.Write(writer, list.Count <= MaxElements ? [.. list] : throw new InvalidOperationException(s_limit)));
}
