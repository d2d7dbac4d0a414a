using KorvelEngine.Game;

namespace KorvelEngine;

/// <summary>The turns that are left on the wheel.</summary>
public class UIMinigameWheelOfFortune_UITurn : TurnPanel
{
    public override void UpdateUIPlayTurnCount() => GetAbove<MachineScreen>(inactiveToo: true)!
        .Read(SingletonMasterClient.WheelOfFortuneGetUserData(), data => textTurnCount.Text = $"{data.availablePlayTurnCount}");
}
