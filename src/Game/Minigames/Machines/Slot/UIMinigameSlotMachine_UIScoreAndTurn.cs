using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The turns and points of the slot machine. They are read apart, so that the points do not give the prize away.</summary>
public class UIMinigameSlotMachine_UIScoreAndTurn : Script
{
    public Label textScore = null!, textTurnCount = null!;

    public void UpdateUIPlayTurnCount() => Refresh(turns: true, score: false);

    public void UpdateUIScore() => Refresh(turns: false, score: true);

    public void UpdateUIPlayTurnCountAndScore() => Refresh(turns: true, score: true);

    private void Refresh(bool turns, bool score) =>
        GetAbove<MachineScreen>(inactiveToo: true)!.Read(SingletonMasterClient.SlotMachineGetUserData(), data =>
        {
            if (turns) textTurnCount.Text = $"{data.availablePlayTurnCount}";
            if (score) textScore.Text = $"{data.wonPoint}";
        });
}
