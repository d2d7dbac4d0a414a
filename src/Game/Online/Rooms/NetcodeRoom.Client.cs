/*
 * Implements the client's half of a room: it turns the player's actions into messages and the
 * server's messages into changes of the room. OnNetworkMessage reads a message at once, but leaves
 * acting on it to Context.Run. The requests leave config, members and host alone; those change
 * here only in OnState, when the server's next broadcast arrives. Leaving is the exception, as it
 * destroys the room's object without waiting for an answer.
 */
using Corvane.Netcode.Transport;
using Corvane.Netcode.Transport.Addon;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

public partial class NetcodeRoom
{
    /// <summary>Sends the player's commands, and mirrors the state that the server broadcasts.</summary>
    private sealed class ClientBehaviour(NetcodeRoom room) : IRoomBehaviour
    {
        /// <summary>
        /// Null before the first state, and again after a state that came without a number.
        /// </summary>
        private ushort? _newestState;

        public NetcodeRoom Context { get; } = room;

        public void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
        {
            switch ((MessageChannel)info.Channel)
            {
                case MessageChannel.JoinRoom:
                    var answer = new NetcodeMMJoinRoomMessage();
                    answer.Read(reader);
                    // Only the server's form carries a result; an answer marked otherwise is
                    // dropped.
                    if (answer.MessageAttribute == MessageAttribute.ClientRpc) Context.Run(() => OnAnswer(answer));
                    break;
                case MessageChannel.RoomState:
                    var message = new NetcodeMMRoomStateMessage();
                    message.Read(reader);
                    if (NetworkManager.LogEvents) Log.Info(Json.Write(message.roomState));
                    // OnState enumerates pendingPlayers, so a state without them is dropped here.
                    if (message.roomState is { pendingPlayers: not null } state) Context.Run(() => OnState(state, info.Sequence));
                    break;
                case MessageChannel.LoadSceneGame:
                    var load = new NetcodeMMLoadSceneGameMessage();
                    load.Read(reader);
                    // Only names that IsBattleScene accepts reach the listeners.
                    if (IsBattleScene(load.gameName)) Context.Run(() => Context.OnRpcLoadScene.Raise(load.gameName!));
                    break;
            }
        }

        /// <summary>
        /// The room id stays unset. The name comes from the account provider if there is one with a
        /// name, otherwise from the master client.
        /// </summary>
        public void JoinRoom(string? roomPassword) => Context.SendNetworkMessage(new NetcodeMMJoinRoomMessage
        {
            roomPassword = roomPassword,
            playerId = Context.LocalPlayerId,
            ticket = Context.Ticket,
            playerName = (Context._playerIDProvider as MongoAccountAsPlayerIDProvider)?.Username
            ?? Singleton.Get<SingletonMasterClient>().Username,
        });

        public void LeaveRoom()
        {
            // Has to be sent before the room's object is destroyed.
            Context.SendNetworkMessage(new NetcodeMMLeaveRoomMessage { playerId = Context.LocalPlayerId });
            Context.Object.Destroy();
        }

        public void SetRoomConfig()
        {
            if (Context.AmIHostPlayer)
                Context.SendNetworkMessage(
                    new NetcodeMMSetRoomConfigMessage { playerId = Context.LocalPlayerId, roomConfig = Context.roomConfig });
        }

        public void SetRoomHost(NetcodeRoomPlayer member)
        {
            if (Context.AmIHostPlayer) Context.SendNetworkMessage(new NetcodeMMSetRoomHostMessage { roomHostPlayerId = member.playerId });
        }

        public void SetPlayerReadyState()
        {
            // Sends the opposite of the last mirrored state and leaves isReady as it is, so a
            // second call before the next broadcast repeats the same value.
            if (Context.GetLocalRoomPlayer() is { } own)
                Context.SendNetworkMessage(
                    new NetcodeMMSetPlayerReadyStateMessage { playerId = own.playerId, isPlayerReady = !own.isReady });
        }

        /// <summary>
        /// Goes out as a Command, which for this message has no fields.
        /// </summary>
        public void LoadSceneGame() => Context.SendNetworkMessage(new NetcodeMMLoadSceneGameMessage());

        private void OnAnswer(NetcodeMMJoinRoomMessage answer)
        {
            // Whoever is already listed as a member has been told of success by OnState, so a late
            // answer changes nothing.
            if (Context.GetLocalRoomPlayer() != null) return;

            if (answer.isSuccess) Context.OnJoinRoomSuccess.Raise(Context);
            else Context.OnJoinRoomFailed.Raise(Context, answer.detailInfo);
        }

        /// <summary>
        /// The difference is cast to short so that the order survives the wrap of the numbers.
        /// State 2 after 65535 gives 3 and is applied; 10 after 12 gives -2 and is dropped. An
        /// equal number passes.
        /// </summary>
        private void OnState(RoomState state, ushort? sequence)
        {
            // A state that was lost comes again behind newer ones.
            if (sequence is { } number && _newestState is { } newest && (short)(number - newest) < 0) return;

            // A state without a number is applied too, and clears the mark, so the next one is
            // accepted whatever its number.
            _newestState = sequence;
            Context.roomConfig = state.roomConfig;
            // Empty entries go before the count, so they use up none of the MaxPlayers places.
            Context.SetMembers(state.pendingPlayers.Where(member => member.Value != null).Take(MaxPlayers).ToDictionary());
            // Looks the host up after SetMembers, so that the new members are searched. A state
            // that names no host keeps the id of the previous one.
            Context._roomHostPlayer = Context.GetRoomPlayerByID(state.hostPlayerId ?? Context._roomHostPlayer?.playerId);
            // The server sends a remaining time, not a moment, so the clocks needn't agree. It is
            // held between zero and an hour: -5 means now, 9000 becomes 3600.
            Context._startTime = Time.UnscaledNow + Math.Clamp(state.secondsUntilStart, 0, 3600);
            // Raised for every applied state, not just the first, so listeners must bear repeats.
            // Both events come last and see the updated room.
            Context.OnJoinRoomSuccess.Raise(Context);
            Context.OnRoomStateChanged.Raise(state);
        }
    }
}
