/*
 * Builds the touch controls and connects them to the input manager. Compose makes the sticks,
 * buttons and potion counters; OnPayload then hands the active state and the chosen movement
 * control to both sticks, of which at most one is shown and bound. SetButtonControlState adds
 * attack and dash to what the base class does for the buttons. The counters stand apart from this
 * and follow the potion events.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>The controls for fingers: a joystick or an arrow pad, four buttons in an arc, and the potion counters.</summary>
public class UIPanelControlMode : ControlPanel, IBattleScreen
{
    private const float StickMargin = 96;

    public TouchStick mobileJoystickControl = null!;
    public TouchStick mobileArrowControl = null!;
    public TouchButton touchButtonFire1 = null!;
    public TouchButton touchButtonDashSkill = null!;
    public Label txtHealth = null!;
    public Label txtShield = null!;

    /// <summary>Of the joystick and the arrow pad while they are shown.</summary>
    public float initialJoystickAlpha = 0.5f;

    public void Compose(Widget sheet)
    {
        var edges = sheet.AddEdges();
        AddSticks(edges);

        mobileButtonControl = edges.AddWidget<Widget>("Buttons").Fill();
        touchButtonFire1 = AddButton<UIButtonFire>("Attack button", Icons.Sword, 128, 72, 72);
        touchButtonDashSkill = AddButton<UIDashSkillButton>("Dash button", Icons.Dash, 88, 250, 48);
        touchButtonFirstSkill = AddButton<UIFirstSkillButton>("First skill button", Icons.Spark, 112, 210, 172);
        touchButtonSecondSkill = AddButton<UISecondSkillButton>("Second skill button", Icons.Star, 112, 72, 240);

        var potions = edges.AddRow(12).At(Spot.BottomRight, 64, 390);
        txtHealth = AddCounter(potions, Palette.Health);
        txtShield = AddCounter(potions, Palette.Shield);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        EventBus.Listen<ChangedPotionCountEvent>(this, OnPotionCount);
    }

    protected override void OnPayload(PayloadData payload)
    {
        base.OnPayload(payload);
        // Both sticks are set at each payload, so that a new choice also releases the old stick:
        // with Arrows the joystick gets false and the arrow pad true. An inactive layout releases
        // both.
        SetJoystickControlState(payload.isActive, payload.inputManager, payload.movementControl);
        SetArrowControlState(payload.isActive, payload.inputManager, payload.movementControl);
    }

    public void SetJoystickControlState(bool state, CustomInputManager inputManager, MovementControl movementControl) =>
        SetStickState(mobileJoystickControl, state && movementControl == MovementControl.Joystick, inputManager);

    public void SetArrowControlState(bool state, CustomInputManager inputManager, MovementControl movementControl) =>
        SetStickState(mobileArrowControl, state && movementControl == MovementControl.Arrows, inputManager);

    public override void SetButtonControlState(bool state, CustomInputManager input, MovementControl movementControl)
    {
        base.SetButtonControlState(state, input, movementControl);
        // Attack and dash have touch buttons in this layout only, so they are bound here and not
        // in the base class.
        Bind(state, input, touchButtonFire1, input.ShootButtonDown, input.ShootButtonPressed, input.ShootButtonUp);
        Bind(state, input, touchButtonDashSkill, input.DashButtonDown, input.DashButtonPressed, input.DashButtonUp);
    }

    private void SetStickState(TouchStick stick, bool state, CustomInputManager input)
    {
        SetShown(stick, state, initialJoystickAlpha);
        // The stick is named when unbinding, because on a change from Arrows to Joystick the new
        // one is bound before the old one is let go.
        if (state) input.BindJoystick(stick);
        else input.UnbindJoystick(stick);
    }

    private void AddSticks(Widget edges)
    {
        // The left thumb may land anywhere in its half of the screen.
        mobileJoystickControl = edges.AddWidget<TouchStick>("Joystick").Fill();
        // Fill stretches the stick over the whole sheet; this draws its right edge back to the
        // middle.
        mobileJoystickControl.MaxAnchor = new Vector2(0.5f, 1);
        // One number serves both axes. Margin plus radius puts the resting centre where the arrow
        // pad has its own, as that pad's edge lies 96 from the corner.
        mobileJoystickControl.RestPlace = new Vector2(StickMargin + TouchStick.Radius);

        mobileArrowControl = edges.AddWidget<TouchStick>("Arrow pad").At(Spot.BottomLeft, StickMargin, StickMargin);
        mobileArrowControl.IsArrowPad = true;
    }

    // Hidden until the fighter has a store to count.
    private static Label AddCounter(Widget row, Color color)
    {
        var pill = row.AddPill("", Icons.Potion);
        pill.GetBelow<Symbol>()!.Color = color;
        var text = pill.GetBelow<Label>()!;
        // The pill is hidden last, because the two searches above look among active objects only.
        pill.Object.SetActive(false);
        return text;
    }

    private void OnPotionCount(ChangedPotionCountEvent changed)
    {
        // Any type other than HEALTH is written to the shield counter.
        var text = changed.Type == POTION_TYPE.HEALTH ? txtHealth : txtShield;
        text.Text = $"{changed.Count}/{changed.Max}";
        // Relies on the label being a direct child of the pill that AddCounter hid. The first
        // event reveals the counter, and a later count of 0 leaves it on show.
        text.Object.Parent!.SetActive(true);
    }

    /// <summary>Only the active layout binds its buttons to the input.</summary>
    public sealed record PayloadData(CustomInputManager inputManager, bool isActive, MovementControl movementControl);
}
