using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine;

public enum CursorShape { Arrow, Hand, Text, Move, Wait }

/// <summary>The mouse cursor.</summary>
public static unsafe class Cursor
{
    private static readonly Dictionary<CursorShape, nint> s_made = [];

    /// <summary>Hidden and held in the window; <see cref="Input.PointerMove"/> goes on. Windows that open free it.</summary>
    public static bool IsLocked
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (Window.IsOpen) SDL_SetWindowRelativeMouseMode(Window.Handle, value);
        }
    }

    public static bool IsVisible
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!Window.IsOpen) return;
            if (value) SDL_ShowCursor();
            else SDL_HideCursor();
        }
    } = true;

    public static CursorShape Shape
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (Window.IsOpen) SDL_SetCursor((SDL_Cursor*)Make(value));
        }
    }

    internal static void Reset()
    {
        IsLocked = false;
        IsVisible = true;
        Shape = CursorShape.Arrow;
    }

    private static nint Make(CursorShape shape)
    {
        if (s_made.TryGetValue(shape, out var made)) return made;

        return s_made[shape] = (nint)SDL_CreateSystemCursor(shape switch
        {
            CursorShape.Hand => SDL_SystemCursor.SDL_SYSTEM_CURSOR_POINTER,
            CursorShape.Text => SDL_SystemCursor.SDL_SYSTEM_CURSOR_TEXT,
            CursorShape.Move => SDL_SystemCursor.SDL_SYSTEM_CURSOR_MOVE,
            CursorShape.Wait => SDL_SystemCursor.SDL_SYSTEM_CURSOR_WAIT,
            _ => SDL_SystemCursor.SDL_SYSTEM_CURSOR_DEFAULT,
        });
    }
}
