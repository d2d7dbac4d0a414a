namespace Quorrin.Engine;

/// <summary>What keys do, by the names that the game uses. This table is the one place where they meet.</summary>
public static class Buttons
{
    private static readonly Dictionary<string, Key[]> s_keys = new()
    {
        ["Dash"] = [Key.Space, Key.LeftShift],
        ["Fire1"] = [Key.Mouse0, Key.LeftControl],
        ["Fire2"] = [Key.Mouse1, Key.LeftAlt],
        ["Fire3"] = [Key.Mouse2],
        ["Cancel"] = [Key.Escape],
        ["First Skill"] = [Key.Q],
        ["Second Skill"] = [Key.E],
        ["Learn Skill 1"] = [Key.Digit1],
        ["Learn Skill 2"] = [Key.Digit2],
        ["Learn Skill 3"] = [Key.Digit3],
    };

    public static bool IsPressed(string name) => Any(name, Input.IsPressed);

    /// <summary>By a key of the keyboard; the mouse belongs to what lies under its pointer.</summary>
    public static bool IsPressedOnKeyboard(string name) => Any(name, static key => key < Key.Mouse0 && Input.IsPressed(key));

    public static bool IsHeld(string name) => Any(name, Input.IsHeld);
    public static bool IsReleased(string name) => Any(name, Input.IsReleased) && !IsHeld(name);

    private static bool Any(string name, Func<Key, bool> question)
    {
        if (!s_keys.TryGetValue(name, out var keys)) throw new ArgumentException($"There is no button '{name}'.", nameof(name));
        foreach (var key in keys)
            if (question(key)) return true;
        return false;
    }
}
