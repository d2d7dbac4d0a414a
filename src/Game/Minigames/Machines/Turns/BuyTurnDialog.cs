/*
 * Lays a purchase form over a machine's screen and ties it to that machine's turn counter and
 * popup. AddTo builds the card and fills the fields; Show resets the number and waits for the
 * balance request before the card appears. The purchase runs in BuyTurnPanel, which calls back
 * here to hide the card, report the outcome and refresh the counter.
 */
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>Buys turns in a dialog over the machine, which closes after each attempt.</summary>
public abstract class BuyTurnDialog : BuyTurnPanel
{
    private const string Offer =
        "Currently you have <color=red>{0}</color> points.\nHow many turn do you want to buy?\n<color=red>1 turn = {1} points</color>";

    public Label textInfo = null!;
    public Button buttonCancel = null!;
    public UIPopupInfo uiPopupInfo = null!;
    public TurnPanel uiTurn = null!;

    private MachineScreen _machine = null!;

    protected override MachineScreen Machine => _machine;

    public static T AddTo<T>(MachineScreen screen, TurnPanel turns) where T : BuyTurnDialog, new()
    {
        var card = MessageCard.AddTo(screen.Screen, "Buy turns", Icons.Ticket, "GET MORE TURN");
        return card.Object.Add<T>(dialog =>
        {
            dialog._machine = screen;
            dialog.uiPopupInfo = screen.uiPopupInfo;
            dialog.uiTurn = turns;
            dialog.textInfo = card.Text;
            dialog.textInfo.ReadsTags = true;
            dialog.AddField(card.Card);
            (dialog.buttonCancel, dialog.buttonBuyTurn) =
                card.AddPrice("Buy", dialog.OnButtonBuyTurn_Clicked, dialog.OnButtonCancel_Clicked);
        });
    }

    public void Show() => StartRoutine(async () =>
    {
        // Silently, as the change handler would clamp the 1 to the last known limit, which is 0
        // before the first balance arrives.
        inputfieldTurnToBuy.SetSilently("1");
        await RefreshState();
        Object.SetActive(true);
    });

    public void OnButtonCancel_Clicked() => Hide();

    protected override void ShowMessage(string message, Sprite? picture) => uiPopupInfo.Show("GET MORE TURN", message, picture);

    protected override void RefreshCounters() => uiTurn.UpdateUIPlayTurnCount();

    protected override void Finish() => Hide();

    /// <summary>
    /// Translated before the numbers go in, so that the lookup gets the fixed text with its
    /// placeholders.
    /// </summary>
    protected override void ShowBalance(int points) => textInfo.Text = string.Format(Languages.Translate(Offer), points, TURN_COST);
}
