using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>The base of actions and decisions: their fighter, their brain, and the hooks for the states that use them.</summary>
public abstract class AIPart : Script
{
    protected Fighter Fighter { get; private set; } = null!;
    protected AIBrain Brain { get; private set; } = null!;

    /// <summary>Flat, from the fighter to the brain's target; zero without one.</summary>
    protected Vector3 ToTarget => Brain.Target != null ? (Brain.Target.Position - Fighter.Position).Flat() : Vector3.Zero;

    protected sealed override void OnCreate()
    {
        Fighter = GetAbove<Fighter>()!;
        Brain = GetAbove<AIBrain>()!;
        Initialize();
    }

    public virtual void OnEnterState() { }
    public virtual void OnExitState() { }

    protected virtual void Initialize() { }
}

/// <summary>Something that a computer fighter does while a state lasts.</summary>
public abstract class AIAction : AIPart
{
    public abstract void PerformAction();
}

public class AIActionIdle : AIAction
{
    public override void PerformAction() { }
}

/// <summary>An action that walks, and stands still when its state ends.</summary>
public abstract class AIActionWalk : AIAction
{
    protected FighterMovement Movement { get; private set; } = null!;

    public override void OnExitState() => Movement.Stop();

    protected override void Initialize() => Movement = Fighter.GetAbility<FighterMovement>()!;
}

/// <summary>Straight to the target.</summary>
public class AIActionWalkToTarget : AIActionWalk
{
    public float StoppingDistance = 0.4f;

    public override void PerformAction() => Movement.WalkAlong(ToTarget.Length() > StoppingDistance ? ToTarget.Normalized() : Vector3.Zero);
}

/// <summary>To the target, around obstacles.</summary>
public class AIActionPathToTarget : AIAction
{
    private FighterPath _path = null!;

    public override void PerformAction()
    {
        if (Brain.Target != null) _path.SetDestination(Brain.Target);
    }

    public override void OnExitState() => _path.Stop();

    protected override void Initialize() => _path = Fighter.GetAbility<FighterPath>()!;
}

/// <summary>Straight away from the target, along each axis until it is far enough on that one.</summary>
public class AIActionWalkAway : AIActionWalk
{
    public float MaximumDistance = 15;

    public override void PerformAction()
    {
        if (Brain.Target == null) return;

        var away = -ToTarget;
        if (MathF.Abs(away.X) > MaximumDistance) away.X = 0;
        if (MathF.Abs(away.Z) > MaximumDistance) away.Z = 0;
        Movement.WalkAlong(away.Normalized());
    }
}

/// <summary>Aims at the target and attacks whenever the weapon is ready.</summary>
public class AIActionShoot : AIAction
{
    private WeaponHand _hand = null!;
    private bool _isAiming;

    protected Weapon? TargetWeapon => _hand.CurrentWeapon;

    protected override void OnFrame()
    {
        if (_isAiming) AimAtTarget();
    }

    public override void OnEnterState() => _isAiming = true;
    public override void OnExitState() => _isAiming = false;

    public override void PerformAction()
    {
        if (Brain.Target == null || TargetWeapon == null) return;

        TestAim();
        Shoot();
    }

    protected override void Initialize() => _hand = Fighter.GetAbility<WeaponHand>()!;

    protected virtual void TestAim() => AimAtTarget();

    protected virtual void Shoot() => _hand.Shoot();

    private void AimAtTarget()
    {
        if (TargetWeapon != null) TargetWeapon.Aim.AimAlong(ToTarget);
    }
}
