using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Keeps feet where they were set down, and on the ground below them. Clips know neither how quickly the avatar starts, stops and turns
/// nor where the next stair is.
/// </summary>
[HookOrder(-10)]
public class AvatarFeet : Script
{
    // Of the local player. Farther away nobody sees a foot.
    private const float Range = 15f;
    private const float BlendSeconds = 0.12f;
    private const float DeepestCrouch = 0.09f;

    private Animator _animator = null!;
    private Transform _hips = null!;
    private AvatarFoot _left = null!, _right = null!;
    private float _weight, _crouch;

    protected override void OnCreate()
    {
        _animator = Get<Animator>()!;
        var bones = new TransformCatalog(Transform);
        _hips = bones["Hips"];
        _left = new AvatarFoot(bones, "L");
        _right = new AvatarFoot(bones, "R");
    }

    // After the animator. While that is off, the pose is frozen and holds all this already.
    protected override void OnLateFrame()
    {
        if (!_animator.Enabled) return;

        var isOnFoot = IsOnFoot();
        if (!isOnFoot) _crouch = 0;
        _weight = Vectors.MoveToward(_weight, isOnFoot ? 1 : 0, Time.Delta / BlendSeconds);
        if (_weight == 0)
        {
            _left.Free();
            _right.Free();
            return;
        }

        var isMoving = _animator.IsSet("Move");
        _left.Follow(Transform, isMoving, mayStep: !_right.IsStepping);
        _right.Follow(Transform, isMoving, mayStep: !_left.IsStepping);

        // Legs are short: the hips come down to where both feet reach the ground. On a bed they rise with the feet.
        var missing = MathF.Max(_left.FindMissingReach(), _right.FindMissingReach());
        missing = Math.Clamp(missing, Position.Y - Footing.GetSeenHeight(Position), DeepestCrouch);
        _crouch = Vectors.Lerp(_crouch, missing, 1 - MathF.Exp(-20 * Time.Delta));
        _hips.Position -= Vector3.UnitY * (_crouch * _weight);
        _left.Place(_weight);
        _right.Place(_weight);
    }

    private bool IsOnFoot()
    {
        var player = PlayerCharacter.GetFirst();
        return player != null && Vector3.Distance(player.Position, Position) < Range
            && _animator.GetNextClip(0) is not { IsOffFeet: true };
    }
}
