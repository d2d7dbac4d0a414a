using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Turns mouse and fingers into clicks, holds and drags in the world. What happens over the interface is left to the interface.
/// </summary>
[HookOrder(-100)]
public partial class PlayerControlsMouse : Script
{
    private const float LongClickSeconds = 0.5f;
    private const float HoldSeconds = 0.2f;
    private const float StillPixels = 5f;

    private static PlayerControlsMouse? s_instance;

    private float _mouseScroll;
    private Vector2 _mouseDelta, _holdStart, _lastPos;
    private bool _mouseHoldLeft, _mouseHoldRight, _mouseHoldLeftUi;
    private float _usingTimer = 1f;
    private float _holdTimer, _holdTotalTimer;
    private bool _isHolding, _hasMouse, _canLongClick;
    private Ray _holdStartRay;
    private bool _isHoldOnWindow;

    /// <summary>
    /// Every left press, with the place of the thing that was clicked or else the point on the floor. By touch it comes when the finger is
    /// lifted or has rested, and not for a drag.
    /// </summary>
    public Signal<Vector3> onClick { get; } = new();

    public Signal<Vector3> onClickFloor { get; } = new();

    /// <summary>With the point on the floor behind it.</summary>
    public Signal<Selectable, Vector3> onClickObject { get; } = new();

    public Signal<Vector3> onRightClick { get; } = new();
    public Signal<Vector3> onLongClick { get; } = new();

    /// <summary>In every frame of a press that has become a hold.</summary>
    public Signal<Vector3> onHold { get; } = new();

    public Signal<Vector3> onRelease { get; } = new();

    public static PlayerControlsMouse? Get() => s_instance == null ? null : s_instance;

    public bool HasMouse() => _hasMouse;
    public bool IsUsingMouse() => IsMovingMouse(1f);
    public bool IsMovingMouse(float offset) => _usingTimer <= offset;
    public float GetTimeSinceLastMouseMove() => _usingTimer;
    public bool IsMouseOverUI() => Pointer.IsOverInterface;

    public bool IsMouseHold() => _mouseHoldLeft;
    public bool IsMouseHoldRight() => _mouseHoldRight;

    /// <summary>The left button is down, over the interface or not.</summary>
    public bool IsMouseHoldUI() => Input.IsHeld(Key.Mouse0);

    /// <summary>
    /// A press that began on an avatar is held over the interface, as when it is turned round in a menu. Not one on a window before it.
    /// </summary>
    public bool IsMouseHoldPlayer() =>
        _mouseHoldLeftUi && !_isHoldOnWindow && Physics.Ray(_holdStartRay, out _, Reach, player_layer, triggersToo: true);

    public float GetMouseHoldDuration() => _holdTotalTimer;
    public float GetMouseScroll() => _mouseScroll;
    public Vector2 GetMouseDelta() => _mouseDelta;

    /// <summary>Pixels from the bottom left.</summary>
    public Vector3 GetMousePosition() => new(Input.PointerPosition, 0);

    /// <summary>From (0, 0) at the bottom left to (1, 1).</summary>
    public Vector2 GetScreenPos() => Input.PointerPosition / ScreenSize;

    /// <summary>Ten metres in front of the camera.</summary>
    public Vector3 GetMouseWorldPosition()
    {
        var camera = TheCamera.GetCamera();
        return camera == null ? Vector3.Zero : camera.ToWorld(new Vector3(Input.PointerPosition, 10f));
    }

    private static Vector2 ScreenSize => new(Window.Width, Window.Height);

    protected override void OnCreate()
    {
        s_instance = this;
        _lastPos = Input.PointerPosition;
    }

    protected override void OnFrame()
    {
        LookUnderPointer();
        if (Input.IsPressed(Key.Mouse0)) Press();
        if (Input.IsReleased(Key.Mouse0)) EndTap();

        // A button that vanishes under the finger would leave its release to the world, which would build there.
        if (Input.IsReleased(Key.Mouse0) && !Input.IsCancelled && _isWorldsPress && !_hasPinched) Tell(onRelease, "Mouse release at ");
        if (Input.IsPressed(Key.Mouse1)) Tell(onRightClick, "Right mouse click at ");

        SampleMouse();
        OutlinePointedThing();
        FollowHold();
        FollowJoystick();
        FollowTwoFingers();
    }

    /// <summary>What a left press does to the world; also for an item that was dragged there and let go.</summary>
    public void ClickAtPointer()
    {
        if (IsMouseOverUI()) return;

        LookUnderPointer();
        var target = GetPointedThing();
        if (target == null && IslandSight.TryFind(PointerRay(), _floorDistance, out var far)) _floorPos = far;
        onClick.Raise(target == null ? _floorPos : target.Position);
        if (target == null) onClickFloor.Raise(_floorPos);
        else onClickObject.Raise(target, _floorPos);
        Trace("Mouse click at ");
    }

    private void Press()
    {
        _holdStart = Input.PointerPosition;
        _holdStartRay = PointerRay();
        _isHoldOnWindow = TheUI.Get().IsAlive(out var ui) && Pointer.FindTarget(_holdStart) != ui.gameplay_ui;
        _holdTimer = 0;
        _holdTotalTimer = 0;
        _isHolding = true;
        _canLongClick = true;
        BeginDrag();
        if (TheGame.IsMobile()) _isTap = _isWorldsPress;
        else ClickAtPointer();
    }

    private void SampleMouse()
    {
        _mouseScroll = Input.Wheel.Y;
        _mouseDelta = new Vector2(Axes.GetRaw("Mouse X"), Axes.GetRaw("Mouse Y"));
        _mouseHoldLeft = Input.IsHeld(Key.Mouse0) && !IsMouseOverUI();
        _mouseHoldRight = Input.IsHeld(Key.Mouse1) && !IsMouseOverUI();
        _mouseHoldLeftUi = Input.IsHeld(Key.Mouse0) && IsMouseOverUI();

        var hasMoved = Vector2.Distance(Input.PointerPosition, _lastPos) > 0.01f;
        if (hasMoved) _lastPos = Input.PointerPosition;
        if (hasMoved || _mouseHoldLeft || _mouseHoldRight) _usingTimer = 0;
        _usingTimer += Time.Delta;
        _hasMouse |= IsUsingMouse();
    }

    private void FollowHold()
    {
        _isHolding &= _mouseHoldLeft;
        _canLongClick &= _mouseHoldLeft && Vector2.Distance(Input.PointerPosition, _holdStart) < StillPixels;
        if (!_isHolding) return;

        _holdTimer += Time.Delta;
        _holdTotalTimer += Time.Delta;
        if (_canLongClick && _holdTimer > LongClickSeconds)
        {
            _canLongClick = false;
            _holdTimer = 0;
            EndTap();
            Tell(onLongClick, "Long mouse click at ");
        }
        else if (!_canLongClick && _holdTimer > HoldSeconds)
        {
            Tell(onHold, "Mouse hold at ");
        }
    }

    private void Tell(Signal<Vector3> signal, string trace)
    {
        if (IsMouseOverUI()) return;

        signal.Raise(_floorPos);
        Trace(trace);
    }

    private static void Trace(string text) => TheLogger.Log($"{text}{Input.PointerPosition.X},{Input.PointerPosition.Y}");
}
