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

    private Vector2 _joystickDir;
    private float _zoomValue, _rotateValue;
    private Vector2 _lastSpan;
    private bool _isZoomMode, _isRunHeldUp;

    private Vector2 Drag => (Input.PointerPosition - Press.DragStart) / Window.Height;
    private bool IsDragged => Drag.Length() > mobile_joystick_threshold;

    public bool IsJoystickActive() => Press.IsSteering;

    /// <summary>The pixel at which the drag began.</summary>
    public Vector2 GetJoystickPos() => Press.DragStart;

    public Vector2 GetJoystickDir() => _joystickDir;
    public bool IsDoubleTouch() => Pointer.WorldTouches.Length > 1;

    /// <summary>How far two fingers spread in this frame, in heights of the screen.</summary>
    public float GetTouchZoom() => _zoomValue;

    /// <summary>Degrees against the clock in this frame.</summary>
    public float GetTouchRotate() => _rotateValue;

    // Only now is it known whether the finger meant the tree under it or began to steer there.
    private void EndTap()
    {
        var isTap = Press.IsTap && !Input.IsCancelled && !Press.IsSteering && !IsDoubleTouch() && !IsDragged;
        Press.IsTap = false;
        if (isTap) Click();
    }

    // With a mouse, a drag leads the avatar by the pointer instead, and a finger that places something leads its ghost.
    private void FollowJoystick()
    {
        var maySteer = Input.IsHeld(Key.Mouse0) && Press.IsOnWorld && Press.Deed != PressDeed.Place && TheGame.IsMobile();
        Press.IsSteering = maySteer && (Press.IsSteering || IsDragged);
        _joystickDir = Press.IsSteering && IsDragged ? Drag / MathF.Max(Drag.Length(), mobile_joystick_sensitivity) : Vector2.Zero;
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
        if (!_isZoomMode) _isRunHeldUp = Press.IsSteering;
        if (!_isRunHeldUp) Press.DragStart = Input.PointerPosition;
        Press.HasPinched = true;
        _lastSpan = span;
        _isZoomMode = true;
        Press.IsSteering = false;
        Press.IsTap = false;
    }
}
