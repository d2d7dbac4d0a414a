namespace Quorrin.Engine.Storage;

/// <summary>Fills and empties the lists and maps of one element type without reflection for every entry.</summary>
internal abstract class StoredItems
{
    public abstract Array ToArray(object collection);
    public abstract void Add(object collection, object? item);

    public static StoredItems Of(Type element) =>
        (StoredItems)Activator.CreateInstance(typeof(StoredItems<>).MakeGenericType(element))!;
}

/// <inheritdoc/>
internal sealed class StoredItems<T> : StoredItems
{
    public override Array ToArray(object collection)
    {
        var items = new T[((ICollection<T>)collection).Count];
        ((ICollection<T>)collection).CopyTo(items, 0);
        return items;
    }

    public override void Add(object collection, object? item) => ((ICollection<T>)collection).Add((T)item!);
}
