/*
 * Swings the body's heading by a limited angle a frame, and FighterBody then turns the physics
 * body to it. The weapon's aim or the wanted velocity gives the direction.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>Turns a fighter towards the aim while it attacks, and else to where it walks.</summary>
public class FighterFacing : FighterAbility
{
    /// <summary>In degrees a second.</summary>
    public float TurnSpeed = 900f;

    /// <summary>Faces the aim also between attacks.</summary>
    public bool FacesAim;

    private WeaponHand? _hand;

    public override void ProcessAbility()
    {
        var weapon = _hand != null ? _hand.CurrentWeapon : null;
        var isAiming = weapon != null && (FacesAim || !weapon.IsIdle) && Fighter.Movement.Current != MovementState.Dashing;
        var wanted = isAiming ? weapon!.Aim.Direction : Fighter.Body.WantedVelocity;
        // Too short to give a direction, so a fighter that stands still keeps its heading.
        if (wanted.Flat().LengthSquared() < 1e-4f) return;

        var yaw = Yaw(Fighter.Body.Heading);
        var step = TurnSpeed * Time.Delta;
        // At 900 degrees a second, a frame of 0.02 seconds turns by at most 18 degrees; a smaller
        // difference is closed without overshooting.
        yaw += Math.Clamp(Angles.Difference(yaw, Yaw(wanted)), -step, step);
        // Sine goes to X because Yaw measures from the Z axis.
        Fighter.Body.Heading = new Vector3(MathF.Sin(yaw * Angles.ToRadians), 0, MathF.Cos(yaw * Angles.ToRadians));
    }

    public override void ResetAbility() => FacesAim = false;

    /// <summary>Turns at once.</summary>
    public void Face(Vector3 direction)
    {
        if (IsPermitted && direction.Flat().LengthSquared() > 1e-4f) Fighter.Body.Heading = direction.Flat().Normalized();
    }

    protected override void Initialize() => _hand = Fighter.GetAbility<WeaponHand>();

    private static float Yaw(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * Angles.ToDegrees;
}
