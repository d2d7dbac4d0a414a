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

    private UniqueID? _uniqueId;
    private float _spawnTimer;

    private string TimerKey => _uniqueId == null ? "" : _uniqueId.GetSubUID("timer");

    public bool IsFull() => spawn_data.Sum(data => Craftable.CountObjectInRadius(data, Position, spawn_max_radius)) >= spawn_max;

    protected override void OnCreate() => _uniqueId = Get<UniqueID>();

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        _spawnTimer = spawns_at_first_visit && !game.HasCustomFloat(TimerKey) ? spawn_interval : game.GetCustomFloat(TimerKey);
    }

    protected override void OnFrame()
    {
        _spawnTimer += TheGame.HoursThisFrame();
        if (_spawnTimer > spawn_interval && Footing.IsReadyAt(Position))
        {
            _spawnTimer = 0;
            TrySpawn();
        }

        PlayerData.LoadLast().SetCustomFloat(TimerKey, _spawnTimer);
    }

    private void TrySpawn()
    {
        if (spawn_data.Count == 0 || IsFull()) return;

        // In a forest many a spot is a trunk.
        for (var attempt = 0; attempt < SpotsForEachTry; attempt++)
        {
            var spot = Position + Senses.AnyDirection() * Chance.Shared.Range(0f, spawn_radius);
            if (!Footing.TryFind(spot, ProbeHeight, ProbeHeight, valid_floor_layer, out var ground)) continue;

            Craftable.Create(Chance.Shared.Pick(spawn_data), ground);
            return;
        }
    }
}
