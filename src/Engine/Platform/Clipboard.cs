using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>Text that goes from program to program. Without a window it stays in this one.</summary>
public static class Clipboard
{
    private static string s_own = "";

    public static string Text
    {
        get => Window.IsOpen ? SDL_GetClipboardText() ?? "" : s_own;
        set
        {
            s_own = value;
            if (Window.IsOpen && !SDL_SetClipboardText(value)) Log.Warning($"The clipboard takes no text: {SDL_GetError()}");
        }
    }
}
