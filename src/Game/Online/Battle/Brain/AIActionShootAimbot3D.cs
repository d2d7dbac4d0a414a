using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>Turns the fighter towards its target and attacks only when it faces it well enough. For a skill it also charges.</summary>
public class AIActionShootAimbot3D : AIActionShoot
{
    /// <summary>The least dot product of facing and target direction; 0.9 is about 26 degrees.</summary>
    public float rangeToleranceDotProductAimbot = 1;

    public bool shouldTransitionToNextStateAfterShooting;
    public string nextStateName = "";
    public bool ShootForSkill;

    /// <summary>Seconds of the running skill that are left.</summary>
    public float timeExecute;

    /// <summary>A charge stops on each axis at this distance.</summary>
    public float MinimumDistance = 1;

    public bool isTargetInLineOfShoot;

    private FighterMovement _characterMovement = null!;

    public float weaponDelayAttackTime => TargetWeapon != null ? TargetWeapon.DelayBeforeUse : 0;

    protected FighterFacing Facing { get; private set; } = null!;
    protected virtual float Tolerance => rangeToleranceDotProductAimbot;

    /// <summary>Seconds that the transition after a shot waits, beyond the weapon's delay before use.</summary>
    protected virtual float TransitionDelay => 0.2f;

    protected override void OnFrame()
    {
        if (ShootForSkill && timeExecute > 0 && !Fighter.IsDead)
        {
            Move();
            timeExecute -= Time.Delta;
            if (timeExecute <= 0) OnExitStateMoveTowrad();
        }

        base.OnFrame();
    }

    public override void OnEnterState()
    {
        Facing.FacesAim = true;
        base.OnEnterState();
    }

    public override void OnExitState()
    {
        Facing.FacesAim = false;
        base.OnExitState();
    }

    /// <summary>Takes aim for a skill without attacking; starting the skill is up to the caller.</summary>
    public void PerformAction(int skillIndex)
    {
        if (Brain.Target != null && TargetWeapon != null) TestAim();
    }

    public Weapon? GetTargetWeapon() => TargetWeapon;
    public float GetRangeToleranceDotProductAimbot() => rangeToleranceDotProductAimbot;

    public bool IsTargetInLineOfShoot() => Tolerance <= Vector3.Dot(ToTarget.Normalized(), Fighter.Forward);

    public void Move()
    {
        if (Brain.Target == null) return;

        var way = ToTarget;
        if (MathF.Abs(way.X) < MinimumDistance) way.X = 0;
        if (MathF.Abs(way.Z) < MinimumDistance) way.Z = 0;
        _characterMovement.WalkAlong(way);
    }

    public void OnExitStateMoveTowrad()
    {
        base.OnExitState();
        _characterMovement.Stop();
    }

    protected override void Initialize()
    {
        base.Initialize();
        _characterMovement = Fighter.GetAbility<FighterMovement>()!;
        Facing = Fighter.GetAbility<FighterFacing>()!;
    }

    protected override void TestAim()
    {
        base.TestAim();
        isTargetInLineOfShoot = IsTargetInLineOfShoot();
    }

    protected override void Shoot()
    {
        if (!isTargetInLineOfShoot) return;

        base.Shoot();
        ScheduleTransition();
    }

    protected void ScheduleTransition()
    {
        if (shouldTransitionToNextStateAfterShooting) Brain.TransitionAfter(weaponDelayAttackTime + TransitionDelay, nextStateName);
    }
}
