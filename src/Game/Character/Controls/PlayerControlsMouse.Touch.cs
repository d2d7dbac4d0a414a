using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

// Fingers: one that drags is a joystick, two zoom and turn the camera. Those that press a button do not count.
public partial class PlayerControlsMouse
{
    /// <summary>The drag that tips the joystick fully, and the one below which it rests, in heights of the screen.</summary>
    public float mobile_joystick_sensitivity = 0.08f;
    public float mobile_joystick_threshold = 0.02f;

    private const float MostTwist = 45f;

    private bool _joystickActive, _isZoomMode;
    private Vector2 _joystickPos, _joystickDir;
    private float _zoomValue, _rotateValue;
    private Vector2 _lastSpan;
    private bool _isTap, _hasPinched, _isRunHeldUp;

    /// <summary>The press that is held began on the world of this scene, and not on a button or before the scene was there.</summary>
    private bool _isWorldsPress;

    private Vector2 Drag => (Input.PointerPosition - _joystickPos) / Window.Height;
    private bool IsDragged => Drag.Length() > mobile_joystick_threshold;

    public bool IsJoystickActive() => _joystickActive;

    /// <summary>The pixel at which the drag began.</summary>
    public Vector2 GetJoystickPos() => _joystickPos;

    public Vector2 GetJoystickDir() => _joystickDir;
    public bool IsDoubleTouch() => Pointer.WorldTouches.Length > 1;

    /// <summary>How far two fingers spread in this frame, in heights of the screen.</summary>
    public float GetTouchZoom() => _zoomValue;

    /// <summary>Degrees against the clock in this frame.</summary>
    public float GetTouchRotate() => _rotateValue;

    private void BeginDrag()
    {
        _joystickPos = Input.PointerPosition;
        _isWorldsPress = !IsMouseOverUI();
        _joystickActive = false;
        _hasPinched = false;
    }

    // Only now is it known whether the finger meant the tree under it or began to steer there.
    private void EndTap()
    {
        var isTap = _isTap && !Input.IsCancelled && !_joystickActive && !IsDoubleTouch() && !IsDragged;
        _isTap = false;
        if (isTap) ClickAtPointer();
    }

    // With a mouse, a drag leads the avatar by the pointer instead.
    private void FollowJoystick()
    {
        _joystickDir = Vector2.Zero;
        if (!Input.IsHeld(Key.Mouse0) || !_isWorldsPress || !TheGame.IsMobile())
        {
            _joystickActive = false;
            return;
        }

        if (!IsDragged) return;

        _joystickActive = true;
        _joystickDir = Drag / MathF.Max(Drag.Length(), mobile_joystick_sensitivity);
    }

    private void FollowTwoFingers()
    {
        _zoomValue = 0;
        _rotateValue = 0;
        if (Pointer.WorldTouches is not [var first, var second])
        {
            _isZoomMode = false;
            return;
        }

        var span = second.Position - first.Position;
        if (_isZoomMode)
        {
            var twist = MathF.Atan2(_lastSpan.X * span.Y - _lastSpan.Y * span.X, Vector2.Dot(_lastSpan, span)) * Angles.ToDegrees;
            _zoomValue = (span.Length() - _lastSpan.Length()) / Window.Height;
            _rotateValue = Math.Clamp(twist, -MostTwist, MostTwist);
        }

        // A thumb that ran before runs on afterwards. Any other begins to steer anew, and builds nothing where it is lifted.
        if (!_isZoomMode) _isRunHeldUp = _joystickActive;
        if (!_isRunHeldUp) _joystickPos = Input.PointerPosition;
        _hasPinched = true;
        _lastSpan = span;
        _isZoomMode = true;
        _joystickActive = false;
        _isTap = false;
    }
}
