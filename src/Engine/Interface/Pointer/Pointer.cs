using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorrin.Engine.Interface;

/// <summary>Mouse and fingers on the interface: what they are over, and who hears what they do.</summary>
public static class Pointer
{
    private static readonly PointerState s_mouse = new(isTouch: false);
    private static readonly Dictionary<long, PointerState> s_fingers = [];
    private static readonly List<long> s_gone = [];
    private static readonly List<Touch> s_worldTouches = [];
    private static PointerState? s_lifted;
    private static (long Frame, Vector2 Position, bool IsOver) s_answer;

    static Pointer()
    {
        Loop.Interface.Add(Run);
        InputFeed.IsForThumbAt = static pixel => FindTarget(pixel) is TouchButton or TouchStick;
        Statics.OnSceneEnd(s_mouse.ForgetDestroyed);
        Statics.OnSceneEnd(static () => s_lifted = null);
        Statics.OnReset(Reset);
    }

    /// <summary>The pointer is over something of the interface that can be hit. Ask as often as you like.</summary>
    public static bool IsOverInterface
    {
        get
        {
            if (s_answer.Frame == Time.FrameCount && s_answer.Position == Input.PointerPosition) return s_answer.IsOver;

            s_answer = (Time.FrameCount, Input.PointerPosition, FindTarget(Input.PointerPosition) != null);
            return s_answer.IsOver;
        }
    }

    /// <summary>The <see cref="PointerEvent.ClickCount"/> of the mouse's last press.</summary>
    public static int ClickCount => s_mouse.ClickCount;

    /// <inheritdoc cref="Widget.IsSign"/>
    public static bool IsOverSign => Canvas.All.Any(static canvas => canvas.HasSignAt(Input.PointerPosition));

    /// <summary>Nothing here ends a press that is held or takes the wheel: there is the world, or a sign before it.</summary>
    public static bool LetsHoldPass => !FindTarget(Input.PointerPosition).IsAlive(out var target) || target.IsSign;

    /// <summary>The player holds a gamepad, and the mouse rests: wherever it was left, it points at nothing.</summary>
    public static bool IsLaidAside => Gamepad.IsInUse && Input.PointerMove == Vector2.Zero && Input.Wheel == Vector2.Zero && !IsButtonUsed;

    private static bool IsButtonUsed
    {
        get
        {
            for (var button = Key.Mouse0; button <= Key.Mouse2; button++)
                if (Input.IsHeld(button) || Input.IsReleased(button)) return true;
            return false;
        }
    }

    /// <summary>The fingers that press nothing of the interface. A bare plate over the whole window does not count.</summary>
    public static ReadOnlySpan<Touch> WorldTouches => CollectionsMarshal.AsSpan(s_worldTouches);

    /// <summary>The topmost widget at a pixel, counted from the bottom left, that can be hit; null where the world shows.</summary>
    public static Widget? FindTarget(Vector2 pixel)
    {
        for (var i = Canvas.All.Count - 1; i >= 0 && Canvas.All[i].IsOnScreenSurface; i--)
            if (FindTarget(Canvas.All[i], pixel).IsAlive(out var found)) return found;

        var inWorld = WorldCanvases.FindSeen();
        for (var i = inWorld.Count - 1; i >= 0; i--)
            if (FindTarget(inWorld[i], pixel).IsAlive(out var found)) return found;
        return null;
    }

    private static Widget? FindTarget(Canvas canvas, Vector2 pixel)
    {
        canvas.LayOut();
        var point = canvas.ToSurface(pixel);
        return App.IsMobile ? canvas.FindTargetOfFinger(point) : canvas.FindTarget(point);
    }

    /// <summary>Called once so that the class listens from then on.</summary>
    internal static void Begin() { }

    private static void Run()
    {
        KeyDispatch.Run();
        if (Input.PointerMove != Vector2.Zero && Focus.ShowsRing) HideRing();
        if (IsLaidAside) s_mouse.Leave();
        else s_mouse.Move(Input.PointerPosition);
        for (var button = PointerButton.Left; button <= PointerButton.Middle; button++)
        {
            var key = Key.Mouse0 + (int)button;
            if (Input.IsPressed(key) && !s_mouse.TryPress(button)) Input.Ignore(key);
            if (Input.IsReleased(key)) s_mouse.Release(button);
        }

        if (Input.Wheel.Y != 0) s_mouse.Turn(Input.Wheel.Y);
        RunFingers();
        ColliderPointer.Run();
        if (!Engine.Cursor.IsLocked) Engine.Cursor.Shape = s_mouse.Cursor;
    }

    private static void RunFingers()
    {
        s_worldTouches.Clear();
        foreach (var touch in Input.Touches)
        {
            var pointer = touch.IsMouse ? s_mouse : Follow(touch);
            if (!pointer.HasPressedWidget) s_worldTouches.Add(touch);
        }

        s_gone.Clear();
        foreach (var finger in s_fingers.Keys)
            if (!IsDown(finger)) s_gone.Add(finger);
        foreach (var finger in s_gone)
        {
            s_fingers.Remove(finger, out s_lifted);
            s_lifted!.Release(PointerButton.Left);
            s_lifted.Leave();
        }
    }

    private static PointerState Follow(Touch touch)
    {
        if (s_fingers.TryGetValue(touch.Finger, out var known))
        {
            known.Move(touch.Position);
            return known;
        }

        // The second tap of two is a finger of its own, but goes on with the count.
        var pointer = s_lifted ?? new PointerState(isTouch: true);
        s_lifted = null;
        s_fingers.Add(touch.Finger, pointer);
        pointer.Move(touch.Position);
        pointer.Press(PointerButton.Left);
        return pointer;
    }

    private static bool IsDown(long finger)
    {
        foreach (var touch in Input.Touches)
            if (touch.Finger == finger) return true;
        return false;
    }

    private static void HideRing()
    {
        Focus.ShowsRing = false;
        if (Focus.Current.IsAlive(out var current)) current.Repaint();
    }

    private static void Reset()
    {
        s_mouse.Forget();
        s_fingers.Clear();
        s_worldTouches.Clear();
        s_answer = default;
    }
}
