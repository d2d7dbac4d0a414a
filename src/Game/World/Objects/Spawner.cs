using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Keeps a patch of ground stocked: every few hours it puts one more thing there, unless there are enough.</summary>
public class Spawner : Script
{
    /// <summary>Game hours between two tries.</summary>
    public float spawn_interval = 8f;

    /// <summary>The first one is there at once.</summary>
    public bool spawns_at_first_visit;

    public float spawn_radius = 10f;

    /// <summary>Enough, counted within <see cref="spawn_max_radius"/>.</summary>
    public int spawn_max = 1;

    public float spawn_max_radius = 10f;
    public int valid_floor_layer = Footing.Mask;

    /// <summary>Each try takes one of these by chance.</summary>
    public List<CraftData> spawn_data = [];

    private const float ProbeHeight = 100f;
    private const int SpotsForEachTry = 10;
    private const float RoomForEach = 0.3f;

    private ClockWait _pause = null!;

    public bool IsFull() => spawn_data.Sum(data => Craftable.CountObjectInRadius(data, Position, spawn_max_radius)) >= spawn_max;

    protected override void OnCreate() => _pause = new(Get<UniqueID>(), "timer");

    protected override void OnFirstFrame()
    {
        if (!_pause.IsRunning) _pause.Start(alreadyPassed: spawns_at_first_visit ? 2 * spawn_interval : 0);
    }

    protected override void OnFrame()
    {
        if (TheGame.IsPausedNow() || !_pause.HasPassed(spawn_interval) || !Footing.IsReadyAt(Position)) return;

        _pause.Start();
        TrySpawn();
    }

    private void TrySpawn()
    {
        if (spawn_data.Count == 0 || IsFull()) return;

        // In a forest many a spot is a trunk.
        for (var attempt = 0; attempt < SpotsForEachTry; attempt++)
        {
            var spot = Position + Senses.AnyDirection() * Chance.Shared.Range(0f, spawn_radius);
            if (!Footing.TryFind(spot, ProbeHeight, ProbeHeight, valid_floor_layer, out var ground)) continue;
            if (!FreeSpot.IsFree(ground, RoomForEach)) continue;

            Craftable.Create(Chance.Shared.Pick(spawn_data), ground);
            return;
        }
    }
}
