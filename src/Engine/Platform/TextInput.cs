using Quorrin.Maths;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>Tells the system when a text field has the keys, so that input methods and screen keyboards open beside it.</summary>
public static unsafe class TextInput
{
    static TextInput() => Statics.OnReset(Stop);

    public static bool IsActive { get; private set; }

    /// <param name="field">In pixels from the top left, as the interface counts; suggestions open beside it.</param>
    /// <param name="caret">Pixels from the field's left side.</param>
    public static void Start(Rect field, float caret = 0)
    {
        Place(field, caret);
        if (IsActive) return;

        IsActive = true;
        if (Window.IsOpen) SDL_StartTextInput(Window.Handle);
    }

    /// <summary>The field or its caret moved.</summary>
    public static void Place(Rect field, float caret)
    {
        if (!Window.IsOpen) return;

        var density = Window.PixelDensity;
        var area = new SDL_Rect
        {
            x = (int)(field.X / density),
            y = (int)(field.Y / density),
            w = (int)(field.Width / density),
            h = (int)(field.Height / density),
        };
        SDL_SetTextInputArea(Window.Handle, &area, (int)(caret / density));
    }

    /// <summary>Ends a composition as well.</summary>
    public static void Stop()
    {
        if (!IsActive) return;

        IsActive = false;
        if (Window.IsOpen) SDL_StopTextInput(Window.Handle);
    }
}
