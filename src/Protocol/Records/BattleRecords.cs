namespace KorvelEngine.Game;

/// <summary>A battle server with its one room.</summary>
public class ServerUpdateBattleRoyaleServer
{
    public string? ip;
    public int port;
    public int connectedPlayerCount;
}

/// <summary>What our own room servers report. Without the last field a room counts as open.</summary>
public class ServerUpdateBattleRoyaleRoom : ServerUpdateBattleRoyaleServer
{
    /// <summary>It is in a match, full or locked, and is not offered to players.</summary>
    public bool isClosed;
}

public class ClientResponseGetBattleRoyaleServerSuccess
{
    public List<ServerUpdateBattleRoyaleServer>? servers;

    /// <summary>A <see cref="RoomTicket"/> for the player who asked.</summary>
    public string? ticket;
}

public class ClientBattleRoyaleRequestEndGame
{
    /// <summary>Minutes.</summary>
    public float timePlayed;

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
