using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorrin.Engine;

/// <summary>A finger on the screen, in pixels from the bottom left.</summary>
/// <param name="IsMouse">It is the mouse too: pointer and left button follow it.</param>
public readonly record struct Touch(long Finger, Vector2 Position, bool IsMouse = false);

/// <summary>
/// What the player does with keys, mouse, wheel and fingers. Sampled once at the start of a frame: every question in one frame gets the
/// same answer. Physics steps may come twice in a frame or not at all, so they ask only what is held.
/// </summary>
public static class Input
{
    private static readonly bool[] s_held = new bool[Enum.GetValues<Key>().Length];
    private static readonly long[] s_pressedIn = new long[s_held.Length];
    private static readonly long[] s_releasedIn = new long[s_held.Length];
    private static readonly List<Typed> s_typed = [];
    private static readonly List<Touch> s_touches = [];
    private static long s_sample = 1;
    private static long s_cancelledIn;
    private static long s_touchedIn;
    private static long s_liftedIn;

    static Input() => Statics.OnReset(Reset);

    /// <summary>In pixels from the bottom left.</summary>
    public static Vector2 PointerPosition { get; private set; }

    /// <summary>Pixels since the last frame; goes on while the cursor is locked.</summary>
    public static Vector2 PointerMove { get; private set; }

    /// <summary>Notches in this frame; y above 0 is away from the player.</summary>
    public static Vector2 Wheel { get; private set; }

    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(s_touches);

    /// <summary>Keys with their repeats, text and compositions of this frame in order, for text fields.</summary>
    public static ReadOnlySpan<Typed> Typed => CollectionsMarshal.AsSpan(s_typed);

    /// <summary>Went down in this frame.</summary>
    public static bool IsPressed(Key key) => s_pressedIn[(int)key] == s_sample;

    /// <summary>Is down, also in the frame in which it went down.</summary>
    public static bool IsHeld(Key key) => s_held[(int)key];

    /// <summary>Went up in this frame.</summary>
    public static bool IsReleased(Key key) => s_releasedIn[(int)key] == s_sample;

    /// <summary>Some key, button of the mouse or finger went up in this frame.</summary>
    public static bool IsAnyReleased => s_liftedIn == s_sample || s_releasedIn.Contains(s_sample);

    /// <summary>What went up in this frame was taken from the player, as when the window loses the focus: it clicks nothing.</summary>
    public static bool IsCancelled => s_cancelledIn == s_sample;

    /// <summary>By name, as in <see cref="KeyNames"/>; false for an unknown one.</summary>
    public static bool IsPressed(string keyName) => KeyNames.TryFind(keyName, out var key) && IsPressed(key);

    /// <inheritdoc cref="IsPressed(string)"/>
    public static bool IsHeld(string keyName) => KeyNames.TryFind(keyName, out var key) && IsHeld(key);

    /// <summary>The key has done its work: for the rest of this frame it was not pressed.</summary>
    public static void Consume(Key key) => s_pressedIn[(int)key] = 0;

    /// <summary>As if it had never gone down: nobody sees it held or let go either.</summary>
    internal static void Ignore(Key key)
    {
        Consume(key);
        s_held[(int)key] = false;
    }

    /// <summary>Begins a new sample from what the feed holds. The engine calls it at the start of each frame.</summary>
    internal static void Sample()
    {
        s_sample++;
        s_typed.Clear();
        PointerMove = default;
        Wheel = default;

        var hasClicked = false;
        while (InputFeed.TryPeek(out var change) && !MustWait(change, hasClicked))
        {
            InputFeed.Take();
            Apply(change);
            hasClicked |= change.Key >= Key.Mouse0;
        }

        Axes.Update();
    }

    private static void Reset()
    {
        InputFeed.Clear();
        Array.Clear(s_held);
        s_touches.Clear();
        s_typed.Clear();
        s_sample++;
        PointerPosition = default;
        PointerMove = default;
        Wheel = default;
        Axes.Reset();
    }

    // A key changes once a frame, else a quick tap in a slow frame would be lost; and the pointer stays where a click was until it is seen.
    private static bool MustWait(in InputFeed.Change change, bool hasClicked) => change.Kind switch
    {
        InputFeed.Kind.Down or InputFeed.Kind.Up => (IsPressed(change.Key) || IsReleased(change.Key)) && !IsOnlyText(change.Key),
        InputFeed.Kind.Move => hasClicked,

        // The same for fingers: a quick tap is seen, and one that comes back at once is a new one.
        InputFeed.Kind.Touch => (IndexOf(change.Finger) >= 0 ? s_touchedIn : s_liftedIn) == s_sample,
        InputFeed.Kind.TouchEnd => s_touchedIn == s_sample,

        // A stroke belongs to its press, which comes next. Without that, a window hears the one and the world the other.
        InputFeed.Kind.Typed => IsReleased(change.Typed.Key) && !change.Typed.IsRepeat && !IsOnlyText(change.Typed.Key),
        _ => false,
    };

    // A field takes all letters of a frame at once, or quick fingers would outrun a slow machine.
    private static bool IsOnlyText(Key key) =>
        TextInput.IsActive && key is < Key.Mouse0 and not (Key.Return or Key.KeypadEnter or Key.Escape);

    private static int IndexOf(long finger)
    {
        for (var i = 0; i < s_touches.Count; i++)
            if (s_touches[i].Finger == finger) return i;
        return -1;
    }

    private static void Apply(in InputFeed.Change change)
    {
        if (change.IsCancelled) s_cancelledIn = s_sample;
        switch (change.Kind)
        {
            case InputFeed.Kind.Down when !s_held[(int)change.Key]:
                s_held[(int)change.Key] = true;
                s_pressedIn[(int)change.Key] = s_sample;
                break;
            case InputFeed.Kind.Up when s_held[(int)change.Key]:
                s_held[(int)change.Key] = false;
                s_releasedIn[(int)change.Key] = s_sample;
                break;
            case InputFeed.Kind.Move:
                PointerMove += change.Amount - PointerPosition;
                PointerPosition = change.Amount;
                break;
            case InputFeed.Kind.Shift:
                PointerMove += change.Amount;
                break;
            case InputFeed.Kind.Wheel:
                Wheel += change.Amount;
                break;
            case InputFeed.Kind.Typed:
                s_typed.Add(change.Typed);
                break;
            case InputFeed.Kind.Touch:
                MoveTouch(new Touch(change.Finger, change.Amount, change.IsMouse));
                break;
            case InputFeed.Kind.TouchEnd:
                EndTouch(change.Finger);
                break;
        }
    }

    private static void EndTouch(long finger)
    {
        if (IndexOf(finger) is >= 0 and var index) s_touches.RemoveAt(index);
        s_liftedIn = s_sample;
    }

    private static void MoveTouch(Touch touch)
    {
        var index = IndexOf(touch.Finger);
        if (index >= 0)
        {
            s_touches[index] = touch;
            return;
        }

        s_touches.Add(touch);
        s_touchedIn = s_sample;
    }
}
