using Combat;
using Combat.Addons;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

public partial class NetworkPlayerManager
{
    static NetworkPlayerManager() => Statics.OnReset(static () =>
    {
        NameOf = null;
        IsMember = null;
    });

    /// <summary>On a server: the display name of a member. Set before the scene loads, like the next.</summary>
    public static Func<Peer, string?>? NameOf { get; set; }

    /// <summary>On a server: who gets a fighter. Without it, everybody who is connected does.</summary>
    public static Func<Peer, bool>? IsMember { get; set; }

    /// <summary>The room server's match: one fighter for each member, the computer on the other entry points.</summary>
    private sealed class ServerBehaviour(NetworkPlayerManager context) : INetworkPlayerManagerBehaviour
    {
        private readonly Dictionary<Peer, Seat> _seats = [];

        public NetworkPlayerManager Context => context;

        public void SpawnPlayer()
        {
            foreach (var peer in context.GetNetworkPeers().Where(peer => IsMember == null || IsMember(peer)))
            {
                // Every game is told the ids of all, so they are no addresses.
                var playerId = $"{_seats.Count + 1}";
                var fighter = context.Place(context.templatePlayer!, playerId);
                fighter.Get<NetworkCharacter>()!.SetPlayerID(playerId);
                fighter.Get<CharacterUsername>()!.SetUsername(NameOf?.Invoke(peer));
                var authority = fighter.Get<NetworkAuthority>()!;
                authority.SetAuthority(true);
                authority.Grant(peer);
                _seats[peer] = new Seat(fighter.Get<Fighter>()!);
            }
        }

        public void SpawnAI()
        {
            context.Delay(context.longestSeconds, EndMatch);
            for (var i = 0; context._spawnPoints.Count > 0; i++)
            {
                var fighter = context.Place(Chance.Shared.Pick(context.templateAI), $"AI {i}");
                fighter.Get<NetworkAuthority>()!.SetAuthority(true);
                PlayerSpawnedEvent.Trigger(fighter.Object, false);
            }
        }

        public void OnNetworkConnect(Peer peer) { }

        public void OnNetworkDisconnect(Peer peer) => context.Run(() =>
        {
            if (!_seats.Remove(peer, out var seat)) return;

            if (seat.Input != null) seat.Input.Destroy();
            if (seat.Fighter == null) return;

            if (!seat.Fighter.IsDead) EventBus.Raise(new FighterLeftEvent(seat.Fighter));
            seat.Fighter.Health.Kill();
            var body = seat.Fighter.Get<NetworkPrefab>()!;
            context.Delay(FighterLeftEvent.SecondsUntilGone, () => NetworkSpawnerHelper.Instance.Despawn(body));
        });

        public void OnPlayerDead(Fighter character) => context._spawnedPlayers.Remove(character.Name);

        public void OnMatchEnd() => context.Delay(context.resultSeconds, () =>
        {
            foreach (var peer in _seats.Keys) peer.Disconnect(new Dismissal("The battle is over."));
        });

        public void OnMessage(Peer peer, MemberMessage message)
        {
            if (!_seats.TryGetValue(peer, out var seat) || seat.Fighter == null) return;

            if (message.What == MemberMessage.Kind.SceneLoaded) SendWelcome(peer, seat);
            if (message.What == MemberMessage.Kind.ChooseSkill) ApplySkillChoice(seat, message.Skill);
        }

        private void EndMatch()
        {
            var living = Fighter.All.Where(fighter => !fighter.IsDead).OrderBy(fighter => fighter.Health.CurrentHealth).ToList();
            foreach (var fighter in living.SkipLast(1)) fighter.Health.Kill();
        }

        // One skill for each level beyond the first, out of that level's offer. The fighter may have risen further since the choice.
        private static void ApplySkillChoice(Seat seat, int index)
        {
            if (seat.Fighter.IsDead) return;

            var skills = seat.Fighter.GetAbility<CharacterSkill>()!;
            for (var level = seat.LevelOfLastSkill + 1; level <= skills.currentLevel; level++)
            {
                if (!seat.Fighter.Get<NetworkCharacter>()!.CanHaveOffered(level, index)) continue;

                seat.LevelOfLastSkill = level;
                skills.AddSkill(SkillDatabase.Instance!.passiveSkills[index].GetSkillModifier());
                return;
            }
        }

        // A client reports that it is loaded until it gets the welcome message, so each report is answered.
        private void SendWelcome(Peer peer, Seat seat)
        {
            if (seat.Input == null) SpawnInputManagerForPlayer(peer, seat);
            else NetworkSpawnerHelper.Instance.SendSpawn(seat.Input.Get<NetworkPrefab>()!, context.templateInputManager!, peer);
            context.SendNetworkMessage(new MemberMessage(MemberMessage.Kind.Welcome) { PlayerID = seat.Fighter.PlayerID }, peer);
        }

        private void SpawnInputManagerForPlayer(Peer peer, Seat seat)
        {
            seat.Input = NetworkSpawnerHelper.Instance.SpawnOnSpecificPeer(context.templateInputManager!, peer)!.Object;
            seat.Input.Get<NetworkInputManager>()!.Player = peer;
            seat.Input.Get<FighterInput>()!.PlayerID = seat.Fighter.PlayerID;
            seat.Fighter.BindInput();

            // It was over before they had loaded.
            if (context.Winner == seat.Fighter) context.Delay(1, () => context.GameEnd(seat.Fighter));
        }

        private sealed class Seat(Fighter fighter)
        {
            public readonly Fighter Fighter = fighter;

            /// <summary>Null until the player's scene is loaded.</summary>
            public SceneObject? Input;

            public int LevelOfLastSkill = 1;
        }
    }
}
