/*
 * Plays a weapon's skill as a list of timed steps. OnCreate finds the weapon above it and fills
 * the pool; SetOwner supplies the fighter, its movement and the points where projectiles start,
 * and without it Execute launches nothing and slows nobody. Execute performs a step at once or
 * puts it into _steps, from which OnFrame takes what is due. The hold on the owner's speed and aim
 * runs on a clock of its own, _modifiesUntil. The two skills of a weapon read each other's state,
 * so that the fighter gets the right speed back whichever ends first.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>A short scripted attack: damage areas and projectiles, each after its own delay, while the owner is slowed or held.</summary>
public class WeaponSkill : Script
{
    public Icon Icon = Icons.Spark;

    /// <summary>In seconds.</summary>
    public float ExecutionTime;

    /// <summary>The most that its damage areas can do together.</summary>
    public float totalDamge;

    public bool ShouldUseDamageArea;
    /// <summary>
    /// When true, each area waits for its own delay, counted from Execute: delays of 0.2 and 0.5
    /// strike after 0.2 and 0.5 seconds, not after 0.7. When false, they strike inside Execute,
    /// without delay or step feedback.
    /// </summary>
    public bool ShouldDamageAreasBeCreatedSequentially = true;
    public WeaponSkillDamageAreaSetup[] DamageAreaSetups = [];

    public bool ShouldUseProjectile;
    public bool ShouldProjectilesBeCreatedSequentially = true;
    public WeaponSkillProjectileSetup[] ProjectileSetups = [];
    public ScenePool? ObjectPooler;

    public bool ModifyMovementWhileAttacking;
    public float MovementMultiplier = 1;
    public bool PreventAllMovementWhileInUse;
    public bool PreventAllAimWhileInUse;

    public FeedbackList? ExecutionStartFeedback;
    public FeedbackList? ExecutionEndFeedback;

    // A list and not a routine for each step, which would be most of the garbage of a fight.
    private readonly List<(double At, WeaponSkillSetup Setup, bool IsFeedback)> _steps = [];

    private Fighter? _owner;
    private FighterMovement? _characterMovement;
    private Weapon _parentWeapon = null!;
    private WeaponAim _weaponAim = null!;
    /// <summary>
    /// The speed to give back at the end; it means something only while _isModifying is true.
    /// </summary>
    private float _movementMultiplierStorage = 1;
    private bool _isModifying;
    private double _modifiesUntil;

    // Only the two skills of one weapon can overlap.
    private WeaponSkill? Other => _parentWeapon.FirstSkill == this ? _parentWeapon.SecondSkill : _parentWeapon.FirstSkill;

    protected override void OnCreate()
    {
        Init();
        InitPooler();
    }

    protected override void OnFirstFrame() => InitDamageAreaSetups();

    protected override void OnFrame()
    {
        RunDueSteps();
        // This ends the hold on the owner, not the skill: steps with a delay beyond ExecutionTime
        // still run.
        if (_isModifying && Time.Now >= _modifiesUntil) ResetMovementModification();
    }

    // Areas in the world and spawn points on the model do not hang on the weapon.
    protected override void OnDestroy()
    {
        ResetMovementModification();
        foreach (var setup in DamageAreaSetups)
            if (setup.DamageArea != null) setup.DamageArea.Object.Destroy();
        foreach (var setup in ProjectileSetups)
            if (setup.SpawnTransform != null && setup.SpawnTransform.Object != null) setup.SpawnTransform.Object.Destroy();
    }

    public void SetOwner(Fighter newOwner)
    {
        _owner = newOwner;
        // Null for a fighter without this ability; the skill then leaves speed and aim alone.
        _characterMovement = newOwner.GetAbility<FighterMovement>();
        if (ShouldUseDamageArea)
            foreach (var setup in DamageAreaSetups) setup.DamageArea.SetOwner(newOwner);
        if (!ShouldUseProjectile) return;

        foreach (var setup in ProjectileSetups)
        {
            // Hangs on the model, so that SpawnPosition is an offset that moves and turns with the
            // fighter.
            setup.SpawnTransform = new SceneObject($"{setup.Projectile.Name} Spawn Point", newOwner.Model).Transform;
            setup.SpawnTransform.LocalPosition = setup.SpawnPosition;
        }
    }

    public void Execute()
    {
        ExecutionStartFeedback?.Play(Position);
        foreach (var setup in ShouldUseDamageArea ? DamageAreaSetups : [])
        {
            if (ShouldDamageAreasBeCreatedSequentially) ExecuteDamageAreaSetup(setup);
            else Strike(setup);
        }

        foreach (var setup in ShouldUseProjectile ? ProjectileSetups : [])
        {
            if (ShouldProjectilesBeCreatedSequentially) ExecuteProjectileSetup(setup);
            else SpawnProjectile(setup, true);
        }

        SetMovementModification();
        ExecutionEndFeedback?.Play(Position);
    }

    /// <summary>Drops the steps that are still to come.</summary>
    public void Cancel()
    {
        // Steps that have not begun are dropped here and the areas are cancelled below, but
        // missiles already launched are left alone.
        _steps.Clear();
        ResetMovementModification();
        foreach (var setup in DamageAreaSetups) setup.DamageArea.Cancel();
    }

    public void ExecuteDamageAreaSetup(WeaponSkillDamageAreaSetup setup) => Schedule(setup);

    public void ExecuteProjectileSetup(WeaponSkillProjectileSetup setup) => Schedule(setup);

    /// <summary>Null when the pool has nothing to give.</summary>
    public SceneObject? SpawnProjectile(WeaponSkillProjectileSetup setup, bool triggerObjectActivation)
    {
        if (ObjectPooler == null || _owner == null) return null;

        var projectile = Missile.Launch(ObjectPooler.Take(setup.Projectile), setup.SpawnTransform!.Position, _parentWeapon, _owner);
        if (projectile == null) return null;

        var direction = GetDirection(setup, _owner.Forward);
        projectile.SetDirection(direction, Angles.Look(direction));
        if (setup.ShouldModifySpawnSpeed) projectile.Speed = setup.ProjectileSpeed;
        if (setup.ShouldOverrideDamage)
        {
            projectile.Damage.MinDamageCaused = setup.MinDamageCaused;
            projectile.Damage.MaxDamageCaused = setup.MaxDamageCaused;
        }

        // Comes last, so that whoever listens finds direction, speed and damage already set. With
        // false, raising it is left to the caller.
        if (triggerObjectActivation) projectile.Spawned.Raise();
        return projectile.Object;
    }

    /// <summary>
    /// Executing again before the end just moves the end. The stored speed stays as it is then,
    /// because the current one is already the modified one.
    /// </summary>
    public void SetMovementModification()
    {
        if (_characterMovement == null) return;

        // An example: A slows to 0.5 from speed 1 and stores 1. B, with 0.2, starts meanwhile and
        // takes over A's stored 1 instead of the current 0.5. When A ends, the speed goes to 1 and
        // at once back to B's 0.2; when B ends, it is 1 again.
        var isOverlapping = Other != null && Other._isModifying;
        if (!_isModifying)
            _movementMultiplierStorage = isOverlapping ? Other!._movementMultiplierStorage : _characterMovement.SpeedMultiplier;
        _isModifying = true;
        _modifiesUntil = Time.Now + ExecutionTime;
        ApplyModification(_characterMovement);
    }

    /// <summary>Gives movement and aim back, as far as the weapon's other skill does not still hold them.</summary>
    public void ResetMovementModification()
    {
        // OnFrame, Cancel and OnDestroy all come here, and only the first call after a start may
        // give anything back. A second one would write an old speed over a newer one.
        if (!_isModifying || _characterMovement == null) return;

        _isModifying = false;
        _characterMovement.IsForbidden = false;
        _characterMovement.SpeedMultiplier = _movementMultiplierStorage;
        if (_weaponAim != null) _weaponAim.Enabled = true;
        // The lines above have lifted the other skill's hold as well, so it is put back in the
        // same call.
        if (Other != null && Other._isModifying) Other.ApplyModification(_characterMovement);
    }

    private void Init()
    {
        _parentWeapon = GetAbove<Weapon>()!;
        // A weapon may lack an aim, so each use of this field checks for null first.
        _weaponAim = GetAbove<WeaponAim>()!;
        CalculateTotalDamage();
    }

    private void CalculateTotalDamage() => totalDamge += DamageAreaSetups.Sum(setup => setup.MaxDamageCaused);

    private void InitPooler()
    {
        ObjectPooler = Get<ScenePool>();
        if (!ShouldUseProjectile) return;

        // Several setups may fire the same template; Distinct enters it once.
        if (ObjectPooler != null) ObjectPooler.Templates.AddRange(ProjectileSetups.Select(setup => setup.Projectile).Distinct());
        else Log.Warning(Name + " : no object pooler (simple or multiple) is attached to this Projectile Weapon, " +
            "it won't be able to shoot anything.", this);
    }

    private void InitDamageAreaSetups()
    {
        // An area without ShouldOverrideDamage keeps the damage it came with.
        foreach (var setup in DamageAreaSetups)
            if (setup.ShouldOverrideDamage) setup.DamageArea.OverrideDamage(setup.MinDamageCaused, setup.MaxDamageCaused);
    }

    private void Schedule(WeaponSkillSetup setup)
    {
        // Feedback can have its own delay, such as 0.1 seconds to announce a strike at 0.4.
        // Otherwise it is due together with its step and, being added first, plays first.
        var feedbackDelay = setup.ShouldUseExecutionFeedbackDelay ? setup.ExecutionFeedbackDelay : setup.DelayBeforeExecution;
        if (setup.ExecutionFeedback != null) _steps.Add((Time.Now + feedbackDelay, setup, IsFeedback: true));
        _steps.Add((Time.Now + setup.DelayBeforeExecution, setup, IsFeedback: false));
    }

    private void RunDueSteps()
    {
        // Goes by the order of adding, not by due time, so steps that fall due in the same frame
        // run in the order in which Execute scheduled them.
        for (var i = 0; i < _steps.Count; i++)
        {
            var (at, setup, isFeedback) = _steps[i];
            if (Time.Now < at) continue;

            // Removed before it runs, so that a step which leads to Cancel does not leave an index
            // into an emptied list. The next entry slides into this place, and i-- makes the loop
            // look at it: after removing entry 0, i goes to -1 and back to 0.
            _steps.RemoveAt(i--);
            if (isFeedback) setup.ExecutionFeedback!.Play(Position);
            else if (setup is WeaponSkillDamageAreaSetup area) Strike(area);
            else SpawnProjectile((WeaponSkillProjectileSetup)setup, true);
        }
    }

    private void Strike(WeaponSkillDamageAreaSetup setup)
    {
        if (_owner != null && setup.OwnerImpact > 0) _owner.Body.Impact(_owner.Forward, setup.OwnerImpact);
        setup.DamageArea.Execute();
    }

    private static Vector3 GetDirection(WeaponSkillProjectileSetup setup, Vector3 forward)
    {
        // The compass angle wins if both switches are set; 0 points along the world's Z axis. The
        // vector lends just its Y: forward (0, 0, 1) with 0.5 becomes (0, 0.5, 1), which is longer
        // than 1.
        if (setup.ShouldModifySpawnDirectionByFloat)
            return Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(0, setup.ProjectileRotation, 0));
        return setup.ShouldModifySpawnDirectionByVector ? forward with { Y = setup.ProjectileRotationVector.Y } : forward;
    }

    private void ApplyModification(FighterMovement movement)
    {
        if (ModifyMovementWhileAttacking) movement.SpeedMultiplier = MovementMultiplier;
        if (PreventAllMovementWhileInUse) movement.IsForbidden = true;
        if (PreventAllAimWhileInUse && _weaponAim != null) _weaponAim.Enabled = false;
    }
}
