using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Lifts the avatar by about a metre: over a fence, but not up a terrace.</summary>
public class PlayerCharacterJump : Script
{
    /// <summary>Metres a second upwards, for as long as the jump lasts.</summary>
    public float jump_power = 10f;

    /// <summary>Seconds until gravity takes over.</summary>
    public float jump_duration = 0.2f;

    private PlayerCharacter character = null!;
    private float jump_timer;
    private bool _isInTheAir;

    public Signal onJump { get; } = new();

    public bool IsJumping() => jump_timer > 0;
    public float GetJumpTimer() => jump_timer;

    protected override void OnCreate() => character = Get<PlayerCharacter>()!;

    // Counted in steps, so that a jump is as high at 10 frames a second as at 60.
    protected override void OnPhysicsStep()
    {
        if (TheGame.IsPausedNow()) return;

        jump_timer -= Time.Step;
        if (!_isInTheAir || IsJumping() || !character.IsGrounded()) return;

        // Who lands on a step while still rising must not keep that speed for the next edge.
        _isInTheAir = false;
        character.SetFallVect(-Vector3.UnitY * character.fall_speed);
    }

    public void Jump()
    {
        if (IsJumping() || !character.IsGrounded() || !character.IsMovementEnabled()) return;
        if (character.IsRiding() || character.IsSwimming()) return;

        jump_timer = jump_duration;
        _isInTheAir = true;
        character.SetFallVect(Vector3.UnitY * jump_power);
        TheAudio.SFX("character", GameSounds.Get("jump"));
        onJump.Raise();
        TheLogger.Log($"Player {character.player_id} jumps");
    }
}
