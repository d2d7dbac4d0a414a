using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>Looks down on an area from above and finds every spot with ground to stand on and room to stand in.</summary>
internal sealed class GridBaker(Bounds area, int mask)
{
    private const float WalkerHeight = 2f;
    private const float WalkerRadius = 0.4f;
    private const float SteepestNormal = 0.7f;
    private const float StoreyGap = 0.02f;

    // Whatever has a body moves away by itself.
    private readonly Wanted _still = new(mask, triggersToo: false, stillOnly: true);
    private readonly List<ColliderShape> _near = [];

    public WalkableGrid Bake()
    {
        var width = Math.Max(1, (int)MathF.Ceiling(area.Size.X / WalkableGrid.CellSize));
        var depth = Math.Max(1, (int)MathF.Ceiling(area.Size.Z / WalkableGrid.CellSize));
        var columns = new List<float>[width * depth];
        for (var i = 0; i < columns.Length; i++)
        {
            var (x, z) = ((i / depth + 0.5f) * WalkableGrid.CellSize, (i % depth + 0.5f) * WalkableGrid.CellSize);
            columns[i] = FindStoreys(new Vector3(area.Min.X + x, area.Max.Y + 1f, area.Min.Z + z));
        }

        return new WalkableGrid(area.Min, depth, columns);
    }

    private List<float> FindStoreys(Vector3 above)
    {
        var heights = new List<float>(1);
        var ceiling = float.PositiveInfinity;
        while (new NearestOnRay(above, -Vector3.UnitY, above.Y - area.Min.Y + 1f, _still).Find(out var hit))
        {
            // What lies as low as a step covers the ground; the walker's own room begins above it.
            var isCovered = ceiling - hit.Point.Y <= WalkableGrid.HighestStep;
            if (!isCovered && hit.Normal.Y >= SteepestNormal && HasRoom(hit.Point)) heights.Insert(0, hit.Point.Y);
            ceiling = hit.Point.Y;
            above = hit.Point - Vector3.UnitY * StoreyGap;
        }

        return heights;
    }

    private bool HasRoom(Vector3 ground)
    {
        var half = new Vector3(WalkerRadius, (WalkerHeight - WalkableGrid.HighestStep) / 2f, WalkerRadius);
        var walker = new Probe(ConvexShape.Box(half), ground + Vector3.UnitY * (WalkableGrid.HighestStep + half.Y), Quaternion.Identity);
        _near.Clear();
        ShapeTree.Find(walker.Bounds, _near);
        foreach (var shape in _near)
            if (_still.Includes(shape) && walker.Overlaps(shape)) return false;
        return true;
    }
}
