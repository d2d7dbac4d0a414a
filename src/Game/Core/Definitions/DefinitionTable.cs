namespace KorvelEngine;

/// <summary>All definitions of one class, in the order of their files.</summary>
internal sealed class DefinitionTable<T> where T : IdData
{
    public readonly List<T> All = Quorrin.Engine.Statics.List<T>();

    public void Set(IEnumerable<T> definitions)
    {
        All.Clear();
        All.AddRange(definitions);
    }

    /// <summary>The first with that id. Upper and lower case count.</summary>
    public T? Get(string? id)
    {
        foreach (var definition in All)
            if (definition.id == id) return definition;

        return null;
    }
}
