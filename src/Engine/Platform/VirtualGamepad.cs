using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>A gamepad that the system takes for a real one, and that code presses: for tests and journeys.</summary>
public sealed unsafe class VirtualGamepad : IDisposable
{
    private readonly SDL_JoystickID _id;
    private readonly SDL_Joystick* _pad;

    public VirtualGamepad()
    {
        // A screen that nobody sees may give its window no focus.
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
        var description = new SDL_VirtualJoystickDesc
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc),
            type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
            naxes = 4,
            nbuttons = 15,
        };
        _id = SDL_AttachVirtualJoystick(&description);
        _pad = SDL_OpenJoystick(_id);
    }

    /// <summary>Up and right are above 0.</summary>
    public void TipLeftStick(Vector2 to) => TipStick(0, to);

    /// <inheritdoc cref="TipLeftStick"/>
    public void TipRightStick(Vector2 to) => TipStick(2, to);

    public void Set(GamepadButton button, bool isDown) => SDL_SetJoystickVirtualButton(_pad, (int)KeyMap.Find(button), isDown);

    public void Dispose()
    {
        SDL_CloseJoystick(_pad);
        SDL_DetachVirtualJoystick(_id);
    }

    private void TipStick(int firstAxis, Vector2 to)
    {
        SDL_SetJoystickVirtualAxis(_pad, firstAxis, (short)(to.X * short.MaxValue));
        SDL_SetJoystickVirtualAxis(_pad, firstAxis + 1, (short)(-to.Y * short.MaxValue));
    }
}
