using System.Text.Json.Serialization;
using Corvane.Netcode.Transport;
using Corvane.Scene.Core;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>A room as its members see it. The fields and their order are those of the JSON on the wire.</summary>
public class RoomState
{
    /// <summary>Stands for the password, which is never sent to clients. Sent back, it leaves the password as it is.</summary>
    public const string HiddenPassword = "???";

    public RoomConfig roomConfig;
    public Dictionary<string, NetcodeRoomPlayer> pendingPlayers = [];
    public string? hostPlayerId;
    public bool isAllPlayersReady;

    /// <summary>What is left of the countdown.</summary>
    public float secondsUntilStart;

    public RoomState() { }

    public RoomState(
        RoomConfig roomConfig, Dictionary<string, NetcodeRoomPlayer> pendingPlayers, NetcodeRoomPlayer? hostPlayer, bool isAllPlayersReady)
    {
        this.roomConfig = roomConfig with { roomPassword = HiddenPassword };
        this.pendingPlayers = pendingPlayers;
        hostPlayerId = hostPlayer?.playerId;
        this.isAllPlayersReady = isAllPlayersReady;
    }
}

/// <summary>How a room is set up. Its host may change it before the match.</summary>
public record struct RoomConfig
{
    /// <summary>The scene of the match.</summary>
    public string? gameName;

    public string? roomId;
    public string? roomPassword;
    public string? roomName;
    public string? roomDescription;
    public int minPlayerRequiredToStartGame;
    public int maxPlayerCanJoinRoom;
    public bool isMatchmakingRoom;
}

/// <summary>One member of a room.</summary>
public class NetcodeRoomPlayer
{
    /// <summary>Known only to the server.</summary>
    [JsonIgnore] public Peer? peer;

    public string playerId = "";

    /// <summary>Null for a guest.</summary>
    public string? playerName;

    /// <summary>How many members the room had before.</summary>
    public int playerIndex;

    public bool isReady;

    [JsonIgnore] public bool IsGuest => playerName == null;

    /// <summary>Known only to the server: the master server has agreed that the account's place is in this room.</summary>
    [JsonIgnore] public bool HasPlace { get; set; }
}

/// <summary>A room in a few words, for lists and titles.</summary>
public readonly record struct RoomBriefInfo(
    string? gameName, string? roomId, string? roomName, string? roomDescription, NetworkIdentity roomNetId, bool hasPassword,
    int currentPlayerCount, int maxPlayerCanJoinRoom, ushort roomPing);
