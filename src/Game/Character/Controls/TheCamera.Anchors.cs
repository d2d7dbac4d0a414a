using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

// Glides to fixed poses: four sides, four heights, and the spot from which clothes are tried on.
public partial class TheCamera
{
    /// <summary>Metres a second on the way to an anchor, at zoom 0.</summary>
    public float speed = 10f;

    public float tolerance_distance;

    /// <summary>The four heights are 1.5, 1, 0.5 and 0 times this, above <see cref="body_height"/>.</summary>
    public float angle_offset_y = 3.5f;

    public float body_height = 1f;

    /// <summary>The point above the player that it looks at after a glide, at zoom 0.</summary>
    public Vector3 follow_target_center = Vector3.UnitY;

    /// <summary>Hidden while clothes are tried on.</summary>
    public SceneObject? horizonEffectController;

    // Cosine: two who stand nearer to one line of sight hide each other.
    private const float InLine = 0.8f;

    // Metres a second.
    private const float StickRise = 4f;

    private static readonly Vector3[] s_anglesCam = [-Vector3.UnitZ, Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitX];
    private static readonly float[] s_heights = [1.5f, 1f, 0.5f, 0f];

    private int _angleY = 1;
    private Vector3 _anchorPosition;    // a place in the world for the equipment view, else an offset at zoom 0
    private Quaternion _anchorRotation = Quaternion.Identity;
    private Vector3 _offsetBefore;      // at zoom 0
    private Quaternion _defaultCamTargetRot;

    public bool isAnchorMoving { get; private set; }

    /// <summary>A quarter of the way round the player.</summary>
    public void ChangeRotation(bool toRight)
    {
        var side = (FindNearestSide() + (toRight ? 1 : s_anglesCam.Length - 1)) % s_anglesCam.Length;
        GlideTo((s_anglesCam[side] * _rotatedOffset.Flat().Length()) with { Y = _rotatedOffset.Y });
    }

    // Fingers and the right stick leave it anywhere between them.
    private int FindNearestSide()
    {
        var nearest = 0;
        for (var side = 1; side < s_anglesCam.Length; side++)
            if (Vector3.Dot(s_anglesCam[side] - s_anglesCam[nearest], _rotatedOffset) > 0) nearest = side;
        return nearest;
    }

    /// <summary>One height lower, and from the lowest to the highest.</summary>
    public void ChangeYAngles()
    {
        _angleY = (_angleY + 1) % s_heights.Length;
        GlideTo(_rotatedOffset with { Y = body_height + s_heights[_angleY] * angle_offset_y });
    }

    /// <summary>
    /// For so many seconds it looks from the side at two who stand on this line, if one would hide the other. Somebody who turns it
    /// meanwhile keeps their view.
    /// </summary>
    public void LookAcross(Vector3 line, float seconds)
    {
        if (isAnchorMoving || !isFollow || IsFreeRotation() || MathF.Abs(Vector3.Dot(GetFacingFront(), line)) < InLine) return;

        var before = _rotatedOffset;
        ChangeRotation(toRight: true);
        var aside = _anchorPosition;
        Delay(seconds, () =>
        {
            if (!isFollow || _rotatedOffset != aside) return;

            GlideTo(before);
        });
    }

    /// <summary>Glides to a pose. For the equipment view, with following off, it stays there and remembers the way back.</summary>
    public void SetToTarget(Transform? target, bool isEquipmentCamera)
    {
        if (isEquipmentCamera)
        {
            // In the middle of a glide, the way back leads to where that would have ended.
            _offsetBefore = isAnchorMoving ? _anchorPosition : current_offset / ZoomScale;
            _defaultCamTargetRot = _targetRotation;
        }
        isAnchorMoving = true;
        if (target == null) return;

        _anchorRotation = target.Rotation;
        _anchorPosition = isEquipmentCamera ? target.Position : OffsetOf(target.Position);
        if (isEquipmentCamera && horizonEffectController != null) horizonEffectController.SetActive(false);
    }

    /// <summary>To the same side of the player, who may have run on or landed meanwhile.</summary>
    public void RestoreDefaultTarget(bool isEquipmentCamera)
    {
        _anchorRotation = _defaultCamTargetRot;
        GlideTo(_offsetBefore);
        if (isEquipmentCamera && horizonEffectController != null) horizonEffectController.SetActive(true);
    }

    private Vector3 OffsetOf(Vector3 place) => follow_target == null ? _rotatedOffset : (place - follow_target.Position) / ZoomScale;

    private void GlideTo(Vector3 offset)
    {
        _anchorPosition = offset;
        isAnchorMoving = true;
    }

    private void AnswerKeys()
    {
        if (isAnchorMoving || !isFollow || !TheGameplay.Get().isMetaverseScene) return;

        var pad = PlayerControls.Get().IsAlive(out var controls) ? controls.GetRotateCam() : 0;
        var toRight = Input.IsPressed(Key.E) || pad > 0;
        var toLeft = Input.IsPressed(Key.Q) || pad < 0;
        var isTilted = Input.IsPressed(Key.Tab) || Gamepad.IsPressed(GamepadButton.Up);
        if (!(toRight || toLeft || isTilted) || Focus.IsTyping || Focus.IsInWindow) return;

        if (isTilted) ChangeYAngles();
        else ChangeRotation(toRight);
    }

    // Round the player, and up and down between the lowest and the highest view.
    private void LookByStick(Vector2 look)
    {
        var height = _rotatedOffset.Y - look.Y * StickRise * Time.Delta;
        _rotatedOffset.Y = Math.Clamp(height, body_height + s_heights[^1] * angle_offset_y, body_height + s_heights[0] * angle_offset_y);
        _targetRotation = Angles.Look(follow_target_center - _rotatedOffset);
        Turn(freelook_speed_x * look.X * Time.Delta);
    }

    private void MoveToAnchor()
    {
        if (!isFollow)
        {
            current_offset = _anchorPosition - follow_target!.Position;
            _rotatedOffset = current_offset / ZoomScale;
            _targetRotation = _anchorRotation;
            return;
        }

        _rotatedOffset = SwingToward(_rotatedOffset, _anchorPosition, speed * Time.Delta);
        current_offset = _rotatedOffset * ZoomScale;
        _targetRotation = Angles.Look(follow_target_center - _rotatedOffset);
        isAnchorMoving = Vector3.Distance(_rotatedOffset, _anchorPosition) > tolerance_distance;
    }

    // Round the player: the straight way would swoop in and out, and from the far side lead through the head.
    private static Vector3 SwingToward(Vector3 from, Vector3 to, float step)
    {
        var distance = Vector3.Distance(from, to);
        if (distance <= step) return to;

        var share = step / distance;
        var yaw = YawOf(from) + Angles.Difference(YawOf(from), YawOf(to)) * share;
        var radius = Vectors.Lerp(from.Flat().Length(), to.Flat().Length(), share);
        return Vector3.Transform(new Vector3(0, Vectors.Lerp(from.Y, to.Y, share), radius), Angles.FromEuler(0, yaw, 0));
    }

    private static float YawOf(Vector3 offset) => MathF.Atan2(offset.X, offset.Z) * Angles.ToDegrees;
}
