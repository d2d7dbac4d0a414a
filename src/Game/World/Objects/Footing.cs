using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The floor on which things may be built, sown or grown. Water, roofs, bridges and fences are none.</summary>
public static class Footing
{
    public const int Mask = 1 << Layers.Floor | 1 << Layers.Cells | 1 << Layers.Paths | 1 << Layers.PathPieces;

    /// <summary>The ground below paths and fields. What is in it, as beds and plants are, does not stand on top of those.</summary>
    public const int Earth = 1 << Layers.Floor | 1 << Layers.Cells;

    // Below all rooms, above all hills.
    private const float Sky = ShopHandler.RoomHeight / 2;

    // Whoever happens to stand on a spot does not change what the ground there is.
    public const int StaticLayers = ~(1 << Layers.Player | 1 << Layers.Creature | 1 << Layers.Item | 1 << Layers.WaterObstacle);

    /// <summary>The colliders around a place are the true ones: its chunk has arrived and is awake. Always so without an island.</summary>
    public static bool IsReadyAt(Vector3 place) => MakeGrid.current == null || MakeGrid.current.IsReadyAt(place);

    /// <summary>So also for what reaches into the next chunk.</summary>
    public static bool IsReadyAround(Vector3 place, float reach)
    {
        for (var x = -1; x <= 1; x += 2)
            for (var z = -1; z <= 1; z += 2)
                if (!IsReadyAt(place + new Vector3(x, 0, z) * reach)) return false;

        return true;
    }

    /// <summary>Water cells are on the layer of all cells, so the layer alone does not tell.</summary>
    public static bool IsFloor(in Hit hit, int mask = Mask)
    {
        if (!Layers.Contains(mask, hit.Layer)) return false;

        var cell = MakeGrid.current == null ? null : MakeGrid.current.GetCellAt(hit.Point);
        return cell == null || cell.state != State.Water;
    }

    /// <summary>Floor for something new: nothing is built on the soccer pitch.</summary>
    public static bool IsSite(in Hit hit, int mask = Mask) => IsFloor(hit, mask) && !(MakeGrid.current != null
        && MakeGrid.current.GetCellAt(hit.Point).IsAlive(out var cell) && MakeGrid.current.ground.IsCovered(cell));

    /// <summary>The height of the ground at a place, below whatever stands there. Null in water.</summary>
    /// <param name="wetToo">Also the sand below shallow water.</param>
    public static float? FindGround(Vector3 place, int mask = Mask, bool wetToo = false) =>
        Physics.Ray(place with { Y = Sky }, -Vector3.UnitY, out var hit, 2 * Sky, mask) && (wetToo || IsFloor(hit))
            ? MathF.Round(hit.Point.Y, 3)
            : null;

    /// <summary>How high one sees the ground where a collider ends: a bed has none, and lies on top of the lawn.</summary>
    public static float GetSeenHeight(Vector3 floor) => floor.Y + Soil.GetRiseAt(floor);

    /// <summary>What one walks on: sand, grass, shallow water. Bridges, floors and whatever else was built are boards.</summary>
    public static GroundCover CoverAt(Vector3 feet)
    {
        var knee = feet + AvatarSize.Knee * Vector3.UnitY;
        if (Physics.Ray(knee, -Vector3.UnitY, out _, 2 * AvatarSize.Knee, 1 << Layers.Structure)) return GroundCover.Boards;
        if (MakeGrid.current == null || !MakeGrid.current.GetCellAt(feet).IsAlive(out var cell)) return GroundCover.Grass;

        return cell.IsBeach && feet.Y < Coast.SeaLevel ? GroundCover.Water : cell.Cover;
    }

    /// <summary>The first thing below a point, apart from people, animals and items.</summary>
    public static bool Probe(Vector3 from, float depth, out Hit hit) => Physics.Ray(from, -Vector3.UnitY, out hit, depth, StaticLayers);

    /// <summary>False unless the first thing between so far above and so far below a place is floor.</summary>
    public static bool TryFind(Vector3 place, float above, float below, int mask, out Vector3 floor)
    {
        floor = place;
        if (!IsReadyAt(place) || !Probe(place + Vector3.UnitY * above, above + below, out var hit) || !IsSite(hit, mask)) return false;

        floor = hit.Point;
        return true;
    }
}
