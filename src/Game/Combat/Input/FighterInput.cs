/*
 * Holds the stick and button states of one player between whoever writes them and the abilities
 * that read them. A fighter finds its input through Of by player id, and its abilities poll it in
 * their frame. The late frame then moves each button on, so a press has to be written before the
 * abilities run, or it turns from down to pressed unseen.
 */
using System.Numerics;
using Quorrin.Engine;

namespace Combat;

/// <summary>The movement and the buttons of one player. Devices, touch controls or the network fill it; abilities read it.</summary>
[HookOrder(-100)]
public abstract class FighterInput : Script
{
    public const string DefaultPlayerID = "Player1";

    public string PlayerID = DefaultPlayerID;

    /// <summary>Whether it reads keyboard, mouse and gamepad itself.</summary>
    public bool DetectsInput = true;

    public bool DetectsMobile = true;
    public InputMode ForcedMode;
    public MovementControl MovementControl;
    public bool IsMobile;

    /// <summary>
    /// Holds inputs from creation to destruction, so a disabled one is still found. Of takes the
    /// first match, so with two inputs of the same id the older one wins.
    /// </summary>
    private static readonly List<FighterInput> s_all = Statics.List<FighterInput>();

    public Vector2 PrimaryMovement { get; private set; }
    public Vector2 SecondaryMovement { get; protected set; }

    /// <summary>The last primary movement that was not zero.</summary>
    public Vector2 LastMovement { get; private set; }

    /// <summary>
    /// A button missing from this list is neither advanced nor released, and would stay down after
    /// a press.
    /// </summary>
    public List<InputButton> ButtonList { get; protected set; } = [];
    public InputButton DashButton { get; protected set; } = null!;
    public InputButton RunButton { get; protected set; } = null!;
    public InputButton ShootButton { get; protected set; } = null!;
    public InputButton ReloadButton { get; protected set; } = null!;
    public InputButton PauseButton { get; protected set; } = null!;

    /// <summary>Null when this machine has no input of that player.</summary>
    public static FighterInput? Of(string playerId) => s_all.Find(input => input.PlayerID == playerId);

    protected override void OnCreate()
    {
        s_all.Add(this);
        // The buttons are null until this has run, and the methods below use them unchecked, so a
        // subclass must assign all five here.
        InitializeButtons();
    }

    protected override void OnLateFrame()
    {
        foreach (var button in ButtonList) button.Advance();
    }

    protected override void OnDestroy() => s_all.Remove(this);

    public void SetMovement(Vector2 movement)
    {
        PrimaryMovement = movement;
        if (movement != Vector2.Zero) LastMovement = movement;
    }

    /// <summary>Releases all buttons and the stick.</summary>
    public void Release()
    {
        SetMovement(Vector2.Zero);
        // Goes straight to off, so abilities see no frame in which the button is up.
        foreach (var button in ButtonList) button.State.Change(ButtonState.Off);
    }

    /// <summary>
    /// Raises no second notice if the button is already down, but a pressed button goes down anew.
    /// </summary>
    public void DashButtonDown() => DashButton.State.Change(ButtonState.Down);
    /// <summary>
    /// Has no effect in the frame of the press, which keeps IsDown true for the abilities.
    /// </summary>
    public void DashButtonPressed() => DashButton.Hold();
    public void DashButtonUp() => DashButton.State.Change(ButtonState.Up);

    public void RunButtonDown() => RunButton.State.Change(ButtonState.Down);
    public void RunButtonPressed() => RunButton.Hold();
    public void RunButtonUp() => RunButton.State.Change(ButtonState.Up);

    public void ShootButtonDown() => ShootButton.State.Change(ButtonState.Down);
    public void ShootButtonPressed() => ShootButton.Hold();
    public void ShootButtonUp() => ShootButton.State.Change(ButtonState.Up);

    public void ReloadButtonDown() => ReloadButton.State.Change(ButtonState.Down);
    public void ReloadButtonPressed() => ReloadButton.Hold();
    public void ReloadButtonUp() => ReloadButton.State.Change(ButtonState.Up);

    public void PauseButtonDown() => PauseButton.State.Change(ButtonState.Down);
    public void PauseButtonPressed() => PauseButton.Hold();
    /// <summary>
    /// Up is set from whatever state the button is in, and lasts until the next late frame turns it
    /// off.
    /// </summary>
    public void PauseButtonUp() => PauseButton.State.Change(ButtonState.Up);

    /// <summary>Makes the five buttons and the list.</summary>
    protected abstract void InitializeButtons();
}

public enum InputMode { None = 0, Mobile = 1, Desktop = 2 }

public enum MovementControl { Joystick = 0, Arrows = 1 }
