using Quorrin.Engine;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Tests;

/// <summary>A gamepad that the system takes for a real one, plugged in while the game runs.</summary>
public sealed unsafe class TestGamepad : IDisposable
{
    private readonly TestWorld _world;
    private readonly SDL_JoystickID _id;
    private readonly SDL_Joystick* _pad;

    public TestGamepad(TestWorld world)
    {
        _world = world;
        GamepadDevice.Open();
        world.Frame();
        var description = new SDL_VirtualJoystickDesc
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc),
            type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
            naxes = 4,
            nbuttons = 15,
        };
        _id = SDL_AttachVirtualJoystick(&description);
        _pad = SDL_OpenJoystick(_id);
        world.Frame();
    }

    /// <summary>Up and right are above 0.</summary>
    public void TipLeftStick(float x, float y)
    {
        SDL_SetJoystickVirtualAxis(_pad, 0, (short)(x * short.MaxValue));
        SDL_SetJoystickVirtualAxis(_pad, 1, (short)(-y * short.MaxValue));
        _world.Frame();
    }

    /// <summary>Down for one frame. The look is taken after that frame.</summary>
    public void Tap(SDL_GamepadButton button, Action? look = null)
    {
        SDL_SetJoystickVirtualButton(_pad, (int)button, true);
        _world.Frame();
        look?.Invoke();
        SDL_SetJoystickVirtualButton(_pad, (int)button, false);
        _world.Frame();
    }

    public void Dispose()
    {
        SDL_CloseJoystick(_pad);
        SDL_DetachVirtualJoystick(_id);
        _world.Frame();
    }
}
