/*
 * Supplies the price and the request for turns of the wheel, and refreshes the points too after a
 * purchase.
 */
using KorvelEngine.Game;

namespace KorvelEngine;

/// <summary>Buys turns of the wheel.</summary>
public class UIMinigameWheelOfFortune_UIBuyTurn : BuyTurnDialog
{
    public override int TURN_COST => MachineKind.Wheel.Table.turn_price;

    protected override Task<ResultWrapper<ClientResponseCreate>> Buy(int turns) =>
        SingletonMasterClient.WheelOfFortuneBuyTurn(new() { buyTurn = turns });

    protected override void RefreshCounters()
    {
        base.RefreshCounters();
        // Finish has already hidden the dialog by now, so the search has to include inactive
        // objects.
        GetAbove<UIMinigameWheelOfFortune>(inactiveToo: true)!.UpdateWonPoint();
    }
}
