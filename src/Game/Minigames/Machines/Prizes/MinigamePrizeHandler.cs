using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>One link of the chain that turns a prize into the words for the player. What it does not take, it hands on.</summary>
public abstract class MinigamePrizeHandler(MinigamePrizeHandler? nextHandler)
{
    /// <summary>Null at the end of the chain.</summary>
    protected readonly MinigamePrizeHandler? nextHandler = nextHandler;

    public static MinigamePrizeHandler QuickBuildPrizeHandlerChain() =>
        new PrizeErrorHandler(
            new PrizeGainPointHandler(new PrizeGainGoldHandler(new PrizeGainItemHandler(new PrizeGainNothingHandler(null)))));

    /// <summary>A failed request, to be shown like any prize.</summary>
    public static ClientMinigameSlotMachineResponsePrize ErrorOf(Exception? error)
    {
        var prize = ClientMinigameSlotMachineResponsePrize.ErrorPrize;
        prize.prizeReferenceId = error == null ? null : MasterServerError.Explain(error);
        return prize;
    }

    public static bool IsWin(ClientMinigameSlotMachineResponsePrize prize) =>
        prize.prizeType is MachinePrize.Point or MachinePrize.Gold or MachinePrize.Item;

    public abstract string GetPrizeInfoString(ClientMinigameSlotMachineResponsePrize prize);

    /// <summary>Does what the master server cannot do for a prize. Call it once for each.</summary>
    public abstract void HandleGainingPrize(ClientMinigameSlotMachineResponsePrize prize);
}

/// <summary>Takes the prizes of one type that is won in an amount.</summary>
public abstract class PrizeGainHandler(string type, MinigamePrizeHandler nextHandler) : MinigamePrizeHandler(nextHandler)
{
    public override string GetPrizeInfoString(ClientMinigameSlotMachineResponsePrize prize) =>
        prize.prizeType == type ? DescribeGain(prize) : nextHandler!.GetPrizeInfoString(prize);

    public override void HandleGainingPrize(ClientMinigameSlotMachineResponsePrize prize)
    {
        if (prize.prizeType == type) Gain(prize.amount);
        else nextHandler!.HandleGainingPrize(prize);
    }

    protected virtual string DescribeGain(ClientMinigameSlotMachineResponsePrize prize) =>
        string.Format(Languages.Translate("Congratulation! You got {0} {1}"), prize.amount, Languages.Translate(type));

    protected virtual void Gain(int amount) { }
}

/// <summary>Tells why a play has failed.</summary>
public class PrizeErrorHandler(MinigamePrizeHandler next) : MinigamePrizeHandler(next)
{
    public override string GetPrizeInfoString(ClientMinigameSlotMachineResponsePrize prize) => prize switch
    {
        { prizeType: not "error" } => nextHandler!.GetPrizeInfoString(prize),
        { prizeReferenceId: null or "No error" } => Languages.Translate("Unexpected error occured. Please try again!"),
        _ => Languages.Translate(prize.prizeReferenceId),
    };

    public override void HandleGainingPrize(ClientMinigameSlotMachineResponsePrize prize) => nextHandler!.HandleGainingPrize(prize);
}

/// <summary>Points are on the account when the reply comes.</summary>
public class PrizeGainPointHandler(MinigamePrizeHandler next) : PrizeGainHandler(MachinePrize.Point, next);

/// <summary>Gold lies in the saved game, which the master server cannot reach.</summary>
public class PrizeGainGoldHandler(MinigamePrizeHandler next) : PrizeGainHandler(MachinePrize.Gold, next)
{
    /// <summary>The account that is signed in; the lobby has no avatar to ask.</summary>
    protected override void Gain(int amount) => Routine.Start(async () =>
    {
        if (amount <= 0) return;

        var id = UIUserDataManager.Instance != null ? UIUserDataManager.Instance.AccountId : null;
        id ??= (await SingletonMasterClient.GetAccountAwaitable())?.id;
        if (id == null) return;

        var save = PlayerData.OpenAccount(id);
        save.GetPlayerCharacter(id).gold += amount;
        save.Save();
    });
}

/// <summary>Items wait among the gifts.</summary>
public class PrizeGainItemHandler(MinigamePrizeHandler next) : PrizeGainHandler(MachinePrize.Item, next)
{
    private const string Text =
        "Congratulation! You got {0} {1}\n<color=red>{2}</color>\nPlease check it in <color=#00FFFF>Gift</color> inventory!";

    protected override string DescribeGain(ClientMinigameSlotMachineResponsePrize prize) => string.Format(
        Languages.Translate(Text), prize.amount, Languages.Translate(MachinePrize.Item), PrizeItems.NameOf(prize.prizeReferenceId));
}

/// <summary>Takes whatever is left.</summary>
public class PrizeGainNothingHandler(MinigamePrizeHandler? next) : MinigamePrizeHandler(next)
{
    public override string GetPrizeInfoString(ClientMinigameSlotMachineResponsePrize prize) =>
        Languages.Translate("Better luck next time!");

    public override void HandleGainingPrize(ClientMinigameSlotMachineResponsePrize prize) { }
}
