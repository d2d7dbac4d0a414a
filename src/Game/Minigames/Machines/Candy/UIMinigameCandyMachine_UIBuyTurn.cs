/*
 * Gives BuyTurnDialog the candy machine's price and purchase request; the price is looked up at
 * each access, not stored.
 */
using KorvelEngine.Game;

namespace KorvelEngine;

/// <summary>Buys turns of the candy machine.</summary>
public class UIMinigameCandyMachine_UIBuyTurn : BuyTurnDialog
{
    public override int TURN_COST => MachineKind.Candy.Table.turn_price;

    protected override Task<ResultWrapper<ClientResponseCreate>> Buy(int turns) =>
        SingletonMasterClient.CandyMachineBuyTurn(new() { buyTurn = turns });
}
