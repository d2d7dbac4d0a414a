using Quorrin.Engine;

namespace Combat;

/// <summary>A button as the abilities see it: down and up for one frame each, pressed in between.</summary>
public class InputButton
{
    private readonly Action _down;
    private readonly Action _pressed;
    private readonly Action _up;

    public InputButton(string playerId, string name, Action down, Action pressed, Action up)
    {
        Id = $"{playerId}_{name}";
        _down = down;
        _pressed = pressed;
        _up = up;
    }

    /// <summary>The name under which <see cref="Buttons"/> knows its keys.</summary>
    public string Id { get; protected init; }

    public GamepadButton? OnGamepad { get; init; }

    public StateMachine<ButtonState> State { get; } = new();

    public bool IsDown => State.Current == ButtonState.Down;
    public bool IsHeld => State.Current is ButtonState.Down or ButtonState.Pressed;

    /// <summary>
    /// Looks at the devices. Only the mouse rests over the interface, and its release counts there too, or the button would stick.
    /// </summary>
    public void Read(bool isOverInterface)
    {
        var pad = OnGamepad.GetValueOrDefault();
        var isPressed = isOverInterface ? Buttons.IsPressedOnKeyboard(Id) : Buttons.IsPressed(Id);
        if (isPressed || OnGamepad != null && Gamepad.IsPressed(pad)) _down();
        else if (!IsHeld) return;
        else if (Buttons.IsHeld(Id) || OnGamepad != null && Gamepad.IsHeld(pad)) _pressed();
        else _up();
    }

    /// <summary>At the end of a frame.</summary>
    public void Advance()
    {
        if (State.Current == ButtonState.Down) State.Change(ButtonState.Pressed);
        else if (State.Current == ButtonState.Up) State.Change(ButtonState.Off);
    }

    /// <summary>Leaves a button that went down in this frame as it is: the abilities have yet to see that.</summary>
    public void Hold()
    {
        if (!IsDown) State.Change(ButtonState.Pressed);
    }
}

public enum ButtonState { Off = 0, Down = 1, Pressed = 2, Up = 3 }
