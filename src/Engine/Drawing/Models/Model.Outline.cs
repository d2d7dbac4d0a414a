using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

public sealed partial class Model
{
    // Every copy of a template asks the same again, and an answer visits every vertex.
    private const int MostOutlines = 8;

    private readonly Dictionary<Matrix4x4, Bounds> _outlines = [];

    /// <summary>The box around its points after a move, turn or scaling, as it stands at rest. Empty when nothing of it shows.</summary>
    public Bounds Outline(Matrix4x4 move)
    {
        if (_outlines.TryGetValue(move, out var outline)) return outline;

        outline = Bounds.Empty;
        foreach (var (node, place) in ShownParts())
        {
            var whole = place * move;
            foreach (var point in node.Mesh!.Points) outline = outline.With(Vector3.Transform(point, whole));
        }

        if (_outlines.Count == MostOutlines) _outlines.Clear();
        return _outlines[move] = outline;
    }

    internal List<(ModelNode Node, Matrix4x4 Place)> ShownParts()
    {
        var parts = new List<(ModelNode, Matrix4x4)>();
        var places = new Matrix4x4[Nodes.Length];
        for (var i = 0; i < places.Length; i++)
        {
            var node = Nodes[i];
            places[i] = node.Place * (node.Parent < 0 ? Matrix4x4.Identity : places[node.Parent]);
            if (node.Mesh != null && !node.IsSpare) parts.Add((node, places[i]));
        }

        return parts;
    }
}
