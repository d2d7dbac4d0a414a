using Combat;
using Combat.Addons;
using Corvane.Netcode.Transport;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

public partial class NetworkPlayerManager
{
    /// <summary>On a client: the player id that the server gave us. Null until its welcome has come.</summary>
    public string? OwnPlayerID { get; private set; }

    // Null until this game shows the local player's fighter.
    private Fighter? _own;

    /// <summary>A client gets the winner from the server. It is a victory only in the winner's own game.</summary>
    public void SetWinner(Fighter winner)
    {
        if (Winner != null) return;

        Winner = winner;
        EndIfOwnVictory();
    }

    // A match may be decided before its winner's game has loaded.
    private void EndIfOwnVictory()
    {
        if (Winner != null && Winner == _own) GameEnd(Winner);
    }

    /// <summary>
    /// A player's game in an online match. It spawns and decides nothing; it reports that it is loaded, and which skills are chosen.
    /// </summary>
    private sealed class ClientBehaviour : INetworkPlayerManagerBehaviour
    {
        private readonly Routine _reporting;

        public ClientBehaviour(NetworkPlayerManager context)
        {
            Context = context;

            // Again and again, since the server may still be loading.
            _reporting = context.Repeat(0, 0.25f, () => context.SendNetworkMessage(new MemberMessage(MemberMessage.Kind.SceneLoaded)));
            EventBus.Listen<PlayerSpawnedEvent>(context, spawned =>
            {
                if (!spawned.isLocalPlayer) return;

                spawned.newlySpawnedPlayer.Get<CharacterSkill>()!.SkillAdded.Add(context, ReportSkill);

                // First everybody else has to hear of the fighter.
                context.Delay(0, () =>
                {
                    context._own = spawned.newlySpawnedPlayer.Get<Fighter>();
                    context.EndIfOwnVictory();
                });
            });
        }

        public NetworkPlayerManager Context { get; }

        public void SpawnPlayer() { }
        public void SpawnAI() { }
        public void OnNetworkConnect(Peer peer) { }
        public void OnNetworkDisconnect(Peer peer) { }
        public void OnPlayerDead(Fighter character) { }

        // The input object has come just before, on the same ordered channel.
        public void OnMessage(Peer peer, MemberMessage message)
        {
            if (message.What != MemberMessage.Kind.Welcome || !Find.First<FighterInput>().IsAlive(out var input)) return;

            _reporting.Stop();
            input.PlayerID = message.PlayerID;
            Context.OwnPlayerID = message.PlayerID;
        }

        private void ReportSkill(ISkillModifier taken)
        {
            var index = SkillDatabase.Instance!.passiveSkills.FindIndex(
                skill => skill.GetSkillModifier()?.GetSkillName() == taken.GetSkillName());
            if (index >= 0) Context.SendNetworkMessage(new MemberMessage(MemberMessage.Kind.ChooseSkill) { Skill = (byte)index });
        }
    }
}
