using System.Text.Json;

namespace KorvelEngine.Game;

/// <summary>One turn at the candy machine, the slot machine or the wheel of fortune.</summary>
public class ClientMiniGameSlotMachineRequest
{
    public string? token;
}

public class ClientMiniGameEggGrabMachineRequest
{
    public string? token;
}

public class ClientMiniGameCandyMachineRequest
{
    public int buyTurn;
}

public class ClientMinigameWheelOfFortuneRequest
{
    public int buyTurn;
}

public class ClientMinigameCandyMachineResponseUserData
{
    public int availablePlayTurnCount;
    public int wonPoint;
}

/// <summary>Also of the wheel of fortune.</summary>
public class ClientMinigameSlotMachineResponseUserData
{
    public int availablePlayTurnCount;
    public int wonPoint;
}

public class ClientMiniGameEggGrabMachineResponseUserData
{
    public int availablePlayTurnCount;
    public int wonPoint;
}

public class ClientMinigameCandyMachineResponsePrize
{
    /// <summary>The first one is the picture of the capsule.</summary>
    public int[]? slotValues;

    /// <summary>"point", "gold" or "item"; anything else is a blank.</summary>
    public string? prizeType;

    /// <summary>Of an item: the id of its definition.</summary>
    public string? prizeReferenceId;

    public int amount;

    /// <inheritdoc cref="ClientMinigameSlotMachineResponsePrize.ErrorPrize"/>
    public static ClientMinigameSlotMachineResponsePrize ErrorPrize => ClientMinigameSlotMachineResponsePrize.ErrorPrize;

    public string ToJsonString() => PrizeJson.Write(this);
}

/// <summary>Also of the wheel of fortune.</summary>
public class ClientMinigameSlotMachineResponsePrize
{
    /// <summary>Where each reel stops; of the wheel the one field.</summary>
    public int[]? slotValues;

    /// <inheritdoc cref="ClientMinigameCandyMachineResponsePrize.prizeType"/>
    public string? prizeType;

    /// <summary>Of an item the id of its definition, of an error what to tell the player.</summary>
    public string? prizeReferenceId;

    public int amount;

    /// <summary>A new one for a turn that failed, to be shown like any prize.</summary>
    public static ClientMinigameSlotMachineResponsePrize ErrorPrize => new() { prizeType = "error" };

    public string ToJsonString() => PrizeJson.Write(this);
}

/// <summary>A prize as the master server has drawn it: what these slot values give.</summary>
public class MongoMinigameSlotMachinePrizeDefinition
{
    public int[]? slotValues;
    public string? prizeType;
    public string? prizeReferenceId;
    public int amount;
}

public class ClientMiniGameEggGrabMachineResponsePrize
{
    /// <summary>Points.</summary>
    public int amount;

    public string ToJsonString() => PrizeJson.Write(this);
}

public class ClientMinigameSlotMachineResponseLeaderboard
{
    public string? playerName;
    public int wonPoint;
}

public class ClientSlotMachineResponseUserRanking
{
    public int rank;
    public int wonPoint;
}

file static class PrizeJson
{
    private static readonly JsonSerializerOptions s_options = new() { IncludeFields = true };

    public static string Write<T>(T prize) => JsonSerializer.Serialize(prize, s_options);
}
