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
    private const float ReachSeconds = 0.25f;

    // How high it lifts its feet over the ladder's end, coming from above.
    private const float LegOver = 0.55f;

    private PlayerCharacter _character = null!;
    private Ladder? _climbLadder;
    private Vector3 _moveVect, _currentOffset, _reachFrom;
    private bool _climbing, _autoMove;
    private float _autoMoveHeight, _climbTimer, _height, _legOver;

    public bool IsClimbing() => _climbing;
    public bool IsMoving() => _moveVect.Length() > 0.1f;
    public Vector3 GetMove() => _moveVect;

    protected override void OnCreate() => _character = Get<PlayerCharacter>()!;

    protected override void OnFrame()
    {
        _climbTimer += Time.Delta;
        if (!_climbing || TheGame.IsPausedNow()) return;
        if (_climbLadder == null || _character.IsDead())
        {
            StopClimb();
            return;
        }

        _moveVect = Vector3.UnitY * (FindDirection() * climb_speed);
        _height += _moveVect.Y * Time.Delta;
        SnapToLadder(_climbLadder);

        var bounds = _climbLadder.GetBounds();
        if (_climbTimer > KeyPauseSeconds && _character.IsReleasePressed()) StopClimb();
        else if (_moveVect.Y < -0.1f && (_character.IsGrounded() || _height < bounds.Min.Y)) StopClimb();
        else if (_moveVect.Y > 0.1f && _height > bounds.Max.Y) StopClimbTop();
    }

    public void Climb(Ladder? ladder)
    {
        if (ladder == null || _climbing || !_character.IsMovementEnabled() || _climbTimer <= KeyPauseSeconds) return;

        _climbLadder = ladder;
        _character.DisableMovement();
        _character.StopMove();

        var side = ladder.GetOffsetDir(Position);
        if (ladder.IsSideBlocked(side) && !ladder.IsSideBlocked(-side)) side = -side;
        _currentOffset = side.Normalized() * climb_offset;
        _reachFrom = (Position - ladder.Position - _currentOffset).Flat();
        _height = Position.Y;
        _legOver = Vector3.Dot(Position - ladder.Position, side) < 0 ? LegOver : 0;
        _character.FaceTorward(Position - _currentOffset);

        SetClimbing(true);
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onClickFloor.Add(OnClickFloor);
        TheLogger.Log($"Player {_character.player_id} climbs on ladder {ladder.Name}");
    }

    public void StopClimb()
    {
        if (!_climbing) return;

        _climbLadder = null;
        _character.EnableMovement();
        _character.StopMove();
        _character.FaceTorward(Position - _currentOffset);
        SetClimbing(false);
        if (PlayerControlsMouse.Get().IsAlive(out var mouse)) mouse.onClickFloor.Remove(OnClickFloor);
        TheLogger.Log($"Player {_character.player_id} stops climb");
    }

    /// <summary>Steps over the ladder onto what it leans on.</summary>
    public void StopClimbTop()
    {
        if (!_climbing || _climbLadder == null) return;

        var step = Vector3.Transform(_climbLadder.top_jump_offset, Angles.Look(-_climbLadder.GetOffsetDir(Position)));
        StopClimb();
        Get<AvatarVault>()!.Begin(Position + step, VaultSeconds);
    }

    /// <summary>It aims a metre beyond the click, so that a click on the ground above or below ends the climb there.</summary>
    public void OnClickFloor(Vector3 pos)
    {
        if (!_climbing || !_character.IsControlsEnabled()) return;

        _autoMove = true;
        _autoMoveHeight = pos.Y + MathF.Sign(pos.Y - Position.Y);
    }

    private void SetClimbing(bool on)
    {
        // The body would bump into the very ladder that it holds on to.
        if (on) _character.DisableCollider();
        else _character.EnableCollider();

        _climbing = on;
        _autoMove = false;
        _moveVect = Vector3.Zero;
        _climbTimer = 0;
    }

    /// <summary>From -1, down, to 1.</summary>
    private float FindDirection()
    {
        var keys = PlayerControls.Get();
        if (keys != null && keys.IsMoving() && _character.IsControlsEnabled())
        {
            _autoMove = false;
            return keys.GetMove().Z;
        }

        if (PlayerControlsMouse.Get().IsAlive(out var finger) && finger.IsJoystickActive() && _character.IsControlsEnabled())
        {
            _autoMove = false;
            return finger.GetJoystickDir().Y;
        }

        var way = _autoMoveHeight - _height;
        return _autoMove && MathF.Abs(way) > 0.1f ? MathF.Sign(way) : 0;
    }

    // From where it stood it steps onto the ladder.
    private void SnapToLadder(Ladder ladder)
    {
        var missing = 1 - Vectors.SmoothStep(0, ReachSeconds, _climbTimer);
        var height = _height + _legOver * MathF.Sin(missing * MathF.PI);
        Position = (ladder.Position with { Y = height }) + _currentOffset + _reachFrom * missing;
        _character.FaceTorward(Position - _currentOffset);
    }
}
