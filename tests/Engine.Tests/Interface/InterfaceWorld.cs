/*
 * Feeds made-up input into InputFeed and runs a frame after it, so the interface has already
 * reacted when a helper returns. Tests act in steps: place the pointer, press, release, then look
 * at the result.
 */
using System.Numerics;
using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests.Interface;

/// <summary>A screen without a window, with a mouse and a keyboard. Places count from the top left, as they do on the screen.</summary>
public class InterfaceWorld : TestWorld
{
    public Canvas Canvas { get; }

    public InterfaceWorld()
    {
        // At the reference size one canvas unit is one window pixel, so tests can use layout
        // numbers as pointer places.
        Window.Size = Canvas.ReferenceSize;
        Canvas = Add<Canvas>();
    }

    public void MoveTo(float x, float y)
    {
        // InputFeed counts y from the bottom: in a window 1080 high, 30 becomes 1050.
        InputFeed.MovePointer(new Vector2(x, Window.Height - y));
        Frame();
    }

    public void Press(Key button = Key.Mouse0)
    {
        InputFeed.Press(button);
        Frame();
    }

    public void Release(Key button = Key.Mouse0)
    {
        InputFeed.Release(button);
        Frame();
    }

    public void Click(float x, float y)
    {
        MoveTo(x, y);
        Press();
        Release();
    }

    public void Turn(float notches)
    {
        InputFeed.TurnWheel(new Vector2(0, notches));
        Frame();
    }

    public void Type(string text)
    {
        InputFeed.Type(text);
        Frame();
    }

    public void Type(Key key, KeyModifiers modifiers = KeyModifiers.None)
    {
        InputFeed.Type(new Typed(TypedKind.Key, key, modifiers));
        Frame();
    }
}
