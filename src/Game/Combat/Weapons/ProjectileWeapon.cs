using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>A weapon that fires projectiles from the <see cref="ScenePool"/> beside it.</summary>
public class ProjectileWeapon : Weapon
{
    public int ProjectilesPerShot = 1;

    /// <summary>Degrees to either side.</summary>
    public float Spread;
    public bool IsSpreadRandom;

    /// <summary>The weapon turns with the spread of each shot.</summary>
    public bool RotatesOnSpread;

    /// <summary>Where projectiles start, seen from the weapon, unless there is a <see cref="SpawnPoint"/>.</summary>
    public Vector3 SpawnOffset = Vector3.UnitY * Fighter.HipHeight;
    public SceneObject? SpawnPoint;
    public FeedbackList? SpawnFeedback;

    private ScenePool _pool = null!;

    protected Vector3 SpawnPosition => SpawnPoint != null ? SpawnPoint.Position : Transform.ToWorldPoint(SpawnOffset);

    protected override void OnCreate()
    {
        base.OnCreate();
        _pool = Get<ScenePool>()!;
    }

    public override void WeaponUse()
    {
        base.WeaponUse();
        for (var i = 0; i < ProjectilesPerShot; i++) SpawnProjectile(SpawnPosition, i, ProjectilesPerShot, true);
    }

    /// <summary>Null when the pool is empty.</summary>
    public virtual SceneObject? SpawnProjectile(
        Vector3 spawnPosition, int projectileIndex, int totalProjectiles, bool triggerObjectActivation)
    {
        var projectile = Missile.Launch(_pool.Take(), spawnPosition, this, Owner);
        if (projectile == null) return null;

        var spread = GetSpread(projectileIndex, totalProjectiles);
        var direction = GetDirection(spread);
        projectile.SetDirection(direction, Angles.Look(direction));
        if (RotatesOnSpread) Rotation *= spread;
        if (triggerObjectActivation) projectile.Spawned.Raise();
        return projectile.Object;
    }

    protected virtual Vector3 GetDirection(Quaternion spread) =>
        Vector3.Transform(Owner != null ? Owner.Forward : Transform.Forward, spread);

    private Quaternion GetSpread(int index, int total)
    {
        var share = IsSpreadRandom ? Chance.Shared.Value : total > 1 ? index / (total - 1f) : 0.5f;
        return Angles.FromEuler(0, Vectors.Lerp(-Spread, Spread, share), 0);
    }
}
