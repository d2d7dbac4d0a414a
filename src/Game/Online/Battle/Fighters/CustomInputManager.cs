/*
 * Turns devices or touch controls into the movement and the button states of one fighter. The
 * first frame chooses between touch and desktop, names the axes and starts listening to the match.
 * On the desktop OnFrame polls the axes and each button in ButtonList; on touch it returns early,
 * and the bound stick and buttons call in instead. Both ways end in the same SetMovement and
 * button handlers, so what reads the states need not know the source. Match events switch
 * DetectsInput off and on.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Combat.Addons;

/// <summary>
/// The input of a battle: keys, mouse and gamepad or the touch controls, with two skill buttons and three for the offers.
/// </summary>
public class CustomInputManager : FighterInput
{
    private string _horizontalAxis = "";
    private string _verticalAxis = "";
    /// <summary>
    /// True only while a pause is what stopped the input, so that the unpause gives back just what
    /// the pause took.
    /// </summary>
    private bool _isStoppedByPause;

    /// <summary>
    /// The skill and learn buttons are null until InitializeButtons has run.
    /// </summary>
    public InputButton FirstSkillButton { get; private set; } = null!;
    public InputButton SecondSkillButton { get; private set; } = null!;
    public InputButton LearnSkill1Button { get; private set; } = null!;
    public InputButton LearnSkill2Button { get; private set; } = null!;
    public InputButton LearnSkill3Button { get; private set; } = null!;

    protected override void OnFirstFrame()
    {
        ControlsModeDetection();
        InitializeAxis();
        EventBus.Listen<MatchEvent>(this, OnMatchEvent);
    }

    protected override void OnFrame()
    {
        // Polling on touch would overwrite the stick's movement with the idle axes in each frame.
        if (IsMobile || !DetectsInput) return;

        SecondaryMovement = new Vector2(Axes.GetRaw(_horizontalAxis), Axes.GetRaw(_verticalAxis));
        SetMovement(SecondaryMovement);
        // Asked once, so that all buttons of a frame get the same answer.
        var isOverInterface = Pointer.IsOverInterface;
        foreach (var button in ButtonList) button.Read(isOverInterface);
    }

    public void ControlsModeDetection()
    {
        var screens = CustomGUIManager.Instance;
        // Without the battle screens IsMobile keeps its value and no controls are shown.
        if (screens == null) return;

        // A forced mode wins over the detection: Mobile holds on any device, and Desktop holds
        // even where touch is detected.
        IsMobile = ForcedMode == InputMode.Mobile || DetectsMobile && ForcedMode != InputMode.Desktop;
        // The chosen movement control counts only on touch; the desktop panel is handed Joystick
        // whatever the setting.
        screens.SetMobileControlsActive(IsMobile, this, IsMobile ? MovementControl : MovementControl.Joystick);
    }

    public void BindJoystick(TouchStick touchJoystick)
    {
        // Removing first keeps a second binding of the same stick from setting the movement twice
        // per change.
        UnbindJoystick(touchJoystick);
        touchJoystick.Changed.Add(SetMovement);
    }

    public void UnbindJoystick(TouchStick touchJoystick) => touchJoystick.Changed.Remove(SetMovement);

    public void BindTouchButton(TouchButton touchButton, Action onButtonDown, Action onButtonPressed, Action onButtonUp)
    {
        // As with the stick, a repeated binding would otherwise run each handler twice per touch.
        UnbindTouchButton(touchButton, onButtonDown, onButtonPressed, onButtonUp);
        touchButton.FirstPressed.Add(this, onButtonDown);
        touchButton.Pressed.Add(this, onButtonPressed);
        touchButton.Released.Add(this, onButtonUp);
    }

    /// <summary>
    /// Has to get the same three handlers as the binding, since each is removed by itself.
    /// </summary>
    public void UnbindTouchButton(TouchButton touchButton, Action onButtonDown, Action onButtonPressed, Action onButtonUp)
    {
        touchButton.FirstPressed.Remove(onButtonDown);
        touchButton.Pressed.Remove(onButtonPressed);
        touchButton.Released.Remove(onButtonUp);
    }

    /// <summary>
    /// These handlers are shared: InitializeButtons gives them to the polled buttons, and they have
    /// the shape that BindTouchButton expects. Down and Up set the state outright, whereas Pressed
    /// leaves it to Hold.
    /// </summary>
    public void FirstSkillButtonDown() => FirstSkillButton.State.Change(ButtonState.Down);
    public void FirstSkillButtonPressed() => FirstSkillButton.Hold();
    public void FirstSkillButtonUp() => FirstSkillButton.State.Change(ButtonState.Up);

    public void SecondSkillButtonDown() => SecondSkillButton.State.Change(ButtonState.Down);
    public void SecondSkillButtonPressed() => SecondSkillButton.Hold();
    public void SecondSkillButtonUp() => SecondSkillButton.State.Change(ButtonState.Up);

    public void LearnSkill1ButtonDown() => LearnSkill1Button.State.Change(ButtonState.Down);
    public void LearnSkill1ButtonPressed() => LearnSkill1Button.Hold();
    public void LearnSkill1ButtonUp() => LearnSkill1Button.State.Change(ButtonState.Up);

    public void LearnSkill2ButtonDown() => LearnSkill2Button.State.Change(ButtonState.Down);
    public void LearnSkill2ButtonPressed() => LearnSkill2Button.Hold();
    public void LearnSkill2ButtonUp() => LearnSkill2Button.State.Change(ButtonState.Up);

    public void LearnSkill3ButtonDown() => LearnSkill3Button.State.Change(ButtonState.Down);
    public void LearnSkill3ButtonPressed() => LearnSkill3Button.Hold();
    public void LearnSkill3ButtonUp() => LearnSkill3Button.State.Change(ButtonState.Up);

    protected override void InitializeButtons()
    {
        // Starts from an empty list, so that running this again does not leave old buttons to be
        // polled beside the new ones.
        ButtonList = [];
        DashButton = AddButton("Dash", GamepadButton.South, DashButtonDown, DashButtonPressed, DashButtonUp);
        // With null the button has no counterpart on the gamepad.
        RunButton = AddButton("Fire3", null, RunButtonDown, RunButtonPressed, RunButtonUp);
        ShootButton = AddButton("Fire1", GamepadButton.RightShoulder, ShootButtonDown, ShootButtonPressed, ShootButtonUp);
        ReloadButton = AddButton("Fire2", null, ReloadButtonDown, ReloadButtonPressed, ReloadButtonUp);
        PauseButton = AddButton("Cancel", GamepadButton.Start, PauseButtonDown, PauseButtonPressed, PauseButtonUp);
        FirstSkillButton = AddButton("First Skill", GamepadButton.West, FirstSkillButtonDown, FirstSkillButtonPressed, FirstSkillButtonUp);
        SecondSkillButton =
            AddButton("Second Skill", GamepadButton.North, SecondSkillButtonDown, SecondSkillButtonPressed, SecondSkillButtonUp);
        LearnSkill1Button =
            AddButton("Learn Skill 1", GamepadButton.Left, LearnSkill1ButtonDown, LearnSkill1ButtonPressed, LearnSkill1ButtonUp);
        LearnSkill2Button =
            AddButton("Learn Skill 2", GamepadButton.Up, LearnSkill2ButtonDown, LearnSkill2ButtonPressed, LearnSkill2ButtonUp);
        LearnSkill3Button =
            AddButton("Learn Skill 3", GamepadButton.Right, LearnSkill3ButtonDown, LearnSkill3ButtonPressed, LearnSkill3ButtonUp);
    }

    /// <summary>
    /// Adding to ButtonList is what gets a button polled; one made without this method would not be
    /// read by OnFrame.
    /// </summary>
    private CustomInputButton AddButton(string name, GamepadButton? onGamepad, Action down, Action pressed, Action up)
    {
        var button = new CustomInputButton(PlayerID, name, down, pressed, up) { OnGamepad = onGamepad };
        ButtonList.Add(button);
        return button;
    }

    /// <summary>
    /// A subclass can name other axes here. It runs in the first frame, and OnFrame reads whatever
    /// names are set.
    /// </summary>
    protected virtual void InitializeAxis()
    {
        _horizontalAxis = "Horizontal";
        _verticalAxis = "Vertical";
    }

    // An input that the network drives never read the devices, and must not begin to after a pause.
    private void OnMatchEvent(MatchEvent happened)
    {
        // A second pause finds DetectsInput off and changes nothing, so the flag lasts until the
        // unpause.
        if (happened.Type == MatchEventType.Pause && DetectsInput)
        {
            _isStoppedByPause = true;
            DetectsInput = false;
            // OnFrame stops reading the buttons from here on, so one held at this moment would not
            // be let go by polling.
            Release();
        }
        else if (happened.Type == MatchEventType.Unpause && _isStoppedByPause)
        {
            _isStoppedByPause = false;
            DetectsInput = true;
        }
        else if (happened.Type == MatchEventType.LevelComplete && DetectsInput)
        {
            // Nobody runs out of their own victory.
            DetectsInput = false;
            // The pause flag is not set in this case, so a later unpause does not bring the input
            // back.
            Release();
        }
    }
}

/// <summary>A button that goes by its bare name, whichever player it belongs to.</summary>
public class CustomInputButton : InputButton
{
    /// <summary>
    /// The base constructor runs first with the player id, and its Id is then replaced: "Dash"
    /// stays "Dash" for each player.
    /// </summary>
    public CustomInputButton(string playerId, string name, Action down, Action pressed, Action up)
        : base(playerId, name, down, pressed, up) => Id = name;
}
