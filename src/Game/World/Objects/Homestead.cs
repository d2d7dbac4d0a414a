using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Puts what a player has built, sown and laid down back onto the real ground of the island: since the last visit somebody may have made
/// a hill, a pond or a house there. It looks after everything below its object.
/// </summary>
public partial class Homestead : Script
{
    private const float PauseSeconds = 0.25f;

    // The outline of the ground bends with what is so near.
    private const float OutlineReach = 5;

    // Rooms hang higher above the ground than any hill is.
    private const float LowestRoom = ShopHandler.RoomHeight / 2;

    private readonly List<Lot> _lots = [];
    private readonly List<FenceJoint> _movedFences = [];
    private readonly Mainland _mainland = new();
    private bool _isMainlandKnown;

    /// <summary>Things that the player has not been near in this visit, or that have just been restored.</summary>
    public int Waiting => _lots.Count;

    private static MakeGrid Grid => MakeGrid.current!;

    protected override void OnFirstFrame()
    {
        if (MakeGrid.current == null) return;

        FindLots();
        StartRoutine(Settle);
    }

    /// <summary>A plant belongs to its soil, and an item to the thing on which it lies. All else stands for itself.</summary>
    private void FindLots()
    {
        Dictionary<(int, int), Lot> soils = [];
        Dictionary<Construction, Lot> built = [];
        foreach (var construction in Object.GetAllBelow<Construction>(inactiveToo: true))
        {
            built[construction] = AddLot(construction);
            if (construction.Object.Has<Soil>()) soils.TryAdd(CellOf(construction.Position), _lots[^1]);
        }

        foreach (var plant in Object.GetAllBelow<Plant>(inactiveToo: true))
        {
            if (soils.TryGetValue(CellOf(plant.Position), out var soil) && MathF.Abs(soil.Place.Y - plant.Position.Y) < LowestRoom)
                soil.Riders.Add(plant.GetUID());
            else
                AddLot(plant);
        }

        foreach (var item in Object.GetAllBelow<Item>(inactiveToo: true))
        {
            // The first lot is settled last, when the table below an item stands where it belongs.
            if (FindThingBelow(item.Position).IsAlive(out var thing) && built.TryGetValue(thing, out var below))
                below.Riders.Add(item.GetUID());
            else
                _lots.Insert(0, new(item.GetUID(), item.Position));
        }
    }

    private Lot AddLot(Craftable thing)
    {
        _lots.Add(new(thing.Get<UniqueID>()!.unique_id, thing.Position));
        return _lots[^1];
    }

    private static (int, int) CellOf(Vector3 place) => (GroundMap.CellOf(place.X), GroundMap.CellOf(place.Z));

    // The heights come right as soon as the ground is drawn, so that nobody sees them change. Only colliders tell what else is in the way,
    // and those are awake around the player. Which ground people get to is known when the whole island has come.
    private async Task Settle()
    {
        while (_lots.Count > 0)
        {
            _isMainlandKnown = Grid.IsWhole && _lots.Exists(static lot => Footing.IsReadyAt(lot.Place));
            if (_isMainlandKnown) await _mainland.Read(Grid);

            for (var i = _lots.Count - 1; i >= 0; i--)
            {
                if (!IsDue(_lots[i])) continue;

                while (Grid.Budget.IsSpent) await Wait.NextFrame();
                if (TrySettle(_lots[i])) _lots.RemoveAt(i);
            }

            foreach (var fence in _movedFences)
                if (fence != null) fence.Join();
            _movedFences.Clear();
            await Wait.Seconds(PauseSeconds);
        }
    }

    private bool IsDue(Lot lot) => lot.HasHeight ? _isMainlandKnown && Footing.IsReadyAt(lot.Place) : IsGroundKnownAt(lot.Place);

    private static bool IsGroundKnownAt(Vector3 place)
    {
        for (var x = -OutlineReach; x <= OutlineReach; x += 2 * OutlineReach)
            for (var z = -OutlineReach; z <= OutlineReach; z += 2 * OutlineReach)
                if (!Grid.HasGroundAt(place + new Vector3(x, 0, z))) return false;

        return true;
    }

    /// <summary>False as long as it has to be looked at again from nearby.</summary>
    private bool TrySettle(Lot lot)
    {
        var thing = Find(lot.Uid);
        if (thing == null || !IsOutside(thing.Position)) return true;

        // Whether an item lies on a table or a bridge only colliders tell.
        var isAwake = Footing.IsReadyAt(thing.Position);
        var height = thing is not Item ? FindFloor(thing) : isAwake ? FindRest(thing.Position) : thing.Position.Y;
        lot.HasHeight = true;
        if (height is { } floor) Move(lot, thing, thing.Position with { Y = floor });
        if (!isAwake || !_isMainlandKnown) return false;

        if (height == null || IsOutOfReach(lot, thing) || IsInHouse(thing)) MoveAside(lot, thing);
        if (thing is Construction construction) construction.Mow();
        return true;
    }

    private static bool IsOutside(Vector3 place) =>
        Grid.GetCellAt(place).IsAlive(out var cell) && place.Y < cell.SurfaceHeight + LowestRoom;

    private static Craftable? Find(string uid)
    {
        var found = UniqueID.GetByID(uid);
        return found == null ? null : found.Get<Craftable>();
    }

    private void Move(Lot lot, Craftable thing, Vector3 place)
    {
        var way = place - thing.Position;
        if (way != Vector3.Zero && thing.Get<FenceJoint>().IsAlive(out var fence)) _movedFences.Add(fence);
        Put(thing, place);
        lot.HasMoved |= way != Vector3.Zero;
        lot.Place = place;
        foreach (var uid in lot.Riders)
        {
            if (Find(uid).IsAlive(out var rider))
                Put(rider, rider is Plant ? (rider.Position + way) with { Y = place.Y } : rider.Position + way);
        }
    }

    private static void Put(Craftable thing, Vector3 place)
    {
        if (thing.Position != place) thing.StandAt(place);
    }

    /// <summary>What stands together, by the ids under which it is saved: a plant that grows is another object afterwards.</summary>
    private sealed class Lot(string uid, Vector3 place)
    {
        public string Uid => uid;
        public Vector3 Place { get; set; } = place;
        public List<string> Riders { get; } = [];
        public bool HasHeight { get; set; }
        public bool HasMoved { get; set; }

        /// <summary>There was no room for it together with its neighbours.</summary>
        public bool IsAlone { get; set; }
    }
}
