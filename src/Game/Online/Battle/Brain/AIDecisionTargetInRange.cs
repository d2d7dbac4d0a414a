namespace Combat.Addons;

/// <summary>True when the target is in sight and near enough for the held weapon.</summary>
public class AIDecisionTargetInRange : AIDecision
{
    // The first swing begins on the last step.
    private const float RunUp = 0.8f;

    private WeaponHand _hand = null!;

    public override bool Decide() => Brain.Target != null && _hand.CurrentWeapon != null
        && ToTarget.Length() <= _hand.CurrentWeapon.PreferredRange + RunUp && Arena.IsInSight(Fighter.Position, Brain.Target.Position);

    protected override void Initialize() => _hand = Fighter.GetAbility<WeaponHand>()!;
}
