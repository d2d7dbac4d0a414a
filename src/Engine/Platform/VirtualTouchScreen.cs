using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>
/// Fingers that code moves, for tests and journeys. The system hears of them in the order in which it tells of real ones: the mouse that it
/// makes from the first finger comes before the finger.
/// </summary>
public sealed class VirtualTouchScreen
{
    private const SDL_TouchID Device = (SDL_TouchID)7;

    private readonly Dictionary<long, Vector2> _down = [];
    private long? _mouseFinger;

    public VirtualTouchScreen() => SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_EVENTS);

    /// <summary>Puts a finger down or moves it, to a place in pixels from the bottom left.</summary>
    public void Touch(long finger, Vector2 position)
    {
        var isNew = !_down.ContainsKey(finger);
        _down[finger] = position;
        if (isNew) _mouseFinger ??= finger;
        if (finger == _mouseFinger)
        {
            PushMotion(position);
            if (isNew) PushButton(position, isDown: true);
        }

        PushFinger(isNew ? SDL_EventType.SDL_EVENT_FINGER_DOWN : SDL_EventType.SDL_EVENT_FINGER_MOTION, finger, position);
        Deliver();
    }

    /// <param name="isCancelled">The system takes it away, as for a gesture of its own.</param>
    public void Lift(long finger, bool isCancelled = false)
    {
        if (!_down.Remove(finger, out var position)) return;

        if (finger == _mouseFinger)
        {
            _mouseFinger = null;
            PushButton(position, isDown: false);
        }

        PushFinger(isCancelled ? SDL_EventType.SDL_EVENT_FINGER_CANCELED : SDL_EventType.SDL_EVENT_FINGER_UP, finger, position);
        Deliver();
    }

    // A window takes them at the start of its next frame.
    private static void Deliver()
    {
        if (!Window.IsOpen) WindowEvents.PassAll();
    }

    private static unsafe SDL_WindowID WindowId => Window.IsOpen ? SDL_GetWindowID(Window.Handle) : (SDL_WindowID)1;

    private static Vector2 ToWindow(Vector2 pixel) => new Vector2(pixel.X, Window.Height - pixel.Y) / Window.PixelDensity;

    private static void PushMotion(Vector2 position)
    {
        var place = ToWindow(position);
        Push(new SDL_Event
        {
            motion = new SDL_MouseMotionEvent
            {
                type = SDL_EventType.SDL_EVENT_MOUSE_MOTION,
                which = SDL_TOUCH_MOUSEID,
                x = place.X,
                y = place.Y,
            },
        });
    }

    private static void PushButton(Vector2 position, bool isDown)
    {
        var place = ToWindow(position);
        Push(new SDL_Event
        {
            button = new SDL_MouseButtonEvent
            {
                type = isDown ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP,
                which = SDL_TOUCH_MOUSEID,
                button = (byte)SDLButton.SDL_BUTTON_LEFT,
                down = isDown,
                x = place.X,
                y = place.Y,
            },
        });
    }

    private static void PushFinger(SDL_EventType type, long finger, Vector2 position) => Push(new SDL_Event
    {
        tfinger = new SDL_TouchFingerEvent
        {
            type = type,
            windowID = WindowId,
            touchID = Device,
            fingerID = (SDL_FingerID)finger,
            x = position.X / Window.Width,
            y = 1 - position.Y / Window.Height,
        },
    });

    private static unsafe void Push(SDL_Event happened) => SDL_PushEvent(&happened);
}
