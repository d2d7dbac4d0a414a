using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// On what things stand, and where there is room for those whose ground is gone.
public partial class Homestead
{
    // What differs less was put there so.
    private const float Slack = 0.05f;
    private const float Kerb = 0.4f, ItemReach = 0.15f, HighestTable = 2.5f;

    // Of the neighbours in a field or a fence.
    private const float NeighbourDistance = 1.5f;

    private const int FarthestMetres = 30;
    private const float Lift = 0.1f;

    private static readonly Vector3[] s_sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    // The shortest first. They are whole metres, so what stands on the grid stays on it.
    private static readonly Vector3[] s_ways = [.. FindWays().OrderBy(way => way.LengthSquared())];

    private readonly List<(Lot Lot, Craftable Thing)> _moving = [];
    private readonly HashSet<(int, int)> _taken = [];
    private readonly List<Hit> _hits = [];
    private readonly List<Collider> _found = [];

    private static IEnumerable<Vector3> FindWays()
    {
        for (var x = -FarthestMetres; x <= FarthestMetres; x++)
            for (var z = -FarthestMetres; z <= FarthestMetres; z++)
                if ((x, z) != (0, 0)) yield return new(x, 0, z);
    }

    private static float? FindLand(Vector3 place) => Grid.ground.FindLandAt(place.X, place.Z);

    /// <summary>As when it was built: on the highest ground below its foot, but not on the cliff beside it. Null in water.</summary>
    private static float? FindFloor(Craftable thing)
    {
        var place = thing.Position;
        if (FindLand(place) is not { } middle) return null;
        if (MathF.Abs(place.Y - middle) < Slack) return place.Y;

        var floor = middle;
        var radius = thing.Get<Buildable>()!.build_obstacle_radius;
        foreach (var side in s_sides)
            if (FindLand(place + side * radius) is { } beside && beside - middle < Kerb) floor = MathF.Max(floor, beside);
        return MathF.Abs(place.Y - floor) < Slack ? place.Y : floor;
    }

    /// <summary>
    /// An item stays on whatever is just below it. Else it comes to lie on a bridge, a table or the ground. Null in water.
    /// </summary>
    private float? FindRest(Vector3 place)
    {
        var ground = FindLand(place);
        if (ground is { } near && MathF.Abs(place.Y - near) < ItemReach) return place.Y;

        float? top = null;
        Physics.RayAll(place + Vector3.UnitY * HighestTable, -Vector3.UnitY, _hits, LowestRoom, 1 << Layers.Structure);
        foreach (var hit in _hits)
        {
            if (MathF.Abs(place.Y - hit.Point.Y) < ItemReach) return place.Y;
            if (top == null && hit.Object.GetAbove<MapObjectControl>().IsAlive(out var placed)
                && placed.State is State.BridgeIncline or State.Table)
                top = hit.Point.Y;
        }
        return top ?? ground;
    }

    private static Construction? FindThingBelow(Vector3 place) =>
        Physics.Ray(place + Vector3.UnitY * ItemReach, -Vector3.UnitY, out var hit, 2 * ItemReach, 1 << Layers.Structure)
            ? hit.Object.GetAbove<Construction>()
            : null;

    // Something of the island covers its middle. What a player has built may: things stand close to each other.
    private bool IsInHouse(Craftable thing)
    {
        if (!Physics.OverlapSphere(thing.Position + Vector3.UnitY * 0.5f, 0.05f, _found, 1 << Layers.Structure)) return false;

        foreach (var found in _found)
            if (!found.IsTrigger && found.Object.GetAbove<MapObjectControl>() != null) return true;

        return false;
    }

    // Somebody has room beside it.
    private static bool CanBeReached(Vector3 place)
    {
        foreach (var side in s_sides)
            if (FindLand(place + side) is { } beside && MathF.Abs(beside - place.Y) < Kerb) return true;

        return false;
    }

    /// <summary>What has come to lie in one water moves ashore as one, if there is room for all of it.</summary>
    private void MoveAside(Lot lot, Craftable thing, bool isInWater)
    {
        if (thing is Plant { data.is_tree: false } crop && FindEmptySoil(crop).IsAlive(out var soil))
        {
            Move(lot, crop, soil.Position);
            return;
        }

        _moving.Clear();
        _moving.Add((lot, thing));
        if (isInWater && !lot.IsAlone && thing is not Item) AddNeighboursInWater();
        NoteTakenCells();
        foreach (var way in s_ways)
        {
            if (!HasRoomFor(_moving, way)) continue;

            foreach (var (each, one) in _moving) Move(each, one, OnLand(one.Position + way));
            return;
        }

        if (_moving.Count == 1) return;

        foreach (var (each, _) in _moving) each.IsAlone = true;
        MoveAside(lot, thing, isInWater);
    }

    // An older version took soil ashore and left its crops in the water.
    private static Soil? FindEmptySoil(Plant crop) => Nearest.Among(Soil.GetAll(), FarthestMetres, crop.Position, static (soil, from) =>
        soil.IsEmpty && FindLand(soil.Position) != null ? Vectors.FlatDistance(soil.Position, from) : float.PositiveInfinity);

    private void AddNeighboursInWater()
    {
        for (var i = 0; i < _moving.Count; i++)
        {
            foreach (var lot in _lots)
            {
                if (Vectors.FlatDistance(lot.Place, _moving[i].Lot.Place) > NeighbourDistance || FindLand(lot.Place) != null) continue;
                if (_moving.Exists(other => other.Lot == lot) || !Footing.IsReadyAt(lot.Place) || !IsOutside(lot.Place)) continue;
                if (Find(lot.Uid).IsAlive(out var thing) && thing is not Item) _moving.Add((lot, thing));
            }
        }
    }

    private void NoteTakenCells()
    {
        _taken.Clear();
        foreach (var thing in Craftable.GetAll())
            if (thing is not Character) _taken.Add(CellOf(thing.Position));
        foreach (var (_, thing) in _moving) _taken.Remove(CellOf(thing.Position));
    }

    private bool HasRoomFor(List<(Lot, Craftable)> things, Vector3 way)
    {
        // Most ways end in the water or in a neighbour, which is quickly seen.
        foreach (var (_, thing) in things)
        {
            var place = thing.Position + way;
            if (_taken.Contains(CellOf(place)) || !Footing.IsReadyAt(place) || FindLand(place) == null) return false;
        }

        foreach (var (_, thing) in things)
            if (!HasRoomFor(thing, OnLand(thing.Position + way))) return false;

        return true;
    }

    private static Vector3 OnLand(Vector3 place) => place with { Y = FindLand(place)!.Value };

    private static bool HasRoomFor(Craftable thing, Vector3 foot)
    {
        if (!CanBeReached(foot) || thing.Object.Has<Soil>() && !Farmland.CanTill(foot)) return false;

        var body = thing.Get<Collider>()!.Bounds;
        foreach (var side in s_sides)
            if (FindLand(foot + side * body.Extents) is not { } beside || MathF.Abs(beside - foot.Y) > Kerb) return false;

        var middle = foot + body.Center - thing.Position + Vector3.UnitY * Lift;
        var halfSize = Vector3.Max(body.Extents - new Vector3(Slack), new(Slack));
        return !FreeSpot.HasPersonAt(foot, body.Extents.X)
            && !FreeSpot.IsBlocked(middle, halfSize, FreeSpot.Solids | 1 << Layers.Cells, thing.Object);
    }
}
