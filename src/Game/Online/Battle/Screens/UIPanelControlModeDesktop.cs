/*
 * Builds the desktop layout: two skill buttons with key caps and a plate that lists the keys.
 * Compose makes them and lets each fade on its own when a fighter stands under it. Afterwards the
 * plate is shown or hidden with the layout's buttons, and a timer started by the local player's
 * spawn hides it after a minute.
 */
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>The controls for keys, mouse and gamepad: the two skills, and a plate that names the keys.</summary>
public class UIPanelControlModeDesktop : ControlPanel, IBattleScreen
{
    public Widget panelTutorialSkill = null!;

    private const float Margin = BattleScreens.Margin;
    private const float KeyHelpSeconds = 60;

    public void Compose(Widget sheet)
    {
        var edges = sheet.AddEdges();
        initialButtonsAlpha = 1;
        // The key names are plain text, and those of the two skills are repeated in the AddKey
        // calls below, so a changed binding has to be written in both places.
        panelTutorialSkill = KeyHelp.AddTo(edges,
            ("Move", ["W A S D"], "LS"),
            ("Aim", ["Mouse"], "RS"),
            ("Attack", ["Click"], "RB"),
            ("Dash", ["Space"], "A"),
            ("First skill", ["Q"], "X"),
            ("Second skill", ["E"], "Y")).At(Spot.BottomLeft, Margin, Margin);
        panelTutorialSkill.Object.Add<SeeThroughPanel>();

        mobileButtonControl = edges.AddWidget<Widget>("Buttons").Fill();
        // The two offsets differ by 132, which leaves 20 units between buttons of 112.
        touchButtonFirstSkill = AddButton<UIFirstSkillButton>("First skill button", Icons.Spark, 112, Margin + 16 + 132, Margin + 22);
        touchButtonSecondSkill = AddButton<UISecondSkillButton>("Second skill button", Icons.Star, 112, Margin + 16, Margin + 22);
        AddKey(touchButtonFirstSkill, "Q", "X");
        AddKey(touchButtonSecondSkill, "E", "Y");
        touchButtonFirstSkill.Object.Add<SeeThroughPanel>();
        touchButtonSecondSkill.Object.Add<SeeThroughPanel>();
    }

    // By then they are known, and the pause menu keeps them.
    protected override void OnCreate()
    {
        base.OnCreate();
        EventBus.Listen<PlayerSpawnedEvent>(this, spawned =>
        {
            // Counting from the local player's spawn keeps the wait before the match out of the 60
            // seconds.
            if (spawned.isLocalPlayer) Delay(KeyHelpSeconds, () => panelTutorialSkill.Object.SetActive(false));
        });
    }

    public override void SetButtonControlState(bool state, CustomInputManager input, MovementControl movementControl)
    {
        base.SetButtonControlState(state, input, movementControl);
        // The base class knows nothing of the plate, so it is switched here together with the
        // buttons.
        panelTutorialSkill.Object.SetActive(state);
    }

    private static void AddKey(Widget button, string key, string gamepadKey) =>
        button.AddKeyCap(key).At(Spot.Bottom, 0, -18).GamepadText = gamepadKey;
}
