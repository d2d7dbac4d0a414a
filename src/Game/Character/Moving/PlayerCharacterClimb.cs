using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Takes the avatar up and down a ladder, by the forward and back keys or towards a height that was clicked.</summary>
public class PlayerCharacterClimb : Script
{
    public float climb_speed = 2f;

    /// <summary>The distance that it keeps from the ladder.</summary>
    public float climb_offset = 0.5f;

    // So that the key that began a climb does not end it, nor the other way round.
    private const float KeyPauseSeconds = 0.5f;
    private const float VaultSeconds = 0.3f;

    private PlayerCharacter character = null!;
    private Ladder? climb_ladder;
    private Vector3 move_vect, current_offset;
    private bool climbing, auto_move;
    private float auto_move_height, climb_timer;

    public bool IsClimbing() => climbing;
    public bool IsMoving() => move_vect.Length() > 0.1f;
    public Vector3 GetMove() => move_vect;

    protected override void OnCreate() => character = Get<PlayerCharacter>()!;

    protected override void OnFrame()
    {
        climb_timer += Time.Delta;
        if (!climbing || TheGame.IsPausedNow()) return;
        if (climb_ladder == null || character.IsDead())
        {
            StopClimb();
            return;
        }

        move_vect = Vector3.UnitY * (FindDirection() * climb_speed);
        SnapToLadder(climb_ladder, Position.Y + move_vect.Y * Time.Delta);

        var bounds = climb_ladder.GetBounds();
        if (climb_timer > KeyPauseSeconds && character.IsReleasePressed()) StopClimb();
        else if (move_vect.Y < -0.1f && (character.IsGrounded() || Position.Y < bounds.Min.Y)) StopClimb();
        else if (move_vect.Y > 0.1f && Position.Y > bounds.Max.Y) StopClimbTop();
    }

    public void Climb(Ladder? ladder)
    {
        if (ladder == null || climbing || !character.IsMovementEnabled() || climb_timer <= KeyPauseSeconds) return;

        climb_ladder = ladder;
        character.DisableMovement();
        character.StopMove();

        var side = ladder.GetOffsetDir(Position);
        if (ladder.IsSideBlocked(side) && !ladder.IsSideBlocked(-side)) side = -side;
        current_offset = side.Normalized() * climb_offset;
        SnapToLadder(ladder, Position.Y);
        if (current_offset != Vector3.Zero) Rotation = Angles.Look(-current_offset);

        SetClimbing(true);
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onClickFloor.Add(OnClickFloor);
        TheLogger.Log($"Player {character.player_id} climbs on ladder {ladder.Name}");
    }

    public void StopClimb()
    {
        if (!climbing) return;

        climb_ladder = null;
        character.EnableMovement();
        character.StopMove();
        character.FaceTorward(Position - current_offset);
        SetClimbing(false);
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onClickFloor.Remove(OnClickFloor);
        TheLogger.Log($"Player {character.player_id} stops climb");
    }

    /// <summary>Steps over the ladder onto what it leans on.</summary>
    public void StopClimbTop()
    {
        if (!climbing || climb_ladder == null) return;

        var step = Vector3.Transform(climb_ladder.top_jump_offset, Angles.Look(-climb_ladder.GetOffsetDir(Position)));
        StopClimb();
        Get<AvatarVault>()!.Begin(Position + step, VaultSeconds);
    }

    /// <summary>It aims a metre beyond the click, so that a click on the ground above or below ends the climb there.</summary>
    public void OnClickFloor(Vector3 pos)
    {
        if (!climbing || !character.IsControlsEnabled()) return;

        auto_move = true;
        auto_move_height = pos.Y + MathF.Sign(pos.Y - Position.Y);
    }

    private void SetClimbing(bool on)
    {
        // The body would bump into the very ladder that it holds on to.
        if (on) character.DisableCollider();
        else character.EnableCollider();

        climbing = on;
        auto_move = false;
        move_vect = Vector3.Zero;
        climb_timer = 0;
    }

    /// <summary>From -1, down, to 1.</summary>
    private float FindDirection()
    {
        var keys = PlayerControls.Get();
        if (keys != null && keys.IsMoving() && character.IsControlsEnabled())
        {
            auto_move = false;
            return keys.GetMove().Z;
        }

        if (PlayerControlsMouse.Get().IsAlive(out var finger) && finger.IsJoystickActive() && character.IsControlsEnabled())
        {
            auto_move = false;
            return finger.GetJoystickDir().Y;
        }

        var way = auto_move_height - Position.Y;
        return auto_move && MathF.Abs(way) > 0.1f ? MathF.Sign(way) : 0;
    }

    private void SnapToLadder(Ladder ladder, float height)
    {
        Position = (ladder.Position with { Y = height }) + current_offset;
        character.FaceTorward(Position - current_offset);
    }
}
