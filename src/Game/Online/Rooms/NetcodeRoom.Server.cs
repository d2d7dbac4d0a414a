/*
 * Runs the room on the server, from the first request to join, through the countdown and the
 * match, until the room is empty again. Messages are parsed on the thread that delivers them, and
 * their effects go through Context.Run to the main thread. Join and Leave edit
 * Context._pendingPlayers and then call OnMembersChanged, which publishes the new member array,
 * picks a host and adjusts the countdown. A change marks a state as due, and OnFrame sends it and
 * drives the countdown. SettlePlaces takes in the master server's answers, which can remove
 * members or release a waiting start.
 */
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Transport.Addon;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

public partial class NetcodeRoom
{
    /// <summary>
    /// Owns the members, the host, the configuration and the countdown. A connection can act only for the member that it created.
    /// </summary>
    private sealed class ServerBehaviour(NetcodeRoom room) : IRoomBehaviour
    {
        private const int LongestId = 64;
        private const int LongestText = 100;
        private const double SecondsBetweenStates = 0.1;

        // Who is sent here later reads "Match found!" beyond the start.
        private const double LastCallSeconds = 2;

        /// <summary>
        /// Read when the server role is created, so Initialize must have set roomConfig by then.
        /// Reset and Leave go back to these values.
        /// </summary>
        private readonly RoomConfig _firstConfig = room.roomConfig;
        private readonly string _startScene = Scenes.ActiveName;
        private bool _isStateDue;
        private double _nextState;
        /// <summary>
        /// Null while the room is empty or has a member who may decide. Comparisons with null are
        /// false, so OnFrame then sends nobody home.
        /// </summary>
        private double? _guestsAloneSince;
        private NetcodeRoomPlayer? _passwordOwner;

        // Accounts that wait for a room, the longest first, and those on the way here, as the master server has last said.
        private List<string> _awaitedIds = [];
        private List<string> _expectedIds = [];

        // The match begins as soon as nobody is on the way any more.
        private bool _isStarting;

        public NetcodeRoom Context { get; } = room;

        /// <summary>
        /// Counts guests too, unlike IsKeptForOthers.
        /// </summary>
        private bool IsFull => Context.PlayerCount >= Context.roomConfig.maxPlayerCanJoinRoom;
        private bool HasDecider => Array.Exists(Context._roomPlayers, Context.MayDecide);
        private bool IsSomebodyAwaited => _awaitedIds.Exists(IsNoMember) || _expectedIds.Exists(IsNoMember);
        private Peer[] MemberPeers => Array.ConvertAll(Context._roomPlayers, member => member.peer!);

        public void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
        {
            // JoinRoom is the one channel open to a connection without a member. The other
            // commands go through RunCommand, which drops them if the peer has no member.
            var channel = (MessageChannel)info.Channel;
            if (channel == MessageChannel.JoinRoom)
            {
                if (ReadCommand<NetcodeMMJoinRoomMessage>(reader) is { } request) Context.Run(() => Join(peer, request));
            }
            else if (ReadMemberCommand(channel, reader) is { } command) Context.Run(() => RunCommand(peer, command));
        }

        public void OnNetworkConnect(Peer peer) => Context.Run(() =>
        {
            if (Context.GetRoomPlayerByPeer(peer) == null) peer.Disconnect();
        }, Context.joinTimeoutSeconds);

        public void OnNetworkDisconnect(Peer peer)
        {
            // After Leave has removed the member, the lookup finds nobody, so the disconnection
            // that Leave causes does not count twice.
            if (Context.GetRoomPlayerByPeer(peer) is { } member) Leave(member);
        }

        public void OnFrame()
        {
            // Without a countdown _startTime is null and neither line acts. With a start at 100,
            // LastCalls goes from 0 to 1 at 98. That closes the room to new players and changes
            // the status that NetworkServer watches, so it reports at once.
            if (Context.LastCalls == 0 && Time.UnscaledNow >= Context._startTime - LastCallSeconds) Context.LastCalls++;
            if (Time.UnscaledNow >= Context._startTime) EndCountdown();
            // In a running match the limit is 0, so guests go on the next frame after the last
            // deciding member has left.
            if (Time.UnscaledNow - _guestsAloneSince >= (Context.IsGameRunning ? 0 : Context.guestSeconds)) SendGuestsHome();

            // However often members ask or change their minds, the others get a few states a second.
            if (_isStateDue && Time.UnscaledNow >= _nextState) Broadcast();
        }

        public void LoadSceneGame()
        {
            if (Context.IsGameRunning || !HasDecider) return;

            Log.Info("[LOAD GAME]");
            // Left in place, the elapsed time would make OnFrame call EndCountdown on every frame
            // of the match.
            Context._startTime = null;
            _isStarting = false;
            Context._netcodeMinigame.IsGameRunning = true;
            Context._netcodeMinigame.StartGame();
            Broadcast();

            var scene = Context.roomConfig.gameName!;
            Context.SendNetworkMessage(
                new NetcodeMMLoadSceneGameMessage { MessageAttribute = MessageAttribute.ClientRpc, gameName = scene }, MemberPeers);
            Scenes.Load(scene);
        }

        public void SettlePlaces(IReadOnlyList<NetcodeRoomPlayer> members, int lastCalls, ServerResponseBattleRoyaleRoom answer)
        {
            // Who begins to wait after the last call is not sent here any more.
            var awaited = answer.awaitedAccountIds ?? [];
            // After a last call the list can only shrink: with A and B waiting, an answer of B and
            // C leaves B.
            _awaitedIds = lastCalls == 0 || Context.IsGameRunning ? awaited : awaited.FindAll(_awaitedIds.Contains);
            _expectedIds = answer.expectedAccountIds ?? [];
            foreach (var member in members)
            {
                // The answer is about the members at the time of the report. Who has left since,
                // or has come back as a new member, is not judged by it.
                if (Context.GetRoomPlayerByID(member.playerId) != member) continue;

                member.HasPlace = answer.refusedAccountIds?.Contains(member.playerId) != true;
                if (!member.HasPlace && !member.IsGuest)
                    Leave(member, new Dismissal("You still have a place in another battle. Try again in a moment."));
            }

            // StartSoon raises LastCalls, say from 1 to 2. An answer to report 1 may not know who
            // was sent here in between, so only an answer to report 2 can begin the match early.
            if (_isStarting && lastCalls == Context.LastCalls && !IsSomebodyAwaited) LoadSceneGame();
        }

        private static T? ReadCommand<T>(Reader reader) where T : MethodMessage, new()
        {
            var message = new T();
            message.Read(reader);
            return message.MessageAttribute == MessageAttribute.Command ? message : null;
        }

        /// <summary>
        /// Reads the message now and returns what to do with the member later. Null, for an unknown
        /// channel or a message that is not a command, means that it is ignored.
        /// </summary>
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
                    // The empty action is enough: RunCommand marks a state as due after every
                    // command, and that state is the reply.
                    return static _ => { };
                case MessageChannel.CmdSetRoomConfig when ReadCommand<NetcodeMMSetRoomConfigMessage>(reader) is { } config:
                    return ForHost(() => Configure(config));
                case MessageChannel.CmdSetRoomHost when ReadCommand<NetcodeMMSetRoomHostMessage>(reader) is { } host:
                    // An unknown id leaves the present host in place.
                    return ForHost(() => MakeHost(Context.GetRoomPlayerByID(host.roomHostPlayerId) ?? Context._roomHostPlayer!));
                case MessageChannel.LoadSceneGame when ReadCommand<NetcodeMMLoadSceneGameMessage>(reader) != null:
                    return ForHost(StartSoon);
                default:
                    return null;
            }
        }

        private Action<NetcodeRoomPlayer> ForHost(Action command) => member =>
        {
            // Checked when the command runs, not when it is read, because the host may have
            // changed in between. With a ServerToken the host also needs the place that
            // SettlePlaces grants.
            var mayDecide = Context.MayDecide(member) && (member.HasPlace || string.IsNullOrEmpty(Context.ServerToken));
            if (Context.IsHost(member) && mayDecide && !Context.IsGameRunning) command();
        };

        private void EndCountdown()
        {
            // The wait is granted once. If a countdown ends at 30 while somebody is awaited, the
            // start moves to 40 with the default awaitSeconds; at 40 the match loads, whoever is
            // still missing.
            if (IsSomebodyAwaited && !_isStarting) StartSoon();
            else LoadSceneGame();
        }

        /// <summary>Usually at once: it takes an answer of the master server, who alone knows whether somebody is on the way.</summary>
        private void StartSoon()
        {
            // A second request would otherwise push the start back again.
            if (_isStarting) return;

            _isStarting = true;
            _isStateDue = true;
            // The new number makes NetworkServer report, and its answer reaches SettlePlaces. If
            // none comes, OnFrame starts the match at the time set below.
            Context.LastCalls++;
            Context._startTime = Time.UnscaledNow + Context.awaitSeconds;
        }

        private void RunCommand(Peer peer, Action<NetcodeRoomPlayer> command)
        {
            if (Context.GetRoomPlayerByPeer(peer) is not { } member) return;

            command(member);
            _isStateDue = true;
        }

        private void Join(Peer peer, NetcodeMMJoinRoomMessage request)
        {
            // Its disconnection may have been handled already, and a member's second request would change nothing.
            if (!peer.Connected || Context.GetRoomPlayerByPeer(peer) != null) return;

            // Who cannot prove their name plays as a guest, and makes room for the one whose id they took.
            var isProven = RoomTicket.IsValid(request.ticket, Context.ServerToken, request.playerId, request.playerName, DateTime.UtcNow);
            // Must come before FindRefusal, so that the place or id that the guest gives up is
            // already free there.
            if (isProven && !Context.IsGameRunning && FindGuestInTheWay(request.playerId) is { } guest)
                Leave(guest, new Dismissal("Your place was needed. Sign in again to play under your name."));

            if (FindRefusal(request) is { } reason)
            {
                Refuse(peer, reason);
                return;
            }

            var member = new NetcodeRoomPlayer
            {
                peer = peer,
                playerId = request.playerId!,
                playerName = isProven ? request.playerName : null,
                playerIndex = Context.PlayerCount,
            };
            // Add throws on a duplicate id, which FindRefusal has ruled out, as it has a null or
            // empty one.
            Context._pendingPlayers.Add(member.playerId, member);
            OnMembersChanged();
            if (NetworkManager.PeerLines.TryTake()) Log.Info("[JOIN ROOM]: Join room success");   // guests come and go without end
            Context.OnJoinRoomSuccess.Raise(Context);
        }

        private NetcodeRoomPlayer? FindGuestInTheWay(string? playerId)
        {
            // If a proven member already holds the id, nobody is moved and FindRefusal turns the
            // request away.
            if (Context.GetRoomPlayerByID(playerId) is { } sameId) return sameId.IsGuest ? sameId : null;
            return IsFull ? Array.FindLast(Context._roomPlayers, member => member.IsGuest) : null;
        }

        private string? FindRefusal(NetcodeMMJoinRoomMessage request)
        {
            if (Context.IsGameRunning && !Context._netcodeMinigame.IsJoinableWhileGameRunning) return "The game has already started!";
            if (request.roomPassword != Context.roomConfig.roomPassword) return "Wrong password!";
            // Must precede the checks below, since ContainsKey throws on null.
            if (request.playerId is not { Length: > 0 and <= LongestId }) return "Please sign in again.";
            if (IsFull || IsKeptForOthers(request.playerId)) return "Room is full!";

            return Context._pendingPlayers.ContainsKey(request.playerId) ? "Already joined!" : null;
        }

        private bool IsKeptForOthers(string playerId)
        {
            // Places go to those who waited longest. With 20 places, 18 deciding members and A, B,
            // C waiting, B sees 18 + 1 and may enter, while C sees 18 + 2 and may not. Somebody
            // outside the list has all three ahead.
            var taken = Context._roomPlayers.Count(Context.MayDecide);
            return taken + _awaitedIds.TakeWhile(id => id != playerId).Count(IsNoMember) >= Context.roomConfig.maxPlayerCanJoinRoom;
        }

        // Ids are public, so a guest who carries one does not make its owner a member.
        private bool IsNoMember(string playerId) =>
            Context.GetRoomPlayerByID(playerId) is not { } member || !Context.MayDecide(member);

        private void Refuse(Peer peer, string reason)
        {
            // The reason has to be sent before the connection is closed.
            Context.SendNetworkMessage(
                new NetcodeMMJoinRoomMessage { MessageAttribute = MessageAttribute.ClientRpc, detailInfo = reason }, peer);
            peer.Disconnect();
            Context.OnJoinRoomFailed.Raise(Context, null);
        }

        private void Leave(NetcodeRoomPlayer member, string? playerId)
        {
            if (playerId == member.playerId) Leave(member);
        }

        private void Leave(NetcodeRoomPlayer member, Dismissal? reason = null)
        {
            if (NetworkManager.PeerLines.TryTake()) Log.Info($"[LEAVE ROOM]: {member.playerId}");
            member.peer!.Disconnect(reason);
            Context._pendingPlayers.Remove(member.playerId);
            if (member == _passwordOwner) Context.roomConfig.roomPassword = _firstConfig.roomPassword;
            OnMembersChanged();
            // Follows OnMembersChanged, which has stopped the countdown but leaves the old host in
            // place when nobody remains.
            if (Context.PlayerCount == 0) Reset();
            Context.OnLeaveRoom.Raise(member.peer);
        }

        private void OnMembersChanged()
        {
            // Comes first, because the host and countdown steps read the published array.
            Context.SetMembers(Context._pendingPlayers);
            var members = Context._roomPlayers;
            // A guest who became host among guests gives way as soon as a deciding member joins.
            // With guests alone, the first in the array is host.
            if (members.Length > 0 && (!members.Contains(Context._roomHostPlayer) || !Context.MayDecide(Context._roomHostPlayer!)))
                MakeHost(Array.Find(members, Context.MayDecide) ?? members[0]);
            ChangeCountdown();
            _isStateDue = true;
        }

        private void ChangeCountdown()
        {
            // Keeps the earlier time, so another guest's arrival does not extend the stay.
            _guestsAloneSince = HasDecider || Context.PlayerCount == 0 ? null : _guestsAloneSince ?? Time.UnscaledNow;
            // The first deciding member starts the countdown and later ones do not lengthen it.
            // When the last one leaves, it is dropped, and LastCalls at 0 lets the room open
            // again.
            if (!HasDecider)
            {
                Context._startTime = null;
                Context.LastCalls = 0;
                _isStarting = false;
            }
            else if (!Context.IsGameRunning) Context._startTime ??= Time.UnscaledNow + Context.autoStartAfterSecond;
        }

        private void SendGuestsHome()
        {
            // Runs only without a deciding member, so everybody here is a guest. Leave replaces
            // the array instead of changing it, so the loop still reaches them all. The last
            // departure triggers Reset.
            foreach (var guest in Context._roomPlayers) Leave(guest, new Dismissal("Please sign in again."));
        }

        private void MakeHost(NetcodeRoomPlayer member)
        {
            Context._roomHostPlayer = member;
            member.isReady = true;
        }

        private void Configure(NetcodeMMSetRoomConfigMessage command)
        {
            var config = command.roomConfig;
            string?[] texts = [config.roomId, config.roomPassword, config.roomName, config.roomDescription];
            if (IsSomebodyAwaited || command.playerId != Context._roomHostPlayer!.playerId || !IsBattleScene(config.gameName)) return;
            // A null text passes, as its length compares as null.
            if (config.maxPlayerCanJoinRoom is < 1 or > MaxPlayers || texts.Any(text => text?.Length > LongestText)) return;

            // HiddenPassword means that the password was not changed, so it and its owner stay.
            // Any other value makes the host the owner, and the password lasts until that member
            // leaves.
            if (config.roomPassword == RoomState.HiddenPassword) config.roomPassword = Context.roomConfig.roomPassword;
            else _passwordOwner = Context._roomHostPlayer;
            config.roomPassword ??= "";
            Context.roomConfig = config;
        }

        /// <summary>The next players find the room as it was at the start.</summary>
        private void Reset()
        {
            Context._startTime = null;
            Context._roomHostPlayer = null;
            Context.roomConfig = _firstConfig;
            // Without a match the start scene need not be loaded again.
            if (!Context.IsGameRunning) return;

            Context._netcodeMinigame.EndGame();
            Context._netcodeMinigame.IsGameRunning = false;
            Scenes.Load(_startScene);
        }

        private void Broadcast()
        {
            _isStateDue = false;
            // Spaces out the states that OnFrame sends. LoadSceneGame calls Broadcast directly and
            // does not wait for it.
            _nextState = Time.UnscaledNow + SecondsBetweenStates;
            var state = Context.RoomState;
            Context.SendNetworkMessage(new NetcodeMMRoomStateMessage { roomState = state }, MemberPeers);
            Context.OnRoomStateChanged.Raise(state);
        }
    }
}
