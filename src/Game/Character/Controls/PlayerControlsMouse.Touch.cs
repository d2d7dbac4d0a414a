using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// Fingers: one that drags is a joystick, two zoom and turn the camera.
public partial class PlayerControlsMouse
{
    /// <summary>The drag that tips the joystick fully, and the one below which it rests, in heights of the screen.</summary>
    public float mobile_joystick_sensitivity = 0.08f;
    public float mobile_joystick_threshold = 0.02f;

    private const float MostTwist = 45f;

    private bool joystick_active, joystick_over_ui, is_zoom_mode;
    private Vector2 joystick_pos, joystick_dir;
    private float zoom_value, rotate_value;
    private Vector2 _lastSpan;
    private bool _isTap;

    private Vector2 Drag => (Input.PointerPosition - joystick_pos) / Window.Height;
    private bool IsDragged => Drag.Length() > mobile_joystick_threshold;

    public bool IsJoystickActive() => joystick_active;

    /// <summary>The pixel at which the drag began.</summary>
    public Vector2 GetJoystickPos() => joystick_pos;

    public Vector2 GetJoystickDir() => joystick_dir;
    public bool IsDoubleTouch() => Input.Touches.Length > 1;

    /// <summary>How far two fingers spread in this frame, in heights of the screen.</summary>
    public float GetTouchZoom() => zoom_value;

    /// <summary>Degrees against the clock in this frame.</summary>
    public float GetTouchRotate() => rotate_value;

    private void BeginDrag()
    {
        joystick_pos = Input.PointerPosition;
        joystick_over_ui = IsMouseOverUI();
        joystick_active = false;
    }

    // Only now is it known whether the finger meant the tree under it or began to steer there.
    private void EndTap()
    {
        var isTap = _isTap && !joystick_active && !IsDoubleTouch() && !IsDragged;
        _isTap = false;
        if (isTap) ClickAtPointer();
    }

    // With a mouse, a drag leads the avatar by the pointer instead.
    private void FollowJoystick()
    {
        joystick_dir = Vector2.Zero;
        if (!Input.IsHeld(Key.Mouse0) || joystick_over_ui || !TheGame.IsMobile())
        {
            joystick_active = false;
            return;
        }

        if (!IsDragged) return;

        joystick_active = true;
        joystick_dir = Drag / MathF.Max(Drag.Length(), mobile_joystick_sensitivity);
    }

    private void FollowTwoFingers()
    {
        zoom_value = 0;
        rotate_value = 0;
        if (Input.Touches is not [var first, var second])
        {
            is_zoom_mode = false;
            return;
        }

        var span = second.Position - first.Position;
        if (is_zoom_mode)
        {
            var twist = MathF.Atan2(_lastSpan.X * span.Y - _lastSpan.Y * span.X, Vector2.Dot(_lastSpan, span)) * Angles.ToDegrees;
            zoom_value = (span.Length() - _lastSpan.Length()) / Window.Height;
            rotate_value = Math.Clamp(twist, -MostTwist, MostTwist);
        }

        _lastSpan = span;
        is_zoom_mode = true;
        joystick_active = false;
        _isTap = false;
    }
}
