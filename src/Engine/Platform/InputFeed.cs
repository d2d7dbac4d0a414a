using System.Numerics;

namespace Quorrin.Engine;

/// <summary>
/// Where input comes from: the window feeds it, and so do tests.
/// Everything is kept in order, and <see cref="Input"/> takes it once a frame.
/// </summary>
public static class InputFeed
{
    private static readonly Queue<Change> s_waiting = new();
    private static Vector2 s_pointer;
    private static Key s_leftButton = Key.Mouse0;

    internal enum Kind { Down, Up, Move, Shift, Wheel, Typed, Touch, TouchEnd }

    internal readonly record struct Change(Kind Kind, Key Key, Vector2 Amount, Typed Typed = default, long Finger = 0);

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

    public static void Press(Key key)
    {
        if (key == Key.Mouse0) s_leftButton = LeftButtonAt?.Invoke(s_pointer) ?? key;
        Add(new(Kind.Down, key == Key.Mouse0 ? s_leftButton : key, default));
    }

    public static void Release(Key key) => Add(new(Kind.Up, key == Key.Mouse0 ? s_leftButton : key, default));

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

    public static void Touch(long finger, Vector2 position) => Add(new(Kind.Touch, Key.None, position, default, finger));
    public static void EndTouch(long finger) => Add(new(Kind.TouchEnd, Key.None, default, default, finger));

    /// <summary>Whatever is held is let go, as when the window loses the focus.</summary>
    public static void ReleaseAll()
    {
        s_waiting.Clear();
        foreach (var key in Enum.GetValues<Key>())
            if (Input.IsHeld(key)) s_waiting.Enqueue(new(Kind.Up, key, default));
        foreach (var touch in Input.Touches) s_waiting.Enqueue(new(Kind.TouchEnd, Key.None, default, default, touch.Finger));
    }

    internal static bool TryPeek(out Change change) => s_waiting.TryPeek(out change);
    internal static void Take() => s_waiting.Dequeue();

    internal static void Clear()
    {
        s_waiting.Clear();
        IsBlocked = false;
        LeftButtonAt = null;
        s_leftButton = Key.Mouse0;
    }

    private static void Add(Change change)
    {
        if (!IsBlocked) s_waiting.Enqueue(change);
    }
}
