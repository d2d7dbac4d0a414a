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

    private PlayerCharacter _character = null!;
    private float _jumpTimer;
    private bool _isInTheAir;

    public Signal onJump { get; } = new();

    public bool IsJumping() => _jumpTimer > 0;
    public float GetJumpTimer() => _jumpTimer;

    protected override void OnCreate() => _character = Get<PlayerCharacter>()!;

    // Counted in steps, so that a jump is as high at 10 frames a second as at 60.
    protected override void OnPhysicsStep()
    {
        if (TheGame.IsPausedNow()) return;

        _jumpTimer -= Time.Step;
        if (!_isInTheAir || IsJumping() || !_character.IsGrounded()) return;

        // Who lands on a step while still rising must not keep that speed for the next edge.
        _isInTheAir = false;
        _character.SetFallVect(-Vector3.UnitY * _character.fall_speed);
    }

    public void Jump()
    {
        if (IsJumping() || !_character.IsGrounded() || !_character.IsMovementEnabled()) return;
        if (!_character.Readiness.TryBegin(Deed.Jump)) return;

        _jumpTimer = jump_duration;
        _isInTheAir = true;
        _character.SetFallVect(Vector3.UnitY * jump_power);
        TheAudio.SFX("character", GameSounds.Get("jump"));
        onJump.Raise();
        TheLogger.Log($"Player {_character.player_id} jumps");
    }
}
