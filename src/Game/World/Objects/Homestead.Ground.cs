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

    private const float VisitorWaist = 0.55f, VisitorRadius = 0.25f;

    // From the middle of a bed to somebody at its foot.
    private const int FarthestStep = 2;

    private const int FarthestMetres = 30;
    private const float Lift = 0.1f;

    private static readonly Vector3[] s_sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    // The shortest first. They are whole metres, so what stands on the grid stays on it.
    private static readonly Vector3[] s_ways = [.. FindWays().OrderBy(way => way.LengthSquared())];

    private readonly List<(Lot Lot, Craftable Thing)> _moving = [];
    private readonly HashSet<(int, int)> _taken = [];

    // Where the things that are about to move together would stand.
    private readonly HashSet<(int, int)> _arriving = [];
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
            if (top == null && CanBearItems(hit.Object)) top = hit.Point.Y;
        }
        return top ?? ground;
    }

    private static bool CanBearItems(SceneObject solid) => solid.GetAbove<MapObjectControl>().IsAlive(out var placed)
        ? placed.State is State.BridgeIncline or State.Table
        : solid.GetAbove<Construction>().IsAlive(out var built) && built.data!.HasGroup(GroupData.Get("workbench"));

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

    // Only what is for the eye may stand on a hill without stairs, and on a rock if somebody has put it there.
    private bool IsOutOfReach(Lot lot, Craftable thing)
    {
        if (thing.Object.Has<Storage>() || thing.Object.Has<Soil>()) return !CanBeReached(thing, thing.Position);
        if (IsUsed(thing) && !IsNearMainland(thing.Position)) return true;
        return lot.HasMoved && thing is not Item && !HasRoomBeside(thing.Position, static _ => true);
    }

    // A bed, a furnace, a workbench.
    private static bool IsUsed(Craftable thing) => thing is Construction
        && (thing.Object.Has<CraftStation>() || thing.Get<Selectable>()!.actions.Exists(static action => action is not ActionExplain));

    private bool IsNearMainland(Vector3 place)
    {
        for (var x = -FarthestStep; x <= FarthestStep; x++)
        {
            for (var z = -FarthestStep; z <= FarthestStep; z++)
            {
                var spot = place + new Vector3(x, 0, z);
                if (_mainland.Contains(spot) && FindLand(spot) is { } land && MathF.Abs(land - place.Y) < Kerb) return true;
            }
        }
        return false;
    }

    // One walks on soil, and stands beside all else.
    private bool CanBeReached(Craftable thing, Vector3 place) =>
        thing.Object.Has<Soil>() ? _mainland.Contains(place) : HasRoomBeside(place, _mainland.Contains);

    private bool HasRoomBeside(Vector3 place, Predicate<Vector3> isWanted)
    {
        for (var x = -1; x <= 1; x++)
        {
            for (var z = -1; z <= 1; z++)
            {
                var spot = place + new Vector3(x, 0, z);
                if (spot != place && isWanted(spot) && !_arriving.Contains(CellOf(spot)) && HasRoomForVisitor(spot)) return true;
            }
        }
        return false;
    }

    private static bool HasRoomForVisitor(Vector3 foot) =>
        FindLand(foot) is { } land && MathF.Abs(land - foot.Y) < Kerb
        && !FreeSpot.IsBlocked(foot with { Y = land + VisitorWaist }, VisitorRadius, FreeSpot.Solids | 1 << Layers.Cells, null);

    /// <summary>What has come to lie in one water, or on one hill without stairs, moves as one if there is room for all of it.</summary>
    private void MoveAside(Lot lot, Craftable thing)
    {
        if (thing is Plant { data.is_tree: false } crop && FindEmptySoil(crop).IsAlive(out var soil))
        {
            Move(lot, crop, soil.Position);
            return;
        }

        _moving.Clear();
        _moving.Add((lot, thing));
        if (!lot.IsAlone && thing is not Item) AddLostNeighbours(isInWater: FindLand(thing.Position) == null);
        NoteTakenCells();
        foreach (var way in s_ways)
        {
            if (!HasRoomFor(_moving, way)) continue;

            foreach (var (each, one) in _moving) Move(each, one, OnLand(one.Position + way));
            return;
        }

        if (_moving.Count == 1) return;

        foreach (var (each, _) in _moving) each.IsAlone = true;
        MoveAside(lot, thing);
    }

    // An older version took soil ashore and left its crops in the water.
    private static Soil? FindEmptySoil(Plant crop) => Nearest.Among(Soil.GetAll(), FarthestMetres, crop.Position, static (soil, from) =>
        soil.IsEmpty && FindLand(soil.Position) != null ? Vectors.FlatDistance(soil.Position, from) : float.PositiveInfinity);

    private void AddLostNeighbours(bool isInWater)
    {
        for (var i = 0; i < _moving.Count; i++)
        {
            foreach (var lot in _lots)
            {
                if (Vectors.FlatDistance(lot.Place, _moving[i].Lot.Place) > NeighbourDistance) continue;
                if (FindLand(lot.Place) == null != isInWater) continue;
                if (_moving.Exists(other => other.Lot == lot) || !Footing.IsReadyAt(lot.Place) || !IsOutside(lot.Place)) continue;
                if (Find(lot.Uid).IsAlive(out var thing) && thing is not Item && (isInWater || IsOutOfReach(lot, thing)))
                    _moving.Add((lot, thing));
            }
        }
    }

    private void NoteTakenCells()
    {
        _taken.Clear();
        foreach (var thing in Craftable.GetAll())
            if (thing is not Character) _taken.Add(CellOf(thing.Position));
        foreach (var (_, thing) in _moving) _taken.Remove(CellOf(thing.Position));

        // A chest needs the room around it.
        foreach (var chest in Construction.GetAll())
        {
            if (!chest.Object.Has<Storage>() || _moving.Exists(moving => moving.Thing == chest)) continue;

            for (var x = -1; x <= 1; x++)
                for (var z = -1; z <= 1; z++) _taken.Add(CellOf(chest.Position + new Vector3(x, 0, z)));
        }
    }

    private bool HasRoomFor(List<(Lot Lot, Craftable Thing)> things, Vector3 way)
    {
        // Most ways end in the water or in a neighbour, which is quickly seen.
        foreach (var (_, thing) in things)
        {
            var place = thing.Position + way;
            if (_taken.Contains(CellOf(place)) || !Footing.IsReadyAt(place) || FindLand(place) == null) return false;
        }

        foreach (var (_, thing) in things)
            if (!thing.Object.Has<Soil>()) _arriving.Add(CellOf(thing.Position + way));
        var hasRoom = things.TrueForAll(one => HasRoomFor(one.Thing, OnLand(one.Thing.Position + way)));
        _arriving.Clear();
        return hasRoom;
    }

    private static Vector3 OnLand(Vector3 place) => place with { Y = FindLand(place)!.Value };

    private bool HasRoomFor(Craftable thing, Vector3 foot)
    {
        if (!CanBeReached(thing, foot) || thing.Object.Has<Soil>() && !Farmland.CanTill(foot)) return false;

        var body = thing.Get<Collider>()!.Bounds;
        foreach (var side in s_sides)
            if (FindLand(foot + side * body.Extents) is not { } beside || MathF.Abs(beside - foot.Y) > Kerb) return false;

        var middle = foot + body.Center - thing.Position + Vector3.UnitY * Lift;
        var halfSize = Vector3.Max(body.Extents - new Vector3(Slack), new(Slack));
        return !FreeSpot.HasPersonAt(foot, body.Extents.X)
            && !FreeSpot.IsBlocked(middle, halfSize, FreeSpot.Solids | 1 << Layers.Cells, thing.Object);
    }
}
