using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The menu when the player has fainted.</summary>
public class GameOverPanel : SavedGameMenu
{
    private static GameOverPanel? _instance;

    public static GameOverPanel? Get() => _instance == null ? null : _instance;

    public static GameOverPanel AddTo(Widget canvas) =>
        canvas.AddWidget<Widget>("Game over").Fill().Object.Add<GameOverPanel>(panel => panel.AddButtons());

    protected override void OnCreate()
    {
        base.OnCreate();
        _instance = this;
    }

    private void AddButtons()
    {
        var menu = AddMenu("You fainted");
        AddEntry(menu, "Load last save", Icons.Load, OnClickLoad, ButtonKind.Primary);
        AddEntry(menu, "New game", Icons.Sprout, ConfirmNewGame);
        AddEntry(menu, "Leave", Icons.Leave, Object.Add<PausePanelController>().OnPauseButtonClick, ButtonKind.Glass).After(28);
    }
}
