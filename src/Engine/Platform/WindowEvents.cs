/*
 * Empties SDL's event queue and turns the events into calls on App, Window and InputFeed. An open
 * window runs Pump from Loop.Input; without a window VirtualTouchScreen calls PassAll itself. Pass
 * handles window, key and text events and leaves the rest to PassPointer, which sorts mouse from
 * finger. No state is kept here between events: besides the event itself, only the cursor lock and
 * the window's present size and density matter. Positions go out in pixels from the bottom left,
 * while SDL counts from the top.
 */
using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>
/// Takes what the system tells the window once a frame and passes it on: input to the feed, the rest to <see cref="App"/>.
/// </summary>
internal static unsafe class WindowEvents
{
    public static void Pump()
    {
        if (Window.IsOpen) PassAll();
    }

    internal static void PassAll()
    {
        // Polls until the queue is empty, so an event that a handler pushes is still taken in this
        // call.
        SDL_Event next;
        while (SDL_PollEvent(&next)) Pass(next);
    }

    private static void Pass(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                App.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                Window.ReadSize();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                App.SetPaused(true);
                break;
            // A minimised window can come back maximised, so either event ends the pause.
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                App.SetPaused(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                App.SetFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                App.SetFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                PassKey(happened.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                InputFeed.Type(happened.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                // Empty text goes on too, since it ends the composition. SDL gives a start of -1
                // when none is set, which becomes 0.
                var edit = happened.edit;
                InputFeed.Type(
                    new Typed(TypedKind.Composition, Key.None, KeyModifiers.None, edit.GetText() ?? "", false, Math.Max(0, edit.start)));
                break;
            default:
                PassPointer(happened);
                break;
        }
    }

    // The system tells of one finger as a mouse too, and of a pen as both. Each is to count once.
    private static void PassPointer(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            // These must stay ahead of the general mouse cases, which would match the same events
            // and press Mouse0 beside the touch.
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when happened.motion.which == SDL_TOUCH_MOUSEID:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when happened.button.which == SDL_TOUCH_MOUSEID:
                break;
            // A distance, not a place: y changes its sign but is not taken from the height. At
            // density 2 a shift of (3, 4) becomes (6, -8).
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when Cursor.IsLocked:
                InputFeed.ShiftPointer(new Vector2(happened.motion.xrel, -happened.motion.yrel) * Window.PixelDensity);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                InputFeed.MovePointer(ToPixels(happened.motion.x, happened.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                // The pointer moves first, so that the press counts at the place of the click.
                if (!Cursor.IsLocked) InputFeed.MovePointer(ToPixels(happened.button.x, happened.button.y));
                var button = ToKey(happened.button.Button);
                if (happened.button.down) InputFeed.Press(button);
                else InputFeed.Release(button);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // SDL turns the signs round when the direction is flipped; -1 turns them back.
                var flipped = happened.wheel.direction == SDL_MouseWheelDirection.SDL_MOUSEWHEEL_FLIPPED;
                InputFeed.TurnWheel(new Vector2(happened.wheel.x, happened.wheel.y) * (flipped ? -1 : 1));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION or SDL_EventType.SDL_EVENT_FINGER_UP
                or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                if (IsOnScreen(happened.tfinger)) PassFinger(happened.tfinger);
                break;
        }
    }

    // Some systems list the fingers on a touchpad too. These have no window.
    private static bool IsOnScreen(in SDL_TouchFingerEvent happened) =>
        happened.windowID != 0 && happened.touchID != SDL_MOUSE_TOUCHID && happened.touchID != SDL_PEN_TOUCHID;

    private static void PassFinger(in SDL_TouchFingerEvent happened)
    {
        var finger = (long)happened.fingerID;
        // SDL gives fractions of the window, so density plays no part: (0.25, 0.25) in 1920 x 1080
        // becomes (480, 810).
        var place = new Vector2(happened.x, 1 - happened.y) * Window.Size;
        if (happened.type == SDL_EventType.SDL_EVENT_FINGER_DOWN) InputFeed.Touch(finger, place);
        else if (happened.type == SDL_EventType.SDL_EVENT_FINGER_MOTION) InputFeed.MoveTouch(finger, place);
        else InputFeed.EndTouch(finger, isCancelled: happened.type == SDL_EventType.SDL_EVENT_FINGER_CANCELED);
    }

    /// <summary>
    /// Typing gets the printed key, repeats included; Press and Release get the key found from the
    /// scancode, once for each stroke.
    /// </summary>
    private static void PassKey(in SDL_KeyboardEvent happened)
    {
        var key = KeyMap.Find(happened.scancode);
        if (happened.down)
        {
            var typed = KeyMap.FindPrinted(happened.key, key);
            InputFeed.Type(new Typed(TypedKind.Key, typed, KeyMap.Modifiers(happened.mod), "", happened.repeat));
        }

        if (key == Key.None || happened.repeat) return;
        if (happened.down) InputFeed.Press(key);
        else InputFeed.Release(key);
    }

    /// <summary>
    /// X2 and any button beyond it share Mouse4.
    /// </summary>
    private static Key ToKey(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => Key.Mouse0,
        SDLButton.SDL_BUTTON_RIGHT => Key.Mouse1,
        SDLButton.SDL_BUTTON_MIDDLE => Key.Mouse2,
        SDLButton.SDL_BUTTON_X1 => Key.Mouse3,
        _ => Key.Mouse4,
    };

    /// <summary>
    /// With density 2 and height 1440, (100, 50) becomes (200, 1340).
    /// </summary>
    private static Vector2 ToPixels(float x, float y)
    {
        var density = Window.PixelDensity;
        return new Vector2(x * density, Window.Height - y * density);
    }
}
