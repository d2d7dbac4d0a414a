using System.Numerics;

namespace Quorrin.Engine;

/// <summary>
/// Where input comes from: the window feeds it, and so do tests.
/// Everything is kept in order, and <see cref="Input"/> takes it once a frame.
/// </summary>
public static class InputFeed
{
    private static readonly Queue<Change> s_waiting = new();
    private static readonly List<long> s_fingers = [];
    private static long? s_mouseFinger;
    private static Vector2 s_pointer;
    private static Key s_leftButton = Key.Mouse0;

    internal enum Kind { Down, Up, Move, Shift, Wheel, Typed, Touch, TouchEnd }

    internal readonly record struct Change(
        Kind Kind, Key Key, Vector2 Amount, Typed Typed = default, long Finger = 0, bool IsMouse = false, bool IsCancelled = false);

    /// <summary>Set while a file dialog is open: the game sees neither keys nor clicks.</summary>
    public static bool IsBlocked
    {
        get;
        set
        {
            field = value;
            if (value) ReleaseAll();
        }
    }

    /// <summary>Says which button a press of the left one at a pixel counts as: a finger has no others. Null leaves it as it is.</summary>
    public static Func<Vector2, Key>? LeftButtonAt { get; set; }

    /// <summary>Says whether a thumb that lands at a pixel leaves the mouse to another finger.</summary>
    internal static Func<Vector2, bool>? IsForThumbAt { get; set; }

    public static void Press(Key key)
    {
        if (key == Key.Mouse0) s_leftButton = LeftButtonAt?.Invoke(s_pointer) ?? key;
        Add(new(Kind.Down, key == Key.Mouse0 ? s_leftButton : key, default));
    }

    public static void Release(Key key) => Release(key, isCancelled: false);

    /// <summary>To a place in pixels from the bottom left.</summary>
    public static void MovePointer(Vector2 position)
    {
        s_pointer = position;
        Add(new(Kind.Move, Key.None, position));
    }

    /// <summary>By pixels, for a locked cursor, which has no place.</summary>
    public static void ShiftPointer(Vector2 pixels) => Add(new(Kind.Shift, Key.None, pixels));

    /// <summary>In notches; y above 0 is away from the player.</summary>
    public static void TurnWheel(Vector2 notches) => Add(new(Kind.Wheel, Key.None, notches));

    /// <summary>Text or a key as a text field wants it, with repeats.</summary>
    public static void Type(Typed typed) => Add(new(Kind.Typed, Key.None, default, typed));

    public static void Type(string text) => Type(new Typed(TypedKind.Text, Key.None, KeyModifiers.None, text));

    /// <summary>A finger comes down. One of them is the mouse too until it is lifted, so that whatever takes a click takes a tap.</summary>
    public static void Touch(long finger, Vector2 position)
    {
        if (IsBlocked || s_fingers.Contains(finger)) return;

        s_fingers.Add(finger);
        var isMouse = s_mouseFinger == null && IsForThumbAt?.Invoke(position) != true;
        Add(new(Kind.Touch, Key.None, position, default, finger, isMouse));
        if (!isMouse) return;

        s_mouseFinger = finger;
        MovePointer(position);
        Press(Key.Mouse0);
    }

    /// <summary>Does nothing for a finger that was down before <see cref="ReleaseAll"/>.</summary>
    public static void MoveTouch(long finger, Vector2 position)
    {
        if (!s_fingers.Contains(finger)) return;

        var isMouse = finger == s_mouseFinger;
        Add(new(Kind.Touch, Key.None, position, default, finger, isMouse));
        if (!isMouse) return;

        if (!Cursor.IsLocked) MovePointer(position);
        else ShiftPointer(position - s_pointer);
        s_pointer = position;
    }

    /// <param name="isCancelled">The system took the finger away, as for a gesture of its own: nothing is clicked.</param>
    public static void EndTouch(long finger, bool isCancelled = false)
    {
        if (!s_fingers.Remove(finger)) return;

        if (finger == s_mouseFinger)
        {
            s_mouseFinger = null;
            Release(Key.Mouse0, isCancelled);
        }

        Add(new(Kind.TouchEnd, Key.None, default, default, finger, IsCancelled: isCancelled));
    }

    /// <summary>Whatever is held is let go without a click, as when the window loses the focus.</summary>
    public static void ReleaseAll()
    {
        s_waiting.Clear();
        s_fingers.Clear();
        s_mouseFinger = null;
        foreach (var key in Enum.GetValues<Key>())
            if (Input.IsHeld(key)) s_waiting.Enqueue(new(Kind.Up, key, default, IsCancelled: true));
        foreach (var touch in Input.Touches)
            s_waiting.Enqueue(new(Kind.TouchEnd, Key.None, default, default, touch.Finger, IsCancelled: true));
    }

    internal static bool TryPeek(out Change change) => s_waiting.TryPeek(out change);
    internal static void Take() => s_waiting.Dequeue();

    internal static void Clear()
    {
        s_waiting.Clear();
        s_fingers.Clear();
        s_mouseFinger = null;
        IsBlocked = false;
        LeftButtonAt = null;
        s_leftButton = Key.Mouse0;
    }

    private static void Release(Key key, bool isCancelled) =>
        Add(new(Kind.Up, key == Key.Mouse0 ? s_leftButton : key, default, IsCancelled: isCancelled));

    private static void Add(Change change)
    {
        if (!IsBlocked) s_waiting.Enqueue(change);
    }
}
