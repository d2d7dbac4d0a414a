using System.Numerics;

namespace Quorrin.Engine.Interface;

/// <summary>Mouse and fingers on the interface: what they are over, and who hears what they do.</summary>
public static class Pointer
{
    private static readonly PointerState s_mouse = new(isTouch: false);
    private static readonly Dictionary<long, PointerState> s_fingers = [];
    private static readonly List<long> s_gone = [];
    private static long s_mouseFinger;
    private static (long Frame, Vector2 Position, bool IsOver) s_answer;

    static Pointer()
    {
        Loop.Interface.Add(Run);
        Statics.OnReset(Reset);
    }

    /// <summary>The pointer, or any finger, is over something of the interface that can be hit. Ask as often as you like.</summary>
    public static bool IsOverInterface
    {
        get
        {
            if (s_answer.Frame == Time.FrameCount && s_answer.Position == Input.PointerPosition) return s_answer.IsOver;

            var isOver = FindTarget(Input.PointerPosition) != null;
            foreach (var touch in Input.Touches) isOver |= FindTarget(touch.Position) != null;
            s_answer = (Time.FrameCount, Input.PointerPosition, isOver);
            return isOver;
        }
    }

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
        s_mouse.Move(Input.PointerPosition);
        for (var button = PointerButton.Left; button <= PointerButton.Middle; button++)
        {
            if (Input.IsPressed(Key.Mouse0 + (int)button)) s_mouse.Press(button);
            if (Input.IsReleased(Key.Mouse0 + (int)button)) s_mouse.Release(button);
        }

        if (Input.Wheel.Y != 0) s_mouse.Turn(Input.Wheel.Y);
        if (Input.Touches.Length > 0 || s_fingers.Count > 0) RunFingers();
        ColliderPointer.Run();
        if (!Engine.Cursor.IsLocked) Engine.Cursor.Shape = s_mouse.Cursor;
    }

    // The system makes the first finger a mouse; only further ones are hands of their own.
    private static void RunFingers()
    {
        if (Input.Touches.Length > 0 && s_fingers.Count == 0 && Input.IsPressed(Key.Mouse0)) s_mouseFinger = Input.Touches[0].Finger;
        foreach (var touch in Input.Touches)
        {
            if (touch.Finger == s_mouseFinger) continue;
            if (s_fingers.TryGetValue(touch.Finger, out var known))
            {
                known.Move(touch.Position);
                continue;
            }

            var pointer = new PointerState(isTouch: true);
            s_fingers.Add(touch.Finger, pointer);
            pointer.Move(touch.Position);
            pointer.Press(PointerButton.Left);
        }

        s_gone.Clear();
        foreach (var finger in s_fingers.Keys)
            if (!IsDown(finger)) s_gone.Add(finger);
        foreach (var finger in s_gone)
        {
            s_fingers[finger].Release(PointerButton.Left);
            s_fingers[finger].Leave();
            s_fingers.Remove(finger);
        }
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
        s_mouseFinger = 0;
        s_answer = default;
    }
}
