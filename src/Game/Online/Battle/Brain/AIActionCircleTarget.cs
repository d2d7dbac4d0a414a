using System.Numerics;
using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>Footwork in a fight: keeps the distance that the weapon likes, and steps sideways around the target.</summary>
public class AIActionCircleTarget : AIActionWalk
{
    /// <summary>The share of the full speed that goes sideways.</summary>
    public float SidewaysSpeed = 0.45f;

    /// <summary>Added to the weapon's range, in metres.</summary>
    public float ExtraDistance;

    // Slower than any pursuer, so that an archer can be caught.
    private const float BackwardSpeed = 0.4f;

    private WeaponHand _hand = null!;
    private float _side;

    public override void OnEnterState() => _side = Chance.Shared.Hits(0.5f) ? 1 : -1;

    public override void PerformAction()
    {
        if (_hand.CurrentWeapon == null) return;

        var ahead = ToTarget.Normalized();
        var closer = Math.Clamp(ToTarget.Length() - _hand.CurrentWeapon.PreferredRange * 0.75f - ExtraDistance, -BackwardSpeed, 1);
        Movement.WalkAlong(ahead * closer + new Vector3(ahead.Z, 0, -ahead.X) * (_side * SidewaysSpeed));
        if (Movement.IsHeadingInto(Arena.ObstacleMask, 0.5f)) _side = -_side;
    }

    protected override void Initialize()
    {
        base.Initialize();
        _hand = Fighter.GetAbility<WeaponHand>()!;
    }
}
