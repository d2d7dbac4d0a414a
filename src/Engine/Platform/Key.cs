namespace Quorrin.Engine;

/// <summary>Keys by their place on the board, as a US keyboard prints them, and mouse buttons.</summary>
public enum Key
{
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Keypad0, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
    KeypadEnter, KeypadPlus, KeypadMinus, KeypadMultiply, KeypadDivide, KeypadPeriod,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    LeftArrow, RightArrow, UpArrow, DownArrow, Home, End, PageUp, PageDown, Insert, Delete,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, LeftCommand, RightCommand,
    Space, Return, Backspace, Escape, Tab, CapsLock,
    Minus, Equals, LeftBracket, RightBracket, Backslash, Semicolon, Quote, BackQuote, Comma, Period, Slash,

    /// <summary>The left button, and the first finger on a touch screen.</summary>
    Mouse0,

    /// <summary>The right button.</summary>
    Mouse1,

    /// <summary>The wheel as a button.</summary>
    Mouse2,

    Mouse3, Mouse4,
}

/// <summary>Keys by the names that players see and settings store.</summary>
public static class KeyNames
{
    private static readonly Dictionary<string, Key> s_keys = Build();

    /// <summary>"0" to "9", "a", "space", "left shift", "[5]" on the keypad ...; upper and lower case are the same.</summary>
    public static bool TryFind(string name, out Key key) => s_keys.TryGetValue(name, out key);

    private static Dictionary<string, Key> Build()
    {
        var keys = new Dictionary<string, Key>(StringComparer.OrdinalIgnoreCase);
        foreach (var key in Enum.GetValues<Key>())
        {
            var name = key.ToString();
            keys.Add(name, key);
            var spaced = string.Concat(name.Select((letter, i) => i > 0 && char.IsUpper(letter) ? $" {letter}" : $"{letter}"));
            keys.TryAdd(spaced, key);
        }

        for (var i = 0; i < 10; i++)
        {
            keys.Add($"{i}", Key.Digit0 + i);
            keys.Add($"[{i}]", Key.Keypad0 + i);
        }

        keys.Add("-", Key.Minus);
        keys.Add("=", Key.Equals);
        keys.Add("enter", Key.KeypadEnter);
        return keys;
    }
}
