/*
 * Offers a fainted player the last save, a new game or the way home, with the column, the buttons
 * and their actions taken from SavedGameMenu.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The menu when the player has fainted.</summary>
public class GameOverPanel : SavedGameMenu
{
    private static GameOverPanel? s_instance;

    public static GameOverPanel? Get() => s_instance == null ? null : s_instance;

    public static GameOverPanel AddTo(Widget canvas) =>
        canvas.AddWidget<Widget>("Game over").Fill().Object.Add<GameOverPanel>(panel => panel.AddButtons());

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
    }

    private void AddButtons()
    {
        var menu = AddMenu("You fainted");
        // Loads without asking first, while a new game has to be confirmed.
        AddEntry(menu, "Load last save", Icons.Load, OnClickLoad, ButtonKind.Primary);
        AddEntry(menu, "New game", Icons.Sprout, ConfirmNewGame);
        // Nothing here listens to Declined, so "No" just returns to this menu.
        AddEntry(menu, "Leave", Icons.Leave, Object.Add<PausePanelController>().OnPauseButtonClick, ButtonKind.Glass).After(28);
    }
}
