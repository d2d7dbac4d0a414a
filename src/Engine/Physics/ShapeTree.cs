using System.Numerics;
using Jitter2.Collision;
using Jitter2.DataStructures;
using Jitter2.LinearMath;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>Looks at the colliders that a line may hit.</summary>
internal interface IShapeVisitor
{
    /// <summary>Nothing behind this distance matters.</summary>
    float End { get; }

    void Visit(ColliderShape shape);
}

/// <summary>Finds the colliders along a line or near a box without looking at all of them.</summary>
internal static class ShapeTree
{
    private const int DeepestStack = 256;

    /// <summary>Nearer branches come first, so that a hit soon rules out most of the rest.</summary>
    public static void Visit<T>(in Line line, ref T visitor) where T : IShapeVisitor
    {
        PhysicsWorld.Update();
        var tree = PhysicsWorld.Tree;
        if (tree.Root == DynamicTree.NullNode || line.Direction == Vector3.Zero) return;

        var nodes = tree.Nodes;
        Span<(int Node, float Enter)> waiting = stackalloc (int, float)[DeepestStack];
        var count = 1;
        waiting[0] = (tree.Root, Enter(line, nodes[tree.Root]));
        while (count > 0)
        {
            var (at, enter) = waiting[--count];
            if (enter > visitor.End || float.IsPositiveInfinity(enter)) continue;

            ref readonly var node = ref nodes[at];
            if (node.IsLeaf)
            {
                visitor.Visit((ColliderShape)node.Proxy!);
                continue;
            }

            var (left, right) = ((node.Left, Enter(line, nodes[node.Left])), (node.Right, Enter(line, nodes[node.Right])));
            if (left.Item2 < right.Item2) (left, right) = (right, left);
            waiting[count++] = left;
            waiting[count++] = right;
        }
    }

    public static void Find(Bounds box, List<ColliderShape> into)
    {
        PhysicsWorld.Update();
        var collector = new Collector(into);
        PhysicsWorld.Tree.Query(ref collector, new JBoundingBox(box.Min, box.Max));
    }

    private static float Enter(in Line line, in DynamicTree.Node node) => line.Enter(node.ExpandedBox.Min, node.ExpandedBox.Max);

    private readonly struct Collector(List<ColliderShape> into) : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy item) => into.Add((ColliderShape)item);
    }
}
