/*
 * Fits the shared panel for buying turns to the slot machine by supplying the price, the request
 * and the places where results show. AddTo builds the page and first stores the machine as
 * context, because messages and counters go through it. The state is refreshed when the tab opens
 * and after a purchase has finished.
 */
using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>The tab on which turns of the slot machine are bought. It stays open.</summary>
public class UIMinigameSlotMachine_UIBuyTurn : BuyTurnPanel
{
    public UIMinigameSlotMachine context = null!;

    protected override MachineScreen Machine => context;

    public override int TURN_COST => MachineKind.Slot.Table.turn_price;

    public static UIMinigameSlotMachine_UIBuyTurn AddTo(Column page, UIMinigameSlotMachine context) =>
        page.Object.Add<UIMinigameSlotMachine_UIBuyTurn>(panel =>
        {
            panel.Initialize(context);
            page.AddLabel(string.Format(Languages.Translate("1 turn = {0} points"), panel.TURN_COST), TextStyle.Label).After(12);
            panel.AddField(page);
            panel.buttonBuyTurn = page.AddButton("Buy", panel.OnButtonBuyTurn_Clicked, ButtonKind.Chosen).After(20);
        });

    public void Initialize(UIMinigameSlotMachine context) => this.context = context;

    public void Show()
    {
        // A second click on the open tab must not put the chosen number back to 1.
        if (Object.IsActive) return;

        inputfieldTurnToBuy.SetSilently("1");
        Object.SetActive(true);
        StartRoutine(RefreshState);
    }

    protected override Task<ResultWrapper<ClientResponseCreate>> Buy(int turns) => SingletonMasterClient.SlotMachineBuyTurn(turns);

    protected override void ShowMessage(string message, Sprite? picture) => context.GetUIPopupInfo().Show("", message, picture);

    /// <summary>
    /// A purchase changes points and turns alike, so both counters are updated.
    /// </summary>
    protected override void RefreshCounters() => context.GetUIScoreAndTurn().UpdateUIPlayTurnCountAndScore();

    protected override void Finish() => StartRoutine(RefreshState);
}
