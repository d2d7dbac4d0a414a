/*
 * Gives ResultWindow the title and colour of a win, and on a UIVictoryEvent shows either the error
 * message it carries or, without an error, the reward.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>The local player was the last one standing.</summary>
public class UIPopupWindowVictory : ResultWindow
{
    protected override string Title => "Victory!";
    protected override Color RimColor => Palette.Sun;
    protected override bool IsWinner => true;

    protected override void OnCreate() => EventBus.Listen<UIVictoryEvent>(this, reported =>
    {
        if (reported.IsError) ShowPanelError(reported.ErrorMessage);
        else ShowPanelReward();
    });
}
