using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>Finds the triangles of a mesh near a box or along a line without looking at all of them.</summary>
internal sealed class TriangleTree
{
    private const int LeafSize = 4;

    private struct Node
    {
        public Bounds Bounds;
        public int First;   // of the triangles in a leaf, or else of two neighbouring nodes
        public int Count;   // 0 for a branch
    }

    private readonly Node[] _nodes;
    private readonly int[] _order;
    private int _nodeCount = 1;

    public TriangleTree(Vector3[] points, int[] corners)
    {
        var count = corners.Length / 3;
        var boxes = new Bounds[count];
        for (var i = 0; i < count; i++)
            boxes[i] = Bounds.Empty.With(points[corners[3 * i]]).With(points[corners[3 * i + 1]]).With(points[corners[3 * i + 2]]);

        _order = Enumerable.Range(0, count).ToArray();
        _nodes = new Node[Math.Max(1, 2 * count)];
        Split(0, 0, count, boxes);
    }

    public Bounds Bounds => _nodes[0].Bounds;

    /// <summary>Adds the triangles whose boxes touch a box.</summary>
    public void Find(Bounds box, List<int> into) => Find(0, box, into);

    /// <summary>Whether the box around a few neighbouring triangles touches a box.</summary>
    public bool HasAnyIn(Bounds box) => HasAnyIn(0, box);

    /// <summary>Visits the triangles whose boxes a line meets before it ends; the visitor may shorten the line.</summary>
    public void Visit<T>(in Line line, ref T visitor) where T : ITriangleVisitor => Visit(0, line, ref visitor);

    private void Find(int at, Bounds box, List<int> into)
    {
        ref var node = ref _nodes[at];
        if (!node.Bounds.Overlaps(box)) return;

        for (var i = 0; i < node.Count; i++) into.Add(_order[node.First + i]);
        if (node.Count > 0) return;
        Find(node.First, box, into);
        Find(node.First + 1, box, into);
    }

    private bool HasAnyIn(int at, Bounds box)
    {
        ref var node = ref _nodes[at];
        return node.Bounds.Overlaps(box) && (node.Count > 0 || HasAnyIn(node.First, box) || HasAnyIn(node.First + 1, box));
    }

    private void Visit<T>(int at, in Line line, ref T visitor) where T : ITriangleVisitor
    {
        ref var node = ref _nodes[at];
        if (line.Enter(node.Bounds) >= visitor.End) return;

        for (var i = 0; i < node.Count; i++) visitor.Visit(_order[node.First + i]);
        if (node.Count > 0) return;

        var (near, far) = (node.First, node.First + 1);
        if (line.Enter(_nodes[near].Bounds) > line.Enter(_nodes[far].Bounds)) (near, far) = (far, near);
        Visit(near, line, ref visitor);
        Visit(far, line, ref visitor);
    }

    private void Split(int at, int first, int count, Bounds[] boxes)
    {
        var bounds = Bounds.Empty;
        var centers = Bounds.Empty;
        for (var i = first; i < first + count; i++)
        {
            bounds = bounds.With(boxes[_order[i]]);
            centers = centers.With(boxes[_order[i]].Center);
        }

        _nodes[at] = new Node { Bounds = bounds, First = first, Count = count };
        if (count <= LeafSize) return;

        var size = centers.Size;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        var half = Part(first, count, boxes, axis, centers.Center[axis]);

        var children = _nodeCount;
        _nodeCount += 2;
        _nodes[at].First = children;
        _nodes[at].Count = 0;
        Split(children, first, half, boxes);
        Split(children + 1, first + half, count - half, boxes);
    }

    // Sorting would find a better place for the cut, but a house under the pointer would hold up the frame.
    private int Part(int first, int count, Bounds[] boxes, int axis, float middle)
    {
        var half = 0;
        for (var i = first; i < first + count; i++)
        {
            if (boxes[_order[i]].Center[axis] >= middle) continue;

            (_order[i], _order[first + half]) = (_order[first + half], _order[i]);
            half++;
        }
        return half > 0 && half < count ? half : count / 2;
    }
}

/// <summary>Looks at the triangles that a line may hit.</summary>
internal interface ITriangleVisitor
{
    /// <summary>Nothing behind this distance matters.</summary>
    float End { get; }

    void Visit(int triangle);
}
