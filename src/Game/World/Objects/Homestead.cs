using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Puts what a player has built, sown and laid down back onto the real ground of the island: since the last visit somebody may have made
/// a hill, a pond or a house there. What has kept its height, is dry and is in nothing new stays where it is. It looks after everything
/// below its object.
/// </summary>
public partial class Homestead : Script
{
    private const float PauseSeconds = 0.25f;

    // What differs less was put there so.
    private const float Slack = 0.05f;

    // The outline of the ground bends with what is so near.
    private const float OutlineReach = 5;

    // Rooms hang higher above the ground than any hill is.
    private const float LowestRoom = ShopHandler.RoomHeight / 2;

    private readonly List<Lot> _lots = [];
    private readonly List<FenceJoint> _movedFences = [];

    /// <summary>Things that the player has not been near in this visit, or that have just been restored.</summary>
    public int Waiting => _lots.Count + _displaced.Count;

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

    // The heights come right as soon as the ground is drawn, so that nobody sees them change. Only colliders tell the rest, and those are
    // awake around the player.
    private async Task Settle()
    {
        // Whoever waits for a neighbour tries again when another one has settled.
        int? awaited = null;
        while (Waiting > 0)
        {
            // Asked only once: what is settled changes the ground, which is drawn again.
            var isWhole = Grid.IsWhole;
            for (var i = _lots.Count - 1; i >= 0; i--)
            {
                while (Grid.Budget.IsSpent) await Wait.NextFrame();

                var lot = _lots[i];
                if (isWhole && Footing.IsReadyAround(lot.Place, Farmland.CellRadius))
                {
                    _lots.RemoveAt(i);
                    Settle(lot);
                }
                else if (!lot.IsShown && IsGroundKnownAt(lot.Place))
                {
                    ShowFromAfar(lot);
                }
            }

            if (_displaced.Count > 0 && _lots.Count != awaited)
            {
                await _mainland.Read(Grid);
                BringBack();
                awaited = _lots.Count;
            }

            foreach (var fence in _movedFences)
                if (fence != null) fence.Join();
            _movedFences.Clear();
            await Wait.Seconds(PauseSeconds);
        }
    }

    private static bool IsGroundKnownAt(Vector3 place)
    {
        for (var x = -OutlineReach; x <= OutlineReach; x += 2 * OutlineReach)
            for (var z = -OutlineReach; z <= OutlineReach; z += 2 * OutlineReach)
                if (!Grid.HasGroundAt(place + new Vector3(x, 0, z))) return false;

        return true;
    }

    // Not in the saved game: its old height tells at the next visit, too, that the ground has changed.
    private void ShowFromAfar(Lot lot)
    {
        lot.IsShown = true;
        if (!Find(lot.Uid).IsAlive(out var thing) || thing is Item || !IsOutside(lot.Place)) return;

        var land = Grid.ground.FindLandAt(lot.Place.X, lot.Place.Z);
        if (land is { } height && MathF.Abs(height - lot.Place.Y) > Kerb) Move(lot, thing, lot.Place with { Y = height });
    }

    private void Settle(Lot lot)
    {
        if (!Find(lot.Uid).IsAlive(out var thing) || !IsOutside(lot.Place)) return;

        var foot = FindFoot(thing, lot.Place);
        lot.IsLost = foot == null;
        Move(lot, thing, foot ?? lot.Place);
        if (lot.IsLost || (thing is not Item && MathF.Abs(thing.Position.Y - lot.Place.Y) > Kerb)) _displaced.Add(lot);
        else Keep(lot, thing);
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
        foreach (var uid in lot.Riders)
        {
            if (!Find(uid).IsAlive(out var rider)) continue;

            // An older version lifted plants without their soil.
            var spot = rider.Position + way;
            Put(rider, rider is Plant && MathF.Abs(spot.Y - place.Y) > Slack ? spot with { Y = place.Y } : spot);
        }
    }

    private static void Put(Craftable thing, Vector3 place)
    {
        if (thing.Position != place) thing.StandAt(place);
    }

    private static void Keep(Lot lot, Craftable thing)
    {
        if (thing is Construction construction) construction.Mow();
        if (thing.Position != lot.Place) thing.SavePlace();
        foreach (var uid in lot.Riders)
            if (Find(uid).IsAlive(out var rider)) rider.SavePlace();
    }

    /// <summary>What stands together, by the ids under which it is saved: a plant that grows is another object afterwards.</summary>
    private sealed class Lot(string uid, Vector3 place)
    {
        public string Uid => uid;

        /// <summary>As it was saved.</summary>
        public Vector3 Place => place;

        public List<string> Riders { get; } = [];
        public bool IsShown { get; set; }

        /// <summary>In water or in a house.</summary>
        public bool IsLost { get; set; }
    }
}
