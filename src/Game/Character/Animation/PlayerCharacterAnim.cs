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

    private PlayerCharacter character = null!;
    private Animator animator = null!;
    private float idleTimer;
    private int lastIndex;

    // Cooking is a timed action, and asks for the pose that crafting holds.
    private bool _isCooking;

    private float Patience => idleAnimationDurations is [var first, ..] ? first : 0;

    private bool IsOffGround => character.IsJumping() || character.IsRiding() || character.IsSwimming() || character.IsClimbing();

    protected override void OnCreate()
    {
        character = Get<PlayerCharacter>()!;
        animator = GetBelow<Animator>()!;
        idleTimer = Patience;
        if (animator == null) Enabled = false;
    }

    protected override void OnFirstFrame()
    {
        character.onTriggerAnim.Add(this, (anim, _) => Trigger(anim));
        character.Inventory.onTakeItem.Add(this, _ => Trigger(take_anim));
        if (character.Crafting != null) character.Crafting.onBuild.Add(this, _ => Trigger(build_anim));
        if (character.Jumping != null) character.Jumping.onJump.Add(this, () => Trigger(jump_anim));
        if (character.Combat != null) ListenTo(character.Combat);
    }

    protected override void OnFrame()
    {
        var game = TheGame.Get();
        animator.Enabled = game == null || !game.IsPausedByPlayer();

        // This flag is still sent to other players while the own animator is paused.
        var isMoving = character.IsMoving() && !TheGame.IsPausedNow();
        _isCooking &= character.IsDoingAction();
        var isCrafting = (_isCooking || (character.Crafting != null && character.Crafting.IsCrafting())) && !TheGame.IsPausedNow();
        animator.Set(move_anim, isMoving);
        animator.Set(craft_anim, isCrafting);
        if (!animator.Enabled) return;

        animator.Set(sleep_anim, character.IsSleeping());
        animator.Set(fish_anim, character.IsFishing());
        animator.Set(swim_anim, character.IsSwimming());
        animator.Set(climb_anim, character.IsClimbing());
        animator.Set("ClimbSpeed", character.IsClimbing() ? character.Climbing!.GetMove().Length() : 0);
        animator.Set("RideAnimal", character.GetMount() != null);
        ShowDirection();

        if (!TheGameplay.Get().isMetaverseScene) return;
        if (isMoving || isCrafting || character.IsDoingAction() || character.IsSleeping() || character.IsFishing() || IsOffGround)
            StopIdling();
        else if (idleTimer <= GestureOverlap) SetRandomIdleAnimation(animator, Chance.Shared);
        else idleTimer -= Time.Delta;
    }

    /// <summary>Never the same one twice running, and so none when there is only one.</summary>
    public void SetRandomIdleAnimation(Animator animator, Chance random)
    {
        if (idleTriggers.Length < 2) return;

        lastIndex = (lastIndex + random.Range(1, idleTriggers.Length)) % idleTriggers.Length;
        idleTimer = idleAnimationDurations[lastIndex];
        animator.SetTrigger(idleTriggers[lastIndex]);
    }

    private void Trigger(string anim)
    {
        if (anim == craft_anim) _isCooking = true;
        else if (!string.IsNullOrEmpty(anim)) animator.SetTrigger(anim);
    }

    private void ListenTo(PlayerCharacterCombat combat)
    {
        combat.onDamaged.Add(this, () => Trigger(damaged_anim));
        combat.onDeath.Add(this, () => Trigger(death_anim));
        combat.onAttack.Add(this, (_, isRanged) =>
        {
            var weapon = character.Inventory.GetEquippedWeaponMesh();
            var own = weapon == null ? "" : isRanged ? weapon.attack_ranged_anim : weapon.attack_melee_anim;
            animator.Set(attack_speed, combat.GetAttackAnimSpeed());
            Trigger(own == "" ? attack_anim : own);
        });
    }

    private void ShowDirection()
    {
        var move = character.GetMoveNormalized();
        var ahead = character.GetFacing();
        var way = move.Flat().Normalized() * move.Length();
        animator.Set(move_side_x, Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, ahead)));
        animator.Set(move_side_z, Vector3.Dot(way, ahead));
    }

    private void StopIdling()
    {
        idleTimer = Patience;
        foreach (var trigger in idleTriggers) animator.ResetTrigger(trigger);
    }
}
