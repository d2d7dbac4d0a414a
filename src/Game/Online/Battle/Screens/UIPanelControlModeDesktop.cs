using Combat;
using Combat.Addons;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>The controls for keys, mouse and gamepad: the two skills, and a plate that names the keys.</summary>
public class UIPanelControlModeDesktop : ControlPanel, IBattleScreen
{
    public Widget panelTutorialSkill = null!;

    private const float Margin = BattleScreens.Margin;

    public void Compose(Widget sheet)
    {
        var edges = sheet.AddEdges();
        initialButtonsAlpha = 1;
        panelTutorialSkill = KeyHelp.AddTo(edges,
            ("Move", ["W A S D"], "LS"),
            ("Attack", ["Click", "Ctrl"], "RB"),
            ("Dash", ["Space", "Shift"], "A"),
            ("Skills", ["Q", "E"], "X Y"),
            ("Learn a skill", ["1", "2", "3"], "← ↑ →"),
            ("Pause", ["Esc"], "Start")).At(Spot.BottomLeft, Margin, Margin);

        mobileButtonControl = edges.AddWidget<Widget>("Buttons").Fill();
        touchButtonFirstSkill = AddButton<UIFirstSkillButton>("First skill button", Icons.Spark, 112, Margin + 16 + 132, Margin + 22);
        touchButtonSecondSkill = AddButton<UISecondSkillButton>("Second skill button", Icons.Star, 112, Margin + 16, Margin + 22);
        AddKey(touchButtonFirstSkill, "Q", "X");
        AddKey(touchButtonSecondSkill, "E", "Y");
    }

    public override void SetButtonControlState(bool state, CustomInputManager input, MovementControl movementControl)
    {
        base.SetButtonControlState(state, input, movementControl);
        panelTutorialSkill.Object.SetActive(state);
    }

    private static void AddKey(Widget button, string key, string gamepadKey) =>
        button.AddKeyCap(key).At(Spot.Bottom, 0, -18).GamepadText = gamepadKey;
}
