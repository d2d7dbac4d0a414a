using Corvane.Netcode.Transport;
using Corvane.Netcode.Transport.Addon;
using Corvane.Netcode.Util;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

public partial class NetcodeRoom
{
    /// <summary>Sends the player's commands, and mirrors the state that the server broadcasts.</summary>
    private sealed class ClientBehaviour(NetcodeRoom room) : IRoomBehaviour
    {
        private ushort? _newestState;

        public void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
        {
            switch ((MessageChannel)info.Channel)
            {
                case MessageChannel.JoinRoom:
                    var answer = new NetcodeMMJoinRoomMessage();
                    answer.Read(reader);
                    if (answer.MessageAttribute == MessageAttribute.ClientRpc) room.Run(() => OnAnswer(answer));
                    break;
                case MessageChannel.RoomState:
                    var message = new NetcodeMMRoomStateMessage();
                    message.Read(reader);
                    if (message.roomState is { pendingPlayers: not null } state) room.Run(() => OnState(state, info.Sequence));
                    break;
                case MessageChannel.LoadSceneGame:
                    var load = new NetcodeMMLoadSceneGameMessage();
                    load.Read(reader);
                    if (IsBattleScene(load.gameName)) room.Run(() => room.OnRpcLoadScene.Raise(load.gameName!));
                    break;
            }
        }

        public void JoinRoom(string? roomPassword) => room.SendNetworkMessage(new NetcodeMMJoinRoomMessage
        {
            roomPassword = roomPassword,
            playerId = room.LocalPlayerId,
            playerName = (room.playerIDProvider as MongoAccountAsPlayerIDProvider)?.Username
            ?? Singleton.Get<SingletonMasterClient>().Username,
        });

        public void LeaveRoom()
        {
            room.SendNetworkMessage(new NetcodeMMLeaveRoomMessage { playerId = room.LocalPlayerId });
            room.Object.Destroy();
        }

        public void SetRoomConfig()
        {
            if (room.AmIHostPlayer)
                room.SendNetworkMessage(new NetcodeMMSetRoomConfigMessage { playerId = room.LocalPlayerId, roomConfig = room.roomConfig });
        }

        public void SetRoomHost(NetcodeRoomPlayer member)
        {
            if (room.AmIHostPlayer) room.SendNetworkMessage(new NetcodeMMSetRoomHostMessage { roomHostPlayerId = member.playerId });
        }

        public void SetPlayerReadyState()
        {
            if (room.GetLocalRoomPlayer() is { } own)
                room.SendNetworkMessage(new NetcodeMMSetPlayerReadyStateMessage { playerId = own.playerId, isPlayerReady = !own.isReady });
        }

        public void LoadSceneGame() => room.SendNetworkMessage(new NetcodeMMLoadSceneGameMessage());

        private void OnAnswer(NetcodeMMJoinRoomMessage answer)
        {
            if (room.GetLocalRoomPlayer() != null) return;

            if (answer.isSuccess) room.OnJoinRoomSuccess.Raise(room);
            else room.OnJoinRoomFailed.Raise(room, answer.detailInfo);
        }

        private void OnState(RoomState state, ushort? sequence)
        {
            // A state that was lost comes again behind newer ones.
            if (sequence is { } number && _newestState is { } newest && (short)(number - newest) < 0) return;

            _newestState = sequence;
            room.roomConfig = state.roomConfig;
            room.SetMembers(state.pendingPlayers.Where(member => member.Value != null).Take(MostPlayers).ToDictionary());
            room.roomHostPlayer = room.GetRoomPlayerByID(state.hostPlayerId ?? room.roomHostPlayer?.playerId);
            room._startTime = Time.UnscaledNow + Math.Clamp(state.secondsUntilStart, 0, 3600);
            room.OnJoinRoomSuccess.Raise(room);
            room.OnRoomStateChanged.Raise(state);
        }
    }
}
