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
    private const float Kerb = 0.45f, ItemReach = 0.15f, HighestTable = 2.5f;

    // Whoever builds into something is refused, and nothing lies so far below the middle of a thing by chance.
    private const float BuriedHeight = 0.2f;

    // Of the neighbours in a field or a fence.
    private const float NeighbourDistance = 1.5f;

    private const int FarthestMetres = 30;

    private static readonly Vector3[] s_sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    // The shortest first. They are whole metres, so what stands on the grid stays on it.
    private static readonly Vector3[] s_ways = [.. FindWays().OrderBy(way => way.LengthSquared())];

    // The ground has drowned, buried, lifted or lowered them.
    private readonly List<Lot> _displaced = [];
    private readonly Mainland _mainland = new();
    private readonly HashSet<(int, int)> _taken = [];
    private readonly List<Hit> _hits = [];
    private readonly List<Collider> _found = [];

    private static IEnumerable<Vector3> FindWays()
    {
        for (var x = -FarthestMetres; x <= FarthestMetres; x++)
            for (var z = -FarthestMetres; z <= FarthestMetres; z++)
                if ((x, z) != (0, 0)) yield return new(x, 0, z);
    }

    // To a millimetre: from so high a ray is not exact.
    private static float? FindGround(Vector3 place, int mask = Footing.Mask) =>
        Physics.Ray(place with { Y = LowestRoom }, -Vector3.UnitY, out var hit, 2 * LowestRoom, mask) && Footing.IsFloor(hit)
            ? MathF.Round(hit.Point.Y, 3)
            : null;

    /// <summary>
    /// The height at which it was saved, if it could be built there today. Else that of the highest ground below its foot, but not of the
    /// cliff beside it. Null in water.
    /// </summary>
    private static float? FindFloor(Craftable thing, Vector3 place)
    {
        if (thing.Object.Has<Ladder>() && IsOnBed(place)) return place.Y;

        var build = thing.Get<Buildable>()!;
        var ground = build.RestingLayers;
        if (FindGround(place, ground) is not { } middle) return null;

        var lowest = middle;
        var highest = middle;
        foreach (var side in s_sides)
        {
            var spot = place + side * build.build_obstacle_radius;
            if (FindGround(spot, ground) is not { } beside || MathF.Abs(beside - middle) > Kerb) continue;

            lowest = MathF.Min(lowest, beside);
            highest = MathF.Max(highest, beside);
        }

        // On the grid it may have come from higher ground, and never sinks. Older versions put beds on top of the fields.
        var hover = build.IsGrid() && !build.is_rooted ? build.build_ground_dist : Slack;
        return place.Y > lowest - Slack && place.Y < highest + hover ? place.Y : highest;
    }

    // From the water, too, a ladder leans on its bank.
    private static bool IsOnBed(Vector3 place)
    {
        var above = place + Vector3.UnitY * ItemReach;
        return !Physics.OverlapsSphere(above, ItemReach / 2, 1 << Layers.Cells)
            && Physics.Ray(above, -Vector3.UnitY, out _, ItemReach + Slack, Footing.Mask);
    }

    /// <summary>
    /// An item stays on whatever is just below it. Else it comes to lie on a bridge, a table or the ground. Null in water.
    /// </summary>
    private float? FindRest(Vector3 place)
    {
        var ground = FindGround(place);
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
    private bool IsBuried(Craftable thing)
    {
        if (!Physics.OverlapSphere(thing.Position + Vector3.UnitY * BuriedHeight, 0.01f, _found, 1 << Layers.Structure)) return false;

        foreach (var found in _found)
            if (!found.IsTrigger && found.Object.GetAbove<MapObjectControl>() != null && !DistantChunks.IsGone(found)) return true;

        return false;
    }

    private void BringBack()
    {
        List<(Lot Lot, Craftable Thing)> lost = [];
        foreach (var lot in _displaced)
        {
            if (!Find(lot.Uid).IsAlive(out var thing)) continue;

            // The player has gone on.
            if (!Footing.IsReadyAt(thing.Position))
            {
                _lots.Add(lot);
                continue;
            }

            var soil = thing is Plant { data.is_tree: false } ? FindEmptySoil(thing.Position) : null;
            if (soil != null) Move(lot, thing, soil.Position);
            if (soil == null && (lot.IsLost || !_mainland.Contains(thing.Position))) lost.Add((lot, thing));
            else Keep(lot, thing);
        }

        _displaced.Clear();
        while (lost.Count > 0)
        {
            var together = TakeNeighbours(lost);
            if (together.Exists(static one => one.Lot.IsLost || !IsForTheEye(one.Thing))) MoveAside(together);
            else foreach (var (lot, thing) in together) Keep(lot, thing);
        }
    }

    // An older version took soil ashore and left its crops in the water.
    private static Soil? FindEmptySoil(Vector3 crop) => Nearest.Among(Soil.GetAll(), FarthestMetres, crop, static (soil, from) =>
        soil.IsEmpty && FindGround(soil.Position) != null ? Vectors.FlatDistance(soil.Position, from) : float.PositiveInfinity);

    // It may stay on a hill without stairs.
    private static bool IsForTheEye(Craftable thing) => thing is Construction built && built.HasGroup(GroupData.Get("furniture"));

    private static List<(Lot Lot, Craftable Thing)> TakeNeighbours(List<(Lot Lot, Craftable Thing)> lost)
    {
        List<(Lot Lot, Craftable Thing)> together = [lost[^1]];
        lost.RemoveAt(lost.Count - 1);
        for (var i = 0; i < together.Count; i++)
        {
            var place = together[i].Thing.Position;
            together.AddRange(lost.Where(other => Vectors.FlatDistance(other.Thing.Position, place) < NeighbourDistance).ToList());
            lost.RemoveAll(together.Contains);
        }
        return together;
    }

    /// <summary>What has come to lie in one water, or on one hill without stairs, moves as one if there is room for all of it.</summary>
    private void MoveAside(List<(Lot Lot, Craftable Thing)> things)
    {
        NoteTakenCells(things);
        foreach (var way in s_ways)
        {
            // Most ways end in the water or in a neighbour, which is quickly seen.
            if (!things.TrueForAll(one => IsFree(one.Thing.Position + way))) continue;
            if (!things.TrueForAll(one => HasRoomFor(one.Thing, OnGround(one.Thing, way)))) continue;

            foreach (var (lot, thing) in things)
            {
                Move(lot, thing, OnGround(thing, way));
                Keep(lot, thing);
            }
            return;
        }

        if (things.Count == 1) return;

        foreach (var one in things) MoveAside([one]);
    }

    // Around whatever stands there, a cell stays free to walk.
    private void NoteTakenCells(List<(Lot Lot, Craftable Thing)> moving)
    {
        _taken.Clear();
        foreach (var thing in Craftable.GetAll())
        {
            if (thing is Character || moving.Exists(one => one.Thing == thing)) continue;

            var reach = thing is Construction && !thing.Object.Has<Soil>() ? 1 : 0;
            for (var x = -reach; x <= reach; x++)
                for (var z = -reach; z <= reach; z++) _taken.Add(CellOf(thing.Position + new Vector3(x, 0, z)));
        }
    }

    private bool IsFree(Vector3 place) => !_taken.Contains(CellOf(place)) && Grid.GetCellAt(place) != null && Footing.IsReadyAt(place)
        && _mainland.Contains(place) && FindGround(place) != null;

    private static Vector3 OnGround(Craftable thing, Vector3 way)
    {
        var place = thing.Position + way;
        return place with { Y = FindGround(place, LayersBelow(thing))!.Value };
    }

    private static int LayersBelow(Craftable thing) => thing.Get<Buildable>().IsAlive(out var build) ? build.RestingLayers : Footing.Mask;

    private static bool HasRoomFor(Craftable thing, Vector3 foot)
    {
        var isSoil = thing.Object.Has<Soil>();
        if (isSoil && !Farmland.CanTill(foot)) return false;

        // One walks on soil, and stands beside all else.
        var reach = isSoil || thing is Item ? Farmland.CellRadius - Slack : 1;
        foreach (var side in s_sides)
            if (FindGround(foot + side * reach) is not { } beside || MathF.Abs(beside - foot.Y) > Kerb) return false;

        return FreeSpot.HasRoomFor(thing.Object, foot);
    }
}
