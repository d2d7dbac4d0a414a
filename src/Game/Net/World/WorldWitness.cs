/*
 * Registers named questions with Witness, each answered by a lambda that looks at the scene or the
 * network when it is called. Most only read; walk parses its text argument and has TryWalk send
 * the player off.
 */
using System.Globalization;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What journeys can ask about the shared world, and how they move a player who has no window and so no keys.</summary>
internal static class WorldWitness
{
    public static void Add()
    {
        Witness.Add("avatars", static _ => Find.All<PlayerCharacterNetwork>().ConvertAll(avatar => new Sighting(avatar)));
        Witness.Add("island", static _ => Editor.Island.IsWhole);
        Witness.Add("placed", static uid => Find.All<Editor.MapObjectControl>(inactiveToo: true).Count(placed => placed.Place.Uid == uid));
        Witness.Add("regions", static _ => NetworkManager.GetPeers().Select(peer => peer.Remote.Port).Order().ToList());
        // The goal is two numbers parted by one space: "12.5 -40" means x 12.5 and z -40. Text
        // that is no number throws.
        Witness.Add(
            "walk", static goal => TryWalk(Array.ConvertAll(goal.Split(' '), text => float.Parse(text, CultureInfo.InvariantCulture))));
    }

    /// <param name="goal">x and z.</param>
    private static bool TryWalk(float[] goal)
    {
        // The height stays the player's own. The result tells only whether there was a player to
        // send, not whether it arrives.
        var player = PlayerCharacter.GetFirst();
        if (player != null) player.MoveTo(player.Position with { X = goal[0], Z = goal[1] });
        return player != null;
    }

    /// <summary>
    /// The field initializers copy the values, so a sighting stays as it was when the avatar moves
    /// on.
    /// </summary>
    private sealed class Sighting(PlayerCharacterNetwork avatar)
    {
        public readonly string? account = avatar.PlayerNetworkId;
        public readonly bool is_own = avatar.Get<NetworkAuthority>()!.IsOwner;
        public readonly float x = avatar.Position.X, y = avatar.Position.Y, z = avatar.Position.Z;
        public readonly float heading = Angles.ToEuler(avatar.Rotation).Y;
        public readonly bool walks = avatar.GetBelow<Animator>()!.IsSet(avatar.Get<PlayerCharacterAnim>()!.move_anim);
        public readonly List<string> wears = [.. avatar.Get<PlayerCharacterInventory>()!.ShownItems.Order()];
    }
}
