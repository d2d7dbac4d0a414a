/*
 * Delays the shot after an attack starts. WeaponUse only sets a countdown and raises its event;
 * OnFrame runs the countdown and then calls Fire, which spawns the projectiles, resets each one
 * and applies the owner's skills. Interrupt drops a shot that is still waiting.
 */
using System.Numerics;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>A weapon that fires a moment after the attack begins, straight ahead, and gives each projectile the owner's skills.</summary>
public class CustomProjectileWeapon : ProjectileWeapon
{
    /// <summary>In seconds.</summary>
    public float ProjectileDelayBeforeFire = 0.12f;

    /// <summary>Played at the owner when the projectiles leave.</summary>
    public Feedback? particleOnPlayer;
    public Vector3 particleOnPlayerOffset;

    private float _projectileDelayBeforeFire;
    private bool _weaponUse;

    protected override void OnFrame()
    {
        if (!_weaponUse) return;

        // The frame that uses up the delay doesn't fire yet: 0.12 s at 0.05 s a frame goes to
        // 0.07, 0.02 and -0.03, and the fourth frame fires.
        if (_projectileDelayBeforeFire > 0) _projectileDelayBeforeFire -= Time.Delta;
        else Fire();
    }

    public override void WeaponUse()
    {
        // A second use during the wait restarts the countdown, and one shot comes of both.
        _projectileDelayBeforeFire = ProjectileDelayBeforeFire;
        _weaponUse = true;
        EventBus.Raise(new WeaponUseEvent(this));
    }

    public override void Interrupt()
    {
        base.Interrupt();
        _weaponUse = false;
    }

    public void ResetCurrentModifier(SceneObject projectile)
    {
        var custom = projectile.Get<CustomProjectile>();
        if (custom != null) custom.ResetModifier();
    }

    public void ApplyModifier(SceneObject projectile)
    {
        var skills = Owner != null ? Owner.GetAbility<CharacterSkill>() : null;
        if (skills != null) skills.ApplyModifierToDamageOnTouch(projectile);
    }

    /// <summary>
    /// With an owner the spread is ignored.
    /// </summary>
    protected override Vector3 GetDirection(Quaternion spread) => Owner != null ? Owner.Forward : base.GetDirection(spread);

    private void Fire()
    {
        // Cleared first, or OnFrame would fire again in the next frame.
        _weaponUse = false;
        ApplyRecoil();
        UsedFeedback?.Play(Position);
        for (var i = 0; i < ProjectilesPerShot; i++)
        {
            var projectile = SpawnProjectile(SpawnPosition, i, ProjectilesPerShot, true);
            // A failed spawn costs only this projectile; the rest still leave.
            if (projectile == null) continue;

            ResetCurrentModifier(projectile);
            ApplyModifier(projectile);
            SpawnFeedback?.Play(projectile.Position);
        }

        if (Owner != null) particleOnPlayer?.Play(Owner.Position + particleOnPlayerOffset, 1);
    }
}
