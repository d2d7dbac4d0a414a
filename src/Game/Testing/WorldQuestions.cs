/*
 * Reads the live scene on each call and keeps nothing in between. Avatars copies each networked
 * avatar into a Sighting, while the others answer with a flag, a count or a list. TryWalk is the
 * one that acts: it sends the avatar from PlayerCharacter.GetFirst on its way.
 */
using System.Globalization;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What journeys can ask about the shared world, and how they move a player who has no window and so no keys.</summary>
internal static class WorldQuestions
{
    [Question("avatars")]
    private static List<Sighting> Avatars() => Find.All<PlayerCharacterNetwork>().ConvertAll(avatar => new Sighting(avatar));

    /// <summary>Keys and clicks reach the avatar.</summary>
    [Question("controls")]
    private static bool HasControls() => PlayerCharacter.GetFirst().IsAlive(out var player) && player.controls_enabled;

    [Question("island")]
    private static bool IsIslandWhole() => Editor.Island.IsWhole;

    [Question("placed")]
    private static int CountPlaced(string uid) =>
        Find.All<Editor.MapObjectControl>(inactiveToo: true).Count(placed => placed.Place.Uid == uid);

    /// <summary>
    /// Sorted, so that the answer doesn't depend on the order of the peers.
    /// </summary>
    [Question("regions")]
    private static List<int> RegionPorts() => [.. NetworkManager.GetPeers().Select(peer => peer.Remote.Port).Order()];

    /// <param name="place">x and z.</param>
    [Question("walk")]
    private static bool TryWalk(string place)
    {
        var goal = Array.ConvertAll(place.Split(' '), text => float.Parse(text, CultureInfo.InvariantCulture));
        var player = PlayerCharacter.GetFirst();
        // Height is kept from the present position, as the order gives only x and z. The answer
        // tells that there was a player to send, not that it arrived.
        if (player != null) player.MoveTo(player.Position with { X = goal[0], Z = goal[1] });
        return player != null;
    }

    /// <summary>
    /// Everything is read in the constructor, so a Sighting keeps its values when the avatar moves
    /// on.
    /// </summary>
    private sealed class Sighting(PlayerCharacterNetwork avatar)
    {
        public readonly string? account = avatar.PlayerNetworkId;
        public readonly bool is_own = avatar.Get<NetworkAuthority>()!.IsOwner;
        public readonly float x = avatar.Position.X, y = avatar.Position.Y, z = avatar.Position.Z;
        public readonly float heading = Angles.ToEuler(avatar.Rotation).Y;
        public readonly bool walks = avatar.GetBelow<Animator>()!.IsSet(avatar.Get<PlayerCharacterAnim>()!.move_anim);
        /// <summary>
        /// The name is looked up by hash in the first layer of the plan; First throws if no state
        /// there has it.
        /// </summary>
        public readonly string plays = AvatarMoves.Plan.Layers[0].States
            .First(state => state.Hash == avatar.GetBelow<Animator>()!.GetNextState(0).Hash).Name;

        public readonly List<string> wears = [.. avatar.Get<PlayerCharacterInventory>()!.ShownItems.Order()];
    }
}
