namespace KorvelEngine.Game;

/// <summary>A battle server with its one room.</summary>
public class ServerUpdateBattleRoyaleServer
{
    public string? ip;
    public int port;
    public int connectedPlayerCount;
}

/// <summary>What our own room servers report. Without the last two fields a room counts as open, and its members are not known.</summary>
public class ServerUpdateBattleRoyaleRoom : ServerUpdateBattleRoyaleServer
{
    /// <summary>It is in a match, full or locked, and is not offered to players.</summary>
    public bool isClosed;

    /// <summary>The accounts of those members who have shown a valid <see cref="RoomTicket"/>.</summary>
    public List<string>? accountIds;
}

/// <summary>The reply to that report.</summary>
public class ServerResponseBattleRoyaleRoom : ServerUpdateBattleRoyaleServer
{
    /// <summary>Those of the accounts that may not stay, since they have a place in another room.</summary>
    public List<string>? refusedAccountIds;

    /// <summary>Accounts that look for a room and have found none so far. The first has waited longest.</summary>
    public List<string>? awaitedAccountIds;

    /// <summary>Accounts that were sent to this room a moment ago.</summary>
    public List<string>? expectedAccountIds;
}

public class ClientResponseGetBattleRoyaleServerSuccess
{
    public List<ServerUpdateBattleRoyaleServer>? servers;

    /// <summary>A <see cref="RoomTicket"/> for the player who asked.</summary>
    public string? ticket;

    /// <summary>No room is open, but there are some. Who asks again gets into the next one.</summary>
    public bool areAllBusy;
}

public class ClientBattleRoyaleRequestEndGame
{
    /// <summary>Minutes.</summary>
    public float timePlayed;

    /// <summary>How long ago the match began, pauses included. The server may have been away at that time.</summary>
    public float minutesSinceStart;

    public bool isWinner;
}

public class ClientBattleRoyaleResponseUserRankingWonPoints
{
    public int rank;
    public int wonPoint;
}

public class ClientBattleRoyaleResponseUserRankingVictories
{
    public int rank;
    public int numberOfVictories;
}

public class ClientBattleRoyaleResponseLeaderboardWonPoints
{
    public string? playerName;
    public int wonPoint;
}

public class ClientBattleRoyaleResponseLeaderboardVictories
{
    public string? playerName;
    public int numberOfVictories;
}

public class ClientBattleRoyaleUsernamesRequest
{
    public string? token;
    public int count;
}

public class ClientBattleRoyaleUsernamesResponse
{
    public List<string>? usernames;
}
