using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>Reads the system's first gamepad into <see cref="Gamepad"/>, also one that is plugged in later.</summary>
public static unsafe class GamepadDevice
{
    private static SDL_Gamepad* s_pad;
    private static bool s_isOpen;

    static GamepadDevice()
    {
        Loop.Input.Add(Read);
        Statics.OnReset(Close);
    }

    /// <summary>Without a gamepad the game says so once.</summary>
    public static void Open()
    {
        s_isOpen = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        if (!s_isOpen) Log.Info($"Gamepads can't be used: {SDL_GetError()}.");
        else if (!SDL_HasGamepad()) Log.Info("There is no gamepad; one can be plugged in at any time.");
    }

    private static void Read()
    {
        if (!s_isOpen) return;

        // A window does this along with its other events.
        if (!Window.IsOpen) SDL_UpdateGamepads();
        if (s_pad != null && !SDL_GamepadConnected(s_pad)) Disconnect();
        if (s_pad == null && SDL_HasGamepad()) TakeFirst();

        if (s_pad == null) Gamepad.Sample(false, default, default, static _ => false);
        else Gamepad.Sample(true, Stick(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX), Stick(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX), IsDown);
    }

    // The axis for up and down follows the one for sideways, and counts downwards.
    private static Vector2 Stick(SDL_GamepadAxis across) =>
        new Vector2(SDL_GetGamepadAxis(s_pad, across), -SDL_GetGamepadAxis(s_pad, across + 1)) / short.MaxValue;

    private static bool IsDown(GamepadButton button) => SDL_GetGamepadButton(s_pad, KeyMap.Find(button));

    private static void TakeFirst()
    {
        using var pads = SDL_GetGamepads();
        if (pads is { Count: > 0 }) s_pad = SDL_OpenGamepad(pads[0]);
    }

    private static void Disconnect()
    {
        SDL_CloseGamepad(s_pad);
        s_pad = null;
    }

    private static void Close()
    {
        if (s_pad != null) Disconnect();
        if (s_isOpen) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        s_isOpen = false;
    }
}
