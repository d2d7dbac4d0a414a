using System.Numerics;

namespace Quorrin.Engine.Interface;

public enum PointerAct { Enter, Exit, Down, Up, Click, DragBegin, Drag, DragEnd, Wheel }

public enum PointerButton { Left, Right, Middle }

/// <summary>Something that the mouse or a finger did to a widget.</summary>
public sealed class PointerEvent(PointerAct act = default)
{
    public PointerAct Act { get; internal set; } = act;
    public PointerButton Button { get; internal set; }

    /// <summary>
    /// How many presses have followed one another quickly on one widget, or at one place of the world. A drag is none of them.
    /// </summary>
    public int ClickCount { get; internal set; }

    /// <summary>It is the second half of a double click; a third quick press begins another one.</summary>
    public bool IsSecondHalf => ClickCount % 2 == 0;

    /// <summary>In pixels from the bottom left of the screen.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>How far it moved since the last frame, in pixels.</summary>
    public Vector2 Moved { get; internal set; }

    /// <summary>Notches of the wheel; up is positive.</summary>
    public float Wheel { get; internal set; }

    /// <summary>The topmost widget under the pointer; who hears the event may be further up.</summary>
    public Widget? Target { get; internal set; }

    /// <summary>A finger, or a pen, on the screen.</summary>
    public bool IsTouch { get; internal set; }
}

/// <summary>
/// A component that hears what the pointer does to its widget. An act that it does not handle goes on to the widget around, so the wheel
/// over a slot still scrolls the list.
/// </summary>
public interface IPointerListener
{
    bool Handles(PointerAct act);
    void OnPointer(PointerEvent happened);
}
