namespace Quorrin.Engine;

public enum TypedKind
{
    /// <summary>A key went down, or repeats while it is held.</summary>
    Key,

    /// <summary>Finished text.</summary>
    Text,

    /// <summary>Text that an input method still works on; it replaces the one before, and empty text ends it.</summary>
    Composition,
}

[Flags]
public enum KeyModifiers { None = 0, Shift = 1, Control = 2, Alt = 4, Command = 8 }

/// <summary>
/// One thing that a text field hears. Letters come as the player's own keyboard has them, so that the key printed "V" pastes everywhere.
/// </summary>
/// <param name="CaretStart">In a composition: where the caret stands in its text.</param>
public readonly record struct Typed(
    TypedKind Kind, Key Key, KeyModifiers Modifiers, string Text = "", bool IsRepeat = false, int CaretStart = 0)
{
    public bool HasShift => (Modifiers & KeyModifiers.Shift) != 0;

    /// <summary>Presses the button, row or switch that has the focus. A key that is held down does so once.</summary>
    public bool IsPress => Kind == TypedKind.Key && !IsRepeat && Key is Key.Return or Key.KeypadEnter or Key.Space;

    /// <summary>Control, or the command key of keyboards that have one: copy, paste, undo.</summary>
    public bool HasCommand => (Modifiers & (KeyModifiers.Control | KeyModifiers.Command)) != 0;
}
