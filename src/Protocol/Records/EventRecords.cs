namespace KorvelEngine.Game;

public class ClientResponseEventCheckInData
{
    /// <summary>Its date is day 0 of the calendar.</summary>
    public DateTime eventStartDate;

    public DateTime eventEndDate;
    public int eventDuration;
    public int dailyWonPoint;
    public int specialWonPoint;

    /// <summary>What the first missed day costs to make up.</summary>
    public int makeupStartCost;

    /// <summary>Comes on top for each day that was made up before.</summary>
    public int makeupProgressiveCost;
}

public class ClientResponseCheckIn
{
    public int totalCount;
    public int makeupCount;

    /// <summary>Of each day of the event, from day 0: whether its reward was claimed.</summary>
    public List<bool>? checkInData;

    /// <summary>The same for each week.</summary>
    public List<bool>? specialCheckInData;
}

public class ClientRequestLateCheckIn
{
    /// <summary>The day, from 0.</summary>
    public int index;
}

public class ClientRequestSpecialCheckIn
{
    /// <summary>From 1.</summary>
    public int week;
}

public class ClientResponseSpecialCheckIn
{
    public string? prizeReferenceId;
}

public class ClientEventShopResponsePrizes
{
    /// <summary>In the order of the shelves; an empty shelf is null.</summary>
    public List<MongoEventShopPrizeDefinition?>? prizeDefinitions;
}

public class MongoEventShopPrizeDefinition
{
    public string? prizeReferenceId;
    public DateTime updatedAt;

    /// <summary>How many are left of <see cref="startAmount"/>.</summary>
    public int amount;

    public int startAmount;
    public int cost;
    public int slotIndex;
    public List<string>? buyerIds;
}

public class ClientEventShopRequestBuyItem
{
    public int slotIndex;
}

public class ClientMinigameDiamondHunterRequest
{
    public string? token;
    public bool shouldCreateNew;
}

public class ClientMinigameDiamondHunterRequestUpdateProgress
{
    public string? token;
    public string? diamondId;
}

/// <summary>How far a player's hunt has come: finished, else in progress, else not begun.</summary>
public class ClientMinigameDiamondHunterResponseUserData
{
    public bool inProgress;
    public bool finished;
    public int diamondCount;
    public List<string>? diamondIds;
    public string? prizeType;
    public string? prizeReferenceId;
    public int amount;
}

/// <summary>One player's hunt as the master server keeps it.</summary>
public class MongoMinigameDiamondHunterUserData
{
    public string? userId;
    public bool inProgress;
    public bool finished;
    public int diamondCount;
    public List<string>? diamondIds;
}

public class ClientMinigameDiamondHunterResponseEventData
{
    public DateTime eventStartDate;
    public DateTime eventEndDate;
    public int eventDuration;
    public int totalDiamondCount;
}
