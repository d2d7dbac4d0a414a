using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Tells the animation what the avatar does. The names are parameters of <see cref="AvatarMoves"/>.</summary>
public class PlayerCharacterAnim : Script
{
    public string move_anim = "Move";
    public string move_side_x = "MoveX";
    public string move_side_z = "MoveZ";
    public string jump_anim = "Jump";
    public string attack_anim = "Attack";
    public string attack_speed = "AttackSpeed";
    public string take_anim = "Take";
    public string craft_anim = "Craft";
    public string build_anim = "Build";
    public string damaged_anim = "Damaged";
    public string death_anim = "Death";
    public string sleep_anim = "Sleep";
    public string fish_anim = "Fish";
    public string dig_anim = "Dig";
    public string water_anim = "Water";
    public string hoe_anim = "Hoe";
    public string ride_anim = "Ride";
    public string swim_anim = "Swim";
    public string climb_anim = "Climb";

    /// <summary>What somebody does who stands around, and the seconds of each. The first of these is also the wait before any.</summary>
    public string[] idleTriggers = ["Idle_00", "Idle_01", "Idle_02"];
    public float[] idleAnimationDurations = [13.3f, 10.55f, 4.4f];

    // One gesture flows into the next.
    private const float GestureOverlap = 0.25f;

    // Who gets on more slowly than this for so long stands, whatever the keys ask for.
    private const float SlowestWalk = 0.3f, HaltSeconds = 0.1f;

    // Over a kerb or a crest nobody spreads their arms.
    private const float ShortestFallSeconds = 0.12f;

    private PlayerCharacter _character = null!;
    private Animator _animator = null!;
    private float _idleTimer, _haltedSeconds, _fallenSeconds;
    private int _lastIndex;

    // Cooking is a timed action, and asks for the pose that crafting holds.
    private bool _isCooking;

    private float Patience => idleAnimationDurations is [var first, ..] ? first : 0;

    // Where the feet carry nobody. In the hub, nothing solid is below them.
    private bool IsCarried =>
        _character.IsRiding() || _character.IsSwimming() || _character.IsClimbing() || _character.IsControlMenuEnabled();

    private bool IsOffGround => _character.IsJumping() || _character.IsRiding() || _character.IsSwimming() || _character.IsClimbing();

    /// <summary>Whether a flag of the movements is on. The only thing that is known of copies of other players.</summary>
    public bool IsShown(string flag) => _animator != null && _animator.IsSet(flag);

    /// <summary>Whether it is in the middle of a movement. Copies tell this too.</summary>
    public bool IsPlaying(string movement) => _animator != null && _animator.GetNextState(0).Hash == NameHash.Of(movement);

    protected override void OnCreate()
    {
        _character = Get<PlayerCharacter>()!;
        _animator = GetBelow<Animator>()!;
        _idleTimer = Patience;
        if (_animator == null) Enabled = false;
    }

    protected override void OnFirstFrame()
    {
        _character.onTriggerAnim.Add(this, (anim, _) => Trigger(anim));
        _character.Inventory.onTakeItem.Add(this, _ => Trigger(take_anim));
        if (_character.Crafting != null) _character.Crafting.onBuild.Add(this, _ => Trigger(build_anim));
        if (_character.Jumping != null) _character.Jumping.onJump.Add(this, () => Trigger(jump_anim));
        if (_character.Combat != null) ListenTo(_character.Combat);
    }

    protected override void OnFrame()
    {
        var game = TheGame.Get();
        _animator.Enabled = game == null || !game.IsPausedByPlayer();

        // This flag is still sent to other players while the own animator is paused.
        var isMoving = _character.IsMoving() && !TheGame.IsPausedNow();
        _isCooking &= _character.IsDoingAction();
        var isCrafting = (_isCooking || (_character.Crafting != null && _character.Crafting.IsCrafting())) && !TheGame.IsPausedNow();
        _animator.Set(move_anim, isMoving && !IsHeldUp());
        _animator.Set(craft_anim, isCrafting);
        if (!_animator.Enabled) return;

        _animator.Set(sleep_anim, _character.IsSleeping());
        _animator.Set(fish_anim, _character.IsFishing());
        _animator.Set(swim_anim, _character.IsSwimming());
        _animator.Set(climb_anim, _character.IsClimbing());
        _animator.Set("ClimbSpeed", _character.IsClimbing() ? _character.Climbing!.GetMove().Length() : 0);
        _animator.Set("RideAnimal", _character.GetMount() != null && !_character.Riding!.IsHopping);
        _animator.Set("Air", IsInTheAir());
        ShowDirection();

        if (!TheGameplay.Get().isMetaverseScene) return;
        if (isMoving || isCrafting || _character.IsDoingAction() || _character.IsSleeping() || _character.IsFishing() || IsOffGround)
            StopIdling();
        else if (_idleTimer <= GestureOverlap) SetRandomIdleAnimation(_animator, Chance.Shared);
        else _idleTimer -= Time.Delta;
    }

    /// <summary>Never the same one twice running, and so none when there is only one.</summary>
    public void SetRandomIdleAnimation(Animator animator, Chance random)
    {
        if (idleTriggers.Length < 2) return;

        _lastIndex = (_lastIndex + random.Range(1, idleTriggers.Length)) % idleTriggers.Length;
        _idleTimer = idleAnimationDurations[_lastIndex];
        animator.SetTrigger(idleTriggers[_lastIndex]);
    }

    // Shows what happens, not what is wanted: at a wall the legs stand still, also the one that pushes a scooter.
    private bool IsHeldUp()
    {
        var hasFeetDown = _character.GetMount() == null && !_character.IsSwimming() && !_character.IsClimbing();
        var isSlow = hasFeetDown && !_character.IsVaulting && _character.GetRealMove().Flat().Length() < SlowestWalk;
        _haltedSeconds = isSlow ? _haltedSeconds + Time.Delta : 0;
        return _haltedSeconds > HaltSeconds;
    }

    private bool IsInTheAir()
    {
        if (_character.IsGettingUp) _fallenSeconds = 0;
        else if (_character.IsVaulting || _character.IsJumping()) _fallenSeconds = ShortestFallSeconds;
        else if (_character.IsGrounded() || IsCarried || _character.IsDead()) _fallenSeconds = 0;
        else _fallenSeconds += Time.Delta;
        return _fallenSeconds >= ShortestFallSeconds;
    }

    private void Trigger(string anim)
    {
        if (anim == craft_anim) _isCooking = true;
        else if (!string.IsNullOrEmpty(anim)) _animator.SetTrigger(anim);
    }

    private void ListenTo(PlayerCharacterCombat combat)
    {
        combat.onDamaged.Add(this, () => Trigger(damaged_anim));
        combat.onDeath.Add(this, () => Trigger(death_anim));
        combat.onAttack.Add(this, (_, isRanged) =>
        {
            var weapon = _character.Inventory.GetEquippedWeaponMesh();
            var own = weapon == null ? "" : isRanged ? weapon.attack_ranged_anim : weapon.attack_melee_anim;
            _animator.Set(attack_speed, combat.GetAttackAnimSpeed());
            Trigger(own == "" ? attack_anim : own);
        });
    }

    private void ShowDirection()
    {
        var way = _character.GetRealMove().Flat() / AvatarMoves.RunSpeed;
        var ahead = _character.GetFacing();
        _animator.Set(move_side_x, Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, ahead)));
        _animator.Set(move_side_z, Vector3.Dot(way, ahead));
    }

    private void StopIdling()
    {
        _idleTimer = Patience;
        foreach (var trigger in idleTriggers) _animator.ResetTrigger(trigger);
    }
}
