using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// New places for those whose ground is gone. Whether a thing may stand there is asked of its Buildable.
public partial class Homestead
{
    private const float Kerb = 0.45f, ItemReach = 0.15f, HighestTable = 2.5f, ItemRadius = 0.3f;

    // Of the neighbours in a field or a fence.
    private const float NeighbourDistance = 1.5f;

    // On every side of the player so much of the island is awake. A longer fence would wait for its other end for ever.
    private const float LongestWait = 20;

    private const int FarthestMetres = 30;

    private static readonly Vector3[] s_sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    // The shortest first. They are whole metres, so what stands on the grid stays on it.
    private static readonly Vector3[] s_ways = [.. FindWays().OrderBy(way => way.LengthSquared())];

    // The ground has drowned, buried, lifted or lowered them.
    private readonly List<Lot> _displaced = [];
    private readonly Mainland _mainland = new();
    private readonly HashSet<(int, int)> _taken = [];
    private readonly List<Hit> _hits = [];

    private static IEnumerable<Vector3> FindWays()
    {
        for (var x = -FarthestMetres; x <= FarthestMetres; x++)
            for (var z = -FarthestMetres; z <= FarthestMetres; z++)
                if ((x, z) != (0, 0)) yield return new(x, 0, z);
    }

    /// <summary>
    /// Where it stands now. An item stays on whatever is just below it, else it comes to lie on a bridge, a table or the ground. Null in
    /// water, and below something new.
    /// </summary>
    private Vector3? FindFoot(Craftable thing, Vector3 place)
    {
        if (thing is not Item) return thing.Get<Buildable>()!.FindFoot(place);

        float? top = null;
        Physics.RayAll(place + Vector3.UnitY * HighestTable, -Vector3.UnitY, _hits, LowestRoom, 1 << Layers.Structure);
        foreach (var hit in _hits)
        {
            if (MathF.Abs(place.Y - hit.Point.Y) < ItemReach) return place;
            if (top == null && CanBearItems(hit.Object)) top = hit.Point.Y;
        }

        var isKept = Footing.FindGround(place, wetToo: true) is { } near && MathF.Abs(place.Y - near) < ItemReach;
        var rest = isKept ? place : place with { Y = top ?? Footing.FindGround(place) ?? float.NaN };
        return float.IsNaN(rest.Y) || FreeSpot.IsBuriedAt(rest) ? null : rest;
    }

    private static bool CanBearItems(SceneObject solid) => solid.GetAbove<MapObjectControl>().IsAlive(out var placed)
        ? placed.State is State.BridgeIncline or State.Table
        : solid.GetAbove<Construction>().IsAlive(out var built) && built.data!.HasGroup(GroupData.Get("workbench"));

    private static Construction? FindThingBelow(Vector3 place) =>
        Physics.Ray(place + Vector3.UnitY * ItemReach, -Vector3.UnitY, out var hit, 2 * ItemReach, 1 << Layers.Structure)
            ? hit.Object.GetAbove<Construction>()
            : null;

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
            if (HasWaitingNeighbour(together)) _displaced.AddRange(together.Select(static one => one.Lot));
            else if (together.Exists(static one => one.Lot.IsLost || !IsForTheEye(one.Thing))) MoveAside(together);
            else foreach (var (lot, thing) in together) Keep(lot, thing);
        }
    }

    // An older version took soil ashore and left its crops in the water.
    private static Soil? FindEmptySoil(Vector3 crop) => Nearest.Among(Soil.GetAll(), FarthestMetres, crop, static (soil, from) =>
        soil.IsEmpty && Footing.FindGround(soil.Position) != null ? Vectors.FlatDistance(soil.Position, from) : float.PositiveInfinity);

    // It may stay on a hill without stairs.
    private static bool IsForTheEye(Craftable thing) => thing is Construction built && built.HasGroup(GroupData.Get("furniture"));

    private static List<(Lot Lot, Craftable Thing)> TakeNeighbours(List<(Lot Lot, Craftable Thing)> lost)
    {
        List<(Lot Lot, Craftable Thing)> together = [lost[^1]];
        lost.RemoveAt(lost.Count - 1);
        for (var i = 0; i < together.Count; i++)
        {
            var place = together[i].Thing.Position;
            together.AddRange(lost.Where(other => AreNeighbours(other.Thing.Position, place)).ToList());
            lost.RemoveAll(together.Contains);
        }
        return together;
    }

    // Then it waits, too: a field that lies in two chunks would be torn.
    private bool HasWaitingNeighbour(List<(Lot Lot, Craftable Thing)> things) =>
        _lots.Exists(lot => things.Exists(one => AreNeighbours(one.Lot.Place, lot.Place))
            && things.TrueForAll(one => Vectors.FlatDistance(one.Lot.Place, lot.Place) < LongestWait));

    private static bool AreNeighbours(Vector3 one, Vector3 other) => Vectors.FlatDistance(one, other) < NeighbourDistance;

    /// <summary>What has come to lie in one water, or on one hill without stairs, moves as one if there is room for all of it.</summary>
    private void MoveAside(List<(Lot Lot, Craftable Thing)> things)
    {
        NoteTakenCells(things);
        foreach (var way in s_ways)
        {
            // Most ways end in the water or in a neighbour, which is quickly seen.
            if (!things.TrueForAll(one => IsFree(one.Thing.Position + way))) continue;
            if (!things.TrueForAll(one => HasRoomFor(one.Thing, one.Thing.Position + way))) continue;

            foreach (var (lot, thing) in things)
            {
                Move(lot, thing, FindFoot(thing, thing.Position + way)!.Value);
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
        && _mainland.Contains(place) && Footing.FindGround(place) != null;

    // One walks on soil, and stands beside all else.
    private bool HasRoomFor(Craftable thing, Vector3 place)
    {
        if (FindFoot(thing, place) is not { } foot || FreeSpot.HasPersonAt(foot, ItemRadius)) return false;
        if (thing is Item) return FreeSpot.HasRoom(foot, ItemRadius);

        return thing.Get<Buildable>()!.MayStandAt(foot) && (thing.Object.Has<Soil>()
            || Array.TrueForAll(s_sides, side => Footing.FindGround(foot + side) is { } beside && MathF.Abs(beside - foot.Y) < Kerb));
    }
}
