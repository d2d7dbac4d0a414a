/*
 * Keeps two indexes from a string to the objects bearing it, oldest entry first. Each object holds
 * its own list nodes, so removal needs neither key nor search.
 */
namespace Quorrin.Engine;

/// <summary>Objects by name and by tag, since panels look them up at every show.</summary>
internal static class Names
{
    private static readonly Dictionary<string, LinkedList<SceneObject>> s_names = [];
    private static readonly Dictionary<string, LinkedList<SceneObject>> s_tags = [];

    /// <summary>
    /// Hands out the live list: null for a name never added, but empty once its last object has
    /// gone. Renaming a listed object during a foreach over it makes the enumeration throw.
    /// </summary>
    public static LinkedList<SceneObject>? WithName(string name) => s_names.GetValueOrDefault(name);
    public static LinkedList<SceneObject>? WithTag(string tag) => s_tags.GetValueOrDefault(tag);

    /// <summary>
    /// Overwrites the node, so remove the old entry first or it can no longer be unlinked.
    /// </summary>
    public static void Add(SceneObject named) => named.NameNode = Add(s_names, named.PlainName, named);

    public static void AddTag(SceneObject tagged)
    {
        if (tagged.Tag != "") tagged.TagNode = Add(s_tags, tagged.Tag, tagged);
    }

    public static void Remove(SceneObject named) => Remove(ref named.NameNode);
    public static void RemoveTag(SceneObject tagged) => Remove(ref tagged.TagNode);

    private static LinkedListNode<SceneObject> Add(Dictionary<string, LinkedList<SceneObject>> index, string key, SceneObject item)
    {
        if (!index.TryGetValue(key, out var list))
        {
            list = [];
            index.Add(key, list);
        }

        return list.AddLast(item);
    }

    private static void Remove(ref LinkedListNode<SceneObject>? node)
    {
        // A second removal finds null and does nothing.
        if (node is { List: { } list }) list.Remove(node);
        node = null;
    }
}
