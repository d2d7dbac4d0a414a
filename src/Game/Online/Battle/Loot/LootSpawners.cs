using System.Numerics;
using Combat;
using Corvane.Addon;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Drops loot once, at the start of a match, offline or on the server.</summary>
public abstract class LootSpawner : NetworkComponentPro
{
    /// <summary>Null leaves the loot with its network spawner.</summary>
    public SceneObject? container;

    /// <summary>Scenes may set it; the drops are evenly random whatever it says.</summary>
    public float scaleNoise = 20;

    /// <summary>Layers that block a drop.</summary>
    public int ignoredLayer;

    /// <summary>Its size is the room that a drop needs.</summary>
    public BoxCollider boxMask = null!;

    private NetworkSpawnerHelper _networkSpawnerHelper = null!;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        if (!Match.RunsRules) return;

        Init();
        SpawnLoot();
    }

    public void Init() => _networkSpawnerHelper = NetworkSpawnerHelper.Instance;

    public abstract void SpawnLoot();

    /// <summary>A place that is taken gets nothing, and no second try.</summary>
    protected void Drop(Template loot, Vector3 place, int number)
    {
        if (Physics.OverlapsBox(place, boxMask.Size / 2, Quaternion.Identity, ignoredLayer)) return;

        _networkSpawnerHelper.Spawn(loot, place, Quaternion.Identity, container)!.Object.Name = $"{loot.Name} {number}";
    }
}

/// <summary>Scatters one kind of loot over the walkable ground inside a box.</summary>
public class EnvironmentLootSpawner : LootSpawner
{
    public Template lootToSpawn = null!;

    /// <summary>Attempts; those that find no free ground drop nothing.</summary>
    public int maxSpawnLootCount;

    public Bounds environmentBounds;

    /// <summary>Leaves out ground that one could stand on but not get to.</summary>
    public Func<Vector3, bool> IsReachable = static _ => true;

    public override void SpawnLoot()
    {
        for (var i = 0; i < maxSpawnLootCount; i++)
        {
            var x = Chance.Shared.Range(environmentBounds.Min.X, environmentBounds.Max.X);
            var z = Chance.Shared.Range(environmentBounds.Min.Z, environmentBounds.Max.Z);
            if (Navigation.FindNearest(new Vector3(x, 0, z), 1, out var place) && IsReachable(place)) Drop(lootToSpawn, place, i);
        }
    }
}

/// <summary>Drops one of several templates at each marked point.</summary>
public class WeaponLootSpawner : LootSpawner
{
    /// <summary>Its children mark the points.</summary>
    public SceneObject weaponPoints = null!;

    public Template[] lootToSpawns = [];

    public override void SpawnLoot()
    {
        for (var i = 0; i < weaponPoints.ChildCount; i++) Drop(Chance.Shared.Pick(lootToSpawns), weaponPoints.GetChild(i).Position, i);
    }
}
