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

    private static PlayerControlsMouse? instance;

    private float mouse_scroll;
    private Vector2 mouse_delta, hold_start, last_pos;
    private bool mouse_hold_left, mouse_hold_right, mouse_hold_left_ui;
    private float using_timer = 1f;
    private float hold_timer, hold_total_timer;
    private bool is_holding, has_mouse, can_long_click;
    private Ray hold_start_ray;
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

    public static PlayerControlsMouse? Get() => instance == null ? null : instance;

    public bool HasMouse() => has_mouse;
    public bool IsUsingMouse() => IsMovingMouse(1f);
    public bool IsMovingMouse(float offset) => using_timer <= offset;
    public float GetTimeSinceLastMouseMove() => using_timer;
    public bool IsMouseOverUI() => Pointer.IsOverInterface;

    public bool IsMouseHold() => mouse_hold_left;
    public bool IsMouseHoldRight() => mouse_hold_right;

    /// <summary>The left button is down, over the interface or not.</summary>
    public bool IsMouseHoldUI() => Input.IsHeld(Key.Mouse0);

    /// <summary>
    /// A press that began on an avatar is held over the interface, as when it is turned round in a menu. Not one on a window before it.
    /// </summary>
    public bool IsMouseHoldPlayer() =>
        mouse_hold_left_ui && !_isHoldOnWindow && Physics.Ray(hold_start_ray, out _, Reach, player_layer, triggersToo: true);

    public float GetMouseHoldDuration() => hold_total_timer;
    public float GetMouseScroll() => mouse_scroll;
    public Vector2 GetMouseDelta() => mouse_delta;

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
        instance = this;
        last_pos = Input.PointerPosition;
    }

    protected override void OnFrame()
    {
        LookUnderPointer();
        if (Input.IsPressed(Key.Mouse0)) Press();
        if (Input.IsReleased(Key.Mouse0)) EndTap();

        // A button that vanishes under the finger would leave its release to the world, which would build there.
        if (Input.IsReleased(Key.Mouse0) && !joystick_over_ui) Tell(onRelease, "Mouse release at ");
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
        if (target == null && IslandSight.TryFind(PointerRay(), _floorDistance, out var far)) floor_pos = far;
        onClick.Raise(target == null ? floor_pos : target.Position);
        if (target == null) onClickFloor.Raise(floor_pos);
        else onClickObject.Raise(target, floor_pos);
        Trace("Mouse click at ");
    }

    private void Press()
    {
        hold_start = Input.PointerPosition;
        hold_start_ray = PointerRay();
        _isHoldOnWindow = TheUI.Get().IsAlive(out var ui) && Pointer.FindTarget(hold_start) != ui.gameplay_ui;
        hold_timer = 0;
        hold_total_timer = 0;
        is_holding = true;
        can_long_click = true;
        BeginDrag();
        if (TheGame.IsMobile()) _isTap = !joystick_over_ui;
        else ClickAtPointer();
    }

    private void SampleMouse()
    {
        mouse_scroll = Input.Wheel.Y;
        mouse_delta = new Vector2(Axes.GetRaw("Mouse X"), Axes.GetRaw("Mouse Y"));
        mouse_hold_left = Input.IsHeld(Key.Mouse0) && !IsMouseOverUI();
        mouse_hold_right = Input.IsHeld(Key.Mouse1) && !IsMouseOverUI();
        mouse_hold_left_ui = Input.IsHeld(Key.Mouse0) && IsMouseOverUI();

        var hasMoved = Vector2.Distance(Input.PointerPosition, last_pos) > 0.01f;
        if (hasMoved) last_pos = Input.PointerPosition;
        if (hasMoved || mouse_hold_left || mouse_hold_right) using_timer = 0;
        using_timer += Time.Delta;
        has_mouse |= IsUsingMouse();
    }

    private void FollowHold()
    {
        is_holding &= mouse_hold_left;
        can_long_click &= mouse_hold_left && Vector2.Distance(Input.PointerPosition, hold_start) < StillPixels;
        if (!is_holding) return;

        hold_timer += Time.Delta;
        hold_total_timer += Time.Delta;
        if (can_long_click && hold_timer > LongClickSeconds)
        {
            can_long_click = false;
            hold_timer = 0;
            EndTap();
            Tell(onLongClick, "Long mouse click at ");
        }
        else if (!can_long_click && hold_timer > HoldSeconds)
        {
            Tell(onHold, "Mouse hold at ");
        }
    }

    private void Tell(Signal<Vector3> signal, string trace)
    {
        if (IsMouseOverUI()) return;

        signal.Raise(floor_pos);
        Trace(trace);
    }

    private static void Trace(string text) => TheLogger.Log($"{text}{Input.PointerPosition.X},{Input.PointerPosition.Y}");
}
