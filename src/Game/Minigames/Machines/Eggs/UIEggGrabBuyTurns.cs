/*
 * Lets the player choose a number of turns and buys them from the master server. OnBuyTurn opens
 * the panel, the two buttons change turnToBuy, and each change rewrites both labels. Confirming
 * starts the request and closes the panel at once, so the outcome comes as a toast. Closing by
 * either way sets the number back to 1 for the next opening.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Buys turns of the egg grab, counted up and down by buttons.</summary>
public class UIEggGrabBuyTurns : Script
{
    private const float NoticeSeconds = 2;

    public UIEggGrabMachineHandle EggGrabUIHandle = null!;
    public Label pointText = null!, turnText = null!;
    public int turnToBuy = 1;

    public static int TURN_COST => MachineKind.Eggs.Table.turn_price;

    /// <summary>
    /// Follows turnToBuy by itself: at a price of 10, three turns give 30.
    /// </summary>
    public int pointToBuy => TURN_COST * turnToBuy;

    public static UIEggGrabBuyTurns AddTo(UIEggGrabMachineHandle screen)
    {
        var card = MessageCard.AddTo(screen.Screen, "Buy turns", Icons.Ticket, "GET MORE TURN", "How many turn do you want to buy?");
        return card.Object.Add<UIEggGrabBuyTurns>(panel =>
        {
            panel.EggGrabUIHandle = screen;
            panel.AddCounter(card.Card.AddRow(12).After(20));
            card.Cancelled = panel.ExitBuyTurn;
            card.AddPrice("Buy", panel.ConfirmBuyTurn, panel.ExitBuyTurn);
        });
    }

    public void OnBuyTurn()
    {
        Object.SetActive(true);
        UpdatePointAndTurnText();
    }

    public void UpdatePointAndTurnText()
    {
        pointText.Text = $"{pointToBuy}";
        turnText.Text = $"{turnToBuy}";
    }

    public void TurnUp()
    {
        turnToBuy++;
        UpdatePointAndTurnText();
    }

    public void TurnDown()
    {
        // At 1 the button changes nothing, since the larger of 1 and 0 is 1.
        turnToBuy = Math.Max(1, turnToBuy - 1);
        UpdatePointAndTurnText();
    }

    public void ExitBuyTurn()
    {
        turnToBuy = 1;
        Object.SetActive(false);
    }

    public void ConfirmBuyTurn()
    {
        // The order matters: the request takes turnToBuy, which ExitBuyTurn resets. Swapped, a
        // choice of 4 would buy 1 turn.
        StartRoutine(ProcessToBuyTurn);
        ExitBuyTurn();
    }

    private async Task ProcessToBuyTurn()
    {
        var error = (await SingletonMasterClient.EggGrabMachineBuyTurn(turnToBuy)).Exception;
        if (error != null) Log.Info($"Failed to buy turn, reason: {error.Message}");

        var notice = error == null ? Toasts.ShowGood("buy turn successful") : Toasts.ShowBad(MasterServerError.Explain(error));
        // Not awaited, so the sound and the new count don't wait until the toast leaves.
        _ = notice.Delay(NoticeSeconds, notice.Leave);
        GameSounds.Play(error == null ? "coin" : "failure");
        // Runs after a failure too, and asks the server for the count instead of adding turnToBuy
        // to the old one.
        EggGrabUIHandle.UpdateUIPlayTurnCount();
    }

    /// <summary>
    /// Both labels start empty; OnBuyTurn fills them each time the panel opens.
    /// </summary>
    private void AddCounter(Row row)
    {
        row.Pack = Align.Center;
        row.AddButton("", TurnDown, icon: Icons.Minus).Named("Fewer");
        turnText = row.AddLabel("", TextStyle.Heading1).Wide(90);
        turnText.TextAlign = TextAlign.Center;
        row.AddButton("", TurnUp, icon: Icons.Plus).Named("More");
        pointText = row.AddMoney(Coins.Star, "");
        pointText.Parent!.After(20);
    }
}
