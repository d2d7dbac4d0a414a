/*
 * Runs a match without a network, for a manager that is not online. The manager calls SpawnPlayer
 * before SpawnAI, and both take entry points from its shared list through Place, so the computer
 * gets what the player has left. Announce then makes each fighter a local one and raises its spawn
 * event.
 */
using Combat;
using Combat.Addons;
using Corvane.Netcode.Transport;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

public partial class NetworkPlayerManager
{
    /// <summary>A match on this machine alone: the local player against the computer.</summary>
    private sealed class OfflineBehaviour(NetworkPlayerManager context) : INetworkPlayerManagerBehaviour
    {
        public NetworkPlayerManager Context => context;

        public void SpawnPlayer()
        {
            if (context.templatePlayer == null) return;

            context.templateInputManager?.Make();
            context.LocalPlayer = context.Place(context.templatePlayer, "Player 1");
            Announce(context.LocalPlayer, isLocalPlayer: true);
            EventBus.Raise(new CameraTargetEvent(context.LocalPlayer.Get<Fighter>()!));
        }

        public void SpawnAI()
        {
            if (context.shouldSpawnRandomPlayers)
            {
                SpawnGroups(context.playerSpawnSetup.playerGroups);
                return;
            }

            // Place uses up one point per call, so 10 entry points and a player give AI 0 to AI 8.
            // The count is tested first because Place refills an empty list.
            for (var i = 0; context._spawnPoints.Count > 0; i++) Announce(context.Place(Chance.Shared.Pick(context.templateAI), $"AI {i}"));
        }

        public void OnNetworkConnect(Peer peer) { }
        public void OnNetworkDisconnect(Peer peer) { }
        public void OnMessage(Peer peer, MemberMessage message) { }

        public void OnPlayerDead(Fighter character) => context._spawnedPlayers.Remove(character.Name);

        private void SpawnGroups(PlayerGroup[] groups)
        {
            // Groups of 3 and 4 with 5 free points give AI-1-0 to AI-1-2, then AI-2-0 and AI-2-1.
            // Names must differ, as they key the roster.
            for (var g = 0; g < groups.Length; g++)
                for (var k = 0; k < groups[g].playerCount && context._spawnPoints.Count > 0; k++)
                    Announce(context.Place(groups[g].playerTemplate, $"AI-{g + 1}-{k}"));
        }

        private static void Announce(NetworkPrefab fighter, bool isLocalPlayer = false)
        {
            var authority = fighter.Get<NetworkAuthority>()!;
            authority.SetAuthority(true);
            authority.Claim(1);
            // The NetworkPrefab stays because the roster holds it and reaches the winner's Fighter
            // through it.
            foreach (var component in fighter.Object.GetAllBelow<NetworkComponent>())
                if (component is not NetworkPrefab) component.Destroy();
            PlayerSpawnedEvent.Trigger(fighter.Object, isLocalPlayer);
        }
    }
}
