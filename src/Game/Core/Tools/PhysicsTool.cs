using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What is under somebody's feet, and what is in the way. Triggers never are.</summary>
public static class PhysicsTool
{
    private static readonly List<Hit> s_hits = Statics.SceneList<Hit>();

    /// <summary>
    /// Probes the ground below a centre and on four sides of it. The distance is from the root up to the mean height of the ground; what
    /// belongs to the root is no ground.
    /// </summary>
    public static bool DetectGround(
        SceneObject root, Vector3 center, float hdist, float radius, int ground_layer, out float ground_distance,
        out Vector3 ground_normal)
    {
        ground_distance = 0f;
        ground_normal = Vector3.UnitY;
        var height = 0f;
        var normal = Vector3.Zero;
        var count = 0;
        ReadOnlySpan<Vector3> sides = [Vector3.Zero, -Vector3.UnitX, Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];
        foreach (var side in sides)
            if (Physics.Ray(center + side * radius, -Vector3.UnitY, out var hit, hdist, ground_layer) && !BelongsTo(hit.Object, root))
                Count(hit);

        if (count == 0) return false;

        // One longer ray straight down steadies the height on steps.
        if (Physics.Ray(center, -Vector3.UnitY, out var below, hdist + 1f, ground_layer)) Count(below);
        ground_distance = height / count - root.Position.Y;
        ground_normal = (normal / count).Normalized();
        return true;

        void Count(in Hit hit)
        {
            height += hit.Point.Y;
            normal += FlipNormalUp(hit.Normal);
            count++;
        }
    }

    private static bool BelongsTo(SceneObject? part, SceneObject root)
    {
        while (part != null && part != root) part = part.Parent;
        return part != null;
    }

    /// <summary>The layers of everything below a point, nearest first.</summary>
    public static int[] DetectGroundLayers(Vector3 center, float hdist)
    {
        Physics.RayAll(center, -Vector3.UnitY, s_hits, hdist);
        return [.. s_hits.Select(hit => hit.Layer)];
    }

    /// <summary>The first thing met between so far above and so far below a point. False when it is not on a layer of the mask.</summary>
    public static bool FindGroundPosition(Vector3 pos, float max_y, int ground_layer, out Vector3 ground_pos)
    {
        var isHit = Physics.Ray(pos + Vector3.UnitY * max_y, -Vector3.UnitY, out var hit, max_y * 2f);
        ground_pos = hit.Point;
        return isHit && IsLayerInLayerMask(hit.Layer, ground_layer);
    }

    public static bool FindGroundPosition(Vector3 pos, float max_y, out Vector3 ground_pos) =>
        FindGroundPosition(pos, max_y, Layers.AllMask, out ground_pos);

    /// <summary>Whether anything stands between a point and the end of a way.</summary>
    public static bool RaycastCollision(Vector3 pos, Vector3 dir, out Hit hit) => RaycastCollisionLayer(pos, dir, Layers.AllMask, out hit);

    public static bool RaycastCollisionLayer(Vector3 pos, Vector3 dir, int layer, out Hit hit) =>
        Physics.Ray(pos, dir, out hit, dir.Length(), layer);

    public static Vector3 FlipNormalUp(Vector3 normal) => normal.Y < 0f ? -normal : normal;

    public static int LayerToLayerMask(int layer) => 1 << layer;

    /// <summary>Never for layer 31, whose bit is the sign of the mask.</summary>
    public static bool IsLayerInLayerMask(int layer, int mask) => (LayerToLayerMask(layer) & mask) > 0;

    public static bool IsAnyLayerInLayerMask(int[] layers, int mask) => Array.Exists(layers, layer => IsLayerInLayerMask(layer, mask));

    /// <summary>The highest first.</summary>
    public static List<int> LayerMaskToLayers(int mask) =>
        [.. Enumerable.Range(0, 32).Reverse().Where(layer => Layers.Contains(mask, layer))];
}
