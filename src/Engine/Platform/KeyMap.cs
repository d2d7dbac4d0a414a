/*
 * Translates between SDL's input codes and the engine's: keys and modifiers come from SDL, gamepad
 * buttons go to it. Physical keys are looked up in one table, which is built when the class is
 * first used and only read afterwards. FindPrinted starts from a key by place, such as Find
 * returns, and replaces it only when the printed code is a letter.
 */
using SDL;
using static SDL.SDL_Scancode;

namespace Quorrin.Engine;

/// <summary>From the system's codes to ours.</summary>
internal static class KeyMap
{
    private static readonly Dictionary<SDL_Scancode, Key> s_keys = Build();

    /// <summary>
    /// A code that is not in the table, such as that of F13, gives Key.None, because None is the
    /// first member of Key and so its default value.
    /// </summary>
    public static Key Find(SDL_Scancode code) => s_keys.GetValueOrDefault(code);

    /// <summary>For letters the key that is printed with it on the player's keyboard, for all others the place.</summary>
    public static Key FindPrinted(SDL_Keycode printed, Key byPlace) =>
        printed is >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z ? Key.A + (int)(printed - SDL_Keycode.SDLK_A) : byPlace;

    /// <summary>
    /// Each SDL mask covers the left and the right key, so any common bit counts, not only the
    /// whole mask: left Shift alone is 1 of the mask's 3. Caps Lock and Num Lock have bits too,
    /// which are dropped here.
    /// </summary>
    public static KeyModifiers Modifiers(SDL_Keymod held)
    {
        var found = KeyModifiers.None;
        if ((held & SDL_Keymod.SDL_KMOD_SHIFT) != 0) found |= KeyModifiers.Shift;
        if ((held & SDL_Keymod.SDL_KMOD_CTRL) != 0) found |= KeyModifiers.Control;
        if ((held & SDL_Keymod.SDL_KMOD_ALT) != 0) found |= KeyModifiers.Alt;
        if ((held & SDL_Keymod.SDL_KMOD_GUI) != 0) found |= KeyModifiers.Command;
        return found;
    }

    /// <summary>
    /// The last arm stands for the D-pad's right and takes any value not named above it, so a new
    /// button without an arm of its own would be read as that one.
    /// </summary>
    public static SDL_GamepadButton Find(GamepadButton button) => button switch
    {
        GamepadButton.South => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH,
        GamepadButton.East => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST,
        GamepadButton.West => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST,
        GamepadButton.North => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH,
        GamepadButton.Back => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK,
        GamepadButton.Start => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START,
        GamepadButton.LeftStick => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_STICK,
        GamepadButton.RightStick => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_STICK,
        GamepadButton.LeftShoulder => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER,
        GamepadButton.RightShoulder => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER,
        GamepadButton.Up => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP,
        GamepadButton.Down => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN,
        GamepadButton.Left => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT,
        _ => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT,
    };

    private static Dictionary<SDL_Scancode, Key> Build()
    {
        var keys = new Dictionary<SDL_Scancode, Key>
        {
            [SDL_SCANCODE_0] = Key.Digit0,
            [SDL_SCANCODE_KP_0] = Key.Keypad0,
            [SDL_SCANCODE_KP_ENTER] = Key.KeypadEnter,
            [SDL_SCANCODE_KP_PLUS] = Key.KeypadPlus,
            [SDL_SCANCODE_KP_MINUS] = Key.KeypadMinus,
            [SDL_SCANCODE_KP_MULTIPLY] = Key.KeypadMultiply,
            [SDL_SCANCODE_KP_DIVIDE] = Key.KeypadDivide,
            [SDL_SCANCODE_KP_PERIOD] = Key.KeypadPeriod,
            [SDL_SCANCODE_LEFT] = Key.LeftArrow,
            [SDL_SCANCODE_RIGHT] = Key.RightArrow,
            [SDL_SCANCODE_UP] = Key.UpArrow,
            [SDL_SCANCODE_DOWN] = Key.DownArrow,
            [SDL_SCANCODE_HOME] = Key.Home,
            [SDL_SCANCODE_END] = Key.End,
            [SDL_SCANCODE_PAGEUP] = Key.PageUp,
            [SDL_SCANCODE_PAGEDOWN] = Key.PageDown,
            [SDL_SCANCODE_INSERT] = Key.Insert,
            [SDL_SCANCODE_DELETE] = Key.Delete,
            [SDL_SCANCODE_LSHIFT] = Key.LeftShift,
            [SDL_SCANCODE_RSHIFT] = Key.RightShift,
            [SDL_SCANCODE_LCTRL] = Key.LeftControl,
            [SDL_SCANCODE_RCTRL] = Key.RightControl,
            [SDL_SCANCODE_LALT] = Key.LeftAlt,
            [SDL_SCANCODE_RALT] = Key.RightAlt,
            [SDL_SCANCODE_LGUI] = Key.LeftCommand,
            [SDL_SCANCODE_RGUI] = Key.RightCommand,
            [SDL_SCANCODE_SPACE] = Key.Space,
            [SDL_SCANCODE_RETURN] = Key.Return,
            [SDL_SCANCODE_BACKSPACE] = Key.Backspace,
            [SDL_SCANCODE_ESCAPE] = Key.Escape,
            [SDL_SCANCODE_TAB] = Key.Tab,
            [SDL_SCANCODE_CAPSLOCK] = Key.CapsLock,
            [SDL_SCANCODE_MINUS] = Key.Minus,
            [SDL_SCANCODE_EQUALS] = Key.Equals,
            [SDL_SCANCODE_LEFTBRACKET] = Key.LeftBracket,
            [SDL_SCANCODE_RIGHTBRACKET] = Key.RightBracket,
            [SDL_SCANCODE_BACKSLASH] = Key.Backslash,
            [SDL_SCANCODE_SEMICOLON] = Key.Semicolon,
            [SDL_SCANCODE_APOSTROPHE] = Key.Quote,
            [SDL_SCANCODE_GRAVE] = Key.BackQuote,
            [SDL_SCANCODE_COMMA] = Key.Comma,
            [SDL_SCANCODE_PERIOD] = Key.Period,
            [SDL_SCANCODE_SLASH] = Key.Slash,
        };
        // Both enums list A to Z without a gap, so one offset serves both: i = 2 pairs
        // SDL_SCANCODE_C with Key.C. Add throws on a code that is already there, so a key belongs
        // in the list above or in a loop, not in both.
        for (var i = 0; i < 26; i++) keys.Add(SDL_SCANCODE_A + i, Key.A + i);
        for (var i = 0; i < 12; i++) keys.Add(SDL_SCANCODE_F1 + i, Key.F1 + i);
        // SDL puts 0 after 9, on the main row and on the keypad, while Key puts it before 1. So
        // this runs from 1 to 9 only, and both zeros stand in the list above.
        for (var i = 0; i < 9; i++)
        {
            keys.Add(SDL_SCANCODE_1 + i, Key.Digit1 + i);
            keys.Add(SDL_SCANCODE_KP_1 + i, Key.Keypad1 + i);
        }

        return keys;
    }
}
