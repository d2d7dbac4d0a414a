/*
 * Turns a typed number into a purchase. RefreshState fetches the points and derives maxTurnToBuy,
 * to which typed numbers are clamped; the button and the field's submit both lead through
 * OnButtonBuyTurn_Clicked to BuyTurn. Subclasses supply the price, the request and the messages,
 * and have to call AddField and set buttonBuyTurn before use.
 */
using System.Globalization;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>Buys turns by a number that is typed into a field, up to what the player can pay.</summary>
public abstract class BuyTurnPanel : Script
{
    public TextField inputfieldTurnToBuy = null!;
    public Button buttonBuyTurn = null!;

    /// <summary>0 until the balance is known.</summary>
    public int maxTurnToBuy;

    public abstract int TURN_COST { get; }

    protected abstract MachineScreen Machine { get; }

    public char OnInputfieldTurnToBuy_ValidateInput(string text, int charIndex, char addedChar) =>
        char.IsAsciiDigit(addedChar) ? addedChar : '\0';

    /// <summary>
    /// With a limit of 7, "12" becomes "7". Empty text does not parse and is left alone, so the
    /// field can be cleared while typing. Math.Clamp throws if the limit is below 0.
    /// </summary>
    public void OnInputfieldTurnToBuy_ValueChanged(string text)
    {
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var turns))
            inputfieldTurnToBuy.Text = $"{Math.Clamp(turns, 0, maxTurnToBuy)}";
    }

    public async Task RefreshState()
    {
        // Without data the earlier limit and text stay.
        if ((await SingletonMasterClient.SlotMachineGetUserData()).Result is not { } data) return;

        // Rounds down: 250 points at 100 a turn would allow 2. The limit has to be set before the
        // field is clamped again, and TURN_COST must not be 0.
        maxTurnToBuy = data.wonPoint / TURN_COST;
        OnInputfieldTurnToBuy_ValueChanged(inputfieldTurnToBuy.Text);
        ShowBalance(data.wonPoint);
    }

    public void OnButtonBuyTurn_Clicked()
    {
        // Submitting the field does not pass through the button, so this check keeps a second
        // Return from buying again while a request runs.
        if (buttonBuyTurn.IsInteractable) StartRoutine(BuyTurn);
    }

    public void Hide() => Object.SetActive(false);

    protected abstract Task<ResultWrapper<ClientResponseCreate>> Buy(int turns);

    protected abstract void ShowMessage(string message, Sprite? picture);

    protected abstract void RefreshCounters();

    /// <summary>After every attempt, whatever came of it.</summary>
    protected abstract void Finish();

    protected virtual void ShowBalance(int points) { }

    protected void AddField(Column column)
    {
        inputfieldTurnToBuy = column.AddField("Turns to buy", Icons.Ticket).After(16);
        inputfieldTurnToBuy.SetSilently("1");
        inputfieldTurnToBuy.Filter = OnInputfieldTurnToBuy_ValidateInput;
        inputfieldTurnToBuy.TextChanged.Add(OnInputfieldTurnToBuy_ValueChanged);
        inputfieldTurnToBuy.StaysFocused = true;

        // Or a 2 behind the 1 would buy twelve.
        inputfieldTurnToBuy.FocusGained.Add(inputfieldTurnToBuy.SelectAll);

        // Nobody types a number with a gamepad, so its A is no order.
        inputfieldTurnToBuy.Submitted.Add(_ =>
        {
            if (!Gamepad.IsInUse) OnButtonBuyTurn_Clicked();
        });
    }

    private async Task BuyTurn()
    {
        buttonBuyTurn.IsInteractable = false;
        // Text that is no number sends nothing and leaves the reply null; the panel then finishes
        // without a message.
        var reply = int.TryParse(inputfieldTurnToBuy.Text, CultureInfo.InvariantCulture, out var turns) ? await Buy(turns) : null;
        buttonBuyTurn.IsInteractable = true;
        Finish();

        // The next Return plays, and buys nothing more.
        Focus.Set(Machine.Screen.FirstFocus);

        if (reply?.Exception is { } error)
        {
            Log.Info($"Failed to buy turn, reason: {error.Message}");
            ShowMessage(MasterServerError.Explain(error), null);
        }
        else if (reply != null)
        {
            Log.Info($"Bought = {reply.Result?.createdCount}");
            GameSounds.Play("coin");
            ShowMessage("Bought turn successfully", ItemIcons.Get("arcade_ticket"));
            RefreshCounters();
        }
    }
}
