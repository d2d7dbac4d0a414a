using System.Numerics;

namespace Quorrin.Engine.Interface;

/// <summary>Hands keys and texts of a frame to the widget with the focus, and moves the focus with what is left.</summary>
internal static class KeyDispatch
{
    private const float FirstRepeat = 0.4f;
    private const float NextRepeats = 0.12f;

    private static Vector2 s_stick;
    private static float s_untilRepeat;
    private static double s_pressedAt = double.NegativeInfinity;

    static KeyDispatch() => Statics.OnReset(static () => s_pressedAt = double.NegativeInfinity);

    // What is pressed before one sees a scene was meant for the last one, and so was the second of two quick presses.
    private static bool IsForLastScene => Time.UnscaledNow - Scenes.SeenAt < (IsSecond ? PointerState.DoubleClickSeconds : 0);
    private static bool IsSecond => Time.UnscaledNow - s_pressedAt < PointerState.ChangeSeconds;

    public static void Run()
    {
        // What has opened since the last frame was drawn takes its place among the windows.
        foreach (var canvas in Canvas.All) canvas.LayOut();
        Focus.Follow();
        if (Gamepad.IsInUse || Focus.ShowsRing) Focus.StartRing();
        foreach (ref readonly var typed in Input.Typed) Dispatch(typed);
        if (Gamepad.IsConnected) DispatchGamepad();
    }

    private static void Dispatch(in Typed typed)
    {
        if (typed.Key is Key.Return or Key.KeypadEnter or Key.Space && typed.Kind == TypedKind.Key)
        {
            if (IsForLastScene)
            {
                Input.Consume(typed.Key);
                return;
            }
            s_pressedAt = Time.UnscaledNow;
        }

        // A window that the stroke before has opened was not seen yet.
        var isSeen = Focus.Current.IsAlive(out var current) && Focus.ScopeOf(current).Seen.IsListed;
        for (var at = isSeen ? current : Focus.Topmost(); at; at = at.Parent)
        {
            if (!at.OnTyped(typed) && !NotifyListeners(at, typed)) continue;

            // The key that pressed a button or wrote a letter must not open the chat, the pause or a slot as well.
            if (typed.Kind == TypedKind.Key) Input.Consume(typed.Key);
            return;
        }

        if (typed.Kind != TypedKind.Key || Focus.Topmost() == null) return;

        if (typed.Key == Key.Tab) Choose(Focus.FindNext(Focus.Current, typed.HasShift ? -1 : 1));
        else if (typed.Key == Key.Return && !Focus.Current) Go(Focus.FindFirst());
        else if (Focus.DirectionOf(typed.Key) is var direction && direction != Vector2.Zero) Go(direction);
    }

    private static bool NotifyListeners(Widget at, in Typed typed)
    {
        if (typed.Kind != TypedKind.Key || typed.IsRepeat) return false;

        foreach (var component in at.Object.Components)
            if (component is IKeyListener listener && component.Enabled && listener.OnKey(typed.Key)) return true;
        return false;
    }

    private static void DispatchGamepad()
    {
        if (Focus.Topmost() == null) return;

        // Without a pointer, the ring is the only way to see what a press will do.
        if (Gamepad.IsInUse && !Focus.ShowsRing) Go(Focus.Current);

        Press(GamepadButton.South, Key.Return);
        Press(GamepadButton.West, Key.Space);
        Press(GamepadButton.East, Key.Escape);
        var direction = StickDirection();
        s_untilRepeat -= Time.UnscaledDelta;
        if (direction == s_stick && (direction == Vector2.Zero || s_untilRepeat > 0)) return;

        s_untilRepeat = direction == s_stick ? NextRepeats : FirstRepeat;
        s_stick = direction;
        if (direction == Vector2.Zero) return;

        var key = direction.X < 0 ? Key.LeftArrow : direction.X > 0 ? Key.RightArrow : direction.Y > 0 ? Key.UpArrow : Key.DownArrow;
        Dispatch(new Typed(TypedKind.Key, key, KeyModifiers.None));
    }

    private static void Press(GamepadButton button, Key key)
    {
        if (!Gamepad.IsPressed(button)) return;

        Gamepad.Consume(button);
        Dispatch(new Typed(TypedKind.Key, key, KeyModifiers.None));
    }

    private static void Go(Vector2 direction)
    {
        var current = Focus.Current;
        if (!current) Go(Focus.FindFirst());
        else Choose(Focus.FindNeighbour(current, direction).IsAlive(out var neighbour) ? neighbour : current);
    }

    private static void Choose(Widget? widget)
    {
        if (!widget) return;

        Focus.Show(widget);
        Focus.Choose(widget);
    }

    private static void Go(Widget? widget)
    {
        if (widget) Focus.Show(widget);
    }

    private static Vector2 StickDirection()
    {
        var stick = Gamepad.LeftStick;
        var x = (Gamepad.IsHeld(GamepadButton.Right) ? 1 : 0) - (Gamepad.IsHeld(GamepadButton.Left) ? 1 : 0) + stick.X;
        var y = (Gamepad.IsHeld(GamepadButton.Up) ? 1 : 0) - (Gamepad.IsHeld(GamepadButton.Down) ? 1 : 0) + stick.Y;
        if (MathF.Max(MathF.Abs(x), MathF.Abs(y)) < 0.5f) return Vector2.Zero;
        return MathF.Abs(x) > MathF.Abs(y) ? new Vector2(MathF.Sign(x), 0) : new Vector2(0, MathF.Sign(y));
    }
}
