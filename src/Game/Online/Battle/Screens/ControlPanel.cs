/*
 * Ties the battle's touch buttons to the input manager and to the local player's level. A subclass
 * has to supply the widget group and both skill buttons before the first frame, as the hooks use
 * them without a null check. A payload then shows or hides the first child and binds or unbinds
 * the buttons, while level events decide separately which skill button is visible.
 */
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>What the touch and the desktop controls share: two skill buttons that come with their levels.</summary>
public abstract class ControlPanel : ScreenController<UIPanelControlMode.PayloadData>
{
    public Widget mobileButtonControl = null!;
    public TouchButton touchButtonFirstSkill = null!;
    public TouchButton touchButtonSecondSkill = null!;

    /// <summary>Of the buttons while they are shown.</summary>
    public float initialButtonsAlpha = 0.5f;

    /// <summary>
    /// Level events that come before the local player's spawn match nobody and are dropped.
    /// </summary>
    private SceneObject? _localPlayer;

    protected override void OnCreate()
    {
        EventBus.Listen<CharacterLevelEvent>(this, OnLevel);
        EventBus.Listen<PlayerSpawnedEvent>(this, spawned =>
        {
            if (spawned.isLocalPlayer) _localPlayer = spawned.newlySpawnedPlayer;
        });
    }

    // Not sooner: what is switched off before its creation hook gets no events.
    protected override void OnFirstFrame()
    {
        touchButtonFirstSkill.Object.SetActive(false);
        touchButtonSecondSkill.Object.SetActive(false);
        // A payload that came earlier has already set this child, so its choice is kept.
        if (Payload == null) Object.GetChild(0).SetActive(false);
    }

    protected override void OnPayload(UIPanelControlMode.PayloadData payload)
    {
        Object.GetChild(0).SetActive(payload.isActive);
        SetButtonControlState(payload.isActive, payload.inputManager, payload.movementControl);
    }

    /// <summary>
    /// Showing and binding change together, and unbinding names the same button and handlers as
    /// binding did. The base leaves movementControl to overrides.
    /// </summary>
    public virtual void SetButtonControlState(bool state, CustomInputManager input, MovementControl movementControl)
    {
        SetShown(mobileButtonControl, state, initialButtonsAlpha);
        Bind(state, input, touchButtonFirstSkill, input.FirstSkillButtonDown, input.FirstSkillButtonPressed, input.FirstSkillButtonUp);
        Bind(state, input, touchButtonSecondSkill, input.SecondSkillButtonDown, input.SecondSkillButtonPressed, input.SecondSkillButtonUp);
    }

    protected static void SetShown(Widget group, bool isShown, float alpha)
    {
        group.Object.SetActive(isShown);
        group.Alpha = isShown ? alpha : 0;
    }

    protected static void Bind(bool state, CustomInputManager input, TouchButton button, Action down, Action pressed, Action up)
    {
        if (state) input.BindTouchButton(button, down, pressed, up);
        else input.UnbindTouchButton(button, down, pressed, up);
    }

    /// <summary>
    /// Needs mobileButtonControl to be set. The cooldown script goes on the button's own object,
    /// because its creation hook looks for the TouchButton there.
    /// </summary>
    protected TouchButton AddButton<T>(string name, Icon icon, float size, float right, float bottom) where T : CooldownButton, new()
    {
        var button = mobileButtonControl.AddWidget<TouchButton>(name).Sized(size, size).At(Spot.BottomRight, right, bottom);
        button.Icon = icon;
        button.Object.Add<T>();
        return button;
    }

    private void OnLevel(CharacterLevelEvent level)
    {
        if (level.Owner != _localPlayer) return;

        // Compared anew at each level event: with an unlock level of 3, the button is off at 2 and
        // on from 3.
        var skills = level.Owner.Get<CharacterUseWeaponSkill>()!;
        touchButtonFirstSkill.Object.SetActive(level.CurrentLevel >= skills.GetLevelUnlockSkill(1));
        touchButtonSecondSkill.Object.SetActive(level.CurrentLevel >= skills.GetLevelUnlockSkill(2));
    }
}
