using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Transport.Addon;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>
/// The session of a room: which mode it plays and how far the game has come. Once registered, it can send that to the peers.
/// </summary>
public abstract class NetcodeAbstractMinigame : NetworkComponent
{
    public enum MessageChannel : byte { ClientLoadGameDone = 0, StartGame = 1, PauseGame = 2, EndGame = 3 }

    /// <summary>Raised on threads of the network, as are the next two.</summary>
    public Signal OnRpcStartGame { get; } = new();

    public Signal OnRpcPauseGame { get; } = new();
    public Signal OnRpcEndGame { get; } = new();

    public abstract string GameName { get; }
    public virtual bool IsJoinableWhileGameRunning => false;

    /// <summary>Changed by its setter alone.</summary>
    public bool IsGameRunning { get; set; }

    public GameGeneralState GeneralState { get; set; }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        switch ((MessageChannel)info.Channel)
        {
            case MessageChannel.StartGame: OnRpcStartGame.Raise(); break;
            case MessageChannel.PauseGame: OnRpcPauseGame.Raise(); break;
            case MessageChannel.EndGame: OnRpcEndGame.Raise(); break;
        }
    }

    public void RegisterNetworkID(NetworkIdentity id) => NetworkManager.Register(this, id);

    public virtual void WaitForAllPlayers() => GeneralState = GameGeneralState.WaitingForAllPlayers;

    public virtual void StartGame() => GeneralState = GameGeneralState.Running;

    public virtual void PauseGame() => GeneralState = GameGeneralState.Paused;

    public virtual void EndGame() => GeneralState = GameGeneralState.Ended;

    public void OnPendingPlayersStateChanged() => TryStartGameIfAllPlayersReady();

    /// <summary>The caller knows who is ready; this starts the game and notifies everybody.</summary>
    public void TryStartGameIfAllPlayersReady()
    {
        SendNetworkMessage(new NetcodeMMStartGameMessage { MessageAttribute = MessageAttribute.ClientRpc });
        StartGame();
    }

    /// <summary>For modes that follow the members of their room.</summary>
    public virtual void UpdatePendingPlayersState() { }

    public void CmdOnSceneLoaded(string? playerId) => SendNetworkMessage(new NetcodeMMClientLoadGameDoneMessage { playerId = playerId });

    /// <summary>A client has loaded the game's scene.</summary>
    public sealed class NetcodeMMClientLoadGameDoneMessage : ComponentMessage, IMethodMessage
    {
        public string? playerId;

        public MessageAttribute MessageAttribute { get => MessageAttribute.Command; set { } }
        public override byte Channel => (byte)MessageChannel.ClientLoadGameDone;

        public override void Write(Writer writer) => writer.Write(playerId);

        public void Read(Reader reader) => playerId = reader.ReadString();
    }

    /// <summary>It has no body; the attribute of a session's message does not travel.</summary>
    public sealed class NetcodeMMStartGameMessage : ComponentMessage, IMethodMessage
    {
        public MessageAttribute MessageAttribute { get; set; }
        public override byte Channel => (byte)MessageChannel.StartGame;

        public override void Write(Writer writer) { }

        public void Read(Reader reader) { }
    }

    /// <summary>A message whose body is the name of the game.</summary>
    public abstract class NamedGameMessage(MessageChannel channel) : ComponentMessage, IMethodMessage
    {
        public string? gameName;

        public MessageAttribute MessageAttribute { get; set; }
        public override byte Channel => (byte)channel;

        public override void Write(Writer writer) => writer.Write(gameName);

        public void Read(Reader reader) => gameName = reader.ReadString();
    }

    public sealed class NetcodeMMPauseGameMessage() : NamedGameMessage(MessageChannel.PauseGame);

    public sealed class NetcodeMMEndGameMessage() : NamedGameMessage(MessageChannel.EndGame);
}

public enum GameGeneralState { NotRunning = 0, WaitingForAllPlayers = 1, Running = 2, Paused = 3, Ended = 4 }
