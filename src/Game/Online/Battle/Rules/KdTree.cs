using System.Collections;
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

/// <summary>
/// Finds the component nearest to a point. It keeps the order of insertion and is never rebalanced; items that move need
/// <see cref="UpdatePositions()"/>. For the main thread only.
/// </summary>
/// <param name="just2D">Height does not count.</param>
public class KdTree<T>(bool just2D = false) : IEnumerable<T> where T : Component
{
    private readonly List<KdNode> _nodes = [];
    private readonly Queue<KdNode> _open = [];
    private float _lastUpdate = -1;

    public int Count => _nodes.Count;
    public bool IsReadOnly => false;

    /// <summary>A running average of the nodes that a search visits.</summary>
    public float AverageSearchLength { get; private set; }

    /// <summary>A running average of the depth at which a search finds its answer.</summary>
    public float AverageSearchDeep { get; private set; }

    public T this[int key] => _nodes[key].Item;

    public void Add(T item)
    {
        _nodes.Add(new KdNode(item));
        Link(_nodes.Count - 1);
    }

    public void AddAll(IEnumerable<T> items)
    {
        foreach (var item in items) Add(item);
    }

    /// <summary>Null from an empty tree.</summary>
    public T? FindClosest(Vector3 position) => Search(position, null);

    /// <summary>All that the search for the nearest item visits.</summary>
    public IEnumerable<T> FindClose(Vector3 position)
    {
        var visited = new List<T>();
        Search(position, visited);
        return visited;
    }

    public T? Find(Predicate<T> match) => this.FirstOrDefault(match.Invoke);

    public int CountAll(Predicate<T> match) => this.Count(match.Invoke);

    public KdTree<T> FindAll(Predicate<T> match)
    {
        var found = new KdTree<T>(just2D);
        found.AddAll(this.Where(match.Invoke));
        return found;
    }

    public List<T> ToList() => [.. this];

    public void RemoveAt(int i)
    {
        _nodes.RemoveAt(i);
        UpdatePositions();
    }

    public void RemoveAll(Predicate<T> match)
    {
        _nodes.RemoveAll(node => match(node.Item));
        UpdatePositions();
    }

    public void Clear() => _nodes.Clear();

    public void UpdatePositions()
    {
        for (var i = 0; i < _nodes.Count; i++) Link(i);
    }

    /// <summary>At most so many times a second.</summary>
    public void UpdatePositions(float rate)
    {
        if (Time.SinceSceneLoad - _lastUpdate < 1 / rate) return;

        _lastUpdate = (float)Time.SinceSceneLoad;
        UpdatePositions();
    }

    public IEnumerator<T> GetEnumerator()
    {
        foreach (var node in _nodes) yield return node.Item;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    // Hangs a node below those before it; the first is the root.
    private void Link(int index)
    {
        var node = _nodes[index];
        node.Left = null;
        node.Right = null;
        node.Level = 0;
        if (index == 0) return;

        var parent = _nodes[0];
        while (true)
        {
            ref var child = ref DistanceToSplit(parent, node.Item.Position) < 0 ? ref parent.Left : ref parent.Right;
            node.Level++;
            if (child == null)
            {
                child = node;
                return;
            }

            parent = child;
        }
    }

    private T? Search(Vector3 position, List<T>? visited)
    {
        if (Count == 0) return null;

        var best = _nodes[0];
        var least = float.MaxValue;
        var length = 0;
        _open.Enqueue(best);
        for (; _open.TryDequeue(out var node); length++)
        {
            visited?.Add(node.Item);
            var way = position - node.Item.Position;
            var distance = (just2D ? way.Flat() : way).LengthSquared();
            if (distance < least)
            {
                best = node;
                least = distance;
            }

            var beyond = DistanceToSplit(node, position);
            var (near, far) = beyond < 0 ? (node.Left, node.Right) : (node.Right, node.Left);
            if (near != null) _open.Enqueue(near);
            if (far != null && beyond * beyond < least) _open.Enqueue(far);
        }

        AverageSearchLength = (AverageSearchLength * 99 + length) / 100;
        AverageSearchDeep = (AverageSearchDeep * 99 + best.Level) / 100;
        return best.Item;
    }

    // How far a point lies beyond a node, along the axis on which that node splits.
    private float DistanceToSplit(KdNode node, Vector3 point) =>
        (point - node.Item.Position)[just2D ? node.Level % 2 * 2 : node.Level % 3];

    private sealed class KdNode(T item)
    {
        public readonly T Item = item;
        public int Level;
        public KdNode? Left;
        public KdNode? Right;
    }
}
