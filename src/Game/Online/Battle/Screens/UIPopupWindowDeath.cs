/*
 * Gives ResultWindow the title and colour of a defeat, and on a UIDeathEvent shows either the
 * error message it carries or, without an error, the reward.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>The local player has fallen.</summary>
public class UIPopupWindowDeath : ResultWindow
{
    protected override string Title => "Defeat";
    protected override Color RimColor => Palette.Milk;
    protected override bool IsWinner => false;

    protected override void OnCreate() => EventBus.Listen<UIDeathEvent>(this, reported =>
    {
        if (reported.IsError) ShowPanelError(reported.ErrorMessage);
        else ShowPanelReward();
    });
}
