using Corvane.Netcode.Transport;
using Corvane.Netcode.Transport.Addon;
using Corvane.Netcode.Util;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

public partial class NetcodeRoom
{
    /// <summary>
    /// Owns the members, the host, the configuration and the countdown. A connection speaks only for the member that it made.
    /// </summary>
    private sealed class ServerBehaviour(NetcodeRoom room) : IRoomBehaviour
    {
        private const int LongestId = 64;
        private const int LongestName = 20;
        private const int LongestText = 100;
        private const double SecondsBetweenStates = 0.1;

        private readonly RoomConfig _firstConfig = room.roomConfig;
        private readonly string _startScene = Scenes.ActiveName;
        private bool _isStateDue;
        private double _nextState;

        private Peer[] MemberPeers => Array.ConvertAll(room.roomPlayers, member => member.peer!);

        public void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
        {
            var channel = (MessageChannel)info.Channel;
            if (channel == MessageChannel.JoinRoom)
            {
                if (ReadCommand<NetcodeMMJoinRoomMessage>(reader) is { } request) room.Run(() => Join(peer, request));
            }
            else if (ReadMemberCommand(channel, reader) is { } command) room.Run(() => Obey(peer, command));
        }

        public void OnNetworkConnect(Peer peer) => room.Run(() =>
        {
            if (room.GetRoomPlayerByPeer(peer) == null) peer.Disconnect();
        }, room.joinTimeoutSeconds);

        public void OnNetworkDisconnect(Peer peer)
        {
            if (room.GetRoomPlayerByPeer(peer) is { } member) Leave(member);
        }

        public void OnFrame()
        {
            if (Time.UnscaledNow >= room._startTime) LoadSceneGame();

            // However often members ask or change their minds, the others get a few states a second.
            if (_isStateDue && Time.UnscaledNow >= _nextState) Broadcast();
        }

        public void LoadSceneGame()
        {
            if (room.IsGameRunning || room.PlayerCount == 0) return;

            Log.Info("[LOAD GAME]");
            room._startTime = null;
            room.netcodeMinigame.IsGameRunning = true;
            room.netcodeMinigame.StartGame();
            Broadcast();

            var scene = room.roomConfig.gameName!;
            room.SendNetworkMessage(
                new NetcodeMMLoadSceneGameMessage { MessageAttribute = MessageAttribute.ClientRpc, gameName = scene }, MemberPeers);
            Scenes.Load(scene);
        }

        private static T? ReadCommand<T>(Reader reader) where T : MethodMessage, new()
        {
            var message = new T();
            message.Read(reader);
            return message.MessageAttribute == MessageAttribute.Command ? message : null;
        }

        private Action<NetcodeRoomPlayer>? ReadMemberCommand(MessageChannel channel, Reader reader)
        {
            switch (channel)
            {
                case MessageChannel.LeaveRoom:
                    var leave = new NetcodeMMLeaveRoomMessage();
                    leave.Read(reader);
                    return member => Leave(member, leave.playerId);
                case MessageChannel.CmdSetPlayerReady:
                    var ready = new NetcodeMMSetPlayerReadyStateMessage();
                    ready.Read(reader);
                    return member => member.isReady = ready.playerId == member.playerId ? ready.isPlayerReady : member.isReady;
                case MessageChannel.RoomState:
                    return static _ => { };
                case MessageChannel.CmdSetRoomConfig when ReadCommand<NetcodeMMSetRoomConfigMessage>(reader) is { } config:
                    return ForHost(() => Configure(config));
                case MessageChannel.CmdSetRoomHost when ReadCommand<NetcodeMMSetRoomHostMessage>(reader) is { } host:
                    return ForHost(() => MakeHost(room.GetRoomPlayerByID(host.roomHostPlayerId) ?? room.roomHostPlayer!));
                case MessageChannel.LoadSceneGame when ReadCommand<NetcodeMMLoadSceneGameMessage>(reader) != null:
                    return ForHost(LoadSceneGame);
                default:
                    return null;
            }
        }

        private Action<NetcodeRoomPlayer> ForHost(Action command) => member =>
        {
            if (room.IsHost(member) && !room.IsGameRunning) command();
        };

        private void Obey(Peer peer, Action<NetcodeRoomPlayer> command)
        {
            if (room.GetRoomPlayerByPeer(peer) is not { } member) return;

            command(member);
            _isStateDue = true;
        }

        private void Join(Peer peer, NetcodeMMJoinRoomMessage request)
        {
            // Its disconnection may have been handled already, and a member's second request would change nothing.
            if (!peer.Connected || room.GetRoomPlayerByPeer(peer) != null) return;

            if (FindRefusal(request) is { } reason)
            {
                Refuse(peer, reason);
                return;
            }

            var name = request.playerName is { Length: > LongestName } tooLong ? tooLong[..LongestName] : request.playerName;
            var member = new NetcodeRoomPlayer
            {
                peer = peer,
                playerId = request.playerId!,
                playerName = name,
                playerIndex = room.PlayerCount,
            };
            room.pendingPlayers.Add(member.playerId, member);
            OnMembersChanged();
            room._startTime ??= Time.UnscaledNow + room.autoStartAfterSecond;
            Log.Info("[JOIN ROOM]: Join room success");
            room.OnJoinRoomSuccess.Raise(room);
        }

        private string? FindRefusal(NetcodeMMJoinRoomMessage request)
        {
            if (room.IsGameRunning && !room.netcodeMinigame.IsJoinableWhileGameRunning) return "The game has already started!";
            if (request.roomPassword != room.roomConfig.roomPassword) return "Wrong password!";
            if (request.playerId is not { Length: > 0 and <= LongestId }) return "Please sign in again.";
            if (room.PlayerCount >= room.roomConfig.maxPlayerCanJoinRoom) return "Room is full!";

            return room.pendingPlayers.ContainsKey(request.playerId) ? "Already joined!" : null;
        }

        private void Refuse(Peer peer, string reason)
        {
            Log.Warning($"[JOIN ROOM]: Join room failed. Reason: {reason}");
            room.SendNetworkMessage(
                new NetcodeMMJoinRoomMessage { MessageAttribute = MessageAttribute.ClientRpc, detailInfo = reason }, peer);
            peer.Disconnect();
            room.OnJoinRoomFailed.Raise(room, null);
        }

        private void Leave(NetcodeRoomPlayer member, string? playerId)
        {
            if (playerId == member.playerId) Leave(member);
        }

        private void Leave(NetcodeRoomPlayer member)
        {
            Log.Info($"[LEAVE ROOM]: {member.playerId}");
            member.peer!.Disconnect();
            room.pendingPlayers.Remove(member.playerId);
            OnMembersChanged();
            if (room.PlayerCount == 0) Reset();
            room.OnLeaveRoom.Raise(member.peer);
        }

        private void OnMembersChanged()
        {
            room.SetMembers(room.pendingPlayers);
            if (room.PlayerCount > 0 && !room.Players.Contains(room.roomHostPlayer)) MakeHost(room.Players[0]);
            _isStateDue = true;
        }

        private void MakeHost(NetcodeRoomPlayer member)
        {
            room.roomHostPlayer = member;
            member.isReady = true;
        }

        private void Configure(NetcodeMMSetRoomConfigMessage command)
        {
            var config = command.roomConfig;
            string?[] texts = [config.roomId, config.roomPassword, config.roomName, config.roomDescription];
            if (command.playerId != room.roomHostPlayer!.playerId || !IsBattleScene(config.gameName)) return;
            if (config.maxPlayerCanJoinRoom is < 1 or > MostPlayers || texts.Any(text => text?.Length > LongestText)) return;

            config.roomPassword = config.roomPassword == RoomState.HiddenPassword
                ? room.roomConfig.roomPassword
                : config.roomPassword ?? "";
            room.roomConfig = config;
        }

        /// <summary>The next players find the room as it was at the start.</summary>
        private void Reset()
        {
            room._startTime = null;
            room.roomHostPlayer = null;
            room.roomConfig = _firstConfig;
            if (!room.IsGameRunning) return;

            room.netcodeMinigame.EndGame();
            room.netcodeMinigame.IsGameRunning = false;
            Scenes.Load(_startScene);
        }

        private void Broadcast()
        {
            _isStateDue = false;
            _nextState = Time.UnscaledNow + SecondsBetweenStates;
            var state = room.RoomState;
            room.SendNetworkMessage(new NetcodeMMRoomStateMessage { roomState = state }, MemberPeers);
            room.OnRoomStateChanged.Raise(state);
        }
    }
}
