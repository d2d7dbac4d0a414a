using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Turns mouse and fingers into clicks, holds and drags in the world. What happens over the interface is left to the interface.
/// </summary>
[HookOrder(-100)]
public partial class PlayerControlsMouse : Script
{
    private static PlayerControlsMouse? s_instance;

    private Vector2 _lastPos;
    private bool _isOnWindow, _hasMouse;
    private float _usingTimer = 1f;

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

    /// <summary>The last one, also after its release.</summary>
    public WorldPress Press { get; private set; } = new(default, default, isOnWorld: false);

    public bool HasMouse() => _hasMouse;
    public bool IsUsingMouse() => IsMovingMouse(1f);
    public bool IsMovingMouse(float offset) => _usingTimer <= offset;
    public float GetTimeSinceLastMouseMove() => _usingTimer;

    /// <summary>A hold that began in the world goes on before a sign.</summary>
    public bool IsMouseOverUI() => Pointer.IsOverInterface
        && !(Press.IsOnWorld && !Input.IsPressed(Key.Mouse0) && Input.IsHeld(Key.Mouse0) && Pointer.LetsHoldPass);

    public bool IsMouseHold() => Input.IsHeld(Key.Mouse0) && Pointer.LetsHoldPass;
    public bool IsMouseHoldRight() => Input.IsHeld(Key.Mouse1) && Pointer.LetsHoldPass;

    /// <summary>The left button is down, over the interface or not.</summary>
    public bool IsMouseHoldUI() => Input.IsHeld(Key.Mouse0);

    /// <summary>
    /// A press that began on an avatar is held over the interface, as when it is turned round in a menu. Not one on a window before it.
    /// </summary>
    public bool IsMouseHoldPlayer() =>
        IsMouseHoldUI() && IsMouseOverUI() && !_isOnWindow && Physics.Ray(Press.Ray, out _, Reach, player_layer, triggersToo: true);

    public float GetMouseHoldDuration() => Press.HeldSeconds;
    public float GetMouseScroll() => Input.Wheel.Y;
    public Vector2 GetMouseDelta() => new(Axes.GetRaw("Mouse X"), Axes.GetRaw("Mouse Y"));

    /// <summary>Pixels from the bottom left.</summary>
    public Vector3 GetMousePosition() => new(Input.PointerPosition, 0);

    /// <summary>From (0, 0) at the bottom left to (1, 1).</summary>
    public Vector2 GetScreenPos() => Input.PointerPosition / Window.Size;

    /// <summary>Ten metres in front of the camera.</summary>
    public Vector3 GetMouseWorldPosition()
    {
        var camera = TheCamera.GetCamera();
        return camera == null ? Vector3.Zero : camera.ToWorld(new Vector3(Input.PointerPosition, 10f));
    }

    protected override void OnCreate()
    {
        s_instance = this;
        _lastPos = Input.PointerPosition;
    }

    protected override void OnFrame()
    {
        LookUnderPointer();
        if (Input.IsPressed(Key.Mouse0)) BeginPress();
        if (Input.IsReleased(Key.Mouse0)) EndTap();

        // A button that vanishes under the finger would leave its release to the world, which would build there.
        var isPressOver = Input.IsReleased(Key.Mouse0) && !Input.IsCancelled;
        if (isPressOver && Press.IsOnWorld && !Press.HasPinched) Tell(onRelease, "Mouse release at ");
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
        Aim();
        Click();
    }

    private void BeginPress()
    {
        var last = Press;
        Press = new WorldPress(Input.PointerPosition, PointerRay(), isOnWorld: !IsMouseOverUI());
        _isOnWindow = TheUI.Get().IsAlive(out var ui) && Pointer.FindTarget(Input.PointerPosition) != ui.gameplay_ui;
        if (!Press.IsOnWorld || Press.TryRepeat(last)) return;

        Aim();
        if (Press.Deed == PressDeed.Walk && Pointer.IsOverSign) return;

        Press.IsTap = TheGame.IsMobile();
        if (!Press.IsTap) Click();
    }

    private void Aim()
    {
        var target = GetPointedThing();
        if (target == null && IslandSight.TryFind(PointerRay(), _floorDistance, out var far)) _floorPos = far;
        Press.Aim(target, _floorPos);
    }

    private void Click()
    {
        // By touch some time has passed since it was aimed at.
        var thing = Press.Thing;
        if (IsMouseOverUI() || (Press.Deed == PressDeed.Use && thing == null)) return;

        onClick.Raise(thing == null ? Press.Floor : thing.Position);
        if (thing == null) onClickFloor.Raise(Press.Floor);
        else onClickObject.Raise(thing, Press.Floor);
        Trace("Mouse click at ");
    }

    private void SampleMouse()
    {
        var hasMoved = Vector2.Distance(Input.PointerPosition, _lastPos) > 0.01f;
        if (hasMoved) _lastPos = Input.PointerPosition;
        if (hasMoved || IsMouseHold() || IsMouseHoldRight()) _usingTimer = 0;
        _usingTimer += Time.Delta;
        _hasMouse |= IsUsingMouse();
    }

    private void FollowHold()
    {
        // A button in the way only holds it up.
        if (IsMouseHoldUI() && !IsMouseHold()) return;

        var part = Press.Follow(Input.PointerPosition, IsMouseHold());
        if (part == PressPart.Hold) Tell(onHold, "Mouse hold at ");
        if (part != PressPart.LongClick) return;

        EndTap();
        Tell(onLongClick, "Long mouse click at ");
    }

    private void Tell(Signal<Vector3> signal, string trace)
    {
        if (IsMouseOverUI()) return;

        signal.Raise(_floorPos);
        Trace(trace);
    }

    private static void Trace(string text) => TheLogger.Log($"{text}{Input.PointerPosition.X},{Input.PointerPosition.Y}");
}
